#include "ui/analysis/FindingsDialog.h"

#include <wx/button.h>
#include <wx/filedlg.h>
#include <wx/menu.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/stattext.h>

#include <algorithm>

#include "ui/panels/PanelHost.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/FileDialogs.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"
#include "utils/SafeFile.h"

class FindingsDialog::List : public DarkModeListCtrl {
 public:
  explicit List(FindingsDialog& dialog)
      : DarkModeListCtrl(&dialog, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                         wxLC_REPORT | wxLC_SINGLE_SEL | wxLC_VIRTUAL),
        m_dialog(dialog) {}

 private:
  wxString OnGetItemText(long row, long column) const override { return m_dialog.GetCell(row, column); }
  wxItemAttr* OnGetItemAttr(long row) const override {
    const wxColour colour = m_dialog.GetRowColour(row);
    if (!colour.IsOk()) return nullptr;
    m_attributes.SetTextColour(AdjustTextColourForTheme(colour));
    return &m_attributes;
  }

  const FindingsDialog& m_dialog;
  mutable wxItemAttr m_attributes;
};

FindingsDialog::FindingsDialog(PanelHost& host, const wxString& title)
    : wxDialog(host.GetWindow(), wxID_ANY, title, wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_host(host) {}

wxStaticText* FindingsDialog::AddSummary(wxSizer& layout, const std::string& text, const wxColour& colour) {
  auto* summary = new wxStaticText(this, wxID_ANY, wxString());
  summary->SetLabelText(ToWx(text));
  summary->SetFont(summary->GetFont().Bold());
  FollowTheme(*summary,
              [summary, colour] { summary->SetForegroundColour(AdjustTextColourForTheme(colour)); });
  layout.Add(summary, 0, wxEXPAND | wxALL, FromDIP(kBorder));
  return summary;
}

void FindingsDialog::AddNote(wxSizer& layout, const wxString& text) {
  auto* note = new wxStaticText(this, wxID_ANY, text);
  FollowTheme(*note,
              [note] { note->SetForegroundColour(AdjustTextColourForTheme(wxColour(100, 100, 100))); });
  layout.Add(note, 0, wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(kBorder));
}

void FindingsDialog::AddLine(wxSizer& layout) {
  layout.Add(new wxStaticLine(this), 0, wxEXPAND | wxLEFT | wxRIGHT, FromDIP(kBorder));
}

DarkModeListCtrl& FindingsDialog::AddList(wxSizer& layout, std::span<const Column> columns, int openGeneId) {
  DarkModeListCtrl& list = *(m_list = new List(*this));
  m_columns = columns;
  for (const Column& column : columns)
    list.AppendColumn(column.title, column.alignment, FromDIP(column.leastWidth));
  layout.Add(&list, 1, wxEXPAND | wxALL, FromDIP(kBorder));
  list.Bind(wxEVT_LIST_ITEM_RIGHT_CLICK, [this, openGeneId](wxListEvent& event) {
    ShowMenu(event.GetIndex(), openGeneId, wxDefaultPosition);
  });
  list.Bind(wxEVT_CONTEXT_MENU, [this, &list, openGeneId](wxContextMenuEvent& event) {
    const long row = list.GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED);
    wxRect place;
    // A click has already shown the menu.
    if (event.GetPosition() == wxDefaultPosition && row >= 0 && list.GetItemRect(row, place))
      ShowMenu(row, openGeneId, ScreenToClient(list.ClientToScreen(place.GetBottomLeft())));
  });
  return list;
}

void FindingsDialog::AddButtons(wxSizer& layout, const Report* report) {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  if (report) {
    row->Add(new wxButton(this, report->buttonId, wxS("Export Report...")), 0, wxALL, FromDIP(5));
    BindAction(*this, wxEVT_BUTTON, report->buttonId, [this, report] { ExportReport(*report); });
  }
  auto* close = new wxButton(this, wxID_CLOSE, wxS("Close"));
  row->AddStretchSpacer();
  row->Add(close, 0, wxALL, FromDIP(5));
  layout.Add(row, 0, wxEXPAND | wxALL, FromDIP(kBorder));
  close->SetDefault();
  SetEscapeId(wxID_CLOSE);
}

void FindingsDialog::SetRowCount(std::size_t count) {
  m_list->SetItemCount(static_cast<long>(count));
  m_list->Refresh();
  for (int column = 0; column < m_list->GetColumnCount(); ++column) {
    m_list->SetColumnWidth(column, wxLIST_AUTOSIZE);
    const int least = FromDIP(m_columns[static_cast<std::size_t>(column)].leastWidth);
    if (m_list->GetColumnWidth(column) < least) m_list->SetColumnWidth(column, least);
  }
}

void FindingsDialog::FitToList(const wxSize& leastSize) {
  SetSize(FromDIP(leastSize));
  int wanted = FromDIP(4 * kBorder);
  for (int column = 0; column < m_list->GetColumnCount(); ++column) wanted += m_list->GetColumnWidth(column);
  SetSize(std::max(GetSize().x, std::min(wanted, GetParent()->GetSize().x)), GetSize().y);
  CentreDialog(*this);
}

void FindingsDialog::ShowMenu(long row, int openGeneId, const wxPoint& position) {
  if (row < 0 || !HasGene(row)) return;
  wxMenu menu;
  menu.Append(openGeneId, wxS("Open Gene in Editor"));
  BindAction(menu, wxEVT_MENU, openGeneId, [this, row] { ShowGene(row); });
  PopupMenu(&menu, position);
}

void FindingsDialog::ShowGene(long row) {
  const int position = FindGene(row);
  if (position < 0) return SayGeneIsGone();
  m_host.GoToGene(static_cast<std::size_t>(position));
  m_host.GetWindow()->Raise();
}

void FindingsDialog::ExportReport(const Report& report) {
  wxFileDialog dialog(this, report.dialogTitle, wxString(), report.fileName,
                      MakeCaseInsensitiveWildcard(wxS("Text files (*.txt)|*.txt|All files (*.*)|*.*")),
                      wxFD_SAVE | wxFD_OVERWRITE_PROMPT);
  if (dialog.ShowModal() != wxID_OK) return;
  const std::string text = BuildReport();
  if (!WriteFileSafely(FromWx(dialog.GetPath()), Bytes(text.begin(), text.end()))) {
    wxMessageBox(wxS("Failed to create file: ") + dialog.GetPath(), wxS("Export Error"), wxOK | wxICON_ERROR,
                 this);
    return;
  }
  wxMessageBox(report.exportedText, wxS("Export Complete"), wxOK | wxICON_INFORMATION, this);
}
