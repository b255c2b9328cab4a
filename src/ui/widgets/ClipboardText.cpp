#include "ui/widgets/ClipboardText.h"

#include <wx/clipbrd.h>

#include "ui/widgets/ToWx.h"

bool CopyTextToClipboard(const std::string& text) {
  if (wxTheClipboard->IsOpened()) return false;
  const wxClipboardLocker lock;
  // Each line for itself: a lobe's ID may be no UTF-8, the captions are.
  wxString lines;
  for (std::size_t start = 0, end = 0; end != text.npos; start = end + 1) {
    end = text.find('\n', start);
    lines += ToWx(std::string_view(text).substr(start, end == text.npos ? end : end - start + 1));
  }
  return !!lock && wxTheClipboard->SetData(new wxTextDataObject(lines));
}
