/*
 * Plays a log-out between the session client and a small session manager, once with a user who
 * refuses and once with one who agrees. The manager runs in a forked process and sends its address
 * through a pipe; the test puts that into SESSION_MANAGER before it connects. The manager's exit
 * status then tells how the talk ended, and the test compares it with the callbacks that ran.
 */
#include "app/SessionClient.h"

#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

#include <vector>

#include "support/gui_test.h"

// After the others: these define words like Bool and Status.
#include <X11/ICE/ICElib.h>
#include <X11/ICE/ICEutil.h>
#include <X11/SM/SMlib.h>

namespace {

// A desktop that logs out: it asks its one client, and ends it unless that stops the log-out. Exit status 1
// then. Runs in a process of its own and tells its address through a pipe.
[[noreturn]] void RunSessionManager(int pipe) {
  // Static, because the callbacks are plain function pointers and can capture nothing.
  static bool s_asked = false;
  char error[256] = "";
  const auto onNewClient = [](SmsConn, SmPointer, unsigned long* mask, SmsCallbacks* callbacks,
                              char**) -> Status {
    *mask = SmsRegisterClientProcMask | SmsInteractRequestProcMask | SmsInteractDoneProcMask |
            SmsSaveYourselfRequestProcMask | SmsSaveYourselfP2RequestProcMask | SmsSaveYourselfDoneProcMask |
            SmsCloseConnectionProcMask | SmsSetPropertiesProcMask | SmsDeletePropertiesProcMask |
            SmsGetPropertiesProcMask;
    // A new client first has to save without a shutdown. Its answer arrives in save_yourself_done,
    // which then starts the log-out.
    callbacks->register_client.callback = [](SmsConn client, SmPointer, char*) -> Status {
      SmsRegisterClientReply(client, const_cast<char*>("client"));
      SmsSaveYourself(client, SmSaveLocal, False, SmInteractStyleNone, False);
      return True;
    };
    callbacks->interact_request.callback = [](SmsConn client, SmPointer, int) { SmsInteract(client); };
    callbacks->interact_done.callback = [](SmsConn, SmPointer, Bool cancelled) {
      if (cancelled) ::_exit(1);
    };
    // On the first call s_asked is false, so the save with shutdown goes out; on the second it is
    // true and the client is told to die. After a refusal interact_done has ended the process
    // before a second call.
    callbacks->save_yourself_done.callback = [](SmsConn client, SmPointer, Bool) {
      if (std::exchange(s_asked, true))
        SmsDie(client);
      else
        SmsSaveYourself(client, SmSaveBoth, True, SmInteractStyleAny, False);
    };
    callbacks->close_connection.callback = [](SmsConn, SmPointer, int, char**) { ::_exit(0); };
    callbacks->set_properties.callback = [](SmsConn, SmPointer, int, SmProp**) {};
    callbacks->save_yourself_request.callback = [](SmsConn, SmPointer, int, Bool, int, Bool, Bool) {};
    callbacks->save_yourself_phase2_request.callback = [](SmsConn, SmPointer) {};
    callbacks->delete_properties.callback = [](SmsConn, SmPointer, int, char**) {};
    callbacks->get_properties.callback = [](SmsConn, SmPointer) {};
    return True;
  };
  const auto anyHost = [](char*) -> Bool { return True; };
  SmsInitialize(const_cast<char*>("test"), const_cast<char*>("1"), onNewClient, nullptr, anyHost,
                sizeof error, error);
  int count = 0;
  IceListenObj* listeners = nullptr;
  if (!IceListenForConnections(&count, &listeners, sizeof error, error)) ::_exit(2);
  for (int i = 0; i < count; ++i) IceSetHostBasedAuthProc(listeners[i], anyHost);
  const std::string address = IceComposeNetworkIdList(count, listeners);
  if (::write(pipe, address.c_str(), address.size()) < 0) ::_exit(2);
  ::close(pipe);

  std::vector<pollfd> files;
  for (int i = 0; i < count; ++i) files.push_back({IceGetListenConnectionNumber(listeners[i]), POLLIN, 0});
  IceConn client = nullptr;
  // Twenty seconds without a message end the loop and give status 3, so the test's waitpid does
  // not wait forever for a talk that got stuck.
  while (::poll(files.data(), files.size(), 20000) > 0) {
    if (client) {
      IceProcessMessages(client, nullptr, nullptr);
      continue;
    }
    for (int i = 0; i < count && !client; ++i) {
      if (!files[static_cast<std::size_t>(i)].revents) continue;
      IceAcceptStatus status;
      client = IceAcceptConnection(listeners[i], &status);
    }
    if (client) files = {{IceConnectionNumber(client), POLLIN, 0}};
  }
  ::_exit(3);
}

}  // namespace

TEST(SessionClient, LetsTheUserStopALogOut) {
  for (const bool mayEnd : {false, true}) {
    int pipe[2];
    ASSERT_EQ(::pipe(pipe), 0);
    const pid_t manager = ::fork();
    if (manager == 0) RunSessionManager(pipe[1]);
    ::close(pipe[1]);
    // The zeroed buffer supplies the end of the string, which the manager does not send. The
    // parent has closed its own writing end, so a manager that exits early makes read return 0
    // instead of blocking.
    char address[4096] = "";
    ASSERT_GT(::read(pipe[0], address, sizeof address - 1), 0);
    ::close(pipe[0]);
    ::setenv("SESSION_MANAGER", address, 1);

    int asked = 0;
    bool ended = false;
    ConnectToSessionManager({[&] { return ++asked, mayEnd; }, [&] { ended = true; }});
    // A refusal has no callback of its own, so in that case the question is what can be waited
    // for.
    EXPECT_TRUE(WaitFor([&] { return mayEnd ? ended : asked > 0; }));
    int status = 0;
    ::waitpid(manager, &status, 0);
    EXPECT_EQ(WEXITSTATUS(status), mayEnd ? 0 : 1);
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(ended, mayEnd);
    ::unsetenv("SESSION_MANAGER");
  }
}
