/*
 * Lists the numbered name slots of one game and lets the user rename, describe, add, delete and
 * save them. One class serves both chemicals and poses, and a NameSlotTexts holds what differs
 * between them. Buttons and menu items meet in kCommands, which gives the method to run and the
 * test that enables it. Edits go through Store to the shared names, and ShowSlots then reads them
 * back into m_slots, the rows that the virtual list draws from. Whoever changes m_slots must also
 * set the item count of the list.
 */
#include "ui/panels/NameSlotPanel.h"

#include <wx/button.h>
#include <wx/menu.h>
#include <wx/msgdlg.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/srchctrl.h>
#include <wx/statbox.h>
#include <wx/stattext.h>

#include <algorithm>

#include "model/vocabulary/NameListener.h"
#include "ui/panels/ChemicalCatalogue.h"
#include "ui/panels/NameEntry.h"
#include "ui/panels/PanelHost.h"
#include "ui/panels/SavedNames.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"
#include "utils/LetterCase.h"

// What differs between the two kinds of page. Texts with %d take a slot number, and those with %s
// take a name that ShortName has cut.
struct NameSlotTexts {
  SavedNames list;
  int firstNamed;  // the games have a name of their own for those before
  const wchar_t *title, *nameColumn, *descriptionColumn, *searchHint;
  const wchar_t *singular, *plural;
  const wchar_t *findGenes, *geneFilter, *addHere, *add;
  const wchar_t* nothingSelected;
  const wchar_t *rename, *renameTitle, *renameEmpty;
  const wchar_t *describe, *describeTitle, *describeEmpty;
  const wchar_t *deleteEmpty, *noneFree;
  const wchar_t *newName, *newNameTitle, *newNameStart;
  const wchar_t *newDescription, *newDescriptionTitle, *newDescriptionStart;
};

namespace {

constexpr NameSlotTexts kChemicals = {
    .list = SavedNames::Chemicals,
    .firstNamed = 1,
    .title = L"Chemical List",
    .nameColumn = L"Chemical Name",
    .descriptionColumn = L"Chemical Description",
    .searchHint = L"Search chemical names and descriptions...",
    .singular = L"chemical",
    .plural = L"chemicals",
    .findGenes = L"&Find All Genes Using This Chemical",
    .geneFilter = L"chemical_ref:%d",
    .addHere = L"&New Chemical Here",
    .add = L"&New Chemical",
    .nothingSelected = L"No chemical selected",
    .rename = L"Rename Chemical '%s'",
    .renameTitle = L"Rename Chemical",
    .renameEmpty = L"Chemical %d is empty and cannot be renamed",
    .describe = L"Edit Caption '%s'",
    .describeTitle = L"Edit Chemical Caption",
    .describeEmpty = L"Chemical %d is empty and the caption cannot be edited",
    .deleteEmpty = L"Chemical %d is already deleted",
    .noneFree = L"No empty chemical slots available",
    .newName = L"Enter a name for chemical %d",
    .newNameTitle = L"Name Chemical",
    .newNameStart = L"<un-named chemical>",
    .newDescription = L"Enter a caption for chemical %d",
    .newDescriptionTitle = L"Caption for new Chemical",
    .newDescriptionStart = L"<no-caption>",
};

constexpr NameSlotTexts kPoses = {
    .list = SavedNames::Poses,
    .firstNamed = 0,
    .title = L"Pose List",
    .nameColumn = L"Pose Name",
    .descriptionColumn = L"Pose Description",
    .searchHint = L"Search pose names and descriptions...",
    .singular = L"pose",
    .plural = L"poses",
    .findGenes = L"&Find All Genes Using This Pose",
    .geneFilter = L"pose_ref:%d",
    .addHere = L"&New Pose Here",
    .add = L"&New Pose",
    .nothingSelected = L"No pose selected",
    .rename = L"Rename Pose '%s'",
    .renameTitle = L"Rename Pose",
    .renameEmpty = L"Pose %d is empty and cannot be renamed",
    .describe = L"Describe Pose '%s'",
    .describeTitle = L"Edit Pose Description",
    .describeEmpty = L"Pose %d is empty and the description cannot be edited",
    .deleteEmpty = L"Pose %d is already deleted",
    .noneFree = L"No empty pose slots available",
    .newName = L"Enter a name for pose %d",
    .newNameTitle = L"Name Pose",
    .newNameStart = L"<un-named pose>",
    .newDescription = L"Enter a description for pose %d",
    .newDescriptionTitle = L"Description for new Pose",
    .newDescriptionStart = L"",
};

// The panel binds the range from kDelete to kSave as a whole. A control with an id in it needs a
// row in kCommands, because the lookups use what they find without a check.
enum : int {
  kDelete = 7000,
  kRename,
  kDescribe,
  kAdd,
  kAddHere,
  kImport,
  kExport,
  kFindGenes,
  kSave = 7010,
};
constexpr int kSearchDelayMilliseconds = 150;

void Complain(wxWindow* parent, const wxString& text) {
  wxMessageBox(text, wxS("Error"), wxOK | wxICON_ERROR, parent);
}
void Warn(wxWindow* parent, const wxString& text) {
  wxMessageBox(text, wxS("Warning"), wxOK | wxICON_WARNING, parent);
}

}  // namespace

// A virtual list that stores no texts and asks for each cell when it draws. It reads the rows of
// the panel itself, so a change there shows after SetItemCount and Refresh.
class NameSlotPanel::List : public DarkModeListCtrl {
 public:
  List(wxWindow* parent, const std::vector<NameSlot>& slots)
      : DarkModeListCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                         wxLC_REPORT | wxLC_VIRTUAL | wxLC_SINGLE_SEL),
        m_slots(slots) {}

 private:
  wxString OnGetItemText(long row, long column) const override {
    // ShowSlots replaces the rows before it sets the new count, so the list may ask for a row that
    // is gone.
    if (row < 0 || static_cast<std::size_t>(row) >= m_slots.size()) return {};
    const NameSlot& slot = m_slots[row];
    return column == 0 ? wxString::Format(wxS("%d"), slot.number)
                       : ToWx(column == 1 ? slot.name : slot.description);
  }

  // A reference to m_slots of the panel, not a copy, so the vector has to be changed in place and
  // outlive the drawing.
  const std::vector<NameSlot>& m_slots;
};

// One row for each command, read by the buttons, the menu and the enabling alike.
struct NameSlotPanel::Command {
  int id;
  const wchar_t* button;  // none for one that is only in the menu
  void (NameSlotPanel::*run)();
  bool (NameSlotPanel::*mayRun)() const;
  bool isForChemicals = false;  // only
};

// The buttons appear in this order, and those after the separator go to the right side. The null
// members of the separator are not called, since its id lies outside the bound range.
const NameSlotPanel::Command NameSlotPanel::kCommands[] = {
    {kDelete, L"Delete", &NameSlotPanel::Delete, &NameSlotPanel::HasNamed},
    {kRename, L"Rename", &NameSlotPanel::Rename, &NameSlotPanel::HasNamed},
    {kDescribe, L"Edit Description", &NameSlotPanel::Describe, &NameSlotPanel::HasNamed},
    {kAdd, L"Add", &NameSlotPanel::Add, &NameSlotPanel::HasGame},
    {kAddHere, L"Add Here", &NameSlotPanel::AddHere, &NameSlotPanel::HasEditable},
    {kFindGenes, nullptr, &NameSlotPanel::FindGenes, &NameSlotPanel::HasSelected},
    {wxID_SEPARATOR, nullptr, nullptr, nullptr},
    {kImport, L"Import From Catalogue", &NameSlotPanel::Import, &NameSlotPanel::CanImport, true},
    {kExport, L"Export As Catalogue", &NameSlotPanel::Export, &NameSlotPanel::CanExport, true},
    {kSave, L"Save", &NameSlotPanel::Save, &NameSlotPanel::HasUnsaved},
};

NameSlotPanel::NameSlotPanel(wxWindow* parent, NameFile file)
    : BasePanel(parent), m_file(file), m_texts(file == NameFile::Poses ? kPoses : kChemicals) {
  const wxSizerFlags row = wxSizerFlags().Expand().Border(wxALL, 5);
  auto* sizer = new wxBoxSizer(wxVERTICAL);
  sizer->Add(CreateSearchBar(), row);  // first, as the Tab key goes
  auto* box = new wxStaticBoxSizer(wxVERTICAL, this, m_texts.title);
  m_list = new List(this, m_slots);
  m_list->AppendColumn(wxS("Number"), wxLIST_FORMAT_LEFT, FromDIP(60));
  m_list->AppendColumn(m_texts.nameColumn, wxLIST_FORMAT_LEFT, FromDIP(180));
  m_list->AppendColumn(m_texts.descriptionColumn, wxLIST_FORMAT_LEFT, FromDIP(300));
  m_counts =
      new wxStaticText(this, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize, wxST_NO_AUTORESIZE);
  box->Add(m_list, wxSizerFlags(row).Proportion(1));
  box->Add(CreateButtons(), row);
  box->Add(m_counts, row);
  sizer->Add(box, wxSizerFlags(row).Proportion(1));
  SetSizer(sizer);
  // No genome is set yet, so the counts start with those of game 0, which is what GetGame gives
  // without one.
  ShowCounts(GetNameSlots(0, m_file));

  Bind(
      wxEVT_BUTTON, [this](wxCommandEvent& event) { Run(event.GetId()); }, kDelete, kSave);
  Bind(
      wxEVT_MENU, [this](wxCommandEvent& event) { Run(event.GetId()); }, kDelete, kSave);
  // wxWidgets asks this for the buttons while idle and for the menu items before the menu opens,
  // so both follow the same tests.
  Bind(
      wxEVT_UPDATE_UI,
      [this](wxUpdateUIEvent& event) {
        const auto* command = std::ranges::find(kCommands, event.GetId(), &Command::id);
        event.Enable((this->*command->mayRun)());
      },
      kDelete, kSave);
  m_list->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent&) { Activate(); });
  m_list->Bind(wxEVT_CONTEXT_MENU,
               [this](wxContextMenuEvent& event) { ShowContextMenu(event.GetPosition()); });
  // The key does not pass through the enabling above, so Rename has to check the state itself.
  BindRenameKey(*m_list, [this] { Rename(); });
  m_list->Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
    // The list still needs the event for its own layout.
    event.Skip();
    FitColumns();
  });
}

wxWindow* NameSlotPanel::CreateSearchBar() {
  m_searchBar = new wxPanel(this);
  m_searchBox =
      new wxSearchCtrl(m_searchBar, wxID_ANY, wxString(), wxDefaultPosition, FromDIP(wxSize(300, -1)));
  m_searchBox->SetDescriptiveText(m_texts.searchHint);
  m_searchBox->ShowCancelButton(true);
  auto* sizer = new wxBoxSizer(wxHORIZONTAL);
  sizer->Add(m_searchBox, wxSizerFlags().CentreVertical());
  m_searchBar->SetSizer(sizer);
  m_searchBar->Hide();

  // Starting the timer again cancels the running wait, so a quickly typed word filters once, 150
  // ms after its last letter.
  m_searchBox->Bind(wxEVT_TEXT,
                    [this](wxCommandEvent&) { m_searchTimer.StartOnce(kSearchDelayMilliseconds); });
  // Clear sends a text event, so the rows come back through the timer as after typing.
  m_searchBox->Bind(wxEVT_SEARCH_CANCEL, [this](wxCommandEvent&) { m_searchBox->Clear(); });
  m_searchTimer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) {
    m_filter = ToLowerCase(FromWx(m_searchBox->GetValue()));
    ShowSlots();
  });
  // The hook sees Escape before the search box can use it for itself.
  m_searchBar->Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) {
    if (event.GetKeyCode() == WXK_ESCAPE)
      ToggleSearch();
    else
      event.Skip();
  });
  return m_searchBar;
}

// In one row, or in two where the window is narrow.
wxSizer* NameSlotPanel::CreateButtons() {
  auto* left = new wxBoxSizer(wxHORIZONTAL);
  auto* right = new wxBoxSizer(wxHORIZONTAL);
  // The spacer pushes the buttons of this side to the right edge.
  right->AddStretchSpacer();
  wxSizer* side = left;
  for (const Command& command : kCommands) {
    if (command.id == wxID_SEPARATOR)
      side = right;
    else if (command.button && (!command.isForChemicals || m_file == NameFile::Chemicals))
      side->Add(new wxButton(this, command.id, command.button), wxSizerFlags().Border(wxALL, 2));
  }
  auto* both = new wxBoxSizer(wxHORIZONTAL);
  both->Add(left);
  both->Add(right, wxSizerFlags(1).Expand());
  // Skip lets the window lay out its sizer after this handler, by then with the new orientation.
  Bind(wxEVT_SIZE, [this, left, right, both](wxSizeEvent& event) {
    event.Skip();
    // With sides of 400 and 250 pixels and no scaling, 680 are needed, so a panel of 679 puts the
    // buttons in two rows.
    const int needed = left->CalcMin().x + right->CalcMin().x + FromDIP(30);  // with the borders around
    both->SetOrientation(event.GetSize().x < needed ? wxVERTICAL : wxHORIZONTAL);
  });
  return both;
}

void NameSlotPanel::ShowContextMenu(wxPoint screenPosition) {
  wxMenu menu;
  menu.Append(kRename, wxS("&Rename"));
  menu.Append(kDescribe, wxS("&Edit Description"));
  menu.Append(kDelete, wxS("&Delete"));
  menu.AppendSeparator();
  menu.Append(kFindGenes, m_texts.findGenes);
  menu.AppendSeparator();
  menu.Append(kAddHere, m_texts.addHere);
  menu.Append(kAdd, m_texts.add);
  // The menu belongs to the panel and not to the list, so its commands arrive at the handlers of
  // the constructor, and the place is turned into the coordinates of the panel.
  PopupMenu(&menu, ScreenToClient(m_list->FindMenuPlace(screenPosition)));
}

void NameSlotPanel::Run(int id) {
  (this->*std::ranges::find(kCommands, id, &Command::id)->run)();
}

void NameSlotPanel::Activate() {
  const NameSlot* slot = GetSelected();
  // This also rules out a null slot, so it has to come before the first use of it.
  if (!HasEditable()) return;
  if (slot->IsFree())
    NameFree(slot->number);
  else
    Rename();
}

// The list

void NameSlotPanel::RefreshDisplay() {
  // The page may be refreshed often. As long as neither the game nor the revision of its names has
  // changed, the rows and the selection are left alone.
  if (m_shown == std::pair(GetGame(), GetNamesRevision(GetGame()))) return;
  ShowSlots();
}

// Reads the names anew, filters them and selects the same slot again. It does the work even when
// nothing has changed, as a new filter needs it, and notes the revision so that the next
// RefreshDisplay can return early.
void NameSlotPanel::ShowSlots() {
  // The slot is remembered by its number, because a filter moves the rows, and before m_slots is
  // replaced, because GetSelected looks in there. An empty list asks for slot 0, and -1 matches no
  // slot when nothing was selected.
  const int selected = m_list->GetItemCount() == 0 ? 0 : HasSelected() ? GetSelected()->number : -1;
  m_slots = GetNameSlots(GetGame(), m_file);
  m_shown = {GetGame(), GetNamesRevision(GetGame())};
  // The counts are taken before the filter, so they tell of the whole game.
  ShowCounts(m_slots);
  if (!m_filter.empty())
    std::erase_if(m_slots, [this](const NameSlot& slot) { return !slot.Contains(m_filter); });
  // The selection belongs to a row, which may hold another slot from now on.
  m_list->SetItemState(-1, 0, wxLIST_STATE_SELECTED);
  m_list->SetItemCount(static_cast<long>(m_slots.size()));
  SelectSlot(selected);
  // The count may be the same while the texts differ, so the rows are drawn again in any case.
  m_list->Refresh();
}

// Slots before firstNamed count as in use even when they are empty. Of ten chemical slots with 0,
// 4 and 7 empty, only 4 and 7 are free, which gives 8 in use and 2 free.
void NameSlotPanel::ShowCounts(const std::vector<NameSlot>& all) {
  const int free = static_cast<int>(std::ranges::count_if(
      all, [this](const NameSlot& slot) { return slot.number >= m_texts.firstNamed && slot.IsFree(); }));
  const int used = static_cast<int>(all.size()) - free;
  m_counts->SetLabelText(wxString::Format(wxS("%d %s in use, %d %s free"), used,
                                          used == 1 ? m_texts.singular : m_texts.plural, free,
                                          free == 1 ? wxS("slot") : wxS("slots")));
}

// Gives the last column the width that is left, with room kept for a scroll bar. Without scaling,
// a client width of 700, a bar of 17 and columns of 60 and 180 leave 443. At a width of 400 only
// 143 would be left, so the minimum of 250 holds.
void NameSlotPanel::FitColumns() {
  const int width = m_list->GetClientSize().x - wxSystemSettings::GetMetric(wxSYS_VSCROLL_X, m_list);
  m_list->SetColumnWidth(
      2, std::max(FromDIP(250), width - m_list->GetColumnWidth(0) - m_list->GetColumnWidth(1)));
}

// Does nothing for a number that is not among the rows, such as one that the filter hides.
void NameSlotPanel::SelectSlot(int number) {
  const auto found = std::ranges::find(m_slots, number, &NameSlot::number);
  if (found != m_slots.end()) m_list->SelectRow(static_cast<long>(found - m_slots.begin()));
}

// The pointer leads into m_slots and is void after the next ShowSlots, which is why the editing
// commands copy the slot before they ask or store anything.
const NameSlot* NameSlotPanel::GetSelected() const {
  const long row = m_list->GetFirstSelected();
  return row < 0 || static_cast<std::size_t>(row) >= m_slots.size() ? nullptr : &m_slots[row];
}

// Changes the shared names at once but writes no file, which is left to Save.
void NameSlotPanel::Store(const NameSlot& slot) {
  SetNameSlots(GetGame(), m_file, {slot});
  ShowSlots();
}

void NameSlotPanel::ToggleSearch() {
  const bool show = !m_searchBar->IsShown();
  m_searchBar->Show(show);
  Layout();
  if (show) {
    m_searchBox->SetFocus();
    return;
  }
  // ChangeValue sends no text event, so the timer is not started again. One that still runs is
  // stopped, and the rows are shown here without a wait.
  m_searchBox->ChangeValue(wxString());
  m_searchTimer.Stop();
  m_filter.clear();
  ShowSlots();
  m_list->SetFocus();
}

// What can be done now

int NameSlotPanel::GetGame() const {
  const Genome* genome = GetGenome();
  // A genome without a version counts as none, so its slots can't be edited.
  return genome && genome->GetGameVersion() ? genome->GetGame() : 0;
}

bool NameSlotPanel::HasEditable() const {
  // The order matters: GetSelected may only be used once HasSelected holds.
  return HasGame() && HasSelected() && GetSelected()->number >= m_texts.firstNamed;
}

bool NameSlotPanel::HasNamed() const {
  return HasEditable() && !GetSelected()->IsFree();
}

bool NameSlotPanel::HasUnsaved() const {
  return HasGame() && HasUnsavedNames(GetGame(), m_file);
}

bool NameSlotPanel::CanImport() const {
  return GetGame() == 3;
}

bool NameSlotPanel::CanExport() const {
  // Unlike the import, the export is also offered while no game is known.
  return GetGame() == 3 || !HasGame();
}

// The commands

void NameSlotPanel::Rename() {
  // The rename key can come at any time, so without a game it does nothing and shows no message.
  if (!HasGame()) return;
  if (!HasEditable()) return Warn(this, m_texts.nothingSelected);
  NameSlot slot = *GetSelected();
  if (slot.IsFree()) return Complain(this, wxString::Format(m_texts.renameEmpty, slot.number));
  const auto name = AskForNameText(this, wxString::Format(m_texts.rename, ShortName(slot.name)),
                                   m_texts.renameTitle, slot.name);
  // Cancel and an answer of nothing but blanks both leave the old name. Emptying a slot is the
  // work of Delete.
  if (!name || StripBlanks(*name).empty()) return;
  slot.name = StripBlanks(*name);
  Store(slot);
}

void NameSlotPanel::Describe() {
  if (!HasEditable()) return Warn(this, m_texts.nothingSelected);
  NameSlot slot = *GetSelected();
  if (slot.IsFree()) return Complain(this, wxString::Format(m_texts.describeEmpty, slot.number));
  const auto description = AskForNameText(this, wxString::Format(m_texts.describe, ShortName(slot.name)),
                                          m_texts.describeTitle, slot.description);
  // Unlike a name, a description may be empty, and blanks around it are kept.
  if (!description) return;
  slot.description = *description;
  Store(slot);
}

void NameSlotPanel::Delete() {
  if (!HasEditable()) return Warn(this, m_texts.nothingSelected);
  const NameSlot slot = *GetSelected();
  if (slot.IsFree()) return Complain(this, wxString::Format(m_texts.deleteEmpty, slot.number));
  const wxString question =
      wxString::Format(wxS("Are you sure you wish to delete '%s'?"), ShortName(slot.name));
  if (wxMessageBox(question, wxS("Confirm Deletion"), wxYES_NO | wxICON_QUESTION, this) == wxYES)
    Store({slot.number, {}, {}});
}

void NameSlotPanel::Add() {
  // This goes through all slots of the game and not through the rows, as a filter may hide the
  // free ones. The lowest place in that order wins: with 3 and 8 free and 3 listed first, 3 is
  // offered.
  for (const NameSlot& slot : GetNameSlots(GetGame(), m_file))
    if (slot.number >= m_texts.firstNamed && slot.IsFree()) return NameFree(slot.number);
  Complain(this, m_texts.noneFree);
}

void NameSlotPanel::AddHere() {
  if (!HasEditable()) return Warn(this, wxS("Nothing selected"));
  const NameSlot slot = *GetSelected();
  // A free slot is taken without a question. For a used one, No, Cancel and closing the box all
  // keep it.
  if (!slot.IsFree() &&
      wxMessageBox(wxString::Format(wxS("Replace '%s'?"), ShortName(slot.name)), wxS("Confirm Overwrite"),
                   wxYES_NO | wxCANCEL | wxICON_QUESTION, this) != wxYES)
    return;
  NameFree(slot.number);
}

// Fills a slot, whether it was free or is to be replaced. Both answers are gathered before
// anything is stored, so a cancel at the second question leaves the slot as it was.
void NameSlotPanel::NameFree(int number) {
  const auto name = AskForNameText(this, wxString::Format(m_texts.newName, number), m_texts.newNameTitle,
                                   FromWx(m_texts.newNameStart));
  if (!name || StripBlanks(*name).empty()) return;
  const auto description = AskForNameText(this, wxString::Format(m_texts.newDescription, number),
                                          m_texts.newDescriptionTitle, FromWx(m_texts.newDescriptionStart));
  if (!description) return;
  Store({number, StripBlanks(*name), *description});
  // Store selects the former slot again, so the new one is selected after it. It stays unselected
  // if the filter hides it.
  SelectSlot(number);
}

void NameSlotPanel::FindGenes() {
  PanelHost* host = FindPanelHost(this);
  // For chemical 12 the gene list gets the filter chemical_ref:12.
  if (host && HasSelected())
    host->ShowFilteredGenes(wxString::Format(m_texts.geneFilter, GetSelected()->number));
}

void NameSlotPanel::Import() {
  ImportChemicalCatalogue(this, GetGame());
  // This reads the rows again only if the revision of the names has moved.
  RefreshDisplay();
}

void NameSlotPanel::Export() {
  ExportChemicalCatalogue(this, GetGame());
}

void NameSlotPanel::Save() {
  SaveNamesOf(this, m_texts.list, GetGame(), SavedFrom::Page);
  RefreshDisplay();
}
