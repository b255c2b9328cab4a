/*
 * Checks that IsModalWindowOpen is true from the moment a modal dialog is shown until ShowModal
 * returns.
 */
#include "ui/widgets/ModalWindows.h"

#include "support/gui_test.h"

namespace {

class Question : public wxDialog {
 public:
  Question() : wxDialog(nullptr, wxID_ANY, wxS("Question")) {}
  bool Show(bool show) override {
    const bool changed = wxDialog::Show(show);
    isOpen.push_back(IsModalWindowOpen());
    // Deferred because ShowModal shows the dialog before its event loop runs; the queued call ends
    // that loop from inside.
    if (show) CallAfter([this] { EndModal(wxID_OK); });
    return changed;
  }
  std::vector<bool> isOpen;
};

TEST(ModalWindows, AreOpenWhileTheirCallerWaits) {
  EXPECT_FALSE(IsModalWindowOpen());
  Question question;
  EXPECT_EQ(question.ShowModal(), wxID_OK);
  EXPECT_EQ(question.isOpen, (std::vector<bool>{true, true})) << "just shown, just hidden";
  EXPECT_FALSE(IsModalWindowOpen());
}

}  // namespace
