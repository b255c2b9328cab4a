/*
 * Shows genes of a genome in a virtual list, whose texts, fonts and colours are worked out when
 * the toolkit asks for them. ShowGenes sets the genome, the positions and the gene ids together,
 * and carries selection and focus over to the new rows by unique id. Arrow keys and clicks with
 * Shift are handled here instead of by the toolkit, through SelectRows, ExtendSelection and
 * MoveFocus. Cell texts and column widths are cached until the genome's change count differs.
 * Positions don't follow genes that move, so after such a change ShowGenes has to be called again.
 */
#include "ui/editor/VirtualGeneListCtrl.h"

#include <gtk/gtk.h>
#include <wx/tooltip.h>

#include <algorithm>
#include <map>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"

namespace {

// In the order of GeneColumn, because a column's number is cast to that type.
constexpr const wchar_t* kTitles[kGeneColumnCount] = {L"#",   L"Gen #", L"G-ID", L"Variant",     L"Switch On",
                                                      L"Sex", L"M/D/C", L"Deg",  L"Description", L"Type"};
constexpr std::size_t kType = static_cast<std::size_t>(GeneColumn::Type);

}  // namespace

VirtualGeneListCtrl::VirtualGeneListCtrl(wxWindow* parent, wxWindowID id)
    : DarkModeListCtrl(parent, id, wxDefaultPosition, wxSize(400, 200), wxLC_REPORT | wxLC_VIRTUAL,
                       wxDefaultValidator, wxS("listCtrl")) {
  // Scroll bars that fade away would have all rows drawn again for each step.
  gtk_scrolled_window_set_overlay_scrolling(GTK_SCROLLED_WINDOW(GetHandle()), false);
  for (const wchar_t* title : kTitles) AppendColumn(title);
  FitToWidth();
  Bind(wxEVT_SIZE, &VirtualGeneListCtrl::OnSize, this);
  Bind(wxEVT_MOTION, &VirtualGeneListCtrl::OnMouseMotion, this);
  Bind(wxEVT_CHAR, &VirtualGeneListCtrl::OnChar, this);
  Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) {
    // The row is -1 for a click without Shift or below the last row. Such a click, or one while no
    // row has the focus, is skipped on to the toolkit.
    const long row = event.ShiftDown() ? FindRowAt(wxGetMousePosition()) : -1;
    event.Skip(row == -1 || GetFocusedRow() == -1);
    // The toolkit gets the click after this handler, so the focus is put on the selection first.
    if (event.GetSkipped()) return FocusSelection();
    // The toolkit never sees this click, so it can't give the list the keyboard focus either.
    SetFocus();
    ExtendSelection(row, event.ControlDown());
  });
  for (const auto& type : {wxEVT_RIGHT_DOWN, wxEVT_MIDDLE_DOWN}) {
    Bind(type, [this](wxMouseEvent& event) {
      event.Skip();
      FocusSelection();
    });
  }
  Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent& event) {
    event.Skip();
    if (GetToolTip()) UnsetToolTip();
  });
}

// Positions must be empty when the genome is null. Selection and focus are kept only for the same
// genome, and the old ids are read before they are replaced.
void VirtualGeneListCtrl::ShowGenes(const Genome* genome, std::vector<std::size_t> positions) {
  const bool sameGenome = genome && genome == m_genome;
  std::unordered_set<std::uint64_t> selected;
  for (long row = GetFirstSelected(); sameGenome && row != -1; row = GetNextSelected(row))
    selected.insert(m_geneIds[static_cast<std::size_t>(row)]);
  // When a filter had hidden all selected genes, they are taken up again here and selected once
  // their rows are back.
  if (sameGenome && selected.empty()) selected = std::move(m_hiddenSelection);
  std::vector<std::uint64_t> fromFocus;
  // All genes from the focused row down, so that the focus can go to the next one left. With genes
  // 11, 12, 13 and the focus on 12, removing 12 puts it on 13.
  if (const long focus = GetFocusedRow(); sameGenome && focus != -1)
    fromFocus.assign(m_geneIds.begin() + focus, m_geneIds.end());

  // Change counts of two genomes can be equal by chance, so the count alone wouldn't show that the
  // widths are out of date.
  if (!sameGenome) m_widthsChangeCount.reset();
  m_genome = genome;
  m_positions = std::move(positions);
  m_geneIds.clear();
  for (const std::size_t position : m_positions) m_geneIds.push_back(genome->GetGene(position)->uniqueId);
  m_texts.clear();
  m_dropRow = -1;

  // Positions and ids are in place before the count changes. Should the toolkit ask for an old row
  // past the new end, GetGene finds none and the text is empty.
  SetRowCount(static_cast<long>(m_positions.size()));
  std::vector<bool> rows(m_positions.size());
  for (std::size_t row = 0; row < rows.size(); ++row) rows[row] = selected.contains(m_geneIds[row]);
  SelectRows(rows);
  // Remembered only if no selected gene has a row. If A and B were selected and just A is shown, B
  // is forgotten.
  m_hiddenSelection = GetFirstSelected() == -1 ? std::move(selected) : std::unordered_set<std::uint64_t>();
  // An empty list gives -1, which MoveFocus ignores.
  MoveFocus(fromFocus.empty() ? std::min(0, GetItemCount() - 1) : FindFirstLeft(fromFocus));
  FocusSelection();
  Refresh();
}

// Where rows are taken away that are in view, the toolkit would scroll up too far.
void VirtualGeneListCtrl::SetRowCount(long count) {
  // With 100 rows, 20 to a page and row 70 on top, a new count of 80 scrolls to the start and then
  // down to row 79, which leaves row 60 on top. This happens before SetItemCount, so the last row
  // must exist in the old list as well.
  if (GetTopItem() > 0 && GetTopItem() + GetCountPerPage() >= count) {
    EnsureVisible(0);
    if (count > 0 && count <= GetItemCount()) EnsureVisible(count - 1);
  }
  SetItemCount(count);
}

// The row of the first of these genes that has one, else the last row.
long VirtualGeneListCtrl::FindFirstLeft(const std::vector<std::uint64_t>& genes) const {
  // The list of genes must not be empty. The focused gene usually still has a row; the set is
  // built only if it doesn't, and spares a search through all rows for each gene.
  auto row = std::ranges::find(m_geneIds, genes.front());
  if (row == m_geneIds.end()) {
    const std::unordered_set<std::uint64_t> left(m_geneIds.begin(), m_geneIds.end());
    const auto next = std::ranges::find_if(genes, [&left](std::uint64_t id) { return left.contains(id); });
    if (next != genes.end()) row = std::ranges::find(m_geneIds, *next);
  }
  return row == m_geneIds.end() ? GetItemCount() - 1L : static_cast<long>(row - m_geneIds.begin());
}

// The toolkit remembers the rows that differ from the others, so it is spared the many. It asks for the texts
// of each row for an event that nobody hears.
void VirtualGeneListCtrl::SelectRows(const std::vector<bool>& rows) {
  // OnGetItemText and OnGetItemAttr return at once while this is set. The events are blocked until
  // the function ends, so listeners don't learn of the new selection from here.
  m_needsNoTexts = true;
  wxEventBlocker quiet(this, wxEVT_LIST_ITEM_SELECTED);
  quiet.Block(wxEVT_LIST_ITEM_DESELECTED);
  // With 90 of 100 rows wanted, all are selected in one call, as row -1 stands for all, and then
  // 10 are cleared. With 10 wanted, all are cleared and 10 selected.
  const bool most = std::ranges::count(rows, true) * 2 > static_cast<std::ptrdiff_t>(rows.size());
  const auto state = [](bool isSelected) { return isSelected ? wxLIST_STATE_SELECTED : 0; };
  SetItemState(-1, state(most), wxLIST_STATE_SELECTED);
  for (std::size_t row = 0; row < rows.size(); ++row)
    if (rows[row] != most) SetItemState(static_cast<long>(row), state(!most), wxLIST_STATE_SELECTED);
  m_needsNoTexts = false;
}

// The toolkit takes a single selected row for the one with the focus, and leaves it selected when the user
// goes on from another row. It extends only selections that were made by hand, and loses those of a jump to a
// gene. So the list does it itself, with these keys or a click with Shift. Alt walks on to another row that
// the space bar adds; the toolkit has that on Ctrl, which moves genes here.
void VirtualGeneListCtrl::OnChar(wxKeyEvent& event) {
  const long focus = GetFocusedRow();
  // A target may lie outside the list and is clamped below: in a list of 10 rows with 20 to a
  // page, Page Down from row 3 aims at 23 and ends on 9. Without a focus, Up and Down both end on
  // row 0.
  const std::map<int, long> targets{{WXK_UP, focus - 1},
                                    {WXK_DOWN, focus + 1},
                                    {WXK_PAGEUP, focus - GetCountPerPage()},
                                    {WXK_PAGEDOWN, focus + GetCountPerPage()},
                                    {WXK_HOME, 0},
                                    {WXK_END, GetItemCount() - 1}};
  const auto target = targets.find(event.GetKeyCode());
  const int modifiers = event.GetModifiers();
  event.Skip(IsEmpty() || target == targets.end() ||
             (modifiers != wxMOD_NONE && modifiers != wxMOD_SHIFT && modifiers != wxMOD_ALT));
  if (event.GetSkipped()) {
    // Space acts on the focused row, which Alt may have left outside the selection. Moving the
    // focus back would select the wrong row.
    if (event.GetKeyCode() != WXK_SPACE) FocusSelection();
    return;
  }
  const long row = std::clamp(target->second, 0L, GetItemCount() - 1L);
  if (modifiers == wxMOD_SHIFT && focus != -1) return ExtendSelection(row);
  // Alt moves just the focus. Shift also gets here when no row has the focus, and then selects a
  // single row.
  if (modifiers != wxMOD_ALT) {
    std::vector<bool> rows(m_positions.size());
    rows[static_cast<std::size_t>(row)] = true;
    SelectRows(rows);
  }
  MoveFocus(row);
  EnsureVisible(row);
}

// On the first selected row, unless the focus is on one.
void VirtualGeneListCtrl::FocusSelection() {
  const long focus = GetFocusedRow();
  const bool exists = focus != -1 && focus < GetItemCount();  // a shorter list may keep an old one
  if (!exists || !GetItemState(focus, wxLIST_STATE_SELECTED)) MoveFocus(GetFirstSelected());
}

// From the far end of the selected rows around the focus. The others stay selected, too, if they are kept.
void VirtualGeneListCtrl::ExtendSelection(long row, bool keepsOthers) {
  // Needs a focused row, which both callers check. With rows 3 to 6 selected and the focus on 6,
  // the anchor goes up to 3, so a target of 8 selects 3 to 8 and a target of 4 selects 3 to 4. If
  // the focus is inside the block, or on a row that isn't selected, it is the anchor itself.
  const long focus = GetFocusedRow();
  const auto isSelected = [this](long index) {
    return index >= 0 && index < GetItemCount() && GetItemState(index, wxLIST_STATE_SELECTED);
  };
  long anchor = focus;
  const long step = isSelected(focus - 1) ? -1 : 1;
  if (isSelected(focus) && !isSelected(focus - step))
    while (isSelected(anchor + step)) anchor += step;

  std::vector<bool> rows(m_positions.size());
  for (long kept = keepsOthers ? GetFirstSelected() : -1; kept != -1; kept = GetNextSelected(kept))
    rows[static_cast<std::size_t>(kept)] = true;
  std::fill(rows.begin() + std::min(anchor, row), rows.begin() + std::max(anchor, row) + 1, true);
  SelectRows(rows);
  MoveFocus(row);
  EnsureVisible(row);
}

void VirtualGeneListCtrl::MoveFocus(long row) {
  if (row >= 0 && row != GetFocusedRow()) SetItemState(row, wxLIST_STATE_FOCUSED, wxLIST_STATE_FOCUSED);
}

std::optional<std::size_t> VirtualGeneListCtrl::GetGeneIndex(long row) const {
  if (row < 0 || static_cast<std::size_t>(row) >= m_positions.size()) return std::nullopt;
  return m_positions[static_cast<std::size_t>(row)];
}

long VirtualGeneListCtrl::FindRow(std::size_t geneIndex) const {
  const auto found = std::ranges::find(m_positions, geneIndex);
  return found == m_positions.end() ? -1 : static_cast<long>(found - m_positions.begin());
}

long VirtualGeneListCtrl::FindRowAt(const wxPoint& screenPosition) const {
  wxRect top;  // below the column titles
  if (GetItemCount() == 0 || !GetItemRect(GetTopItem(), top)) return -1;
  // All rows have the height of the top one. With row 10 on top and a height of 20, a point 45
  // below its upper edge is in row 12. A point just above would divide to 0 and count as the top
  // row, so the sign is checked separately.
  const int distance = ScreenToClient(screenPosition).y - top.y;
  const long row = GetTopItem() + distance / top.height;
  return distance >= 0 && row < GetItemCount() ? row : -1;
}

const Gene* VirtualGeneListCtrl::GetGene(long row) const {
  const auto position = GetGeneIndex(row);
  return position ? m_genome->GetGene(*position) : nullptr;
}

std::vector<std::size_t> VirtualGeneListCtrl::GetSelectedGenes() const {
  std::vector<std::size_t> genes;
  for (long row = GetFirstSelected(); row != -1; row = GetNextSelected(row))
    genes.push_back(m_positions[static_cast<std::size_t>(row)]);
  return genes;
}

void VirtualGeneListCtrl::SelectGenes(const std::vector<std::size_t>& positions) {
  // One flag for each gene of the genome, so that the rows needn't search the positions. Positions
  // past the end are ignored.
  std::vector<bool> wanted(m_genome ? m_genome->GetGeneCount() : 0);
  for (const std::size_t position : positions)
    if (position < wanted.size()) wanted[position] = true;
  std::vector<bool> rows;
  for (const std::size_t position : m_positions) rows.push_back(wanted[position]);
  SelectRows(rows);
  const auto isShown = [this](std::size_t position) { return FindRow(position) != -1; };
  // The focus goes to the first given position that has a row, in the caller's order, which need
  // not be the topmost row.
  const auto first = std::ranges::find_if(positions, isShown);
  if (first != positions.end()) MoveFocus(FindRow(*first));
}

void VirtualGeneListCtrl::SelectAllGenes() {
  SetItemState(-1, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
  FocusSelection();
}

void VirtualGeneListCtrl::ScrollToSelection() {
  const long first = GetFirstSelected();
  if (first == -1) return;
  // While the window has no height a page means nothing, so ScrollToRow just notes the row for
  // later.
  if (m_hiddenMiddle) return ScrollToRow(first);
  long last = first;
  for (long row = first; row != -1; row = GetNextSelected(row)) last = row;
  const long page = GetCountPerPage();
  // A selection longer than a page can't be shown whole, so its first row is brought into view.
  if (last - first >= page) {
    EnsureVisible(first);
  } else {
    EnsureVisible(last);
    // Rows above the selection come into view as well. With 20 to a page and rows 50 to 53
    // selected, the margin is 8 and row 42 must show; coming from further down, that puts the
    // selection in the middle.
    EnsureVisible(std::max(first - (page - (last - first + 1)) / 2, 0L));
  }
}

void VirtualGeneListCtrl::ScrollToRow(long row) {
  if (row < 0 || row >= GetItemCount()) return;
  if (m_hiddenMiddle) {
    m_hiddenMiddle = row;
    return;
  }
  const long page = std::max(GetCountPerPage(), 1);
  // With 21 rows to a page, row 50 gives a top of 40. Showing 60 and then 40 puts that page in
  // view from either direction. Near the ends of the list both rows are clipped to it.
  const long top = std::max(row - (page - 1) / 2, 0L);
  EnsureVisible(row);
  EnsureVisible(std::min(top + page - 1, static_cast<long>(GetItemCount()) - 1));
  EnsureVisible(top);
}

// A window that is being opened has no height for a moment, and the toolkit would begin at the top again.
void VirtualGeneListCtrl::OnSize(wxSizeEvent& event) {
  event.Skip();
  // Lower than three lines of text counts as having no height. The middle row is noted on the
  // first such event, and later ones don't overwrite it.
  const auto isFlat = [this] { return GetSize().GetHeight() < 3 * GetCharHeight(); };
  if (isFlat() && !m_hiddenMiddle) m_hiddenMiddle = GetTopItem() + (GetCountPerPage() - 1) / 2;
  if (isFlat() || !m_hiddenMiddle) return;
  // Scrolling waits until the toolkit has dealt with the new size, and by then the window may be
  // flat again or the row already used. The value is cleared before the call, because ScrollToRow
  // would otherwise only store the row again.
  CallAfter([this, isFlat] {
    if (!isFlat() && m_hiddenMiddle) ScrollToRow(*std::exchange(m_hiddenMiddle, std::nullopt));
  });
}

// Drops texts and column widths even if the change count is the same. The measured widths of
// single texts stay, since they depend on the font alone.
void VirtualGeneListCtrl::ForgetTexts() {
  m_texts.clear();
  m_widthsChangeCount.reset();
  Refresh();
}

void VirtualGeneListCtrl::ShowDropRow(long row) {
  const long old = std::exchange(m_dropRow, row);
  // A drag can report the same row many times, and only a change needs the two rows painted.
  if (old == row) return;
  for (const long changed : {old, row})
    if (changed >= 0 && changed < GetItemCount()) RefreshItem(changed);
}

wxString VirtualGeneListCtrl::OnGetItemText(long row, long column) const {
  const Gene* gene = m_needsNoTexts ? nullptr : GetGene(row);
  if (!gene) return {};
  if (m_textsChangeCount != m_genome->GetChangeCount()) {
    m_textsChangeCount = m_genome->GetChangeCount();
    m_texts.clear();
  }
  // One number for each cell: with ten columns, row 3 and column 2 give 32.
  const std::size_t cell =
      static_cast<std::size_t>(row) * kGeneColumnCount + static_cast<std::size_t>(column);
  const auto [entry, isNew] = m_texts.try_emplace(cell);
  if (isNew)
    entry->second = ToWx(
        FormatGeneCell(gene, m_positions[static_cast<std::size_t>(row)], static_cast<GeneColumn>(column)));
  return entry->second;
}

wxItemAttr* VirtualGeneListCtrl::OnGetItemAttr(long row) const {
  // The returned pointer is to this one member, which the next call overwrites, so it starts empty
  // each time.
  m_attributes = {};
  if (m_needsNoTexts) return nullptr;
  if (GetItemState(row, wxLIST_STATE_SELECTED)) {
    if (m_font != GetFont()) {
      m_font = GetFont();
      m_boldFont = m_font.Bold();
    }
    m_attributes.SetFont(m_boldFont);
  }
  const PreferenceOptions& options = Preferences::GetOptions();
  const Gene* gene = GetGene(row);
  // The drop row goes before gene colours, and these before stripes. While gene colours are on, a
  // gene without one gets no stripe either.
  if (row == m_dropRow) {
    m_attributes.SetBackgroundColour(IsDarkTheme() ? wxColour(80, 40, 40) : wxColour(255, 200, 200));
  } else if (options.geneColoringEnabled) {
    const wxColour colour = gene ? options.GetGeneColor(GetGeneFullName(*gene)) : wxColour();
    if (colour.IsOk()) m_attributes.SetBackgroundColour(AdjustColourForTheme(colour));
  } else if (options.alternatingRowBackgrounds && row % 2 == 1) {
    m_attributes.SetBackgroundColour(IsDarkTheme() ? wxColour(50, 50, 50) : wxColour(235, 235, 235));
  }
  return &m_attributes;
}

// Takes the wider of plain and bold, because selected rows are bold and their texts must still
// fit. GetContentWidths has to set m_measuredFont first.
int VirtualGeneListCtrl::MeasureText(const std::string& text) {
  const auto [entry, isNew] = m_textWidths.try_emplace(text);
  if (isNew) {
    const wxFont bold = m_measuredFont.Bold();
    int plainWidth = 0, boldWidth = 0, height = 0;
    GetTextExtent(ToWx(text), &plainWidth, &height, nullptr, nullptr, &m_measuredFont);
    GetTextExtent(ToWx(text), &boldWidth, &height, nullptr, nullptr, &bold);
    entry->second = std::max(plainWidth, boldWidth);
  }
  return entry->second;
}

const GeneColumnWidths& VirtualGeneListCtrl::GetContentWidths() {
  const std::uint64_t changeCount = m_genome ? m_genome->GetChangeCount() : 0;
  // A new font makes all measured widths wrong, so they are cleared and the change count isn't
  // even looked at.
  if (m_measuredFont != GetFont()) {
    m_measuredFont = GetFont();
    m_textWidths.clear();
  } else if (m_widthsChangeCount == changeCount) {
    return m_contentWidths;
  }
  m_widthsChangeCount = changeCount;

  for (std::size_t i = 0; i < kGeneColumnCount; ++i) {
    const auto column = static_cast<GeneColumn>(i);
    std::vector<std::string> texts{FromWx(kTitles[i])};
    if (column == GeneColumn::Position) {
      // Digits can differ in width, so each is tried at full length: 850 genes measure "0000" to
      // "9999", and 12345 genes measure five digits.
      const std::size_t digits =
          std::max<std::size_t>(4, std::to_string(m_genome ? m_genome->GetGeneCount() : 0).size());
      for (const char digit : {'0', '1', '2', '3', '4', '5', '6', '7', '8', '9'})
        texts.emplace_back(digits, digit);
    } else if (column != GeneColumn::Description && m_genome) {
      std::ranges::move(CollectColumnTexts(*m_genome, column), std::back_inserter(texts));
    }
    int widest = 0;
    for (const std::string& text : texts) widest = std::max(widest, MeasureText(text));
    m_contentWidths[i] = widest + (i == kType ? 30 : 12);
  }
  return m_contentWidths;
}

void VirtualGeneListCtrl::SetColumnWidths(const GeneColumnWidths& widths) {
  for (std::size_t i = 0; i < kGeneColumnCount; ++i) {
    const int column = static_cast<int>(i);
    if (GetColumnWidth(column) != widths[i]) SetColumnWidth(column, widths[i]);
  }
}

void VirtualGeneListCtrl::FitToWidth() {
  const int width = GetClientSize().GetWidth();
  // A window without a size yet keeps the widths it has.
  if (width > 0) SetColumnWidths(AutoSizeColumns(width, GetContentWidths(), m_genome));
}

void VirtualGeneListCtrl::FitToContent() {
  GeneColumnWidths present{};
  // The widths on the screen are handed over too, which FitToWidth doesn't do.
  for (std::size_t i = 0; i < kGeneColumnCount; ++i) present[i] = GetColumnWidth(static_cast<int>(i));
  SetColumnWidths(FitColumnsToContent(GetClientSize().GetWidth(), GetContentWidths(), present));
}

void VirtualGeneListCtrl::OnMouseMotion(wxMouseEvent& event) {
  event.Skip();
  const wxString text = GetCellHelp(event.GetPosition());
  // Setting the same tip at each movement of the mouse would keep disturbing the one on show.
  if (text == GetToolTipText()) return;
  if (text.empty())
    UnsetToolTip();
  else
    SetToolTip(text);
}

// The toolkit's hit test knows no columns here.
wxString VirtualGeneListCtrl::GetCellHelp(const wxPoint& point) const {
  int flags = 0;
  const long row = HitTest(point, flags);
  const Gene* gene = GetGene(row);
  wxRect place;
  if (!gene || !GetItemRect(row, place)) return {};
  int right = place.x;
  int column = 0;
  // Adds up the right edges until one is past the point. With widths of 40 and 60 and the row
  // starting at 0, a point at 75 is past 40 but not 100, so it is in column 1. Right of the last
  // column the number matches no column and the help is empty.
  while (column < static_cast<int>(kGeneColumnCount) && (right += GetColumnWidth(column)) <= point.x)
    ++column;

  const auto answer = [gene](int flag) { return gene->mutability & flag ? wxS("Yes") : wxS("No"); };
  if (column == static_cast<int>(GeneColumn::Flags))
    return wxString::Format(wxS("Can mutate: %s\nCan duplicate: %s\nCan be cut: %s"),
                            answer(GeneFlags::Mutable), answer(GeneFlags::Duplicable),
                            answer(GeneFlags::Cut));
  if (column == static_cast<int>(GeneColumn::Degree) && !(gene->mutability & GeneFlags::Mutable))
    return wxString::Format(wxS("Degree %d is unused because this gene can't mutate"),
                            gene->mutability_degree);
  return {};
}
