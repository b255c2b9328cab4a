#pragma once
#include <wx/dataobj.h>

#include <string>

#include "ui/editor/GeneClipboardAccess.h"

class GeneEditorPanel;
class wxWindow;

// How genes travel when they are dragged: their clipboard text, under a format that every running copy of the
// program knows.
class CrossWindowGeneDataObject : public wxDataObjectSimple {
 public:
  explicit CrossWindowGeneDataObject(std::string text = {});

  const std::string& GetText() const { return m_text; }

  using wxDataObjectSimple::GetDataHere;
  using wxDataObjectSimple::GetDataSize;
  using wxDataObjectSimple::SetData;
  std::size_t GetDataSize() const override { return m_text.size(); }
  bool GetDataHere(void* buffer) const override;
  bool SetData(std::size_t length, const void* bytes) override;

 private:
  std::string m_text;
};

// Drags copies of genes out of a window that is no gene list, until the user lets go.
void DragGenes(wxWindow& window, ClipboardGenes genes);
// The genes that were dropped with this text: those themselves that are dragged in this program, else those
// that the text holds. Null for none.
ClipboardGenes TakeDroppedGenes(const std::string& text);

// Lets genes be dragged out of the panel's list, within it, and into it from elsewhere.
void EnableGeneDragAndDrop(GeneEditorPanel& panel);
