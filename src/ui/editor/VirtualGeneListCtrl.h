#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "ui/editor/GeneColumnWidths.h"
#include "ui/widgets/DarkModeListCtrl.h"

class Gene;
class Genome;

// The list of genes itself: rows and columns, what they look like, and the selection. It holds no texts but
// those that were drawn. One row always has the focus, so that the keyboard works.
class VirtualGeneListCtrl : public DarkModeListCtrl {
 public:
  VirtualGeneListCtrl(wxWindow* parent, wxWindowID id);

  // One row for each of these positions. The selection stays on its genes, and the view where it is. A
  // selection that loses all its rows returns with them.
  void ShowGenes(const Genome* genome, std::vector<std::size_t> positions);

  std::optional<std::size_t> GetGeneIndex(long row) const;
  long FindRow(std::size_t geneIndex) const;  // -1 for a gene that isn't shown
  long FindRowAt(const wxPoint& screenPosition) const;

  // A row, or -1.
  long GetNextSelected(long row) const { return GetNextItem(row, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED); }

  // Genes by their positions in the genome, from the first row to the last.
  std::vector<std::size_t> GetSelectedGenes() const;
  void SelectGenes(const std::vector<std::size_t>& positions);  // the first gets the focus
  void SelectAllGenes();
  void ScrollToSelection();  // into the middle, as far as it fits
  void ScrollToRow(long row);
  bool IsInView(long row) const { return row >= GetTopItem() && row < GetTopItem() + GetCountPerPage(); }

  void ForgetTexts();  // after names changed that are no part of the genome
  void FitToWidth();
  void FitToContent();

  // The row that dropped genes would follow; -1 for none.
  void ShowDropRow(long row);

 private:
  wxString OnGetItemText(long row, long column) const override;
  wxItemAttr* OnGetItemAttr(long row) const override;
  const Gene* GetGene(long row) const;
  void SetRowCount(long count);
  void MoveFocus(long row);
  void FocusSelection();
  long FindFirstLeft(const std::vector<std::uint64_t>& genes) const;
  void SelectRows(const std::vector<bool>& rows);
  void SetColumnWidths(const GeneColumnWidths& widths);
  const GeneColumnWidths& GetContentWidths();
  int MeasureText(const std::string& text);
  void OnSize(wxSizeEvent& event);
  void OnMouseMotion(wxMouseEvent& event);
  void OnChar(wxKeyEvent& event);
  void ExtendSelection(long row, bool keepsOthers = false);
  wxString GetCellHelp(const wxPoint& point) const;

  const Genome* m_genome = nullptr;
  std::vector<std::size_t> m_positions;                 // of the gene in each row
  std::vector<std::uint64_t> m_geneIds;                 // and its identity
  std::unordered_set<std::uint64_t> m_hiddenSelection;  // while no other gene is selected
  long m_dropRow = -1;
  std::optional<long> m_hiddenMiddle;  // the row to return to, while the list is too low for rows

  bool m_needsNoTexts = false;
  mutable std::unordered_map<std::size_t, wxString> m_texts;  // by cell
  mutable std::uint64_t m_textsChangeCount = 0;
  mutable wxItemAttr m_attributes;
  mutable wxFont m_font, m_boldFont;

  GeneColumnWidths m_contentWidths{};
  std::optional<std::uint64_t> m_widthsChangeCount;
  std::unordered_map<std::string, int> m_textWidths;
  wxFont m_measuredFont;
};
