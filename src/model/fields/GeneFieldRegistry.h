#pragma once
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "model/core/Gene.h"
#include "model/fields/GeneFieldDescriptor.h"
#include "model/help/FieldHelpStore.h"

class GameVersion;

// The one table through which everybody reads, changes, shows and compares the values of a gene without
// knowing its class. Filled once, constant afterwards: descriptors stay where they are until the program
// ends.
class GeneFieldRegistry {
 public:
  using FieldList = std::vector<const GeneFieldDescriptor*>;

  static GeneFieldRegistry& Instance();
  void EnsureInitialized();

  const GeneFieldDescriptor* FindField(std::string_view typeName, std::string_view key) const;
  const GeneFieldDescriptor* FindFieldForGame(std::string_view typeName, std::string_view key,
                                              int game) const;

  // In order of registration. The lists are the registry's own: asking copies nothing.
  const FieldList& GetFieldsForType(std::string_view typeName) const;
  const FieldList& GetFieldsForGene(const Gene* gene) const;
  const FieldList& GetFieldsForGeneAndGame(const Gene* gene, const GameVersion* game) const;
  const FieldList& GetFieldsForTypeAndGame(std::string_view typeName, int game) const;

  std::vector<FormattedField> GetFormattedFields(const Gene& gene) const;

  // Help for a field. Game is 1, 2 or 3; targetGame tells the games that share Creatures 3 genomes apart.
  std::vector<const FieldHelpEntry*> FindHelpEntries(std::string_view typeName, int game,
                                                     int targetGame) const;
  const FieldHelpEntry* FindHelpEntry(std::string_view typeName, std::string_view key, int game,
                                      int targetGame) const;
  const FieldHelpEntry* FindHelpForGene(const Gene* gene, std::string_view key) const;

  // Registration, used by the field tables while the registry is filled.
  void BeginGeneType(std::string_view typeName);
  void AddField(std::string_view typeName, GeneFieldDescriptor field);

 private:
  struct TypeFields {
    std::vector<std::unique_ptr<const GeneFieldDescriptor>> fields;
    FieldList all;
    std::array<FieldList, 4> byGame;  // by game number; 0 unused
    std::map<std::string, std::size_t, std::less<>> positionByKey;
  };
  std::map<std::string, TypeFields, std::less<>> m_types;
  bool m_initialized = false;
};
