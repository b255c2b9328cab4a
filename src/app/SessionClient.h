#pragma once
#include <functional>

// Lets the desktop ask before it ends the session (the X session management protocol, which desktops on
// Wayland speak too). Without a session manager nothing happens.
struct SessionHandlers {
  std::function<bool()> mayEnd;  // asks the user what there is to ask; false stops the log-out
  std::function<void()> end;     // the session ends now
};
void ConnectToSessionManager(SessionHandlers handlers);
