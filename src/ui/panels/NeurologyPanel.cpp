/*
 * Lets the user name the neurons of brain lobes, one lobe at a time. m_lobe holds the key of the
 * chosen lobe, and RefreshDisplay brings the choice, the line on its use and the neuron rows in
 * step with it. The names live in NeuronNameRegistry, where edits go at once, and Save is a step
 * of its own. m_unnamed remembers rows that should stay though the registry has no name for them,
 * so it has to be emptied when another lobe is shown. Rows of the list and entries of m_neurons
 * share their index.
 */
#include "ui/panels/NeurologyPanel.h"

#include <wx/button.h>
#include <wx/menu.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textdlg.h>

#include <algorithm>
#include <limits>

#include "model/queries/BrainLobes.h"
#include "model/vocabulary/NeuronNames.h"
#include "ui/panels/NameEntry.h"
#include "ui/panels/PanelHost.h"
#include "ui/panels/SavedNames.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"
#include "utils/DataDirectoryManager.h"

namespace {

// The order counts: ids up to kDeleteLobe belong to the row of the lobe, later ones to the row
// below the list. The handlers are bound to ranges of these ids.
enum : int {
  kAddLobe = 7001,
  kDeleteLobe,
  kAddNeuron,
  kEditNeuron,
  kClearNeuron,
  kReset,
  kSave,
  kFindGenes = 7010,
};

void Inform(wxWindow* parent, const wxString& title, const wxString& text) {
  wxMessageBox(text, title, wxOK | wxICON_INFORMATION, parent);
}

bool Confirm(wxWindow* parent, const wxString& title, const wxString& text) {
  return wxMessageBox(text, title, wxYES_NO | wxICON_QUESTION, parent) == wxYES;
}

}  // namespace

// A null button marks a command that is only in the context menu.
struct NeurologyPanel::Command {
  int id;
  const wchar_t* button;
  void (NeurologyPanel::*run)();
};

// The buttons are made in this order. An id that a button or menu item uses needs its row here,
// because the handler looks it up without a check.
const NeurologyPanel::Command NeurologyPanel::kCommands[] = {
    {kAddLobe, L"Add Lobe", &NeurologyPanel::AddLobe},
    {kDeleteLobe, L"Delete Lobe", &NeurologyPanel::DeleteLobe},
    {kAddNeuron, L"Add Neuron", &NeurologyPanel::AddNeuron},
    {kEditNeuron, L"Edit Neuron", &NeurologyPanel::EditNeuron},
    {kClearNeuron, L"Clear Neuron", &NeurologyPanel::ClearNeuron},
    {kReset, L"Reset to Defaults", &NeurologyPanel::ResetToDefaults},
    {kSave, L"Save", &NeurologyPanel::Save},
    {kFindGenes, nullptr, &NeurologyPanel::FindGenesUsingNeuron},
};

NeurologyPanel::NeurologyPanel(wxWindow* parent) : BasePanel(parent) {
  auto* sizer = new wxBoxSizer(wxVERTICAL);
  const wxSizerFlags block = wxSizerFlags().Expand().Border(wxALL, 10);
  sizer->Add(CreateLobeRow(), block);
  m_usage =
      new wxStaticText(this, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize, wxST_ELLIPSIZE_END);
  // The note colour depends on the theme, so it is set through a function that can be run again
  // and not just once.
  FollowTheme(*m_usage, [this] { m_usage->SetForegroundColour(GetNoteColour()); });
  sizer->Add(m_usage, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, 10));
  m_list =
      new DarkModeListCtrl(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLC_REPORT | wxLC_SINGLE_SEL);
  m_list->AppendColumn(wxS("Neuron ID"), wxLIST_FORMAT_LEFT, FromDIP(120));
  m_list->AppendColumn(wxS("Neuron Name"), wxLIST_FORMAT_LEFT, FromDIP(500));
  sizer->Add(m_list, wxSizerFlags(1).Expand().Border(wxLEFT | wxRIGHT, 10));
  sizer->Add(CreateNeuronButtons(), block);
  SetSizer(sizer);

  const auto run = [this](wxCommandEvent& event) {
    (this->*std::ranges::find(kCommands, event.GetId(), &Command::id)->run)();
  };
  // The buttons end at kSave, while the menu range reaches on to kFindGenes, which has no button.
  Bind(wxEVT_BUTTON, run, kAddLobe, kSave);
  Bind(wxEVT_MENU, run, kAddLobe, kFindGenes);
  // Only the two buttons for lobes depend on the game. Names of neurons can be edited for the
  // others too.
  Bind(
      wxEVT_UPDATE_UI, [this](wxUpdateUIEvent& event) { event.Enable(GetGame() == 3); }, kAddLobe,
      kDeleteLobe);
  Bind(
      wxEVT_UPDATE_UI, [](wxUpdateUIEvent& event) { event.Enable(HasUnsavedNames(SavedNames::Neurons)); },
      kSave);
  BindChoice(m_lobeChoice, [this](wxCommandEvent&) {
    const int chosen = GetChoiceSelection(m_lobeChoice);
    // The position in the choice is an index into m_lobes, which RefreshDisplay changes together
    // with the items.
    if (chosen != -1) ShowLobe(m_lobes[chosen].key);
  });
  m_list->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent&) { EditNeuron(); });
  m_list->Bind(wxEVT_CONTEXT_MENU,
               [this](wxContextMenuEvent& event) { ShowContextMenu(event.GetPosition()); });
  BindRenameKey(*m_list, [this] { EditNeuron(); });
}

wxSizer* NeurologyPanel::CreateLobeRow() {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  const wxSizerFlags centred = wxSizerFlags().CentreVertical();
  row->Add(new wxStaticText(this, wxID_ANY, wxS("Brain Lobe:")), wxSizerFlags(centred).Border(wxRIGHT, 5));
  // The choice starts empty and gets its items from RefreshDisplay.
  m_lobeChoice = CreateChoiceControl(this, wxID_ANY, {});
  m_lobeChoice->SetMinSize(FromDIP(wxSize(200, -1)));
  row->Add(m_lobeChoice, wxSizerFlags(centred).Border(wxRIGHT, 10));
  for (const Command& command : kCommands)
    if (command.id <= kDeleteLobe)
      row->Add(new wxButton(this, command.id, command.button), wxSizerFlags(centred).Border(wxRIGHT, 5));
  return row;
}

wxSizer* NeurologyPanel::CreateNeuronButtons() {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  for (const Command& command : kCommands) {
    if (command.id <= kDeleteLobe || !command.button) continue;
    // The spacer before Reset moves it and Save to the right edge.
    if (command.id == kReset) row->AddStretchSpacer();
    row->Add(new wxButton(this, command.id, command.button),
             wxSizerFlags().Border(command.id == kSave ? 0 : wxRIGHT, 5));
  }
  return row;
}

void NeurologyPanel::ShowContextMenu(wxPoint screenPosition) {
  const long row = GetSelectedRow();
  // The menu names the selected neuron, so without one there is no menu.
  if (row == -1) return;
  wxMenu menu;
  menu.Append(kEditNeuron, wxS("Edit Neuron Name"));
  menu.Append(kClearNeuron, wxS("Clear Neuron Name"));
  menu.AppendSeparator();
  menu.Append(kFindGenes, wxString::Format(wxS("Find All Genes Using Neuron %d"), m_neurons[row].first));
  PopupMenu(&menu, ScreenToClient(m_list->FindMenuPlace(screenPosition)));
}

// Lobes and neurons

void NeurologyPanel::SetGenomeDeferred(Genome* genome) {
  // This is compared while GetGenome still gives the old genome. With no lobe left, the next
  // RefreshDisplay takes the first one of the new genome.
  if (genome != GetGenome()) m_lobe.clear();
  BasePanel::SetGenomeDeferred(genome);
}

// Called for any change of the genome or of names. Controls are only touched when they show something else.
void NeurologyPanel::RefreshDisplay() {
  std::vector<NamedLobe> lobes = ListNamedLobes(GetGenome(), m_lobe);
  // An empty key means that no lobe is chosen yet, so the first of the list is taken. If there is
  // none, it stays empty and the commands that need a lobe refuse.
  if (m_lobe.empty() && !lobes.empty()) m_lobe = lobes.front().key;
  // The items are only replaced when the lobes differ, as this runs after each edit of a name too
  // and would disturb an open choice.
  if (lobes != m_lobes) {
    m_lobes = std::move(lobes);
    wxArrayString texts;
    for (const NamedLobe& lobe : m_lobes) texts.Add(ToWx(lobe.text));
    SetChoiceItems(m_lobeChoice, texts);
  }
  const auto shown = std::ranges::find(m_lobes, m_lobe, &NamedLobe::key);
  // A key that is not in the list shows as no selection.
  const int position = shown == m_lobes.end() ? -1 : static_cast<int>(shown - m_lobes.begin());
  if (GetChoiceSelection(m_lobeChoice) != position) SetChoiceSelection(m_lobeChoice, position);
  const wxString usage = ToWx(DescribeLobeUse(GetGenome(), m_lobe));
  if (m_usage->GetLabelText() != usage) m_usage->SetLabelText(usage);
  ShowNeurons();
}

void NeurologyPanel::ShowLobe(const std::string& key) {
  // Choosing the same lobe again keeps the rows that have no name yet.
  if (key == m_lobe) return;
  m_lobe = key;
  // The numbers belong to the lobe that was shown until now.
  m_unnamed.clear();
  RefreshDisplay();
}

// Joins the names of the registry with the rows that have none. try_emplace leaves an existing
// name alone: with a name for 2, and 2 and 5 in m_unnamed, the rows are 2 with its name and 5
// without. A lobe with neither gets a row for neuron 0, so a chosen lobe has at least one row, on
// which AddNeuron relies.
NeurologyPanel::Neurons NeurologyPanel::ListNeurons() const {
  if (m_lobe.empty()) return {};
  NeuronNameMap names = NeuronNameRegistry::Instance().GetLobeNeuronNames(GetGame(), m_lobe);
  for (const int neuron : m_unnamed) names.try_emplace(neuron);
  if (names.empty()) names.try_emplace(0);
  return {names.begin(), names.end()};
}

// Updates the list with as little change as possible. Where the numbers are the same, only the
// names are written, so the rows and the selection stay. Otherwise the rows are built anew.
void NeurologyPanel::ShowNeurons() {
  Neurons neurons = ListNeurons();
  if (neurons == m_neurons) return;
  const long selected = GetSelectedRow();
  // The neuron is looked up in the old rows before they are replaced, since its row may move.
  const int neuron = selected == -1 ? -1 : m_neurons[selected].first;
  const bool sameRows =
      std::ranges::equal(neurons, m_neurons, {}, &Neurons::value_type::first, &Neurons::value_type::first);
  m_neurons = std::move(neurons);
  if (!sameRows) m_list->DeleteAllItems();
  for (long row = 0; row < static_cast<long>(m_neurons.size()); ++row) {
    const auto& [number, name] = m_neurons[row];
    if (!sameRows) m_list->InsertItem(row, wxString::Format(wxS("%d"), number));
    m_list->SetItem(row, 1, ToWx(name));
    if (!sameRows && number == neuron) m_list->SelectRow(row);
  }
  // If the selected neuron is gone, the first row takes its place, so the commands for a neuron
  // have one to work on.
  if (GetSelectedRow() == -1 && !m_neurons.empty()) m_list->SelectRow(0);
}

long NeurologyPanel::GetSelectedRow() const {
  return m_list->GetFirstSelected();
}

// The registry takes the names of a lobe as a whole, so they are read, changed in one place and
// written back. An empty name removes the entry.
void NeurologyPanel::SetNeuronName(int neuron, const std::string& name) {
  NeuronNameRegistry& registry = NeuronNameRegistry::Instance();
  NeuronNameMap names = registry.GetLobeNeuronNames(GetGame(), m_lobe);
  if (name.empty())
    names.erase(neuron);
  else
    names[neuron] = name;
  m_unnamed.insert(neuron);  // the row stays when the name goes
  registry.SetLobeNeuronNames(GetGame(), m_lobe, names);
  ShowNeurons();
}

// The commands

bool NeurologyPanel::CheckLobe() {
  if (m_lobe.empty()) Inform(this, wxS("No Lobe Selected"), wxS("Please select a lobe first."));
  return !m_lobe.empty();
}

void NeurologyPanel::AddLobe() {
  wxTextEntryDialog dialog(this, wxS("Enter a 4-character lobe ID:"), wxS("Add New Lobe"));
  dialog.SetMaxLength(4);
  if (dialog.ShowModal() != wxID_OK) return;
  // Trim cuts only the blanks at the end here, so an answer of two letters and two blanks counts
  // as 2 characters and is refused.
  const wxString answer = dialog.GetValue().Trim();
  const std::string lobe = FromWx(answer);
  const auto refuse = [this](const wxString& reason) {
    wxMessageBox(reason, wxS("Invalid Lobe ID"), wxOK | wxICON_ERROR, this);
  };
  if (answer.length() != 4) return refuse(wxS("Lobe ID must be exactly 4 characters."));
  // The length above counts characters, this one the bytes of the converted text. Four characters
  // can take more than four bytes, and such an ID is refused too.
  if (lobe.size() != 4 || !NeuronNameRegistry::CanName(lobe))
    return refuse(wxS("A lobe ID can't have brackets or letters with accents."));
  // Names that exist already are no obstacle: after the message the lobe is shown like a new one.
  if (NeuronNameRegistry::Instance().LobeHasNames(GetGame(), lobe))
    Inform(this, wxS("Lobe Exists"),
           wxString::Format(wxS("Lobe '%s' already has custom names defined."), answer));
  // Nothing is stored yet. The lobe enters the registry when one of its neurons gets a name.
  ShowLobe(lobe);
}

void NeurologyPanel::DeleteLobe() {
  if (!CheckLobe()) return;
  wxString question =
      wxString::Format(wxS("Remove lobe '%s' from the neuron name registry?"), ToWx(PrintableLobeId(m_lobe)));
  if (HasLobe(GetGenome(), m_lobe))
    question +=
        wxS("\n\nNote: This lobe exists in the current genome. It will remain visible\nin the dropdown "
            "(because it's in the genome file), but any custom\nneuron names will be removed.");
  if (!Confirm(this, wxS("Confirm Delete"), question)) return;
  // The key is taken out of m_lobe before the removal, because a change of names can call
  // RefreshDisplay, which would go on with the removed lobe.
  const std::string removed = std::exchange(m_lobe, {});
  NeuronNameRegistry::Instance().RemoveLobe(GetGame(), removed);
  const std::vector<NamedLobe> left = ListNamedLobes(GetGenome());
  // A lobe of the genome is still listed after its names are gone, so the removed key is passed
  // over. If no other lobe is left, RefreshDisplay takes the first that is listed, which may be
  // the same one.
  const auto next = std::ranges::find_if(left, [&](const NamedLobe& lobe) { return lobe.key != removed; });
  m_unnamed.clear();
  if (next != left.end()) m_lobe = next->key;
  RefreshDisplay();
}

void NeurologyPanel::AddNeuron() {
  if (!CheckLobe()) return;
  // The new number follows that of the last row. After 0, 1 and 7 it is 8.
  int neuron = m_neurons.back().first;
  if (neuron < std::numeric_limits<int>::max()) {
    ++neuron;
  } else {  // the first number that is free
    neuron = 0;
    // Goes up by one for each row that holds the number reached so far, which needs rows in rising
    // order. With 0, 1, 3 and the largest int, it goes from 0 to 2, and 3 no longer matches, so 2
    // is free.
    for (const auto& row : m_neurons) neuron += row.first == neuron;
  }
  // The rows that are shown are all kept. Otherwise the row 0 that stands in for an empty lobe
  // would vanish as soon as neuron 1 is added.
  for (const auto& row : m_neurons) m_unnamed.insert(row.first);
  m_unnamed.insert(neuron);
  ShowNeurons();
  // The number is in m_unnamed by now, so ListNeurons has given it a row and the search finds it.
  const auto added = std::ranges::find(m_neurons, neuron, &Neurons::value_type::first);
  m_list->SelectRow(static_cast<long>(added - m_neurons.begin()));
}

void NeurologyPanel::EditNeuron() {
  const long row = GetSelectedRow();
  if (row == -1) return Inform(this, wxS("No Selection"), wxS("Please select a neuron to edit."));
  // This is a copy, so number and name hold even if the rows change while the dialog is open.
  const auto [neuron, name] = m_neurons[row];
  const auto answer = AskForNameText(this, wxString::Format(wxS("Enter name for Neuron %d:"), neuron),
                                     wxS("Edit Neuron Name"), name);
  // An answer of nothing but blanks becomes empty and removes the name, as ClearNeuron does.
  if (answer) SetNeuronName(neuron, StripBlanks(*answer));  // as the file has it
}

void NeurologyPanel::ClearNeuron() {
  const long row = GetSelectedRow();
  if (row == -1) return Inform(this, wxS("No Selection"), wxS("Please select a row to clear."));
  SetNeuronName(m_neurons[row].first, {});
}

void NeurologyPanel::FindGenesUsingNeuron() {
  const long row = GetSelectedRow();
  // A lobe can stand for several tissues, and none are found when the genome lacks it. Then there
  // is nothing to search for.
  const std::vector<int> tissues = FindLobeTissues(GetGenome(), m_lobe);
  PanelHost* host = FindPanelHost(this);
  if (row == -1 || tissues.empty() || !host) return;
  // For tissue 2 and neuron 5 the filter is neuron_ref:2:5. It takes one tissue, so the first is
  // used and the message tells of the others.
  host->ShowFilteredGenes(wxString::Format(wxS("neuron_ref:%d:%d"), tissues[0], m_neurons[row].first));
  if (tissues.size() > 1)
    Inform(this, wxS("Multiple Lobe Clones"),
           wxString::Format(wxS("Note: This lobe has %zu clones (tissues %s). Only showing genes for tissue "
                                "%d.\nGenes may reference the same neuron in other clones."),
                            tissues.size(), ToWx(JoinNumbers(tissues)), tissues[0]));
}

void NeurologyPanel::ResetToDefaults() {
  if (!CheckLobe()) return;
  const wxString question = wxString::Format(wxS("Reset neuron names for lobe '%s' to defaults?\n\nThis will "
                                                 "discard any custom names you've added for "
                                                 "this lobe."),
                                             ToWx(PrintableLobeId(m_lobe)));
  if (!Confirm(this, wxS("Confirm Reset"), question)) return;
  // For game 3 this is C3/neuron_names.txt.
  const std::string file = "C" + std::to_string(GetGame()) + "/neuron_names.txt";
  const auto names = ReadDefaultLobeNames(DataDirectoryManager::Instance().FindShippedDataFile(file), m_lobe);
  // Without default names the command ends here, before anything is changed, so the names of the
  // user remain.
  if (!names) {
    wxMessageBox(wxS("Could not find default neuron_names.txt file."), wxS("Error"), wxOK | wxICON_ERROR,
                 this);
    return;
  }
  // Rows that were only added by hand go too, so that just the defaults are left, or row 0 if
  // there are none.
  m_unnamed.clear();
  NeuronNameRegistry::Instance().SetLobeNeuronNames(GetGame(), m_lobe, *names);
  ShowNeurons();
}

void NeurologyPanel::Save() {
  SaveNamesOf(this, SavedNames::Neurons, GetGame(), SavedFrom::Page);
  RefreshDisplay();
}
