/*
 * Builds the User Interface tab, mostly from tables: one group for the look of the program and one
 * for editing behaviour. Each table row gives a label, a tooltip and the PreferenceOptions member
 * it edits, and AddCheckBox or AddChoice makes a control from it that is tied to edit. The sidebar
 * mode and the alternating rows need code of their own. Controls appear in the order in which they
 * are added, so the order of the tables is the order on the page.
 */
#include <wx/radiobut.h>

#include "ui/settings/PreferencesPages.h"

namespace {

// Shared by the table below and by CreateUITab, which puts this text back when gene colouring is
// off.
constexpr const wchar_t* kRowsTooltip =
    L"Display alternating background colors for rows in the Gene Editor tree";

// The member pointer ties a row to its setting and also identifies it: CreateUITab finds the
// alternating rows entry by it, so that row may move within the table.
constexpr CheckRow kViewRows[] = {
    {L"Use alternating row backgrounds in Gene Editor", kRowsTooltip,
     &PreferenceOptions::alternatingRowBackgrounds},
    {L"Display gene badge in sidebar", L"Show the gene badge in the sidebar (when sidebar is visible)",
     &PreferenceOptions::displayGeneBadge},
    {L"Automatically show the Genetic Errors Report",
     L"Automatically display a report of detected genetic errors when loading a genome file with invalid "
     L"values",
     &PreferenceOptions::showMutationReportAfterLoad},
    {L"Display byte values (0-255) instead of floats (0.0-1.0)",
     L"Show raw byte values (0-255) for fields normally displayed as decimals.",
     &PreferenceOptions::displayBytesInsteadOfFloats},
    {L"Show tooltips explaining gene values",
     L"Show tooltips in the gene editor dialogs that explain what each value does in the game.\nOther "
     L"tooltips are always shown.",
     &PreferenceOptions::showGeneValueTooltips},
};

// These rows come below the choice lists of the Editing Behavior group.
constexpr CheckRow kEditingRows[] = {
    {L"Skip delete confirmation for genes", L"When checked: gene deletion doesn't prompt for confirmation",
     &PreferenceOptions::deleteQuietly},
    {L"Keep spacing between selected genes when dragging",
     L"With this off, selected genes move together as one block.\nHold Option/Alt while dragging to switch "
     L"behavior.",
     &PreferenceOptions::relativeDragDrop},
    {L"Preserve captions when replacing genes",
     L"When checked: the 'Paste and Replace' commands keep the replaced genes' captions\nWhen unchecked: the "
     L"copied genes' captions overwrite the replaced genes' captions",
     &PreferenceOptions::preserveCaptionsOnReplace},
    {L"Update gene IDs in captions when pasting genes or changing IDs",
     L"When checked: pasting a gene or changing its ID rewrites the G-ID in its caption\nNOTE: Only applies "
     L"to the default format. e.g. 002 Gene - Type",
     &PreferenceOptions::autoUpdatePastedGeneIDs},
};

void AddSidebarRow(wxWindow* parent, wxSizer* sizer, PreferencesEdit& edit) {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  row->Add(new wxStaticText(parent, wxID_ANY, L"Sidebar at startup:"), wxSizerFlags().CentreVertical());
  // wxRB_GROUP starts a new group, which the second button joins, so choosing one clears the
  // other.
  auto* expanded =
      new wxRadioButton(parent, wxID_ANY, L"Expanded", wxDefaultPosition, wxDefaultSize, wxRB_GROUP);
  auto* hidden = new wxRadioButton(parent, wxID_ANY, L"Hidden");
  // Mode 0 selects Expanded, and any other value shows as Hidden.
  edit.OnLoad([&edit, expanded, hidden] {
    (edit.options.sidebarStartupMode != 0 ? hidden : expanded)->SetValue(true);
  });
  // Counts along with the loop, and each handler keeps the value of its own turn: 0 for expanded,
  // 1 for hidden. Swapping the buttons in the list would swap the stored values, and they would no
  // longer agree with the OnLoad callback above.
  int mode = 0;
  for (wxRadioButton* button : {expanded, hidden}) {
    row->Add(button, wxSizerFlags().CentreVertical().Border(wxLEFT, parent->FromDIP(10)));
    button->Bind(wxEVT_RADIOBUTTON, [&edit, mode](wxCommandEvent&) {
      edit.options.sidebarStartupMode = mode;
      edit.MarkModified();
    });
    ++mode;
  }
  sizer->Add(row, wxSizerFlags().Border(wxALL, parent->FromDIP(4)));
}

// The grid joins the group at once, so whatever the caller adds to the group later comes below it.
// The second column, which holds the choice controls, takes the spare width.
wxFlexGridSizer* AddGrid(wxStaticBoxSizer* group) {
  wxWindow* box = group->GetStaticBox();
  auto* grid = new wxFlexGridSizer(2, box->FromDIP(wxSize(10, 10)));
  grid->AddGrowableCol(1);
  group->Add(grid, wxSizerFlags().Expand().Border(wxALL, box->FromDIP(6)));
  return grid;
}

}  // namespace

void CreateUITab(wxBookCtrlBase* book, PreferencesEdit& edit) {
  wxScrolledWindow* page = AddPage(book, L"User Interface");

  wxStaticBoxSizer* view = AddGroup(page, L"User Interface");
  wxWindow* box = view->GetStaticBox();
  AddChoice(box, AddGrid(view), edit,
            {L"Theme:",
             {L"Auto (System)", L"Light", L"Dark"},
             L"Choose the application's color theme. 'Auto (System)' follows the system appearance.\nOn "
             L"Windows, changing this requires restarting Orvane to take effect.",
             &PreferenceOptions::theme});
  for (const CheckRow& row : kViewRows) {
    wxCheckBox* check = AddCheckBox(box, view, edit, row);
    // Only the alternating rows entry depends on another setting, so the other rows need no
    // callback.
    if (row.value != &PreferenceOptions::alternatingRowBackgrounds) continue;
    // Gene colouring is switched on another tab, so this box has to follow changes made outside
    // its own page. With colouring on, the box is greyed and its tooltip says why; the stored
    // setting keeps its value and counts again when colouring is turned off.
    edit.OnChange([&edit, check] {
      const bool coloring = edit.options.geneColoringEnabled;
      check->Enable(!coloring);
      check->SetToolTip(coloring
                            ? L"Alternating row backgrounds are disabled when gene type coloring is enabled"
                            : kRowsTooltip);
    });
  }
  AddSidebarRow(box, view, edit);

  wxStaticBoxSizer* editing = AddGroup(page, L"Editing Behavior");
  // Controls must be children of the static box whose sizer holds them, so the parent changes
  // together with the group.
  box = editing->GetStaticBox();
  // One grid serves all the choices below, so that their labels and controls line up.
  wxFlexGridSizer* grid = AddGrid(editing);
  const ChoiceRow choices[] = {
      {L"When pasting duplicate genes:",
       {L"Prompt for action", L"Always duplicate", L"Always replace"},
       L"Choose the default action when pasting genes that already exist",
       &PreferenceOptions::pasteDuplicateAction},
      {L"When pasting non-duplicate genes:",
       {L"Prompt for location", L"Insert after selection", L"Insert at end"},
       L"Choose where to paste genes when they don't already exist in the genome",
       &PreferenceOptions::pasteNonDuplicateAction},
      {L"When creating new genes:",
       {L"Prompt for location", L"Always add after selection", L"Always add at end"},
       L"Choose where new genes are inserted in the genome",
       &PreferenceOptions::newGeneInsertionMode},
      {L"When opening a gene from Gene Compare",
       {L"Show in Gene Editor", L"Edit Gene", L"Show in Gene Editor and Edit Gene"},
       L"Choose what happens when opening a gene from Gene Compare",
       &PreferenceOptions::geneCompareOpenMode},
  };
  for (const ChoiceRow& row : choices) AddChoice(box, grid, edit, row);
  for (const CheckRow& row : kEditingRows) AddCheckBox(box, editing, edit, row);
}
