/*
 * Converts text and file paths between bytes and wxString. Bytes that PathToWx maps to private
 * characters are turned back by FromWx.
 */
#include "ui/widgets/ToWx.h"

#include <wx/strconv.h>

#include "utils/TextEncoding.h"

namespace {

// The toolkit's own way for the names of files: a character of a private range stands for a byte.
const wxMBConv& GetPathEncoding() {
  static const wxMBConvUTF8 encoding(wxMBConvUTF8::MAP_INVALID_UTF8_TO_PUA);
  return encoding;
}

}  // namespace

wxString ToWx(std::string_view text) {
  if (text.empty()) return {};
  // An empty result means invalid UTF-8, as empty input has already returned.
  const wxString result = wxString::FromUTF8(text.data(), text.size());
  if (!result.empty()) return result;
  const std::string decoded = DecodeText(text);
  return wxString::FromUTF8(decoded.data(), decoded.size());
}

std::string FromWx(const wxString& text) {
  // UTF-8 for U+100000 to U+100FFF starts with these bytes.
  constexpr const char* kPrivateRange = "\xF4\x80";
  std::string utf8 = text.utf8_string();
  if (utf8.find(kPrivateRange) == utf8.npos) return utf8;
  const wxCharBuffer bytes = text.mb_str(GetPathEncoding());
  return bytes.length() > 0 ? std::string(bytes.data(), bytes.length()) : utf8;
}

wxString PathToWx(std::string_view path) {
  return IsValidUtf8(path) ? ToWx(path) : wxString(path.data(), GetPathEncoding(), path.size());
}

wxString ReadablePath(const wxString& path) {
  // The original bytes are decoded as text, so the result may no longer find the file.
  return ToWx(FromWx(path));
}
