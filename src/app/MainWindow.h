#pragma once
#include <wx/frame.h>

// A window on one genome.
class MainWindow : public wxFrame {
 public:
  // The window that shows the file, or an empty one without a path.
  static MainWindow* Create(const wxString& path);
  ~MainWindow() override;

 private:
  explicit MainWindow(const wxString& path);
};
