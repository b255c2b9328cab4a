#pragma once
#include <wx/string.h>

#include <string>
#include <string_view>

// The only two ways between the toolkit's text and ours. Bytes that are no UTF-8 are read as Windows-1252 or
// ISO-8859-1, so no text is ever lost.
wxString ToWx(std::string_view text);
std::string FromWx(const wxString& text);
// For the path of a file: the toolkit finds it, and FromWx gives the same bytes back, also when they are no
// UTF-8.
wxString PathToWx(std::string_view path);
// Such a path for people.
wxString ReadablePath(const wxString& path);
