/*
 * Presents a flat list of rows, each with a level, as a tree in the GTK view. ShowRows compares
 * the new rows with the old: when they stand for the same things only the texts in sight are made
 * again, otherwise Rebuild resets the model and brings back what was open, selected and at the
 * top. The model makes a text when the toolkit first asks for the cell and keeps it in m_drawn.
 * Expanding and collapsing keep m_open up to date, which outlasts a reset. The owner's callbacks
 * must be set before rows are shown.
 */
#include "ui/panels/OutlineCtrl.h"

#include <gtk/gtk.h>
#include <wx/artprov.h>

#include <algorithm>
#include <array>
#include <map>
#include <optional>

#include "ui/widgets/Icons.h"
#include "ui/widgets/ToWx.h"

namespace {

// By OutlineIcon.
std::array<wxBitmapBundle, 6> LoadOutlineIcons() {
  // GetValue uses the icon's value as the index, so the order here has to follow the enum. Value 0
  // shows no picture.
  return {wxBitmapBundle(),
          LoadIconBundle("organ_icon"),
          LoadIconBundle("emitter_icon"),
          LoadIconBundle("receptor_icon"),
          LoadIconBundle("reaction_icon"),
          wxArtProvider::GetBitmapBundle(wxASCII_STR(wxART_INFORMATION), wxASCII_STR(wxART_MENU),
                                         wxSize(16, 16))};
}

}  // namespace

// Items are the numbers of rows, from 1.
class OutlineCtrl::Model : public wxDataViewModel {
 public:
  explicit Model(OutlineCtrl& owner) : m_owner(owner) {}

  // An item with a null pointer is the invisible root, hence the 1 that is added: row 0 becomes 1,
  // and -1 becomes the root. GetRow turns the root back into -1, which GetChildren and Rebuild
  // rely on.
  static wxDataViewItem GetItem(int row) { return wxDataViewItem(reinterpret_cast<void*>(row + 1L)); }
  static int GetRow(const wxDataViewItem& item) {
    return static_cast<int>(reinterpret_cast<std::intptr_t>(item.GetID())) - 1;
  }

  const std::vector<OutlineRow>& GetRows() const { return m_rows; }
  int GetParentRow(int row) const { return m_parents[static_cast<std::size_t>(row)]; }
  // Rows below another follow it directly, so a look at the next one is enough.
  bool HasRowsBelow(int row) const {
    const std::size_t next = static_cast<std::size_t>(row) + 1;
    return next < m_rows.size() && m_rows[next].level > m_rows[next - 1].level;
  }
  // The row that stands for the same thing, below the same parent if there are several; -1 for none.
  int FindRow(const OutlineRow& wanted, const std::optional<OutlineRow>& parent) const {
    int found = -1;
    for (int row = 0; row < static_cast<int>(m_rows.size()); ++row) {
      if (!IsSame(m_rows[static_cast<std::size_t>(row)], wanted)) continue;
      const int above = m_parents[static_cast<std::size_t>(row)];
      // A row at the top level needs no parent to match. For a deeper one the first match is kept
      // in case no parent fits, so a gene that went to another organ is still found there.
      if (above == -1 || (parent && IsSame(m_rows[static_cast<std::size_t>(above)], *parent))) return row;
      if (found == -1) found = row;
    }
    return found;
  }

  // Texts are left out on purpose: a row whose text alone has changed counts as the same, which
  // spares ShowRows the reset.
  static bool IsSame(const OutlineRow& a, const OutlineRow& b) {
    return a.gene == b.gene && a.part == b.part && a.level == b.level && a.icon == b.icon;
  }

  void SetRows(std::vector<OutlineRow> rows) {
    m_rows = std::move(rows);
    m_drawn.clear();
    m_parents.clear();
    std::vector<int> above;  // the last row of each level
    for (int row = 0; row < static_cast<int>(m_rows.size()); ++row) {
      const auto level = static_cast<std::size_t>(m_rows[static_cast<std::size_t>(row)].level);
      // Cuts the list down to the levels above this row, so its last entry is the parent. Levels
      // 0, 1, 2, 1 give the parents -1, 0, 1, 0. A level may be at most one deeper than that of
      // the row before, or resize would fill the gap with row 0.
      above.resize(level);
      m_parents.push_back(level == 0 ? -1 : above.back());
      above.push_back(row);
    }
  }

  // Takes rows for the same things. True when a text in sight is another one now.
  bool UpdateTexts(std::vector<OutlineRow> rows, std::pair<int, int> inSight) {
    // The parents stay valid, because rows that pass IsSame one by one have the same levels.
    m_rows = std::move(rows);
    bool hasChanged = false;
    // Texts out of sight are dropped and made again when they are scrolled to. The range 0 to -1,
    // for nothing in sight, drops them all.
    std::erase_if(m_drawn, [&](const auto& cell) {
      return cell.first.first < inSight.first || cell.first.first > inSight.second;
    });
    for (auto& [cell, text] : m_drawn) {
      wxString now = MakeText(cell.first, cell.second);
      if (now == text) continue;
      text = std::move(now);
      hasChanged = true;
    }
    return hasChanged;
  }

  const wxString& GetText(int row, unsigned column) const {
    // The toolkit asks for the same cell again and again, so the text is made on the first call
    // only. A map keeps its entries in place, which lets the reference outlive later insertions.
    const auto [cell, isNew] = m_drawn.try_emplace({row, column});
    if (isNew) {
      cell->second = MakeText(row, column);
      m_owner.MakeRoomFor(cell->second, m_rows[static_cast<std::size_t>(row)].level);
    }
    return cell->second;
  }

  void GetValue(wxVariant& value, const wxDataViewItem& item, unsigned column) const override {
    const int row = GetRow(item);
    const wxString& text = GetText(row, column);
    if (column == 0)
      value << wxDataViewIconText(
          text, m_icons[static_cast<std::size_t>(m_rows[static_cast<std::size_t>(row)].icon)]);
    else
      value = text;
  }
  bool SetValue(const wxVariant&, const wxDataViewItem&, unsigned) override { return false; }
  wxDataViewItem GetParent(const wxDataViewItem& item) const override {
    return item.IsOk() ? GetItem(GetParentRow(GetRow(item))) : wxDataViewItem();
  }
  bool IsContainer(const wxDataViewItem& item) const override {
    return !item.IsOk() || HasRowsBelow(GetRow(item));
  }
  // Otherwise the toolkit would leave the further columns of rows with children blank.
  bool HasContainerColumns(const wxDataViewItem&) const override { return true; }
  unsigned GetChildren(const wxDataViewItem& item, wxDataViewItemArray& children) const override {
    const int parent = GetRow(item);
    // For the root the search begins at row 0 with level 0. For a row on level 1 it takes those on
    // level 2 and stops at the first on level 1 or 0, where the next branch begins.
    const int level = parent == -1 ? 0 : m_rows[static_cast<std::size_t>(parent)].level + 1;
    for (auto row = static_cast<std::size_t>(parent + 1); row < m_rows.size(); ++row) {
      if (m_rows[row].level < level) break;
      if (m_rows[row].level == level) children.Add(GetItem(static_cast<int>(row)));
    }
    return static_cast<unsigned>(children.size());
  }

 private:
  wxString MakeText(int row, unsigned column) const {
    const OutlineRow& shown = m_rows[static_cast<std::size_t>(row)];
    // A row that brings texts needs one for each column. One without them is a gene's, whose text
    // the owner makes.
    if (!shown.texts.empty()) return ToWx(shown.texts[column]);
    return column == 0 ? m_owner.getGeneText(shown) : wxString();
  }

  OutlineCtrl& m_owner;
  const std::array<wxBitmapBundle, 6> m_icons = LoadOutlineIcons();
  std::vector<OutlineRow> m_rows;
  std::vector<int> m_parents;
  mutable std::map<std::pair<int, unsigned>, wxString> m_drawn;  // by row and column
};

OutlineCtrl::OutlineCtrl(wxWindow* parent, const std::vector<Column>& columns)
    : wxDataViewCtrl(parent, wxID_ANY, wxDefaultPosition, wxSize(400, 200),
                     wxDV_SINGLE | (columns.empty() ? wxDV_NO_HEADER : 0)),
      m_model(new Model(*this)),
      m_fitsTexts(columns.empty()) {
  // The control takes a reference of its own besides the one that m_model holds.
  AssociateModel(m_model.get());
  if (m_fitsTexts) AppendIconTextColumn(wxString(), 0, wxDATAVIEW_CELL_INERT, FromDIP(300));
  for (unsigned i = 0; i < columns.size(); ++i) {
    const int width = FromDIP(columns[i].width);
    constexpr auto kInert = wxDATAVIEW_CELL_INERT;
    constexpr int kFlags = wxDATAVIEW_COL_RESIZABLE;
    wxDataViewColumn* column =
        i == 0 ? AppendIconTextColumn(columns[i].title, i, kInert, width, wxALIGN_LEFT, kFlags)
               : AppendTextColumn(columns[i].title, i, kInert, width, wxALIGN_LEFT, kFlags);
    column->GetRenderer()->EnableEllipsize(wxELLIPSIZE_END);
  }

  // Open rows are remembered by gene and part, since row numbers change with each new list.
  const auto getId = [this](const wxDataViewEvent& event) {
    const OutlineRow& row = m_model->GetRows()[static_cast<std::size_t>(Model::GetRow(event.GetItem()))];
    return RowId(row.gene, row.part);
  };
  Bind(wxEVT_DATAVIEW_ITEM_EXPANDED, [this, getId](wxDataViewEvent& event) { m_open.insert(getId(event)); });
  Bind(wxEVT_DATAVIEW_ITEM_COLLAPSED, [this](wxDataViewEvent& event) {
    // With what was open below it.
    const std::vector<OutlineRow>& rows = m_model->GetRows();
    // Goes on as long as the rows are deeper than the collapsed one. With levels 0, 1, 2, 1,
    // collapsing row 1 forgets rows 1 and 2 and stops at row 3.
    auto row = static_cast<std::size_t>(Model::GetRow(event.GetItem()));
    const int level = rows[row].level;
    do {
      m_open.erase({rows[row].gene, rows[row].part});
    } while (++row < rows.size() && rows[row].level > level);
  });
  Bind(wxEVT_DATAVIEW_ITEM_ACTIVATED, [this](wxDataViewEvent& event) {
    const wxDataViewItem item = event.GetItem();
    if (!m_model->IsContainer(item))
      onActivate(m_model->GetRows()[static_cast<std::size_t>(Model::GetRow(item))]);
    else if (IsExpanded(item))
      Collapse(item);
    else
      Expand(item);
  });
  Bind(wxEVT_DATAVIEW_ITEM_CONTEXT_MENU, [this](wxDataViewEvent&) { OpenMenu(wxDefaultPosition); });
  Bind(wxEVT_CONTEXT_MENU, [this](wxContextMenuEvent& event) {
    if (event.GetPosition() != wxDefaultPosition || !GetSelection().IsOk()) return;  // the menu key
    OpenMenu(GetItemRect(GetSelection(), GetColumn(0)).GetBottomLeft());
  });
  Bind(wxEVT_KEY_DOWN, &OutlineCtrl::OnKey, this);
}

void OutlineCtrl::ShowRows(std::vector<OutlineRow> rows) {
  // Rows that were added or removed make the lengths differ and lead to a rebuild as well.
  if (!std::ranges::equal(rows, m_model->GetRows(), Model::IsSame))
    Rebuild(std::move(rows));
  else if (m_model->UpdateTexts(std::move(rows), GetRowsInSight()))
    Refresh();
}

void OutlineCtrl::Rebuild(std::vector<OutlineRow> rows) {
  struct Place {
    OutlineRow row;
    std::optional<OutlineRow> parent;
  };
  // Copies the row and its parent, because after SetRows the old numbers and references mean
  // nothing.
  const auto remember = [this](const wxDataViewItem& item) -> std::optional<Place> {
    if (!item.IsOk()) return std::nullopt;
    const int row = Model::GetRow(item);
    const int parent = m_model->GetParentRow(row);
    Place place{m_model->GetRows()[static_cast<std::size_t>(row)], std::nullopt};
    if (parent != -1) place.parent = m_model->GetRows()[static_cast<std::size_t>(parent)];
    return place;
  };
  const auto find = [this](const std::optional<Place>& place) {
    // When the row is gone, FindRow's -1 becomes an item that isn't OK, and the caller leaves that
    // step out.
    return place ? Model::GetItem(m_model->FindRow(place->row, place->parent)) : wxDataViewItem();
  };
  const std::optional<Place> selected = remember(GetSelection());
  const std::optional<Place> top = remember(FindTopRow());

  // Dropping the selection and setting it again isn't a choice by the user, so no events go out
  // for it.
  const SelectionEventsSuppressor quiet(this);
  m_model->BeforeReset();
  m_model->SetRows(std::move(rows));
  m_model->AfterReset();
  // A copy, because Expand raises events whose handler writes to m_open.
  const std::set<RowId> open = m_open;
  // Going down the list opens a parent before the rows below it.
  for (int row = 0; row < static_cast<int>(m_model->GetRows().size()); ++row) {
    const OutlineRow& shown = m_model->GetRows()[static_cast<std::size_t>(row)];
    if (m_model->HasRowsBelow(row) && open.contains({shown.gene, shown.part})) Expand(Model::GetItem(row));
  }
  if (const wxDataViewItem item = find(selected); item.IsOk()) {
    ExpandAncestors(item);
    SetCurrentItem(item);
    Select(item);
  }
  // This comes last, because opening rows and setting the current item can both move the view.
  if (const wxDataViewItem item = find(top); item.IsOk()) ScrollToTop(Model::GetRow(item));
}

void OutlineCtrl::ScrollToTop(int row) {
  GtkTreePath* path = gtk_tree_path_new();
  // GTK wants the position among the siblings on each level, so the rows before this one with the
  // same parent are counted, and then the same is done for the parent. With levels 0, 1, 2, 1, 0,
  // 1 the last row gets the path 1:0.
  for (; row != -1; row = m_model->GetParentRow(row)) {
    int before = 0;
    for (int other = row - 1; other > m_model->GetParentRow(row); --other)
      before += m_model->GetParentRow(other) == m_model->GetParentRow(row);
    gtk_tree_path_prepend_index(path, before);
  }
  gtk_tree_view_scroll_to_cell(GTK_TREE_VIEW(GtkGetTreeView()), path, nullptr, TRUE, 0, 0);
  gtk_tree_path_free(path);
}

// The pointer leads into the model's rows and is good only until the next ShowRows.
const OutlineRow* OutlineCtrl::GetSelectedRow() const {
  const wxDataViewItem item = GetSelection();
  return item.IsOk() ? &m_model->GetRows()[static_cast<std::size_t>(Model::GetRow(item))] : nullptr;
}

std::pair<int, int> OutlineCtrl::GetRowsInSight() const {
  GtkTreePath* first = nullptr;
  GtkTreePath* last = nullptr;
  auto* view = GTK_TREE_VIEW(const_cast<OutlineCtrl*>(this)->GtkGetTreeView());
  // An empty range, so that no row counts as in sight.
  if (!gtk_tree_view_get_visible_range(view, &first, &last)) return {0, -1};
  const std::pair rows(Model::GetRow(GTKPathToItem(first)), Model::GetRow(GTKPathToItem(last)));
  gtk_tree_path_free(first);
  gtk_tree_path_free(last);
  return rows;
}

// The one that begins nearest to the top, which the toolkit's own functions don't know.
wxDataViewItem OutlineCtrl::FindTopRow() {
  GtkTreePath* path = nullptr;
  // Looking half a line below the edge passes over a row of which only a sliver is left at the
  // top.
  const int halfRow = GetCharHeight() / 2;
  gtk_tree_view_get_path_at_pos(GTK_TREE_VIEW(GtkGetTreeView()), 1, halfRow, &path, nullptr, nullptr,
                                nullptr);
  const wxDataViewItem item = path ? GTKPathToItem(path) : wxDataViewItem();
  gtk_tree_path_free(path);
  return item;
}

void OutlineCtrl::OpenMenu(wxPoint place) {
  const OutlineRow* row = GetSelectedRow();
  wxMenu menu;
  // The owner gets a copy, which new rows can't pull away during the call. It ends with the call,
  // so menu handlers must keep what they need themselves.
  if (row) onFillMenu(OutlineRow(*row), menu);
  if (menu.GetMenuItemCount() > 0) PopupMenu(&menu, place);
}

void OutlineCtrl::MakeRoomFor(const wxString& text, int level) {
  if (!m_fitsTexts) return;
  // Each level takes 24 units, and two more go to the expander and the icon: a text on level 1
  // gets 72 on top of its own width.
  const int width = GetTextExtent(text).x + (level + 2) * FromDIP(24);  // with expander and icon
  if (width <= m_width) return;
  // The width only grows. The delayed call reads it when it runs, so after several texts the
  // widest counts.
  m_width = width;
  CallAfter([this] { GetColumn(0)->SetWidth(m_width); });  // not while it is being drawn
}

// The toolkit has no keys of its own for this but the plus and minus signs.
void OutlineCtrl::OnKey(wxKeyEvent& event) {
  const wxDataViewItem item = GetSelection();
  const int key = event.GetKeyCode();
  // Keys that aren't handled here are skipped, which passes them on to the toolkit.
  event.Skip(!item.IsOk() || event.GetModifiers() != wxMOD_NONE || (key != WXK_LEFT && key != WXK_RIGHT));
  if (event.GetSkipped()) return;
  const bool isOpen = m_model->IsContainer(item) && IsExpanded(item);
  wxDataViewItem target;
  // Left closes an open row and otherwise goes to the parent, which is no item at the top level.
  // Right goes from an open row to its first child, the next row in the list, or opens a closed
  // one.
  if (key == WXK_LEFT && isOpen)
    Collapse(item);
  else if (key == WXK_LEFT)
    target = m_model->GetParent(item);
  else if (isOpen)
    target = Model::GetItem(Model::GetRow(item) + 1);
  else if (m_model->IsContainer(item))
    Expand(item);
  if (!target.IsOk()) return;
  SetCurrentItem(target);
  EnsureVisible(target);
}
