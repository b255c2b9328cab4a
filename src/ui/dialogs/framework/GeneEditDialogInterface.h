#pragma once

class Gene;

// What the program asks of an open gene editor while the genome changes around it.
class GeneEditDialogInterface {
 public:
  virtual ~GeneEditDialogInterface() = default;

  virtual Gene* GetGene() const = 0;  // null when it is gone
  virtual void ReloadFromGene() = 0;  // all values, dropping what was not applied
  virtual void RefreshHeader() = 0;   // header and caption only
  virtual void RefreshTitle() = 0;
  virtual void RefreshChoiceLists() {}  // names in lists have changed; values stay
};

// Editors of lobes and tracts also show their place among the others.
class BrainEditDialogInterface {
 public:
  virtual ~BrainEditDialogInterface() = default;

  virtual void RefreshUpdateSchedule() = 0;
  virtual void RefreshLobeLists() {}
  virtual void SelectPage(int page) = 0;  // 2 and 3 are the rules in Creatures 3
};
