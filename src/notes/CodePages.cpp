/*
 * Turns bytes of a Windows code page, or of UTF-8, into characters by way of iconv. The bytes are
 * first converted as a whole, so that characters of several bytes stay together. Only when that
 * gives nothing does each byte go through the same converter alone, with Latin-1 for those it
 * refuses.
 */
#include <iconv.h>

#include <algorithm>
#include <iterator>

#include "notes/RtfTokenizer.h"
#include "utils/TextEncoding.h"

namespace {

constexpr int kUtf8 = 65001;
constexpr int kCodePages[] = {874, 932, 936, 949, 950, 1250, 1251, 1253, 1254, 1255, 1256, 1257, 1258, 1361};

class Converter {
 public:
  explicit Converter(const std::string& encoding) : m_converter(::iconv_open("UTF-8", encoding.c_str())) {}
  ~Converter() {
    if (IsOpen()) ::iconv_close(m_converter);
  }
  Converter(const Converter&) = delete;
  Converter& operator=(const Converter&) = delete;

  // Empty when the bytes as a whole can't be converted.
  std::string Convert(std::string_view bytes) const {
    if (!IsOpen()) return {};
    // Room for four bytes of UTF-8 per input byte, plus a reserve. A result that doesn't fit
    // counts as a failure too.
    std::string result(bytes.size() * 4 + 16, '\0');
    char* in = const_cast<char*>(bytes.data());
    char* out = result.data();
    std::size_t inLeft = bytes.size();
    std::size_t outLeft = result.size();
    ::iconv(m_converter, nullptr, nullptr, nullptr, nullptr);
    constexpr auto kFailed = static_cast<std::size_t>(-1);
    // The second call, without input, writes out what the converter still holds back.
    if (::iconv(m_converter, &in, &inLeft, &out, &outLeft) == kFailed ||
        ::iconv(m_converter, nullptr, nullptr, &out, &outLeft) == kFailed)
      return {};
    result.resize(result.size() - outLeft);
    return result;
  }

 private:
  bool IsOpen() const { return m_converter != reinterpret_cast<iconv_t>(-1); }
  iconv_t m_converter;
};

}  // namespace

std::u32string DecodeCodePageBytes(int codePage, std::string_view bytes) {
  const bool isKnown = codePage == kUtf8 || std::find(std::begin(kCodePages), std::end(kCodePages),
                                                      codePage) != std::end(kCodePages);
  // Code pages outside the list are read as Windows-1252.
  const Converter converter(codePage == kUtf8 ? "UTF-8" : "CP" + std::to_string(isKnown ? codePage : 1252));
  std::string text = converter.Convert(bytes);
  if (!text.empty()) return ToCharacters(text);
  for (std::size_t i = 0; i < bytes.size(); ++i) {
    const std::string character = converter.Convert(bytes.substr(i, 1));
    text += character.empty() ? DecodeLatin1(bytes.substr(i, 1)) : character;
  }
  return ToCharacters(text);
}
