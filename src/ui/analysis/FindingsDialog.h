#pragma once
#include <wx/dialog.h>

#include <span>
#include <string>

#include "ui/widgets/DarkModeListCtrl.h"

class PanelHost;
class wxSizer;
class wxStaticText;

// What the dialogs share that list findings about the genes of a main window: the way to the genes and the
// report as a file.
class FindingsDialog : public wxDialog {
 protected:
  static constexpr int kBorder = 10;

  struct Column {
    const wchar_t* title;
    int leastWidth;
    wxListColumnFormat alignment = wxLIST_FORMAT_LEFT;
  };
  struct Report {
    int buttonId;
    const wchar_t *dialogTitle, *fileName, *exportedText;
  };

  FindingsDialog(PanelHost& host, const wxString& title);

  PanelHost& GetHost() const { return m_host; }

  // Parts of the layout, to be added from top to bottom.
  wxStaticText* AddSummary(wxSizer& layout, const std::string& text, const wxColour& colour);
  void AddNote(wxSizer& layout, const wxString& text);
  void AddLine(wxSizer& layout);
  // The rows get a menu with "Open Gene in Editor", which has this id.
  DarkModeListCtrl& AddList(wxSizer& layout, std::span<const Column> columns, int openGeneId);
  void AddButtons(wxSizer& layout, const Report* report);  // no report: no button for it

  // Shows so many rows, in columns as wide as their texts.
  void SetRowCount(std::size_t count);
  // Gives the dialog its size and place. No text is cut if the main window is as wide as that.
  void FitToList(const wxSize& leastSize);

  // Asked for the rows in sight only: damaged genomes have more findings than a list could hold.
  virtual wxString GetCell(long row, long column) const = 0;
  virtual wxColour GetRowColour(long) const { return {}; }  // made for a light window; none: as usual
  virtual bool HasGene(long row) const = 0;
  // Where the gene of a row stands now; -1 when it is gone.
  virtual int FindGene(long row) const = 0;
  virtual void SayGeneIsGone() = 0;
  virtual std::string BuildReport() const = 0;

  void ShowGene(long row);

 private:
  class List;

  void ShowMenu(long row, int openGeneId, const wxPoint& position);
  void ExportReport(const Report& report);

  PanelHost& m_host;
  DarkModeListCtrl* m_list = nullptr;
  std::span<const Column> m_columns;
};
