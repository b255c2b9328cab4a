#pragma once
#include <functional>

class wxString;
class wxWindow;

// Runs work that needs no window on a thread of its own and waits for it. When it takes long enough to be
// noticed, it shows progress and holds all windows back.
void RunWithProgress(wxWindow* parent, const wxString& title, const wxString& status,
                     const std::function<void()>& work);
