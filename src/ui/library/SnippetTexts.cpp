/*
 * Builds one-line labels from gene keys and from the strings of snippets; a caption is shortened
 * before it joins the description of its gene.
 */
#include "ui/library/SnippetTexts.h"

#include <wx/wxcrt.h>

#include "model/vocabulary/NameTables.h"
#include "ui/widgets/ToWx.h"

wxString ShortText(std::string_view text) {
  constexpr std::size_t kLongest = 200;
  // Cuts the bytes before converting them, so a huge string costs little. 4 * 200 + 4 = 804 bytes
  // still hold 201 characters of four bytes, one above the limit, which shows the next line that
  // the text is too long.
  wxString line = ToWx(text.substr(0, 4 * kLongest + 4)).Left(kLongest + 1);
  if (line.length() > kLongest) line = line.Left(kLongest - 3) + wxS("...");
  for (auto character : line)
    if (wxIscntrl(character)) character = ' ';
  return line;
}

wxString DescribeGeneType(const GeneKey& key, bool withSubtype) {
  const std::string_view type = NameAt(GeneTypeNames, key.type);
  wxString text = type.empty() ? wxString::Format(wxS("Type %d"), key.type) : ToWx(type);
  const std::string_view subtype = key.type < 3 ? NameAt(GetSubtypeNames(key.type), key.subtype) : "";
  if (withSubtype && !subtype.empty()) text += wxS(" - ") + ToWx(subtype);
  if (key.id != 0) text += wxString::Format(wxS(" (ID: %d)"), key.id);
  return text;
}

wxString DescribeSnippetGene(const GeneKey& key, const std::string& caption) {
  wxString text = DescribeGeneType(key, true);
  if (!caption.empty()) text += wxS(" - ") + ShortText(caption);
  return text;
}
