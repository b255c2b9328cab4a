/*
 * Edits the notes of a gene as rich text in a modal dialog and returns them as RTF, or nothing
 * when there is nothing to store. The RTF read back right after loading is the baseline for
 * telling whether the text changed. Toolbar actions change the selection, or else the style for
 * the next typing, which is kept as the pending style until it is used or the caret moves. The
 * toolbar itself is refreshed from the text in idle time. Closing by the OK button checks the
 * length, while other ways of closing ask before changes are lost.
 */
#include "ui/dialogs/notes/GeneNotesDialog.h"

#include <wx/accel.h>
#include <wx/button.h>
#include <wx/colordlg.h>
#include <wx/dialog.h>
#include <wx/fontenum.h>
#include <wx/msgdlg.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/tglbtn.h>

#include "notes/CaptionRecords.h"
#include "ui/dialogs/notes/RichTextNotes.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/CloseKeys.h"
#include "ui/widgets/ControlRow.h"
#include "ui/widgets/FastVirtualComboBox.h"
#include "ui/widgets/ToWx.h"

namespace {

enum ControlId { kColourButton = 7000, kFaceChoice, kSizeChoice };
constexpr int kSizes[] = {8, 9, 10, 11, 12, 14, 16, 18, 20, 24, 28, 32, 36, 48, 72};

// The default face is always first and appears once: it is removed from its place in the system's
// list, if it is there, and inserted at the front.
wxArrayString GetFaceNames() {
  const wxString defaultFace = ToWx(TextStyle().face);
  wxArrayString faces = wxFontEnumerator::GetFacenames();
  if (const int present = faces.Index(defaultFace); present != wxNOT_FOUND) faces.RemoveAt(present);
  faces.Insert(defaultFace, 0);
  return faces;
}

wxArrayString GetSizeNames() {
  wxArrayString sizes;
  for (const int size : kSizes) sizes.push_back(wxString::Format(wxS("%d"), size));
  return sizes;
}

class NotesDialog : public wxDialog {
 public:
  NotesDialog(wxWindow* parent, const std::string& notes);

  bool IsModified() const { return m_modified; }
  std::string GetNotesRtf() const { return RichTextToRtf(*m_text); }

 private:
  wxSizer* CreateToolbar();
  void BindEvents();

  // The style of text typed at the caret.
  bool ReadStyleAtCaret(wxRichTextAttr& style) const;
  // Changes the style at the caret, for the selected text or else for what is typed next.
  template <typename Change>
  void ApplyStyle(Change change);
  void FinishFormatting();

  void OnFace();
  void OnSize();
  void OnColour();
  void OnKeyDown(wxKeyEvent& event);
  bool ConfirmLosingText();
  void OnClose();
  void FollowDeletion(long caretBefore);
  void RefreshToolbar();
  void ShowColour(const wxColour& colour);

  // What the control wrote right after loading, not the notes as they were passed in.
  std::string m_loadedRtf;
  // Can be true though the text is the same, for example after a change that was undone;
  // ConfirmLosingText therefore compares the RTF instead.
  bool m_modified = false;
  wxRichTextCtrl* m_text = nullptr;
  wxWindow* m_faceChoice = nullptr;
  wxWindow* m_sizeChoice = nullptr;
  wxToggleButton* m_boldToggle = nullptr;
  wxToggleButton* m_italicToggle = nullptr;
  wxToggleButton* m_underlineToggle = nullptr;
  wxButton* m_colourButton = nullptr;
  // Chosen for typing and not used yet; only shown here, the control has it as its default style.
  std::optional<wxRichTextAttr> m_pendingStyle;
};

NotesDialog::NotesDialog(wxWindow* parent, const std::string& notes)
    : wxDialog(parent, wxID_ANY, wxS("Gene Notes"), wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER) {
  auto* main = new wxBoxSizer(wxVERTICAL);
  main->Add(CreateToolbar(), 0, wxEXPAND | wxALL, FromDIP(5));

  auto* box = new wxStaticBoxSizer(wxVERTICAL, this, wxS("Detailed Gene Description"));
  m_text = CreateNotesControl(box->GetStaticBox(), FromDIP(wxSize(667, 247)), ToRichTextStyle({}), true);
  box->Add(m_text, 1, wxEXPAND | wxALL, FromDIP(8));
  main->Add(box, 1, wxEXPAND | wxALL, FromDIP(5));

  auto* buttons = new wxStdDialogButtonSizer;
  // This button carries wxID_OK, so "Close" keeps the text, and Cancel drops it without a
  // question.
  buttons->AddButton(new wxButton(this, wxID_OK, wxS("Close")));
  buttons->AddButton(new wxButton(this, wxID_CANCEL, wxS("Cancel")));
  buttons->Realize();
  main->Add(buttons, 0, wxALIGN_RIGHT | wxLEFT | wxRIGHT | wxTOP, FromDIP(5));
  main->AddSpacer(FromDIP(10));
  SetSizerAndFit(main);

  LoadNotesIntoRichText(*m_text, notes);
  // Reading back from the control makes later comparisons fair, as the same notes may be written
  // differently from how they came in. It happens before BindEvents, so loading doesn't count as a
  // change.
  m_loadedRtf = GetNotesRtf();
  BindEvents();
  m_text->SetFocus();
  CentreDialog(*this);
}

wxSizer* NotesDialog::CreateToolbar() {
  ControlRow row(this);
  row.AddText(wxS("Font:"), 3);
  m_faceChoice = CreateChoiceControl(this, kFaceChoice, GetFaceNames());
  m_faceChoice->SetMinSize(wxSize(FromDIP(200), -1));
  row.Add(m_faceChoice, 12);
  row.AddText(wxS("Size:"), 3);
  const wxArrayString sizes = GetSizeNames();
  m_sizeChoice = CreateChoiceControlWithSelection(this, kSizeChoice, sizes, sizes.Index(wxS("12")));
  row.Add(m_sizeChoice, 12);

  const wxFont font = wxSystemSettings::GetFont(wxSYS_DEFAULT_GUI_FONT);
  const auto addToggle = [&](wxWindowID id, const wxString& label, const wxFont& labelFont) {
    auto* toggle = new wxToggleButton(this, id, label, wxDefaultPosition, FromDIP(wxSize(40, -1)));
    toggle->SetFont(labelFont);
    // The three toggles stand side by side, with a gap after the last one.
    return row.Add(toggle, id == wxID_UNDERLINE ? 12 : 0);
  };
  m_boldToggle = addToggle(wxID_BOLD, wxS("B"), font.Bold());
  m_italicToggle = addToggle(wxID_ITALIC, wxS("I"), font.Italic());
  m_underlineToggle = addToggle(wxID_UNDERLINE, wxS("U"), font);
  m_underlineToggle->SetLabelMarkup(wxS("<u>U</u>"));  // the toolkit's labels ignore an underlined font

  m_colourButton = new wxButton(this, kColourButton, wxS("Color"));
  ShowColour(*wxBLACK);
  row.Add(m_colourButton, 0);
  return row.GetSizer();
}

void NotesDialog::BindEvents() {
  // The control's own function acts on the selection, or without one on its default style. In the
  // second case that style is remembered, so the toolbar can show it before anything is typed.
  const auto bindToggle = [this](wxToggleButton* toggle, bool (wxRichTextCtrl::*apply)()) {
    toggle->Bind(wxEVT_TOGGLEBUTTON, [this, apply](wxCommandEvent&) {
      (m_text->*apply)();
      if (!m_text->HasSelection()) m_pendingStyle = m_text->GetDefaultStyleEx();
      FinishFormatting();
    });
  };
  bindToggle(m_boldToggle, &wxRichTextCtrl::ApplyBoldToSelection);
  bindToggle(m_italicToggle, &wxRichTextCtrl::ApplyItalicToSelection);
  bindToggle(m_underlineToggle, &wxRichTextCtrl::ApplyUnderlineToSelection);
  BindChoice(m_faceChoice, [this](wxCommandEvent&) { OnFace(); });
  BindChoice(m_sizeChoice, [this](wxCommandEvent&) { OnSize(); });
  m_colourButton->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { OnColour(); });
  // Bound to one button only, because a single call refreshes the whole toolbar.
  m_boldToggle->Bind(wxEVT_UPDATE_UI, [this](wxUpdateUIEvent&) { RefreshToolbar(); });

  m_text->Bind(wxEVT_TEXT, [this](wxCommandEvent& event) {
    event.Skip();
    m_modified = true;
    // The typed text now has the chosen style, so the toolbar can read it from the text again.
    m_pendingStyle.reset();
  });
  m_text->Bind(wxEVT_RICHTEXT_SELECTION_CHANGED, [this](wxRichTextEvent& event) {
    event.Skip();
    // A style chosen for one place is no longer what the toolbar should show at another.
    m_pendingStyle.reset();
  });
  m_text->Bind(wxEVT_KEY_DOWN, &NotesDialog::OnKeyDown, this);

  wxAcceleratorEntry keys[] = {{wxACCEL_CTRL, 'Z', wxID_UNDO},
                               {wxACCEL_CTRL | wxACCEL_SHIFT, 'Z', wxID_REDO}};
  // The count must match the number of entries in the array.
  SetAcceleratorTable({2, keys});
  BindAction(*this, wxEVT_MENU, wxID_UNDO, [this] { m_text->Undo(); });
  BindAction(*this, wxEVT_MENU, wxID_REDO, [this] { m_text->Redo(); });
  BindAction(*this, wxEVT_BUTTON, wxID_OK, [this] { OnClose(); });
  BindCloseKeys(*this, [this] { Close(); });
  // A close that can't be vetoed, as when the system shuts down, goes through without a question.
  // Skipping leads to the default handling, which ends the dialog as cancelled.
  Bind(wxEVT_CLOSE_WINDOW, [this](wxCloseEvent& event) {
    if (event.CanVeto() && !ConfirmLosingText())
      event.Veto();
    else
      event.Skip();
  });
}

// Starts with the style of the text at the caret and lays the default style over it while that is
// in effect. When it returns false, the style holds nothing usable.
bool NotesDialog::ReadStyleAtCaret(wxRichTextAttr& style) const {
  if (!m_text->GetStyle(m_text->GetAdjustedCaretPosition(m_text->GetCaretPosition()), style)) return false;
  if (m_text->IsDefaultStyleShowing()) style.Apply(m_text->GetDefaultStyleEx());
  return true;
}

// The caller changes one attribute of the full style at the caret, so the others stay as they are
// there. Without a readable style the standard one is the base.
template <typename Change>
void NotesDialog::ApplyStyle(Change change) {
  wxRichTextAttr style;
  if (!ReadStyleAtCaret(style)) style = ToRichTextStyle({});
  change(style);
  if (m_text->HasSelection()) {
    // The flags make the change undoable and limit it to characters, leaving paragraph attributes
    // alone.
    m_text->SetStyleEx(
        m_text->GetSelectionRange(), style,
        wxRICHTEXT_SETSTYLE_WITH_UNDO | wxRICHTEXT_SETSTYLE_OPTIMIZE | wxRICHTEXT_SETSTYLE_CHARACTERS_ONLY);
    m_pendingStyle.reset();
  } else {
    // Nothing is selected, so the control takes the style for the next typing, and the copy is
    // there for the toolbar.
    m_text->SetAndShowDefaultStyle(style);
    m_pendingStyle = style;
  }
  FinishFormatting();
}

void NotesDialog::FinishFormatting() {
  // The click took the focus from the text; giving it back lets the user type on at once.
  m_text->SetFocus();
  m_modified = true;
}

void NotesDialog::OnFace() {
  const wxString face = GetChoiceStringSelection(m_faceChoice);
  // An empty selection means that no face is chosen, and the text stays as it is.
  if (!face.empty()) ApplyStyle([&](wxRichTextAttr& style) { style.SetFontFaceName(face); });
}

void NotesDialog::OnSize() {
  long size = 0;
  if (GetChoiceStringSelection(m_sizeChoice).ToLong(&size))
    ApplyStyle([&](wxRichTextAttr& style) { style.SetFontPointSize(static_cast<int>(size)); });
}

void NotesDialog::OnColour() {
  wxColourData data;
  data.SetChooseFull(true);
  // Black is the start colour unless the text at the caret has a valid colour of its own.
  data.SetColour(*wxBLACK);
  wxRichTextAttr style;
  if (ReadStyleAtCaret(style) && style.HasTextColour() && style.GetTextColour().IsOk())
    data.SetColour(style.GetTextColour());
  wxColourDialog dialog(this, &data);
  if (dialog.ShowModal() != wxID_OK) return;
  const wxColour colour = dialog.GetColourData().GetColour();
  ApplyStyle([&](wxRichTextAttr& changed) { changed.SetTextColour(colour); });
}

void NotesDialog::OnKeyDown(wxKeyEvent& event) {
  // Skipping lets the control delete the character. FollowDeletion needs the caret from before and
  // the text from after, so the caret is read now and the call is queued.
  event.Skip();
  const long caret = m_text->GetCaretPosition();
  if (event.GetKeyCode() == WXK_BACK && !m_text->HasSelection() && caret > 0)
    CallAfter([this, caret] { FollowDeletion(caret); });
}

// Text typed after a deletion looks like the text before the caret.
void NotesDialog::FollowDeletion(long caretBefore) {
  // Only a step of one counts as a plain deletion: from 5 to 4 the style is followed, from 5 to 2
  // it is left alone. At position 0 the control's basic style is used.
  const long caret = m_text->GetCaretPosition();
  wxRichTextAttr style;
  if (caret == 0)
    style = m_text->GetBasicStyle();
  else if (caret != caretBefore - 1 || !m_text->GetStyle(caret - 1, style))
    return;
  m_text->SetDefaultStyle(style);
  m_pendingStyle.reset();
}

// Unlike Cancel, the close box and its keys don't say that the text may go.
bool NotesDialog::ConfirmLosingText() {
  // Unchanged text closes without a question, and "No" is the default answer, so a hasty Enter
  // loses nothing.
  return GetNotesRtf() == m_loadedRtf ||
         wxMessageBox(wxS("Discard what you have written?"), wxS("Gene Notes"),
                      wxYES_NO | wxNO_DEFAULT | wxICON_WARNING, this) == wxYES;
}

void NotesDialog::OnClose() {
  const std::string rtf = GetNotesRtf();
  // Catches differences that raised no text event.
  if (rtf != m_loadedRtf) m_modified = true;
  // The limit applies to the RTF with all its formatting, not to the visible characters. Notes
  // that weren't modified may be closed even if they are over it.
  if (m_modified && rtf.size() > kMaximumCaptionTextLength) {
    wxMessageBox(wxString::Format(wxS("These notes are too long to be saved: with their formatting they take "
                                      "%zu bytes, and a caption file can hold %zu.\n\nPlease shorten them."),
                                  rtf.size(), kMaximumCaptionTextLength),
                 wxS("Gene Notes"), wxOK | wxICON_WARNING, this);
    // The dialog stays open, so the text can be shortened instead of being lost.
    m_text->SetFocus();
    return;
  }
  EndModal(wxID_OK);
}

// Called again and again in idle time, so each control is set only if its state differs; otherwise
// the toolbar would flicker.
void NotesDialog::RefreshToolbar() {
  const auto show = [](wxToggleButton* toggle, bool pressed) {
    if (toggle->GetValue() != pressed) toggle->SetValue(pressed);
  };
  show(m_boldToggle, m_text->IsSelectionBold());
  show(m_italicToggle, m_text->IsSelectionItalics());
  show(m_underlineToggle, m_text->IsSelectionUnderlined());

  wxRichTextAttr style;
  // The pending style comes first, because the text at the caret doesn't have it yet.
  if (m_pendingStyle)
    style = *m_pendingStyle;
  else if (!ReadStyleAtCaret(style))
    return;
  const auto select = [](wxWindow* choice, const wxString& text) {
    const auto* list = dynamic_cast<const FastVirtualComboBox*>(choice);
    if (list && list->IsPopupShown()) return;  // the user is searching it by letters
    const int index = FindChoiceString(choice, text);
    // A face or size that isn't in the list leaves the choice as it was.
    if (index >= 0 && index != GetChoiceSelection(choice)) SetChoiceSelection(choice, index);
  };
  if (style.HasFontFaceName()) select(m_faceChoice, style.GetFontFaceName());
  if (style.HasFontPointSize()) select(m_sizeChoice, wxString::Format(wxS("%d"), style.GetFontSize()));
  ShowColour(style.HasTextColour() && style.GetTextColour().IsOk() ? style.GetTextColour() : *wxBLACK);
}

void NotesDialog::ShowColour(const wxColour& colour) {
  if (m_colourButton->GetBackgroundColour() == colour) return;
  // The weights follow the eye's sensitivity to each colour. Yellow (255, 255, 0) gives about 226
  // and gets black text; blue (0, 0, 255) gives about 29 and gets white.
  const double luminance = 0.299 * colour.Red() + 0.587 * colour.Green() + 0.114 * colour.Blue();
  m_colourButton->SetBackgroundColour(colour);
  m_colourButton->SetForegroundColour(luminance > 128 ? *wxBLACK : *wxWHITE);
  m_colourButton->Refresh();
}

}  // namespace

// Cancelling and closing without a modification both give nullopt, so the caller needn't tell them
// apart. The RTF is read while the dialog still exists.
std::optional<std::string> ShowGeneNotesDialog(wxWindow* parent, const std::string& notes) {
  NotesDialog dialog(parent, notes);
  if (dialog.ShowModal() != wxID_OK || !dialog.IsModified()) return std::nullopt;
  return dialog.GetNotesRtf();
}
