#pragma once
#include <string>

// Plain text for other programs. False when the desktop's clipboard is not to be had.
bool CopyTextToClipboard(const std::string& text);
