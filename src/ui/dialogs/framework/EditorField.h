#pragma once
#include <wx/arrstr.h>
#include <wx/slider.h>
#include <wx/string.h>

#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "ui/dialogs/framework/ChoiceValueMap.h"
#include "ui/widgets/FieldControls.h"
#include "ui/widgets/SliderControlUtils.h"

class Gene;
class wxSizer;

enum class FieldLook {
  Registered,  // what the registry says; a fraction is a slider
  List,        // also wherever `items` are given
  Slider,      // with a text box
  Number,      // a text box for whole numbers, or for a fraction
  Radio,       // buttons, labelled by `items`
};

// A number of the gene, for what is no field of the registry or only a part of one.
struct FieldValue {
  std::function<int(const Gene&)> read;
  std::function<void(Gene&, int)> write;
};
template <class GeneClass>
FieldValue ByteOf(std::uint8_t GeneClass::*member) {
  return {[member](const Gene& gene) { return int{static_cast<const GeneClass&>(gene).*member}; },
          [member](Gene& gene, int value) {
            static_cast<GeneClass&>(gene).*member = static_cast<std::uint8_t>(value);
          }};
}

// toPosition and toValue of a list that begins with "None", which genes store as 255.
inline int PositionAfterNone(int value) {
  return (value + 1) % 256;
}
inline int ValueAfterNone(int position) {
  return (position + 255) % 256;
}

// How an editor shows a field. Name only what differs from the usual: {.id = kGain, .width = 250}.
//
// The *value* is the number that the game stores: 128 for the fraction 0.502. The *position* is the entry of
// a list, counted from 0, or the place of a slider. They are the same unless toPosition and toValue say how
// one leads to the other; always give both.
struct FieldOptions {
  FieldLook look = FieldLook::Registered;
  wxWindowID id = wxID_ANY;         // of the control; of a slider, not its text box
  wxWindowID textId = wxID_ANY;     // of the text box beside a slider
  std::optional<wxString> label{};  // in place of the registry's "Gain:"; empty for none
  bool labelAbove = false;
  int labelWidth = 0;
  int width = 0;       // at least, of list, box or slider
  int textWidth = 60;  // of the text box beside a slider
  bool radiosInRow = false;               // else below each other
  std::vector<std::string> radioHelp{};  // explains each button by itself: "no" for "perceptible/no"
  long sliderStyle = wxSL_HORIZONTAL;

  std::optional<SliderControlUtils::FormatType> format{};  // else ByteFraction for fractions, or Integer
  // In place of a format. fromText gives kInvalidText for what is no number.
  std::function<wxString(int position)> toText{};
  std::function<int(const wxString& text)> fromText{};
  std::optional<int> minimum{}, maximum{};                 // positions; else those of the registry
  // For values beyond these, which no file can hold: shows and stores the nearest one.
  bool limitsValue = false;
  FieldValue value{};  // in place of the registry's
  std::function<int(int value)> toPosition{};
  std::function<int(int position)> toValue{};

  // The entries of a list. Asked for at every loading, when names or lobes change, and when the field
  // `follows` changes. They may depend on fields that were added before.
  std::function<wxArrayString()> items{};
  std::string follows{};  // another list: when the user changes it, this one starts anew with its first entry
  // What a value means to the lists that follow: with the same meaning they stay as they are.
  std::function<int(int value)> meaning{};
  std::function<void(ChoiceValueMap& list, int value)> select{};  // finds or adds the entry of a value itself
  std::function<wxString(int value)> unlisted{};  // the extra entry for a value without one of its own
  // An entry that only means the value, as 7 means 1 of 6, gets the number behind its name: "Happy (7)".
  bool numbersAliases = true;

  // Fields of one group are ticked together in a batch, and loaded together. A field that follows another
  // belongs to its group; otherwise the group is the field's own key.
  std::string group{};
  std::optional<int> neutral{};  // position at the start of a batch with ticked fields; else the first gene's
  std::function<bool()> enabledIf{};  // asked after each change
  std::function<bool()> shownIf{};    // what is hidden is neither checked nor stored

  // After the user has chosen: an entry, a place of the slider, a typed number once he leaves its box or
  // presses OK. For what changes with every digit there is BaseGeneDialog::DescribeValues.
  std::function<void()> onChange{};
  // Where a wrong number needs other words than "Gain must be between 0 and 255".
  wxString errorTitle{}, errorText{};
};

// One field on the screen. The frame makes, loads, checks and stores it. Editors may keep a pointer, to ask
// what is chosen at the moment or to move it with another field.
class EditorField {
 public:
  using FindGene = std::function<const Gene*()>;
  static constexpr int kNone = std::numeric_limits<int>::min();

  int GetValue() const;  // as a gene would get it; kNone for a text, and for a list without a selection
  int GetPosition() const;
  void SetPosition(int position);                     // as if the user had chosen it, but nobody is told
  void SetRange(int minimum, int maximum);            // of a slider or number
  void Show(bool shown);                              // with its label
  wxWindow* GetControl() const { return m_control; }  // list, box or slider
  wxTextCtrl* GetTextBox() const { return m_row.textBox; }  // of a slider or number

 private:
  friend class EditorFields;
  friend class BaseGeneDialog;
  enum class Kind { Own, Text, List, Slider, Number, Spin, Check, Radio };

  EditorField(const GeneFieldDescriptor* descriptor, std::string key, FieldOptions options,
              const FindGene& findGene);
  void Create(wxWindow* parent, const Gene* gene, const std::function<wxArrayString()>& findChemicals);
  void Use(wxWindow* control);
  void CreateSlider(wxWindow* parent);
  void CreateRadios(wxWindow* parent);
  void UseNumber(wxTextCtrl* box);
  void AddTo(wxSizer& sizer, wxWindow* parent);
  std::vector<wxWindow*> GetControls() const;

  ShownValue ReadGene(const Gene& gene) const;
  void Load(const Gene& gene);
  void LoadNeutral();
  void Save(Gene& gene) const;

  void ShowValue(int value);
  void MoveTo(int position);
  void FillList();
  void RefreshList();  // the choice stays
  void RestartList();

  SliderControlUtils::FormatType GetFormat() const;
  int GetMinimum() const;
  int GetMaximum() const;
  bool IsMistyped() const;
  std::pair<wxString, wxString> DescribeError() const;  // title and text
  void Commit();                                        // a number that was typed and holds
  void OnMoved();
  void OnChosen();

  const GeneFieldDescriptor* m_descriptor;  // null for what the registry lacks
  std::string m_key;
  FieldOptions m_options;
  std::function<void(EditorField&)> m_onMoved;                  // also while the user still types
  std::function<void(EditorField&, int lastValue)> m_onChosen;  // afterwards

  Kind m_kind = Kind::Own;  // which the editor loads and stores itself
  wxWindow* m_control = nullptr;
  wxWindow* m_label = nullptr;
  wxSizer* m_sizer = nullptr;  // around several controls
  std::vector<wxWindow*> m_others;
  SliderControlUtils::SliderWithTextBox m_row;  // of a number only its text box and the functions
  ChoiceValueMap m_list;
  wxArrayString m_items;  // as they were asked for last
  bool m_shown = true;

  ShownValue m_inGene;          // at the last loading
  int m_lastPosition = 0;       // of a number: the last one that held
  int m_shownPosition = kNone;  // stands for m_shownValue until the user moves it
  int m_shownValue = kNone;
  int m_toldValue = kNone;  // which m_onChosen has heard of
};
