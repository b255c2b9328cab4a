/*
 * Holds the help entries of each gene type, checks them as they are added and finds them by type,
 * game and target game. The registration functions fill the shared store through AddHelpEntry, and
 * the header help comes last because it needs the type names already there. AddHelpEntry refuses a
 * key that two entries would explain for the same game and target, so FindHelpEntry can stop at
 * its first match.
 */
#include "model/help/FieldHelpStore.h"

#include <algorithm>
#include <stdexcept>

#include "model/help/HelpBuilders.h"

namespace {

// Cuts a key at its first slash, so "tissue/brain" gives "tissue". Without a slash, find returns
// npos and substr keeps the whole key.
std::string_view FieldOfKey(std::string_view key) {
  return key.substr(0, key.find('/'));
}

bool Names(const FieldHelpEntry& entry, std::string_view key) {
  return std::ranges::find(entry.fieldKeys, key) != entry.fieldKeys.end() ||
         std::ranges::find(entry.topicKeys, key) != entry.topicKeys.end();
}

bool Applies(const FieldHelpEntry& entry, int game, int targetGame) {
  // Turns the target game into the flag used in entries: 1 gives 2, 2 gives 4, and other values
  // give 1.
  const int target = targetGame == 1 ? 2 : targetGame == 2 ? 4 : 1;
  return game >= 1 && game <= 3 && (entry.games & (1 << (game - 1))) && (entry.targets & target);
}

}  // namespace

// The shared store has no field check, so built-in entries are compared only with one another.
const FieldHelpRegistry& FieldHelpRegistry::Instance() {
  static const FieldHelpRegistry store = [] {
    FieldHelpRegistry filled;
    filled.AddBuiltInHelp();
    return filled;
  }();
  return store;
}

void FieldHelpRegistry::AddBuiltInHelp() {
  for (auto* registerHelp :
       {RegisterBrainLobeHelp, RegisterStimulusHelp, RegisterGenusHelp, RegisterAppearanceHelp,
        RegisterPoseHelp, RegisterGaitHelp, RegisterInstinctHelp, RegisterPigmentHelp,
        RegisterPigmentBleedHelp, RegisterFacialExpressionHelp, RegisterOrganHelp, RegisterBrainOrganHelp,
        RegisterBrainTractHelp, RegisterReceptorHelp, RegisterEmitterHelp, RegisterReactionHelp,
        RegisterHalfLivesHelp, RegisterInitialConcentrationHelp, RegisterNeuroEmitterHelp})
    registerHelp(*this);
  // Every gene type has fields of its own, so the store knows them all by now.
  for (const auto& [typeName, entries] : m_entries) RegisterHeaderHelp(*this, typeName);
}

void FieldHelpRegistry::AddHelpEntry(std::string_view typeName, FieldHelpEntry entry) {
  const auto fail = [&](const std::string& detail) {
    throw std::logic_error(std::string(typeName) + " help \"" + entry.title + "\": " + detail);
  };
  if (entry.games == 0 || entry.games > 7) fail("invalid games");
  if (entry.targets == 0 || entry.targets > 7) fail("invalid targets");

  if (m_hasField) {
    for (const std::string& key : entry.fieldKeys) {
      if (!m_hasField(typeName, FieldOfKey(key), 0)) fail("no field for key " + key);
      for (int game = 1; game <= 3; ++game)
        if ((entry.games & (1 << (game - 1))) && !m_hasField(typeName, FieldOfKey(key), game))
          fail(key + " is not in C" + std::to_string(game));
    }
    for (const std::string& key : entry.topicKeys)
      if (m_hasField(typeName, FieldOfKey(key), 0)) fail(key + " belongs in field keys");
  }

  std::vector<FieldHelpEntry>& stored = m_entries[std::string(typeName)];
  std::vector<std::string_view> keys(entry.fieldKeys.begin(), entry.fieldKeys.end());
  keys.insert(keys.end(), entry.topicKeys.begin(), entry.topicKeys.end());
  for (auto key = keys.begin(); key != keys.end(); ++key) {
    // The search stops before the current key, so a hit means that this entry already has it.
    if (key->empty() || std::find(keys.begin(), key, *key) != key)
      fail("empty or repeated key " + std::string(*key));
    // Entries may share a key if their games or targets don't overlap, such as one for game 2
    // (flag 2) and one for game 3 (flag 4).
    for (const FieldHelpEntry& other : stored)
      if ((other.games & entry.games) && (other.targets & entry.targets) && Names(other, *key))
        fail(std::string(*key) + " is already explained by \"" + other.title + "\"");
  }
  // This can move the list's storage, so pointers from earlier lookups of this type may no longer
  // be valid.
  stored.push_back(std::move(entry));
}

std::vector<const FieldHelpEntry*> FieldHelpRegistry::FindHelpEntries(std::string_view typeName, int game,
                                                                      int targetGame) const {
  std::vector<const FieldHelpEntry*> found;
  if (const auto type = m_entries.find(typeName); type != m_entries.end())
    for (const FieldHelpEntry& entry : type->second)
      if (Applies(entry, game, targetGame)) found.push_back(&entry);
  return found;
}

const FieldHelpEntry* FieldHelpRegistry::FindHelpEntry(std::string_view typeName, std::string_view key,
                                                       int game, int targetGame) const {
  if (const auto type = m_entries.find(typeName); type != m_entries.end())
    for (const FieldHelpEntry& entry : type->second)
      if (Applies(entry, game, targetGame) && Names(entry, key)) return &entry;
  return nullptr;
}
