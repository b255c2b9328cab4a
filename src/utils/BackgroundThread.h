#pragma once
#include <functional>

// Runs work on a thread that nobody waits for: whoever started it tells it to stop, and it looks at that
// often. Only the end of the program gives it a moment. Exceptions end in the work. False when no thread
// could be started.
bool RunInBackground(std::function<void()> work);
