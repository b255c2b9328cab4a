#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <unordered_map>
#include <utility>
#include <vector>

// Records in the order of their file, found by key. Key fields above 255 come only from files: such records
// are kept and written back, but never found. Of several records with one key the first is found. An empty
// store owns no memory.
template <typename Record>
class KeyedRecords {
 public:
  // What the count field of a caption file can hold.
  static constexpr std::size_t kMaximumCount = 65'535;

  const std::vector<Record>& GetRecords() const { return m_records; }
  std::size_t GetCount() const { return m_records.size(); }

  // Puts these in the place of all records.
  void SetRecords(std::vector<Record> records) {
    m_records = std::move(records);
    RebuildIndex();
  }
  void Clear() { SetRecords({}); }

  // Puts a record where it stood before, as undo does; a position beyond the end appends. False when full.
  bool InsertRecord(std::size_t position, Record record) {
    if (m_records.size() >= kMaximumCount) return false;
    position = std::min(position, m_records.size());
    m_records.insert(m_records.begin() + static_cast<std::ptrdiff_t>(position), std::move(record));
    if (position + 1 < m_records.size())
      for (auto& [key, place] : m_positions) place += place >= position;
    if (std::size_t* place = Index(position)) *place = std::min(*place, position);
    return true;
  }

  // The places of all records with the key of the one at `first`, in order.
  std::vector<std::size_t> FindSameKey(std::size_t first) const {
    std::vector<std::size_t> positions{first};
    if (m_positions.size() == m_records.size()) return positions;  // no key stands twice
    for (std::size_t i = first + 1; i < m_records.size(); ++i)
      if (m_records[i].GetKey() == m_records[first].GetKey()) positions.push_back(i);
    return positions;
  }

  bool operator==(const KeyedRecords& other) const { return m_records == other.m_records; }

 protected:
  using Key = std::uint32_t;

  std::optional<std::size_t> PositionOf(Key key) const {
    const auto found = m_positions.find(key);
    return found == m_positions.end() ? std::nullopt : std::optional(found->second);
  }
  Record* FindRecord(Key key) {
    const auto position = PositionOf(key);
    return position ? &m_records[*position] : nullptr;
  }
  const Record* FindRecord(Key key) const { return const_cast<KeyedRecords*>(this)->FindRecord(key); }

  void RemoveRecord(Key key) {
    const auto position = PositionOf(key);
    if (!position) return;
    m_records.erase(m_records.begin() + static_cast<std::ptrdiff_t>(*position));
    m_positions.erase(key);
    for (std::size_t i = *position; i < m_records.size(); ++i) {
      const auto entry = Index(i);
      if (entry && *entry == i + 1) *entry = i;
    }
  }

 private:
  void RebuildIndex() {
    m_positions.clear();
    for (std::size_t i = 0; i < m_records.size(); ++i) Index(i);
  }
  // Enters the record unless its key is there already; gives the key's position, null for a key that is no
  // key.
  std::size_t* Index(std::size_t position) {
    const std::optional<Key> key = m_records[position].GetKey();
    return key ? &m_positions.try_emplace(*key, position).first->second : nullptr;
  }

  std::vector<Record> m_records;
  std::unordered_map<Key, std::size_t> m_positions;
};

// One number of key fields that fit into a byte each; nothing when one does not.
template <typename... Fields>
std::optional<std::uint32_t> PackKey(Fields... fields) {
  if (((fields > 255) || ...)) return std::nullopt;
  std::uint32_t key = 0;
  ((key = key << 8 | static_cast<std::uint32_t>(fields)), ...);
  return key;
}
