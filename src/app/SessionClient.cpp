/*
 * Joins the X session manager and answers its messages from the GLib main loop. The connection's
 * socket is watched there; each wake-up lets the ICE library run the callbacks, which pass the
 * question and the end of the session on to the handlers kept for the process. A request to save
 * is answered at once or, if the user may be asked, after the question.
 */
#include "app/SessionClient.h"

#include <X11/SM/SMlib.h>
#include <glib-unix.h>
#include <unistd.h>

#include <cstdlib>
#include <string>

namespace {

// One for the process; a callback may come as long as the connection is open.
SessionHandlers g_handlers;

// One property with one value. The library copies it into its message, so pointers to locals are
// enough.
void SetProperty(SmcConn connection, const char* name, const char* type, std::string value) {
  SmPropValue content{static_cast<int>(value.size()), value.data()};
  SmProp property{const_cast<char*>(name), const_cast<char*>(type), 1, &content};
  SmProp* list = &property;
  SmcSetProperties(connection, 1, &list);
}

// Two answers are due: the first gives the turn to interact back and, when true, asks to cancel
// the log-out; the second finishes the save.
void OnInteract(SmcConn connection, SmPointer) {
  const bool ok = g_handlers.mayEnd();
  SmcInteractDone(connection, !ok);
  SmcSaveYourselfDone(connection, ok);
}

// Only a log-out that is not in a hurry and allows any interaction leads to the question. Other
// saves, and a refused request, are reported done at once, as the session manager waits for that.
void OnSaveYourself(SmcConn connection, SmPointer, int, Bool shutdown, int interaction, Bool fast) {
  const bool ask = shutdown && !fast && interaction == SmInteractStyleAny;
  if (!ask || !SmcInteractRequest(connection, SmDialogNormal, OnInteract, nullptr)) {
    SmcSaveYourselfDone(connection, True);
  }
}

void OnDie(SmcConn connection, SmPointer) {
  SmcCloseConnection(connection, 0, nullptr);
  g_handlers.end();
}

void Ignore(SmcConn, SmPointer) {}

// A false result removes the watch, so the loop stops polling the descriptor.
gboolean OnMessage(gint, GIOCondition, gpointer connection) {
  // Not touched afterwards: the connection may have been closed by a message.
  return IceProcessMessages(static_cast<IceConn>(connection), nullptr, nullptr) == IceProcessMessagesSuccess;
}

}  // namespace

void ConnectToSessionManager(SessionHandlers handlers) {
  if (!std::getenv("SESSION_MANAGER")) return;
  // Set before the connection opens, since the callbacks use it.
  g_handlers = std::move(handlers);
  IceSetIOErrorHandler([](IceConn) {});  // the default one ends the program with the session manager
  SmcCallbacks callbacks{};
  callbacks.save_yourself.callback = OnSaveYourself;
  callbacks.die.callback = OnDie;
  callbacks.save_complete.callback = Ignore;
  callbacks.shutdown_cancelled.callback = Ignore;
  char* id = nullptr;
  char error[256] = "";
  const SmcConn connection = SmcOpenConnection(
      nullptr, nullptr, SmProtoMajor, SmProtoMinor,
      SmcSaveYourselfProcMask | SmcDieProcMask | SmcSaveCompleteProcMask | SmcShutdownCancelledProcMask,
      &callbacks, nullptr, &id, sizeof error, error);
  if (!connection) return;
  // The library allocated the ID; the caller frees it.
  std::free(id);

  for (const char* name : {SmProgram, SmRestartCommand, SmCloneCommand}) {
    SetProperty(connection, name, name == std::string_view(SmProgram) ? SmARRAY8 : SmLISTofARRAY8, "orvane");
  }
  SetProperty(connection, SmUserID, SmARRAY8, std::to_string(getuid()));
  // A CARD8 is one raw byte, not a digit.
  SetProperty(connection, SmRestartStyleHint, SmCARD8, std::string(1, SmRestartNever));

  const IceConn stream = SmcGetIceConnection(connection);
  g_unix_fd_add(IceConnectionNumber(stream), static_cast<GIOCondition>(G_IO_IN | G_IO_HUP | G_IO_ERR),
                OnMessage, stream);
}
