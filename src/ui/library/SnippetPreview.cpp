/*
 * Shows the selected snippet beside the lists: its metadata as lines of text and its genes as a
 * tree. ShowSnippet is where a new selection arrives; it rewrites the lines, has LoadGenes read
 * the file if needed and has ShowGenes build one row for each gene. The fields of a gene are added
 * by AddFields when its row is opened. The last snippet stays in m_snippet, which the rows refer
 * to by position and which also spares reading an unchanged file again.
 */
#include "ui/library/SnippetPreview.h"

#include <wx/button.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/treectrl.h>
#include <wx/wupdlock.h>

#include "ui/library/GeneLibraryWindow.h"
#include "ui/library/SnippetTexts.h"
#include "ui/widgets/ToWx.h"
#include "ui/widgets/TreeKeys.h"

namespace {

constexpr int kGap = 5;

// Belongs to the tree, which deletes it together with its row.
class GeneRow : public wxTreeItemData {
 public:
  explicit GeneRow(std::size_t gene) : position(gene) {}
  // Index into the genes of m_snippet, so it holds only as long as that snippet stays loaded.
  const std::size_t position;
  bool hasFields = false;
};

}  // namespace

SnippetPreview::SnippetPreview(wxWindow* parent) : wxPanel(parent) {
  auto* layout = new wxBoxSizer(wxVERTICAL);
  const auto add = [&](auto* part, int proportion = 0) {
    layout->Add(part, proportion, wxEXPAND | wxALL, FromDIP(kGap));
  };
  add(new wxStaticText(this, wxID_ANY, wxS("Preview:")));
  add(MakeHead());
  add(new wxStaticText(this, wxID_ANY, wxS("Description:")));
  m_description = new wxTextCtrl(this, wxID_ANY, wxString(), wxDefaultPosition, FromDIP(wxSize(-1, 60)),
                                 wxTE_MULTILINE | wxTE_READONLY);
  add(m_description);
  add(MakeTreeButtons());
  m_tree = new wxTreeCtrl(this, wxID_ANY, wxDefaultPosition, FromDIP(wxSize(100, 100)),
                          wxTR_HAS_BUTTONS | wxTR_LINES_AT_ROOT | wxTR_HIDE_ROOT | wxBORDER_THEME);
  KeepKeysOffHiddenRoot(*m_tree);
  // This event comes before the row opens, so the fields added here are visible at once.
  m_tree->Bind(wxEVT_TREE_ITEM_EXPANDING, [this](wxTreeEvent& event) { AddFields(event.GetItem()); });
  add(m_tree, 1);
  add(MakeButtons());
  SetSizer(layout);
}

wxSizer* SnippetPreview::MakeHead() {
  auto* grid = new wxFlexGridSizer(2, FromDIP(wxSize(kGap, kGap)));
  grid->AddGrowableCol(1);
  const auto addLine = [&](const wxString& label) {
    grid->Add(new wxStaticText(this, wxID_ANY, label), 0, wxALIGN_RIGHT);
    auto* value = new wxStaticText(this, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize,
                                   wxST_NO_AUTORESIZE | wxST_ELLIPSIZE_END);
    grid->Add(value, 0, wxEXPAND);
    return value;
  };
  m_name = addLine(wxS("Name:"));
  m_name->SetFont(m_name->GetFont().Bold());
  m_geneCount = addLine(wxS("Genes:"));
  m_tags = addLine(wxS("Tags:"));
  m_created = addLine(wxS("Created:"));
  return grid;
}

wxSizer* SnippetPreview::MakeTreeButtons() {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  m_genesLabel = new wxStaticText(this, wxID_ANY, wxS("Gene Details:"), wxDefaultPosition, wxDefaultSize,
                                  wxST_NO_AUTORESIZE | wxST_ELLIPSIZE_END);
  row->Add(m_genesLabel, 1, wxALIGN_CENTRE_VERTICAL);
  const auto addButton = [&](const wxString& label, auto action) {
    auto* button = new wxButton(this, wxID_ANY, label);
    button->Bind(wxEVT_BUTTON, [this, action](wxCommandEvent&) {
      // Holds back repainting until the action is done, since it may open or close every row.
      const wxWindowUpdateLocker frozen(m_tree);
      action(*m_tree);
    });
    row->Add(button, 0, wxLEFT, FromDIP(kGap));
    // ShowSnippet enables and disables the buttons in this list together.
    m_buttons.push_back(button);
  };
  addButton(wxS("Expand All"), [](wxTreeCtrl& tree) { tree.ExpandAll(); });
  addButton(wxS("Collapse All"), [](wxTreeCtrl& tree) { tree.CollapseAll(); });
  return row;
}

wxSizer* SnippetPreview::MakeButtons() {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  const auto addButton = [&](int command, const wxString& label) {
    // The command serves as the window id. No handler is bound here: button events travel up to
    // the parent windows, where the id tells which command is meant.
    auto* button = new wxButton(this, command, label, wxDefaultPosition, wxDefaultSize, wxBU_EXACTFIT);
    button->SetMinSize(button->GetBestSize() + FromDIP(wxSize(16, 8)));  // all fit into a small window
    row->Add(button, 0, wxRIGHT, FromDIP(kGap));
    m_buttons.push_back(button);
    return button;
  };
  addButton(LibraryCommand::Insert, wxS("Insert..."));
  addButton(LibraryCommand::Copy, wxS("Copy to Clipboard"));
  row->AddStretchSpacer();
  // Kept apart as well, because Edit has a stricter condition than the others.
  m_edit = addButton(LibraryCommand::Edit, wxS("Edit"));
  addButton(LibraryCommand::Delete, wxS("Delete"));
  return row;
}

// The whole text is in the tooltip when the line is too short for it.
void SnippetPreview::ShowLine(wxStaticText* line, const wxString& text) {
  line->SetLabelText(text);
  // The width is 0 until the line has been laid out, when any text would seem too long, so no
  // tooltip is set then. Later, a text of 300 pixels in a line of 200 gets one, and a short text
  // after it takes it away.
  const int width = line->GetSize().x;
  if (width > 0 && line->GetTextExtent(text).x > width)
    line->SetToolTip(text);
  else
    line->UnsetToolTip();
}

// A null entry empties the panel: the lines are filled from blank metadata, the buttons are
// disabled and the tree gets no rows.
void SnippetPreview::ShowSnippet(const SnippetEntryPtr& entry, std::size_t selectedCount) {
  const wxWindowUpdateLocker frozen(this);
  for (wxButton* button : m_buttons) button->Enable(entry != nullptr);
  // Has to follow the loop, which has just enabled Edit with the rest. With three snippets
  // selected the other buttons stay usable and Edit goes off again.
  m_edit->Enable(selectedCount == 1);
  // The old rows must go before LoadGenes replaces the snippet that their positions refer to.
  m_tree->DeleteAllItems();
  const SnippetMetadata metadata = entry ? entry->metadata : SnippetMetadata();
  std::string tags;
  for (const std::string& tag : metadata.tags) tags += (tags.empty() ? "" : ", ") + tag;
  ShowLine(m_name, ShortText(metadata.name));
  ShowLine(m_geneCount,
           entry ? wxString::Format(wxS("%llu"), static_cast<unsigned long long>(metadata.gene_count))
                 : wxString());
  // Only a snippet without tags says "(none)"; without a snippet the line is blank.
  ShowLine(m_tags, entry && tags.empty() ? wxString(wxS("(none)")) : ShortText(tags));
  ShowLine(m_created, ShortText(metadata.created));
  // Unlike SetValue, ChangeValue sends no text event.
  m_description->ChangeValue(ToWx(metadata.description));
  wxString label = wxS("Gene Details:");
  if (entry)
    label = metadata.game_version.empty() ? wxString(wxS("Gene Details (saved values):"))
                                          : wxString::Format(wxS("Gene Details (saved %s values):"),
                                                             ShortText(metadata.game_version).Upper());
  m_genesLabel->SetLabelText(label);
  if (!entry) return;
  LoadGenes(*entry);
  ShowGenes(*entry);
}

void SnippetPreview::LoadGenes(const SnippetEntry& entry) {
  std::error_code timeError, sizeError;
  // Taken before the file is read. If the file changes during the loading, its state differs from
  // m_file at the next call and it is read again.
  const FileState file{entry.path, std::filesystem::last_write_time(entry.path, timeError),
                       std::filesystem::file_size(entry.path, sizeError)};
  // Path, time and size must all agree for the loaded snippet to be used again. A failed load left
  // m_snippet null, so it is tried anew each time, as is a file whose time or size can't be read.
  if (m_snippet && file == m_file && !timeError && !sizeError) return;
  m_snippet = SnippetLibrary::Instance().LoadSnippet(entry);
  m_file = file;
}

void SnippetPreview::ShowGenes(const SnippetEntry& entry) {
  const wxTreeItemId root = m_tree->AddRoot(wxS("Genes"));
  // The count then comes from the entry's metadata, which is there even when the genes couldn't be
  // loaded.
  if (!m_snippet) {
    m_tree->AppendItem(root, wxString::Format(wxS("Contains %llu genes"),
                                              static_cast<unsigned long long>(entry.metadata.gene_count)));
    m_tree->AppendItem(root, wxS("(Failed to load details)"));
    return;
  }
  for (std::size_t i = 0; i < m_snippet->genes.GetGeneCount(); ++i) {
    // There may be fewer captions than genes; the genes beyond them are shown with empty texts.
    const bool hasTexts = i < m_snippet->captions.size();
    const SnippetCaption texts = hasTexts ? m_snippet->captions[i] : SnippetCaption();
    wxString label = DescribeSnippetGene(GeneKey::Of(*m_snippet->genes.GetGene(i)), texts.caption);
    if (!texts.annotation.empty()) label += wxS(" [notes]");
    // Gives the row its expander although it has no children yet. Without it the user couldn't
    // open the row, and the fields would never be added.
    m_tree->SetItemHasChildren(m_tree->AppendItem(root, label, -1, -1, new GeneRow(i)));
  }
}

// When a gene is opened for the first time.
void SnippetPreview::AddFields(const wxTreeItemId& row) {
  auto* data = dynamic_cast<GeneRow*>(m_tree->GetItemData(row));
  // Rows without a GeneRow, such as those after a failed load, end here, so m_snippet is set
  // below. The exchange marks the row as filled, and opening it a second time adds nothing twice.
  if (!data || std::exchange(data->hasFields, true)) return;
  for (const auto& [name, value] : m_snippet->genes.GetGene(data->position)->GetFormattedFields())
    m_tree->AppendItem(row, ToWx(name) + wxS(": ") + ShortText(value));
  // A gene without fields loses the expander that ShowGenes gave it in advance.
  if (m_tree->GetChildrenCount(row, false) == 0) m_tree->SetItemHasChildren(row, false);
}
