#pragma once
#include <string>

// Plain text for other programs. False when the desktop's clipboard is not available.
bool CopyTextToClipboard(const std::string& text);
