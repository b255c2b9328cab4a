#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

// What differs between the three genome formats. One immutable instance for each; everybody points at them.
class GameVersion {
 public:
  virtual ~GameVersion() = default;
  GameVersion(const GameVersion&) = delete;
  GameVersion& operator=(const GameVersion&) = delete;

  std::string GetName() const { return std::string(m_facts.name); }            // "Creatures 1"
  std::string GetShortName() const { return std::string(m_facts.shortName); }  // "C1"
  std::string GetDnaLabel() const { return std::string(m_facts.dnaLabel); }    // "DNA1"
  int GetVersionNumber() const { return m_facts.number; }                      // 1, 2 or 3
  bool HasHeaderMagic() const { return !m_facts.magic.empty(); }
  std::string GetHeaderMagic() const { return std::string(m_facts.magic); }
  std::uint64_t GetFileHeaderLength() const { return m_facts.magic.size(); }
  int GetGeneHeaderLength() const { return m_facts.geneHeaderLength; }  // the marker "gene" included
  int GetMonikerLength() const { return m_facts.monikerLength; }
  bool HasMutabilityByte() const { return m_facts.number >= 2; }
  bool HasVariantByte() const { return m_facts.number >= 3; }
  bool HasDoNotExpressFlag() const { return m_facts.number >= 2; }
  int GetGeneTypeCount() const { return m_facts.typeCount; }
  int GetSubtypeCount(std::uint8_t type) const {
    return type < m_facts.typeCount ? m_facts.subtypeCounts[type] : 0;
  }
  bool IsDna3() const { return m_facts.number == 3; }

  // Whether genes of this type and subtype exist in the game.
  bool HasGeneType(std::uint8_t type, std::uint8_t subtype) const { return subtype < GetSubtypeCount(type); }

 protected:
  struct Facts {
    int number;
    std::string_view name, shortName, dnaLabel, magic;
    int geneHeaderLength, monikerLength, typeCount;
    std::array<int, 4> subtypeCounts;
  };
  explicit GameVersion(const Facts& facts) : m_facts(facts) {}

 private:
  const Facts m_facts;
};

class C1GameVersion final : public GameVersion {
 public:
  C1GameVersion() : GameVersion({1, "Creatures 1", "C1", "DNA1", "", 10, 4, 3, {1, 5, 7, 0}}) {}
};

class C2GameVersion final : public GameVersion {
 public:
  C2GameVersion() : GameVersion({2, "Creatures 2", "C2", "DNA2", "dna2", 11, 4, 4, {2, 5, 8, 1}}) {}
};

class C3GameVersion final : public GameVersion {
 public:
  C3GameVersion() : GameVersion({3, "Creatures 3", "C3", "DNA3", "dna3", 12, 32, 4, {3, 6, 9, 1}}) {}
};

class GameVersionRegistry {
 public:
  // Creatures 1, 2 and 3, in this order.
  static const std::array<const GameVersion*, 3>& Get();

  // The game with this number, or null.
  static const GameVersion* Find(int number) {
    return number >= 1 && number <= 3 ? Get()[number - 1] : nullptr;
  }
  // The game of a genome file that starts with these four bytes, or null.
  static const GameVersion* FindByFileStart(std::string_view start);
};

// By name, short name or DNA label, without regard to case; null for anything else.
const GameVersion* FindGameVersion(std::string_view text);
