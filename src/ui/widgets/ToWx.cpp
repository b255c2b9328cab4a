#include "ui/widgets/ToWx.h"

#include "utils/TextEncoding.h"

wxString ToWx(std::string_view text) {
  if (text.empty()) return {};
  const wxString result = wxString::FromUTF8(text.data(), text.size());
  if (!result.empty()) return result;
  const std::string decoded = DecodeText(text);
  return wxString::FromUTF8(decoded.data(), decoded.size());
}

std::string FromWx(const wxString& text) {
  return text.utf8_string();
}
