#include "ui/widgets/ClipboardText.h"

#include <wx/clipbrd.h>

#include "ui/widgets/ToWx.h"

bool CopyTextToClipboard(const std::string& text) {
  if (wxTheClipboard->IsOpened()) return false;
  const wxClipboardLocker lock;
  return !!lock && wxTheClipboard->SetData(new wxTextDataObject(ToWx(text)));
}
