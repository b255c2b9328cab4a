#pragma once
#include <functional>

class wxWindow;

// Escape and Ctrl+W run `close`. An open list takes Escape for itself, a text box Ctrl+W.
void BindCloseKeys(wxWindow& window, std::function<void()> close);
