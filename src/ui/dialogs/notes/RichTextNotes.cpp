/*
 * Carries notes into the toolkit's rich text control and back. Loading parses the notes into
 * paragraphs of styled runs and builds the buffer's object tree from them by hand; reading walks
 * that tree and collects the runs again, which can then be written as RTF. Two functions translate
 * the style of a run, one for each direction.
 */
#include "ui/dialogs/notes/RichTextNotes.h"

#include "notes/RtfNotes.h"
#include "ui/widgets/ToWx.h"

namespace {

// A face, size or colour that isn't set keeps the default of TextStyle, while an unset weight,
// slant or underline counts as off. Of the weights, just wxFONTWEIGHT_BOLD counts as bold.
TextStyle FromRichTextStyle(const wxRichTextAttr& attributes) {
  TextStyle style;
  if (attributes.HasFontFaceName() && !attributes.GetFontFaceName().empty())
    style.face = FromWx(attributes.GetFontFaceName());
  if (attributes.HasFontPointSize()) style.points = attributes.GetFontSize();
  style.bold = attributes.HasFontWeight() && attributes.GetFontWeight() == wxFONTWEIGHT_BOLD;
  style.italic = attributes.HasFontItalic() && attributes.GetFontStyle() == wxFONTSTYLE_ITALIC;
  style.underline = attributes.HasFontUnderlined() && attributes.GetFontUnderlined();
  if (const wxColour& colour = attributes.GetTextColour(); attributes.HasTextColour() && colour.IsOk())
    style.colour = {colour.Red(), colour.Green(), colour.Blue()};
  return style;
}

}  // namespace

// Sets each attribute, also those that are off, so that nothing of the control's basic style shows
// through in text with a style of its own.
wxRichTextAttr ToRichTextStyle(const TextStyle& style) {
  wxRichTextAttr attributes;
  attributes.SetFontFaceName(ToWx(style.face));
  attributes.SetFontPointSize(style.points);
  attributes.SetFontFamily(wxFONTFAMILY_ROMAN);
  attributes.SetFontWeight(style.bold ? wxFONTWEIGHT_BOLD : wxFONTWEIGHT_NORMAL);
  attributes.SetFontStyle(style.italic ? wxFONTSTYLE_ITALIC : wxFONTSTYLE_NORMAL);
  attributes.SetFontUnderlined(style.underline);
  attributes.SetTextColour(wxColour(style.colour.red, style.colour.green, style.colour.blue));
  return attributes;
}

wxRichTextCtrl* CreateNotesControl(wxWindow* parent, const wxSize& size, const wxRichTextAttr& basicStyle,
                                   bool editable) {
  auto* control = new wxRichTextCtrl(parent, wxID_ANY, wxString(), wxDefaultPosition, size,
                                     wxBORDER_SIMPLE | wxRE_MULTILINE | (editable ? 0 : wxRE_READONLY));
  control->SetFont(basicStyle.GetFont());
  // The paper is white whatever the theme, so `basicStyle` should bring a dark text colour.
  control->SetBackgroundColour(*wxWHITE);
  control->SetBasicStyle(basicStyle);
  control->SetMargins(control->FromDIP(wxPoint(6, 4)));
  return control;
}

void LoadNotesIntoRichText(wxRichTextCtrl& control, const std::string& notes) {
  control.Clear();
  if (notes.empty()) return;
  const bool hasStyles = IsRtf(notes);  // plain text looks as the control has it
  wxRichTextBuffer& buffer = control.GetBuffer();
  // A cleared buffer still has one empty paragraph, which would stand as a blank line above the
  // notes.
  buffer.DeleteChildren();
  for (const TextParagraph& runs : ReadNotes(notes).paragraphs) {
    auto* paragraph = new wxRichTextParagraph(&buffer);
    buffer.AppendChild(paragraph);
    for (const TextRun& run : runs) {
      wxRichTextAttr style = hasStyles ? ToRichTextStyle(run.style) : wxRichTextAttr();
      paragraph->AppendChild(new wxRichTextPlainText(ToWx(run.text), paragraph, &style));
    }
    // The toolkit wants something to put the caret into.
    if (runs.empty()) paragraph->AppendChild(new wxRichTextPlainText(wxString(), paragraph));
  }
  // Objects added by hand have no text positions yet. The ranges have to be worked out before the
  // layout and the caret can use them.
  buffer.UpdateRanges();
  buffer.Invalidate(wxRICHTEXT_ALL);
  control.GetCommandProcessor()->ClearCommands();
  control.LayoutContent();
  control.SetInsertionPoint(0);
  control.Refresh();
}

FormattedText ReadRichText(const wxRichTextCtrl& control) {
  FormattedText text;
  bool isFirst = true;
  for (const wxRichTextObject* child : control.GetBuffer().GetChildren()) {
    const auto* paragraph = dynamic_cast<const wxRichTextParagraph*>(child);
    if (!paragraph) continue;
    // Ends the paragraph before, not the current one, so 3 paragraphs give 2 ends and no blank one
    // is added at the bottom.
    if (!isFirst) text.EndParagraph();
    isFirst = false;
    // Objects other than plain text, such as pictures, are left out. The run's attributes are
    // combined with those it inherits, so text without a style gets the one it is shown in.
    for (const wxRichTextObject* object : paragraph->GetChildren())
      if (const auto* run = dynamic_cast<const wxRichTextPlainText*>(object))
        text.AppendText(FromWx(run->GetText()),
                        FromRichTextStyle(paragraph->GetCombinedAttributes(run->GetAttributes())));
  }
  return text;
}

std::string RichTextToRtf(const wxRichTextCtrl& control) {
  return WriteRtfNotes(ReadRichText(control));
}
