#include "ui/analysis/LinkPanel.h"

#include <wx/menu.h>
#include <wx/scrolwin.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>
#include <utility>

#include "model/vocabulary/FieldValueTexts.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"
#include "ui/widgets/WrappedTextPanel.h"

using namespace Crossover;
using namespace CrossoverTextUtils;

namespace {

constexpr int kGap = 8;
constexpr int kLeastPane = 320;

struct Column {
  const wchar_t* title;
  int width;
  wxListColumnFormat alignment;
};
constexpr Column kLinkColumns[] = {
    {L"This gene", 160, wxLIST_FORMAT_LEFT},      {L"Partner gene", 160, wxLIST_FORMAT_LEFT},
    {L"Here #", 55, wxLIST_FORMAT_RIGHT},         {L"Partner #", 65, wxLIST_FORMAT_RIGHT},
    {L"Crossover here", 120, wxLIST_FORMAT_LEFT}, {L"Crossover there", 120, wxLIST_FORMAT_LEFT},
    {L"% affected", 85, wxLIST_FORMAT_RIGHT},
};
constexpr Column kEffectColumns[] = {
    {L"From", 50, wxLIST_FORMAT_LEFT},       {L"Effect", 90, wxLIST_FORMAT_LEFT},
    {L"Here #", 50, wxLIST_FORMAT_RIGHT},    {L"Partner #", 60, wxLIST_FORMAT_RIGHT},
    {L"This gene", 140, wxLIST_FORMAT_LEFT}, {L"Partner gene", 140, wxLIST_FORMAT_LEFT},
};

// Asks for its texts when it shows them: there may be thousands of rows.
class TextList : public DarkModeListCtrl {
 public:
  using GetText = std::function<std::string(std::size_t row, int column)>;
  TextList(wxWindow* parent, GetText getText)
      : DarkModeListCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                         wxLC_REPORT | wxLC_SINGLE_SEL | wxLC_VIRTUAL),
        m_getText(std::move(getText)) {}

 private:
  wxString OnGetItemText(long row, long column) const override {
    return ToWx(m_getText(static_cast<std::size_t>(row), static_cast<int>(column)));
  }
  const GetText m_getText;
};

void SetRowCount(DarkModeListCtrl& list, std::size_t count) {
  list.DeleteAllItems();  // else the selection stays
  list.SetItemCount(static_cast<long>(count));
  list.Refresh();
}

template <std::size_t kCount>
TextList* MakeList(wxWindow* parent, const Column (&columns)[kCount], TextList::GetText getText) {
  auto* list = new TextList(parent, std::move(getText));
  for (const Column& column : columns)
    list->AppendColumn(
        column.title, column.alignment,
        std::max(list->FromDIP(column.width), list->GetTextExtent(column.title).x + list->FromDIP(14)));
  return list;
}

long GetSelectedRow(const DarkModeListCtrl& list) {
  return list.GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED);
}

// Two columns share what the others leave.
void FitPair(DarkModeListCtrl& list, int first, int least) {
  int free = list.GetClientSize().x - list.FromDIP(4);
  for (int column = 0; column < list.GetColumnCount(); ++column)
    if (column != first && column != first + 1) free -= list.GetColumnWidth(column);
  const int width = std::max(free / 2, list.FromDIP(least));
  list.SetColumnWidth(first, width);
  list.SetColumnWidth(first + 1, std::max(free - width, list.FromDIP(least)));
}

// A right click, and the menu key on the selected row.
template <typename Show>
void BindRowMenu(DarkModeListCtrl& list, Show show) {
  list.Bind(wxEVT_LIST_ITEM_RIGHT_CLICK, [show](wxListEvent& event) { show(event.GetIndex()); });
  list.Bind(wxEVT_CONTEXT_MENU, [&list, show](wxContextMenuEvent& event) {
    if (event.GetPosition() == wxDefaultPosition) show(GetSelectedRow(list));
  });
}

}  // namespace

LinkPanel::LinkPanel(wxWindow* parent)
    : wxSplitterWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxSP_3DSASH | wxSP_LIVE_UPDATE) {
  SetSashGravity(0.6);
  SetMinimumPaneSize(FromDIP(kLeastPane));
  wxWindow* links = MakeLinkList();
  SplitVertically(links, MakeDetails(), FromDIP(700));
  for (DarkModeListCtrl* list : {m_linkList, m_effectList})
    list->Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
      event.Skip();
      FitColumns();
    });
  CallAfter([this] {  // the first layout has given the widths
    SetSashPosition(GetClientSize().x * 6 / 10);
    FitColumns();
    LayoutDetails();
  });
}

wxWindow* LinkPanel::MakeLinkList() {
  auto* pane = new wxPanel(this);
  auto* layout = new wxBoxSizer(wxVERTICAL);
  layout->Add(
      new wxStaticText(pane, wxID_ANY, wxS("Gene order effects (percentages exclude random gene events)"),
                       wxDefaultPosition, wxDefaultSize, wxST_ELLIPSIZE_END),
      0, wxEXPAND | wxALL, FromDIP(kGap));
  m_linkList =
      MakeList(pane, kLinkColumns, [this](std::size_t row, int column) { return GetLinkCell(row, column); });
  layout->Add(m_linkList, 1, wxEXPAND);
  pane->SetSizer(layout);

  m_linkList->Bind(wxEVT_LIST_ITEM_SELECTED, [this](wxListEvent& event) {
    const auto row = static_cast<std::size_t>(event.GetIndex());
    if (m_isUpdating || row >= m_links.size()) return;
    const int link = static_cast<int>(m_links[row]);
    ShowDetails(link);
    if (onLinkSelected) onLinkSelected(link);
  });
  m_linkList->Bind(wxEVT_LIST_ITEM_DESELECTED, [this](wxListEvent&) {
    if (!m_isUpdating) CallAfter([this] { OnLinkDeselected(); });
  });
  m_linkList->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent& event) {
    const auto row = static_cast<std::size_t>(event.GetIndex());
    if (row < m_links.size()) onOpenGene(0, m_analysis->links[m_links[row]].positions[0]);
  });
  m_linkList->Bind(wxEVT_LIST_COL_CLICK, [this](wxListEvent& event) {
    if (!m_analysis || event.GetColumn() < 0) return;
    m_sort.Click(event.GetColumn());
    PopulateLinkList();
  });
  BindRowMenu(*m_linkList, [this](long row) { ShowLinkMenu(row); });
  return pane;
}

wxWindow* LinkPanel::MakeDetails() {
  m_details =
      new wxScrolledWindow(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxVSCROLL | wxTAB_TRAVERSAL);
  m_details->SetScrollRate(0, FromDIP(12));
  auto* layout = new wxBoxSizer(wxVERTICAL);
  m_report = new WrappedTextPanel(m_details);
  layout->Add(m_report, 0, wxEXPAND | wxALL, FromDIP(kGap));
  m_effectList = MakeList(m_details, kEffectColumns,
                          [this](std::size_t row, int column) { return GetEffectCell(row, column); });
  m_effectList->SetMinSize(FromDIP(wxSize(100, 180)));
  layout->Add(m_effectList, 1, wxEXPAND);
  m_details->SetSizer(layout);

  m_effectList->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent& event) {
    const auto row = static_cast<std::size_t>(event.GetIndex());
    if (row >= m_effects.size()) return;
    const std::ptrdiff_t position = FindFirstPosition(0, m_effects[row].key);
    if (position >= 0) onOpenGene(0, static_cast<std::size_t>(position));
  });
  BindRowMenu(*m_effectList, [this](long row) { ShowEffectMenu(row); });
  return m_details;
}

void LinkPanel::SetAnalysis(std::shared_ptr<const Analysis> analysis, Rows rows) {
  m_analysis = std::move(analysis);
  m_rows = std::move(rows);
  m_linkCounts.clear();
  m_selectedLink = -1;
  PopulateLinkList();
  ShowDetails(-1);
}

void LinkPanel::SetStatistics(const SimulationStats& stats) {
  m_linkCounts = stats.linkCounts;
  m_simulationCount = stats.simulations;
  PopulateLinkList();
}

void LinkPanel::PopulateLinkList() {
  m_links =
      m_analysis ? ListCrossedLinks(*m_analysis, m_rows, m_linkCounts, m_sort) : std::vector<std::size_t>();
  m_isUpdating = true;
  SetRowCount(*m_linkList, m_links.size());
  m_isUpdating = false;
  if (m_selectedLink >= 0) SelectLink(m_selectedLink);
}

std::string LinkPanel::GetLinkCell(std::size_t row, int column) const {
  const std::size_t index = m_links[row];
  const Link& link = m_analysis->links[index];
  const int parent = column % 2;  // each column of this genome has one of the partner behind it
  switch (static_cast<LinkColumn>(column)) {
    case LinkColumn::ThisGene:
    case LinkColumn::PartnerGene:
      return m_rows[parent][link.positions[parent]].label;
    case LinkColumn::ThisPosition:
    case LinkColumn::PartnerPosition:
      return FormatPosition(m_analysis->strands[parent], link.positions[parent]);
    case LinkColumn::CrossoverHere:
    case LinkColumn::CrossoverThere:
      return FormatLinkCrossoverCell(*m_analysis, link, parent);
    case LinkColumn::Affected:
      if (m_linkCounts.empty()) return {};
      return FormatFixed(m_linkCounts[index] * 100.0 / std::max(m_simulationCount, 1), 2) + "%";
  }
  return {};
}

std::string LinkPanel::GetEffectCell(std::size_t row, int column) const {
  const auto& [parent, effect, key] = m_effects[row];
  if (column == 0) return parent == 0 ? "Here" : "Partner";
  if (column == 1) return effect;
  const int side = column % 2;
  if (column < 4) return FormatPositions(*m_analysis, side, key);
  const std::ptrdiff_t position = FindFirstPosition(side, key);
  return position < 0 ? "-" : m_rows[side][static_cast<std::size_t>(position)].label;
}

void LinkPanel::SelectLink(int link) {
  m_isUpdating = true;
  constexpr long kStates = wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED;
  const auto found = link < 0 ? m_links.end() : std::ranges::find(m_links, static_cast<std::size_t>(link));
  const long wanted = found == m_links.end() ? -1 : static_cast<long>(found - m_links.begin());
  const long selected = GetSelectedRow(*m_linkList);
  if (selected >= 0 && selected != wanted) m_linkList->SetItemState(selected, 0, kStates);
  if (wanted >= 0) {
    m_linkList->SetItemState(wanted, kStates, kStates);
    m_linkList->EnsureVisible(wanted);
  }
  m_isUpdating = false;
  ShowDetails(link);
}

// Another row may have been selected in the same action.
void LinkPanel::OnLinkDeselected() {
  if (!m_analysis || m_linkList->GetSelectedItemCount() > 0) return;
  ShowDetails(-1);
  if (onLinkSelected) onLinkSelected(-1);
}

void LinkPanel::ShowDetails(int link) {
  m_selectedLink = link;
  m_details->Scroll(0, 0);
  m_effects.clear();
  std::vector<WrappedTextPanel::Segment> report;
  if (m_analysis && link >= 0) {
    const Link& shown = m_analysis->links[static_cast<std::size_t>(link)];
    for (const std::string& paragraph : DescribeLink(*m_analysis, m_rows, shown))
      report.push_back({ToWx(paragraph), report.empty()});
    m_effects = ListLinkEffects(*m_analysis, shown);
  } else if (m_analysis) {
    report.push_back(
        {.text = wxS("Select a gene to see which genes a crossover there affects."), .grey = true});
  }
  SetRowCount(*m_effectList, m_effects.size());
  m_report->SetSegments(std::move(report));
  LayoutDetails();
}

void LinkPanel::LayoutDetails() {
  m_details->FitInside();
  m_details->Layout();
}

void LinkPanel::FitColumns() {
  FitPair(*m_linkList, 0, 90);
  FitPair(*m_effectList, 4, 90);
}

std::ptrdiff_t LinkPanel::FindFirstPosition(int parent, std::size_t key) const {
  const std::vector<std::size_t>& positions = m_analysis->positions[parent][key];
  return positions.empty() ? -1 : static_cast<std::ptrdiff_t>(positions.front());
}

void LinkPanel::ShowLinkMenu(long row) {
  if (row < 0 || static_cast<std::size_t>(row) >= m_links.size()) return;
  const auto [here, there] = m_analysis->links[m_links[static_cast<std::size_t>(row)]].positions;
  ShowOpenGeneMenu(*m_linkList, {static_cast<std::ptrdiff_t>(here), static_cast<std::ptrdiff_t>(there)});
}

void LinkPanel::ShowEffectMenu(long row) {
  if (row < 0 || static_cast<std::size_t>(row) >= m_effects.size()) return;
  const std::size_t key = m_effects[static_cast<std::size_t>(row)].key;
  ShowOpenGeneMenu(*m_effectList, {FindFirstPosition(0, key), FindFirstPosition(1, key)});
}

void LinkPanel::ShowOpenGeneMenu(wxWindow& list, std::array<std::ptrdiff_t, 2> positions) {
  const wxString verb = Preferences::GetOptions().geneCompareOpenMode == 0 ? wxS("Show") : wxS("Open");
  wxMenu menu;
  for (const int parent : {0, 1}) {
    const auto position = static_cast<std::size_t>(positions[parent]);
    if (positions[parent] < 0 || m_analysis->strands[parent].pieces[position].geneIndex < 0) continue;
    const int id =
        menu.Append(wxID_ANY, verb + (parent == 0 ? wxS(" This Gene") : wxS(" Partner Gene")))->GetId();
    // A new analysis can come while the menu is open; the position then means another gene.
    BindAction(menu, wxEVT_MENU, id, [this, parent, position, analysis = m_analysis] {
      if (analysis == m_analysis) onOpenGene(parent, position);
    });
  }
  if (menu.GetMenuItemCount() > 0) list.PopupMenu(&menu);
}
