#pragma once
#include <wx/dialog.h>

#include <string>
#include <vector>

class wxListBox;

// Lets the user choose one of the genomes that a file holds.
class SelectGenomeFileDialog : public wxDialog {
 public:
  SelectGenomeFileDialog(wxWindow* parent, const std::vector<std::string>& names);

  // Empty until the dialog has ended with wxID_OK.
  const std::string& GetSelectedName() const { return m_selectedName; }

 private:
  void OnOK(wxCommandEvent& event);

  wxListBox* m_list;
  std::vector<std::string> m_names;
  std::string m_selectedName;
};
