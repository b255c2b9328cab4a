#pragma once
#include <wx/dataobj.h>

#include <string>

class GeneEditorPanel;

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

// Lets genes be dragged out of the panel's list, within it, and into it from elsewhere.
void EnableGeneDragAndDrop(GeneEditorPanel& panel);
