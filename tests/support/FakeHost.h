/*
 * Stands in for the main window where panels and undo commands need a host. A test sets the public
 * fields first, lets the code under test call the interface, and then reads the counters and lists
 * that the calls have filled. Nothing is redrawn or opened in answer to a request. An error that
 * is reported here fails the test.
 */
#pragma once
#include <gtest/gtest.h>
#include <wx/frame.h>

#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "model/core/Genome.h"
#include "ui/panels/PanelHost.h"
#include "undo/UndoManager.h"

// A main window with a genome and an undo history, which writes down what it is asked for. It may stand on
// the stack: its windows go with it.
class FakeHost : public wxFrame, public PanelHost {
 public:
  // Takes ownership of the genome; without one the host counts as empty.
  explicit FakeHost(std::unique_ptr<Genome> openGenome = nullptr)
      : wxFrame(nullptr, wxID_ANY, wxS("Host"), wxDefaultPosition, wxSize(800, 600)),
        genome(std::move(openGenome)) {}
  // The base class would destroy the child windows only after the members below are gone. Here
  // they can still reach the genome and the undo history while they close.
  ~FakeHost() override { DestroyChildren(); }

  std::unique_ptr<Genome> genome;
  GenomeSource source;
  // Declared behind the genome and its source, so it is built after them and destroyed before
  // them.
  UndoManager undo{*this};

  // To be set by tests of windows that need them.
  GeneDialogManager* geneDialogs = nullptr;
  // These pointers are not owned; the test must keep the managers alive while windows use them.
  BrainDialogManager* brainDialogs = nullptr;
  DialogCacheManager* dialogCache = nullptr;

  bool isReadOnly = false;
  std::string savedEgg;  // the moniker of one that may be saved
  int changes = 0;
  int refreshes = 0;
  int geneEditorPageShown = 0;
  std::vector<std::size_t> wentTo;
  std::vector<wxString> statusTexts;
  std::vector<wxString> openedFiles;
  std::vector<wxString> geneFilters;

  Genome* GetGenome() override { return genome.get(); }
  void GenomeChanged() override { ++changes; }
  void SelectGenes(const std::vector<std::size_t>&, Scroll) override {}
  void GoToGene(std::size_t position) override { wentTo.push_back(position); }
  void RefreshGenesMenu() override {}
  void ReportError(const std::string& message) override { ADD_FAILURE() << message; }

  wxWindow* GetWindow() override { return this; }
  int GetWindowNumber() const override { return 1; }
  const GenomeSource& GetGenomeSource() const override { return source; }
  bool IsReadOnly() const override { return isReadOnly; }
  void MakeReadOnly() override { isReadOnly = true; }
  // Keeps the latest moniker only and drops the game type.
  void AllowSavingEgg(GameType, const std::string& moniker) override { savedEgg = moniker; }
  bool IsShowing(const GenomeSource& other) const override { return source == other; }
  bool IsEmpty() const override { return !genome; }
  UndoManager& GetUndoManager() override { return undo; }
  GeneDialogManager& GetGeneDialogs() override { return Given(geneDialogs); }
  BrainDialogManager& GetBrainDialogs() override { return Given(brainDialogs); }
  DialogCacheManager& GetDialogCache() override { return Given(dialogCache); }
  void ShowGeneEditorPage() override { ++geneEditorPageShown; }
  void ShowFilteredGenes(const wxString& filter) override { geneFilters.push_back(filter); }
  void ShowStatus(const wxString& text) override { statusTexts.push_back(text); }
  void RequestRefresh() override { ++refreshes; }
  void OpenFile(const wxString& path, bool, const wxString&) override { openedFiles.push_back(path); }
  // There is no loading to wait for, so the action has already run when this returns.
  void WhenLoaded(std::function<void()> action) override { action(); }

 private:
  template <typename Manager>
  static Manager& Given(Manager* manager) {
    // The getters return references and can't pass on a null pointer. The exception names the
    // cause instead.
    if (!manager) throw std::logic_error("the test gave its host no such manager");
    return *manager;
  }
};
