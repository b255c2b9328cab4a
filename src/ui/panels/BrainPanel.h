/*
 * Declares a page of two tables, each with its own summary, whose rows lead to editors and to the
 * gene list.
 */
#pragma once
#include "ui/panels/GenePage.h"

class BrainTableList;
class wxMenu;
class wxStaticText;

// The page with the lobes and the tracts of a Creatures 3 brain.
class BrainPanel : public GenePage {
 public:
  explicit BrainPanel(wxWindow* parent);

  void RefreshDisplay() override;
  // RefreshDisplay also runs with a null genome, so the tables are drawn again when it is
  // detached.
  bool NeedsGenome() const override { return false; }

 private:
  BrainTableList* AddTable(const std::vector<std::string>& titles, wxStaticText*& summary);
  void FillMenu(std::uint64_t gene, wxMenu& menu);
  void EditRule(std::uint64_t gene, unsigned rule);
  void FindGenesUsingLobe(int number);

  BrainTableList* m_lobes = nullptr;
  BrainTableList* m_tracts = nullptr;
  wxStaticText* m_lobeSummary = nullptr;
  wxStaticText* m_tractSummary = nullptr;
};
