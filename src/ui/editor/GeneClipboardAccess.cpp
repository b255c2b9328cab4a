#include "ui/editor/GeneClipboardAccess.h"

#include <wx/clipbrd.h>

#include <string>
#include <utility>

#include "ui/widgets/ClipboardText.h"
#include "ui/widgets/ToWx.h"

namespace {

struct ProgramClipboard {
  ClipboardGenes genes;
  std::string text;  // how they were last written on the desktop's clipboard
};
ProgramClipboard g_clipboard;

// Only the text of genes, else nothing. Waiting for the text can let other events through.
std::string ReadGeneText() {
  if (wxTheClipboard->IsOpened()) return {};
  const wxClipboardLocker lock;
  wxTextDataObject object;
  if (!lock || !wxTheClipboard->IsSupported(wxDF_UNICODETEXT) || !wxTheClipboard->GetData(object)) return {};
  std::string text = FromWx(object.GetText());
  return IsGeneClipboardText(text) ? text : std::string();
}

}  // namespace

ClipboardGenes CopyGenesToClipboard(ClipboardGeneData data) {
  g_clipboard.genes = data.genes.empty() ? nullptr : std::make_shared<ClipboardGeneData>(std::move(data));
  if (!g_clipboard.genes) return nullptr;
  g_clipboard.text = WriteClipboardText(*g_clipboard.genes);
  CopyTextToClipboard(g_clipboard.text);
  return g_clipboard.genes;
}

bool ClipboardHasGenes() {
  return GetClipboardGeneData() != nullptr;
}

ClipboardGenes GetClipboardGeneData() {
  const std::string text = ReadGeneText();
  // The text says less than the genes that it was written from: not which bytes of a file they are.
  if (text.empty() || text == g_clipboard.text) return g_clipboard.genes;
  auto genes = std::make_shared<ClipboardGeneData>();
  return ReadClipboardText(text, *genes) ? genes : g_clipboard.genes;
}

void ClearGeneClipboard() {
  g_clipboard.genes = nullptr;
  if (ReadGeneText().empty()) return;
  const wxClipboardLocker lock;
  if (!!lock) wxTheClipboard->SetData(new wxTextDataObject);  // Clear can't take it from another program
}
