/*
 * Lets the user pick a kind of gene, name it and go on to its editor, and works out where in the
 * genome it will go. CreateNewGene and CreateNewGeneAfter settle the place and show a modeless
 * window. For each gene OnCreate makes the gene, asks for a caption, fills in the header from the
 * preferences and passes it all to the editor with an insert index. Since the genome can change
 * while the window is open, that index is worked out anew for each gene.
 */
#include "ui/editor/NewGeneDialog.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/textdlg.h>

#include "model/core/Genome.h"
#include "model/queries/NewGene.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/panels/GenomeWindow.h"
#include "ui/panels/PanelHost.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"

namespace {

enum ControlId { kCreate = 6001, kCreateAndClose, kKindChoice };

// A header of the kind's own counts only while its useCustom is set. The general one is returned
// with that flag cleared, so SetHeader can tell from it which of the two it got.
DefaultGeneHeader GetDefaultHeader(const GeneKind& kind) {
  const PreferenceOptions& options = Preferences::GetOptions();
  const auto own = options.customGeneHeaders.find(kind.headerKey);
  if (own != options.customGeneHeaders.end() && own->second.useCustom) return own->second;
  DefaultGeneHeader general = options.defaultGeneHeader;
  general.useCustom = false;
  return general;
}

void SetHeader(Gene& gene, const DefaultGeneHeader& header) {
  const int game = gene.GetGame();
  const auto flag = [](bool isSet, std::uint8_t bit) { return isSet ? bit : std::uint8_t{0}; };
  gene.generation = 0;
  gene.switch_on = header.switchOn;
  gene.mutability_degree = header.mutabilityWeighting;
  // The remainder keeps a variant that is too high within range: one past the last becomes 0.
  // Games other than 3 get 0.
  gene.expression_variant = game == 3 ? header.variant % (kLastExpressionVariant + 1) : 0;
  // A sex of 1 or 2 sets one flag, and any other value sets neither, so the two are never set
  // together. The carry option is ignored for game 1.
  gene.mutability =
      flag(header.mutableGene, GeneFlags::Mutable) | flag(header.duplicable, GeneFlags::Duplicable) |
      flag(header.removable, GeneFlags::Cut) | flag(header.sex == 1, GeneFlags::MaleOnly) |
      flag(header.sex == 2, GeneFlags::FemaleOnly) | flag(header.carry && game > 1, GeneFlags::DoNotExpress);
  // A creature can't do without its genus, whatever mutations may do to other genes.
  if (gene.IsGenus() && !header.useCustom) gene.mutability = 0;
}

// Stays open for more genes of the same kind.
class NewGeneDialog : public GenomeWindow<wxDialog> {
 public:
  // Null for the end.
  NewGeneDialog(PanelHost& host, const Gene* previousGene);

 private:
  void OnCreate(bool closeAfter);
  std::int64_t FindInsertIndex(const Genome& genome) const;

  PanelHost& m_host;
  // In the order of the rows in the choice control, so that a selected row is also an index here.
  std::vector<GeneKind> m_kinds;
  // A unique id still finds the gene after others were inserted or removed before it. 0 stands for
  // no gene.
  std::uint64_t m_previousGene = 0;  // which may move while the window is open
  // The index that was right when the window opened, as a fallback; -1 if there was no previous
  // gene.
  std::int64_t m_insertIndex = -1;
  wxWindow* m_kindChoice;
};

NewGeneDialog::NewGeneDialog(PanelHost& host, const Gene* previousGene)
    : GenomeWindow(&host, wxS("New Gene"), wxDEFAULT_DIALOG_STYLE),
      m_host(host),
      m_kinds(GetCreatableKinds(host.GetGenome()->GetGameVersion())) {
  // This has to come before the names are listed, or rows and kinds would no longer match.
  std::erase_if(m_kinds, [](const GeneKind& kind) { return !HasGeneEditor(kind.type, kind.subtype); });
  if (previousGene) {
    m_previousGene = previousGene->uniqueId;
    m_insertIndex = host.GetGenome()->IndexOf(previousGene) + 1;
  }
  const int border = FromDIP(5);
  auto* main = new wxBoxSizer(wxVERTICAL);
  auto* box = new wxStaticBoxSizer(wxVERTICAL, this, wxS("Gene Type"));
  wxArrayString names;
  for (const GeneKind& kind : m_kinds) names.push_back(ToWx(kind.name));
  m_kindChoice = CreateChoiceControl(box->GetStaticBox(), kKindChoice, names);
  m_kindChoice->SetMinSize(FromDIP(wxSize(400, -1)));
  box->Add(m_kindChoice, 0, wxEXPAND | wxALL, border);
  main->Add(box, 0, wxEXPAND | wxALL, border * 2);

  auto* buttons = new wxBoxSizer(wxHORIZONTAL);
  buttons->Add(new wxButton(this, wxID_CANCEL, wxS("Cancel")), 0, wxALL, border);
  buttons->Add(new wxButton(this, kCreate, wxS("Create")), 0, wxALL, border);
  buttons->Add(new wxButton(this, kCreateAndClose, wxS("Create and Close")), 0, wxALL, border);
  main->Add(buttons, 0, wxALIGN_CENTRE_HORIZONTAL | wxALL, border * 2);
  SetSizerAndFit(main);

  BindAction(*this, wxEVT_BUTTON, wxID_CANCEL, [this] { Close(); });
  BindAction(*this, wxEVT_BUTTON, kCreate, [this] { OnCreate(false); });
  BindAction(*this, wxEVT_BUTTON, kCreateAndClose, [this] { OnCreate(true); });
  CentreDialog(*this);
  m_kindChoice->SetFocus();
}

// If the previous gene was at 4 when the window opened, m_insertIndex is 5. Should it have moved
// to 7 since, the result is 8; if it can't be found, the result is 5.
std::int64_t NewGeneDialog::FindInsertIndex(const Genome& genome) const {
  const int previous = m_previousGene ? genome.IndexOf(genome.FindGeneByUniqueId(m_previousGene)) : -1;
  return previous >= 0 ? previous + 1 : m_insertIndex;
}

void NewGeneDialog::OnCreate(bool closeAfter) {
  const auto report = [this](const wxString& text) {
    wxMessageBox(text, wxS("Error"), wxOK | wxICON_ERROR, this);
  };
  Genome* genome = GetGenome();
  if (!genome) return report(wxS("No genome available for gene creation."));
  const int selected = GetChoiceSelection(m_kindChoice);
  // With nothing selected the first kind is taken. An empty list of kinds makes at() throw.
  const GeneKind kind = m_kinds.at(static_cast<std::size_t>(std::max(selected, 0)));
  std::string error;
  GeneInsertEntry entry;
  // Made before the question about the caption, so that a kind that can't be created is reported
  // before the user types anything.
  entry.gene = MakeNewGene(*genome, kind, error);
  if (!entry.gene) return report(ToWx(error));

  const wxString noCaption = wxS("<no caption>");
  const wxString name = ToWx(kind.name);
  const wxString caption = wxGetTextFromUser(
      wxString::Format(wxS("Enter a caption for new %s gene or press 'Ok' for default name '%s - %s'"), name,
                       noCaption, name),
      wxS("Name Gene"), noCaption, this);
  // Cancel and an emptied text field both give an empty string, and either one gives up this gene.
  // The window stays open.
  if (caption.empty()) return;
  SetHeader(*entry.gene, GetDefaultHeader(kind));
  entry.caption = MakeNewGeneCaption(entry.gene->gene_id, FromWx(caption), kind);
  // If the editor doesn't open, the window stays, even after "Create and Close".
  if (OpenNewGeneEditor(m_host, std::move(entry), FindInsertIndex(*genome)) && closeAfter) Close();
}

// The constructor of NewGeneDialog uses the genome without checking it, so both ways in ask here
// first.
bool HasGenome(PanelHost& host) {
  if (host.GetGenome()) return true;
  wxMessageBox(wxS("Open a genome first."), wxS("No Genome"), wxOK | wxICON_WARNING, host.GetWindow());
  return false;
}

}  // namespace

void CreateNewGene(PanelHost& host, std::optional<std::size_t> selectedGene) {
  if (!HasGenome(host)) return;
  const int place = Preferences::GetOptions().newGeneInsertionMode;
  // Without a selected gene there is nothing to go behind, so the user isn't asked and the gene
  // goes to the end. The same holds for modes other than AfterSelection and Ask.
  bool afterSelection = selectedGene && place == InsertionPlace::AfterSelection;
  if (selectedGene && place == InsertionPlace::Ask) {
    wxMessageDialog question(
        host.GetWindow(),
        wxString::Format(wxS("Insert new gene after gene #%zu, or at the end of the genome?"), *selectedGene),
        wxS("Insert Location"), wxYES_NO | wxCANCEL | wxICON_QUESTION);
    question.SetYesNoLabels(wxS("After Selection"), wxS("At End"));
    const int answer = question.ShowModal();
    if (answer == wxID_CANCEL) return;
    afterSelection = answer == wxID_YES;
  }
  (new NewGeneDialog(host, afterSelection ? host.GetGenome()->GetGene(*selectedGene) : nullptr))->Show();
}

// The caller has named the place, so the preference for it plays no part.
void CreateNewGeneAfter(PanelHost& host, std::size_t position) {
  if (HasGenome(host)) (new NewGeneDialog(host, host.GetGenome()->GetGene(position)))->Show();
}
