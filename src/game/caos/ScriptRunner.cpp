/*
 * Makes a failure of any reply that isn't blank, with the trimmed text as the error; a result that
 * already failed passes unchanged.
 */
#include "game/caos/ScriptRunner.h"

#include "game/caos/CaosText.h"

ExecuteResult TakeReplyAsError(ExecuteResult result) {
  if (!result.ok) return result;
  result.error = TrimReply(result.reply);
  result.ok = result.error.empty();
  return result;
}
