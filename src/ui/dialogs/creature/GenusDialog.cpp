/*
 * Builds the editor for a genus gene: the genus and the monikers of both parents in a grid, with a
 * note below. Games before the third also get a length limit on the monikers and a locked header.
 */
#include <algorithm>

#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/widgets/LimitCharacters.h"

namespace {

constexpr int kSpecies = 2001, kMother = 2002, kFather = 2003;
// The limit in games 1 and 2, unless the control already holds more: a text of 6 characters raises
// it to 6.
constexpr std::size_t kOldMonikerLength = 4;

class GenusDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    wxStaticBoxSizer* box = AddBox(wxS("Species Gene"));
    const Place grid = AddGrid(box);
    AddRow(grid, "genus", {.id = kSpecies});
    AddMoniker(grid, "mum", kMother);
    AddMoniker(grid, "dad", kFather);
    auto* note = new wxStaticText(box->GetStaticBox(), wxID_ANY,
                                  wxS("(Moniker information is automatic after the first generation)"));
    note->SetFont(note->GetFont().Smaller());
    box->Add(note, 0, wxALIGN_CENTRE_HORIZONTAL | wxALL, FromDIP(5));
    if (GetGame() < 3) LockHeader();
  }

  void AddMoniker(const Place& grid, const char* key, int id) {
    auto& text = static_cast<wxTextCtrl&>(*AddRow(grid, key, {.id = id}).GetControl());
    // Characters up to 0xFF pass unchanged, and for those above it the function returns the null
    // character.
    LimitCharacters(text, [](wxUniChar typed) { return typed <= 0xFF ? typed : wxUniChar(0); });
    // The control shows nothing at all of a text beyond its limit.
    if (GetGame() < 3) text.SetMaxLength(std::max(kOldMonikerLength, text.GetValue().length()));
  }
};

}  // namespace

BaseGeneDialog* MakeGenusDialog(const GeneDialogType& type, DialogContext context) {
  return new GenusDialog(type, std::move(context));
}
