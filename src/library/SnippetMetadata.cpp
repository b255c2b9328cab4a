#include <algorithm>

#include "library/GeneSnippet.h"
#include "library/MetadataJson.h"

// The text in which a snippet's metadata stand in its file.

namespace {

constexpr struct {
  std::string_view name;
  std::string SnippetMetadata::*text;
} kTexts[] = {{"name", &SnippetMetadata::name},
              {"description", &SnippetMetadata::description},
              {"created", &SnippetMetadata::created},
              {"author", &SnippetMetadata::author},
              {"game_version", &SnippetMetadata::game_version}};

std::string Quote(std::string_view text) {
  return '"' + EscapeJsonString(text) + '"';
}

// "[a, b]"
template <typename Items, typename Write>
std::string WriteArray(const Items& items, Write write) {
  std::string text = "[";
  for (const auto& item : items) {
    if (text.size() > 1) text += ", ";
    text += write(item);
  }
  return text + "]";
}

std::string WriteCaption(const SnippetCaption& caption) {
  return "{\"caption\": " + Quote(caption.caption) + ", \"annotation\": " + Quote(caption.annotation) + "}";
}

std::string WriteRuleNotes(const std::vector<SVRuleNoteRecord>& records) {
  return WriteArray(records, [](const SVRuleNoteRecord& record) {
    return "{\"rule\": " + std::to_string(record.rule) + ", \"general\": " + Quote(record.notes.generalNote) +
           ", \"annotations\": " + WriteArray(record.notes.instructionNotes, Quote) + "}";
  });
}

// Empty for anything but a member that is a string.
std::string ReadText(const JsonValue& object, std::string_view name) {
  const JsonValue* member = object.FindMember(name);
  return member ? member->GetString().value_or("") : std::string();
}

std::vector<const JsonValue*> ReadItems(const JsonValue& object, std::string_view name) {
  const JsonValue* member = object.FindMember(name);
  return member ? member->GetItems() : std::vector<const JsonValue*>();
}

std::vector<SVRuleNoteRecord> ReadRuleNotes(const JsonValue& list) {
  std::vector<SVRuleNoteRecord> records;
  for (const JsonValue* item : list.GetItems()) {
    const JsonValue* rule = item->FindMember("rule");
    const auto number = rule ? rule->GetNumber() : std::nullopt;
    if (!number || *number > 0xFFFF) continue;
    SVRuleNoteRecord& record = records.emplace_back();
    record.rule = static_cast<std::uint16_t>(*number);
    record.notes.generalNote = ReadText(*item, "general");
    const auto notes = ReadItems(*item, "annotations");
    for (std::size_t i = 0; i < std::min(notes.size(), record.notes.instructionNotes.size()); ++i)
      record.notes.instructionNotes[i] = notes[i]->GetString().value_or("");
  }
  return records;
}

}  // namespace

std::string SnippetMetadata::ToJson() const {
  const std::pair<std::string_view, std::string> members[] = {
      {"name", Quote(name)},
      {"description", Quote(description)},
      {"tags", WriteArray(tags, Quote)},
      {"created", Quote(created)},
      {"author", Quote(author)},
      {"gene_count", std::to_string(gene_count)},
      {"game_version", Quote(game_version)},
      {"captions", WriteArray(captions, WriteCaption)},
      {"rule_notes", WriteArray(rule_notes, WriteRuleNotes)},
  };
  std::string text = "{";
  for (const auto& [key, value] : members) {
    text += text.size() > 1 ? ",\n  " : "\n  ";
    text += Quote(key) + ": " + value;
  }
  return text + "\n}";
}

std::string SnippetMetadata::Parse(std::string_view json, Parts parts) {
  MetadataJsonReader reader(json);
  const JsonValue* object = reader.Read();
  if (!object) return "Invalid snippet metadata: " + reader.GetError();
  if (object->kind != JsonValueKind::Object) return "Invalid snippet metadata: not a JSON object";
  const JsonValue* const nameMember = object->FindMember("name");
  if (!nameMember || nameMember->kind != JsonValueKind::String) return "Missing 'name' field in JSON";

  for (const auto& [key, text] : kTexts)
    if (const JsonValue* member = object->FindMember(key))
      if (auto value = member->GetString()) this->*text = std::move(*value);
  if (const JsonValue* member = object->FindMember("gene_count"))
    gene_count = member->GetNumber().value_or(gene_count);
  tags.clear();
  for (const JsonValue* item : ReadItems(*object, "tags"))
    if (auto tag = item->GetString()) tags.push_back(std::move(*tag));
  captions.clear();
  rule_notes.clear();
  if (parts == Parts::WithoutGeneTexts) return {};
  for (const JsonValue* item : ReadItems(*object, "captions"))
    captions.push_back({ReadText(*item, "caption"), ReadText(*item, "annotation")});
  for (const JsonValue* item : ReadItems(*object, "rule_notes")) rule_notes.push_back(ReadRuleNotes(*item));
  return {};
}
