/*
 * Gives frames and notebook pages usable sizes before GTK has allocated any.
 */
#include "ui/widgets/PageLayout.h"

#include <gtk/gtk.h>
#include <wx/bookctrl.h>
#include <wx/frame.h>
#include <wx/sizer.h>

void GiveSizeBeforeShowing(wxFrame& frame) {
  gtk_widget_realize(frame.GetHandle());
  gtk_window_resize(GTK_WINDOW(frame.GetHandle()), frame.GetSize().x, frame.GetSize().y);
}

void LayOutPagesBeforeFirstAllocation(wxBookCtrlBase* book) {
  book->Bind(wxEVT_SIZE, [book](wxSizeEvent& event) {
    event.Skip();
    // GTK reports a width of 1 until the first allocation; after that the normal layout takes
    // over.
    if (gtk_widget_get_allocated_width(GTK_WIDGET(book->GetHandle())) > 1) return;
    // Takes off what the book needs for tabs and borders, leaving the page area.
    const wxSize size = event.GetSize() - book->CalcSizeFromPage(wxSize(0, 0));
    for (std::size_t i = 0; i < book->GetPageCount(); ++i) {
      wxSizer* sizer = book->GetPage(i)->GetSizer();
      if (!sizer) continue;
      wxSize area = size;
      area.IncTo(sizer->GetMinSize());
      sizer->SetDimension(wxPoint(0, 0), area);
    }
  });
}
