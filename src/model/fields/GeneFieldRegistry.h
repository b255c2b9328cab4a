#pragma once
#include <array>
#include <deque>
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "model/core/Gene.h"
#include "model/fields/GeneFieldDescriptor.h"
#include "model/help/FieldHelpStore.h"

class GameVersion;

// The one table through which everybody reads, changes, shows and compares the values of a gene without
// knowing its class. Filled once, constant afterwards: descriptors stay where they are until the program
// ends, and any thread may read them.
class GeneFieldRegistry {
 public:
  using FieldList = std::vector<const GeneFieldDescriptor*>;

  // The program's registry, already filled.
  static GeneFieldRegistry& Instance();
  void EnsureInitialized();

  // A field that differs between games is registered once for each; this finds the one of the last game.
  const GeneFieldDescriptor* FindField(std::string_view typeName, std::string_view key) const;
  const GeneFieldDescriptor* FindFieldForGame(std::string_view typeName, std::string_view key,
                                              int game) const;

  // In order of registration. The lists are the registry's own: asking copies nothing. A game that is not 1
  // or 2 counts as Creatures 3, and so does no game.
  const FieldList& GetFieldsForType(std::string_view typeName) const;
  const FieldList& GetFieldsForGene(const Gene* gene) const;
  const FieldList& GetFieldsForGeneAndGame(const Gene* gene, const GameVersion* game) const;
  const FieldList& GetFieldsForTypeAndGame(std::string_view typeName, int game) const;

  // The label and the text of each listed field. Empty for a gene without a game.
  std::vector<FormattedField> GetFormattedFields(const Gene& gene) const;

  // Help for a field. Game is 1, 2 or 3; targetGame tells the games that share Creatures 3 genomes apart.
  std::vector<const FieldHelpEntry*> FindHelpEntries(std::string_view typeName, int game,
                                                     int targetGame) const;
  const FieldHelpEntry* FindHelpEntry(std::string_view typeName, std::string_view key, int game,
                                      int targetGame) const;
  const FieldHelpEntry* FindHelpForGene(const Gene* gene, std::string_view key) const;

  // The fields of a gene type, for the field tables to add to while the registry is filled.
  std::deque<GeneFieldDescriptor>& BeginGeneType(std::string_view typeName) {
    return m_types[std::string(typeName)].fields;
  }

 private:
  struct TypeFields {
    std::deque<GeneFieldDescriptor> fields;
    FieldList all;
    std::array<FieldList, 3> byGame;               // Creatures 1, 2, 3
    std::deque<GeneFieldDescriptor> withOwnRange;  // of one game
  };
  void RegisterAllFields();
  const TypeFields& FindType(std::string_view typeName) const;

  std::map<std::string, TypeFields, std::less<>> m_types;
  std::once_flag m_filled;
};
