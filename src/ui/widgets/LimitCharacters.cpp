/*
 * Filters a text box in two stages. Single keys are checked before they reach the box, and text
 * that arrives otherwise, such as by pasting, is corrected after the change. The handlers refer to
 * the box itself and keep copies of `accept`.
 */
#include "ui/widgets/LimitCharacters.h"

namespace {

wxString Filter(const wxString& text, const std::function<wxUniChar(wxUniChar)>& accept) {
  wxString result;
  for (const wxUniChar character : text)
    if (const wxUniChar accepted = accept(character); accepted != 0) result += accepted;
  return result;
}

}  // namespace

void LimitCharacters(wxTextCtrl& box, std::function<wxUniChar(wxUniChar)> accept) {
  // A key that counts for nothing must not replace what is selected.
  box.Bind(wxEVT_CHAR, [&box, accept](wxKeyEvent& event) {
    const wxUniChar key = event.GetUnicodeKey();
    const bool isText = key >= ' ' && key != WXK_DELETE && !event.ControlDown() && !event.AltDown();
    // Control keys and shortcuts count as accepted unchanged, so they reach the box as usual.
    const wxUniChar accepted = isText ? accept(key) : key;
    if (accepted == key)
      event.Skip();
    else if (accepted != 0)
      box.WriteText(accepted);
  });
  // The control sets its cursor only after this event.
  box.Bind(wxEVT_TEXT, [&box, accept](wxCommandEvent& event) {
    event.Skip();
    // SetValue below sends this event again. The comparison ends the cycle, provided that `accept`
    // leaves its own results unchanged.
    if (Filter(box.GetValue(), accept) == box.GetValue()) return;
    box.CallAfter([&box, accept] {
      const wxString text = box.GetValue();
      const long cursor = box.GetInsertionPoint();
      box.SetValue(Filter(text, accept));
      // With digits only, "a1b2" and the cursor at 3 become "12" and 1.
      box.SetInsertionPoint(static_cast<long>(Filter(text.Left(cursor), accept).length()));
    });
  });
}
