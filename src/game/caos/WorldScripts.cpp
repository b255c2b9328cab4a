/*
 * Reads and replaces the scripts of a running world and edits their text. Bodies are handled
 * without their frame: RemoveFrame takes it off a reply, and AddFrame puts it back before a script
 * is sent or written to disk. ReplaceWorldScript saves the old body first and sends the new one
 * only if that worked. AddVariantChoice and FindCountedGenus need no game, as they only match
 * commands in a body.
 */
#include "game/caos/WorldScripts.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <limits>

#include "game/caos/CaosText.h"
#include "game/caos/CaosWords.h"
#include "utils/DataDirectoryManager.h"
#include "utils/LetterCase.h"
#include "utils/SafeFile.h"

namespace {

bool IsWord(std::string_view word, std::string_view expected) {
  return ToLowerAscii(word) == expected;
}

std::string_view RemoveFrame(std::string_view source) {
  // "scrp" and the four numbers after it.
  constexpr std::size_t kHeadWords = 5;
  source = TrimReply(source);
  std::vector<std::string_view> words = SplitCaosWords(source);
  if (words.size() >= kHeadWords && IsWord(words.front(), "scrp")) {
    const std::string_view last = words[kHeadWords - 1];
    source = TrimReply(source.substr(static_cast<std::size_t>(last.data() + last.size() - source.data())));
    // Keeps the words in step with the shortened source, as the loop below relies on both ending
    // with the same word.
    words.erase(words.begin(), words.begin() + kHeadWords);
  }
  // The source is trimmed after each cut, so it ends exactly where its last word ends and the
  // length of that word is the right amount to remove.
  for (; !words.empty() && IsWord(words.back(), "endm"); words.pop_back())
    source = TrimReply(source.substr(0, source.size() - words.back().size()));
  return source;
}

std::string AddFrame(const ScriptNumber& number, std::string_view body) {
  return "scrp " + ToText(number) + "\n" + std::string(body) + "\nendm";
}

// Each command of its own line, as the games' own scripts are written.
std::string BreakLines(std::string script) {
  constexpr std::string_view kFirstWords[] = {"doif", "endi", "else", "loop", "untl",
                                              "next", "targ", "newc", "wait", "stop"};
  // The words are views into the script while it is being changed. That works because one space
  // becomes one line break, so no length or position moves. A quoted text is a single word and
  // isn't broken inside.
  for (const std::string_view word : SplitCaosWords(script)) {
    const auto start = static_cast<std::size_t>(word.data() - script.data());
    const std::size_t end = start + word.size();
    if (start > 0 && script[start - 1] == ' ' && end < script.size() && script[end] == ' ' &&
        std::ranges::find(kFirstWords, ToLowerAscii(word)) != std::end(kFirstWords))
      script[start - 1] = '\n';
  }
  return script;
}

bool KeepScript(const std::string& folder, const ScriptNumber& number, std::string_view body,
                std::string& error) {
  if (!CreatePrivateFolder(folder)) {
    error = "The folder " + folder + " can't be created.";
    return false;
  }
  const std::time_t now = std::chrono::system_clock::to_time_t(std::chrono::system_clock::now());
  std::tm local{};
  char time[32];
  std::strftime(time, sizeof time, "%Y-%m-%d %H-%M-%S", ::localtime_r(&now, &local));
  const std::string script = AddFrame(number, body) + "\n";
  return WriteFileAtomically(folder + "/" + time + " (" + ToText(number) + ").cos",
                             Bytes(script.begin(), script.end()), error);
}

}  // namespace

std::string ToText(const ScriptNumber& number) {
  return std::to_string(number.family) + ' ' + std::to_string(number.genus) + ' ' +
         std::to_string(number.species) + ' ' + std::to_string(number.event);
}

ExecuteResult ReadWorldScript(const ScriptRunner& run, const ScriptNumber& number) {
  ExecuteResult result = run("outs sorc " + ToText(number));
  // The view points into the reply itself, so it is copied before the reply is overwritten.
  result.reply = std::string(RemoveFrame(result.reply));
  return result;
}

ExecuteResult ReplaceWorldScript(const ScriptRunner& run, const ScriptNumber& number,
                                 std::string_view oldBody, std::string_view newBody,
                                 const std::string& keepFolder) {
  ExecuteResult result;
  // Without a saved copy nothing is sent, and the result keeps ok = false with the reason in its
  // error.
  if (!KeepScript(keepFolder, number, oldBody, result.error)) return result;
  return TakeReplyAsError(run(AddFrame(number, newBody)));
}

std::optional<std::string> AddVariantChoice(std::string_view body) {
  std::string script(body);
  // Each pass replaces one match. The loop ends because the new text has "name" where the command
  // needs "0", so it can't match again.
  for (const std::string agent : {"targ", "ownr"})
    while (const auto changed = ReplaceCommand(script, "newc 4 " + agent + " 1 ov01 0",
                                               "newc 4 " + agent + " 1 ov01 name \"ov_variant\""))
      script = *changed;
  // Also the answer for a script that already went through this function.
  if (script == body) return std::nullopt;
  return BreakLines(std::move(script));
}

std::optional<int> FindCountedGenus(std::string_view body) {
  // Counts from 0: in "totl 4 2 0 ge 4" word 2 is the genus, here 2.
  constexpr std::size_t kGenusWord = 2;
  const auto rule = FindCommand(body, "totl 4 # 0 ge 4");
  if (!rule) return std::nullopt;
  const std::optional<long> genus = ParseLong(SplitCaosWords(*rule)[kGenusWord]);
  // "#" matches digits of any length, so the number may be too large for long, which ParseLong
  // refuses, or only for int.
  if (!genus || *genus > std::numeric_limits<int>::max()) return std::nullopt;
  return static_cast<int>(*genus);
}
