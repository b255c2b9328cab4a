#pragma once
#include <wx/panel.h>
#include <wx/treebase.h>

#include <filesystem>
#include <memory>

#include "library/SnippetLibrary.h"

class wxButton;
class wxStaticText;
class wxTextCtrl;
class wxTreeCtrl;

// What a snippet of the library says of itself, and its genes with their values. The buttons below send the
// commands of the library window.
class SnippetPreview : public wxPanel {
 public:
  explicit SnippetPreview(wxWindow* parent);

  // Null for none. Reads the file only when it is another one than before or has changed. Several snippets
  // can't be edited together.
  void ShowSnippet(const SnippetEntryPtr& entry, std::size_t selectedCount);

 private:
  struct FileState {
    std::string path;
    std::filesystem::file_time_type modified;
    std::uintmax_t size = 0;
    bool operator==(const FileState&) const = default;
  };

  wxSizer* MakeHead();
  wxSizer* MakeTreeButtons();
  wxSizer* MakeButtons();
  void ShowLine(wxStaticText* line, const wxString& text);
  void LoadGenes(const SnippetEntry& entry);
  void ShowGenes(const SnippetEntry& entry);
  void AddFields(const wxTreeItemId& row);

  wxStaticText* m_name = nullptr;
  wxStaticText* m_geneCount = nullptr;
  wxStaticText* m_tags = nullptr;
  wxStaticText* m_created = nullptr;
  wxStaticText* m_genesLabel = nullptr;
  wxTextCtrl* m_description = nullptr;
  wxTreeCtrl* m_tree = nullptr;
  wxButton* m_edit = nullptr;
  std::vector<wxButton*> m_buttons;  // all

  std::unique_ptr<GeneSnippet> m_snippet;  // null when it can't be read
  FileState m_file;                        // that it comes from
};
