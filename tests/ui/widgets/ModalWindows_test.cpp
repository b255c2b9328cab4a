#include "ui/widgets/ModalWindows.h"

#include "support/gui_test.h"

namespace {

class Question : public wxDialog {
 public:
  Question() : wxDialog(nullptr, wxID_ANY, wxS("Question")) {}
  bool Show(bool show) override {
    const bool changed = wxDialog::Show(show);
    if (show) {
      isOpenAtOnce = IsModalWindowOpen();
      CallAfter([this] { EndModal(wxID_OK); });
    }
    return changed;
  }
  bool isOpenAtOnce = false;
};

TEST(ModalWindows, AreOpenBeforeTheDesktopShowsThem) {
  EXPECT_FALSE(IsModalWindowOpen());
  Question question;
  EXPECT_EQ(question.ShowModal(), wxID_OK);
  EXPECT_TRUE(question.isOpenAtOnce);
  EXPECT_FALSE(IsModalWindowOpen());
}

}  // namespace
