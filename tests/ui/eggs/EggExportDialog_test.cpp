/*
 * Exports a genome as an egg through the real dialog, then takes the genome out of the saved file
 * and compares its bytes with the source. The first answer operates the export dialog, and the
 * ones after it serve the file pickers and messages that its buttons open. Their order must
 * therefore match the order of the clicks. A table of names checks separately how file names are
 * cleaned.
 */
#include "ui/game/EggExportDialog.h"

#include "model/formats/GenomeFile.h"
#include "model/formats/PrayArchive.h"
#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"
#include "support/gui_test.h"
#include "ui/widgets/ToWx.h"

namespace {

// Finds a field by its present text, so it has to be called before that text is replaced.
wxTextCtrl& FindField(wxWindow& dialog, const wxString& value) {
  for (wxWindow* child : dialog.GetChildren())
    if (auto* field = dynamic_cast<wxTextCtrl*>(child); field && field->GetValue() == value) return *field;
  throw std::logic_error("no field holds this text");
}
bool Shows(wxWindow& dialog, const wxString& text) {
  for (wxWindow* child : dialog.GetChildren())
    if (child->IsShown() && child->GetLabel() == text) return true;
  return false;
}
wxWindow& FindButton(wxWindow& dialog, const wxString& label, int number = 0) {
  // The number drops only where the label matches, so 2 means the third button with that label.
  for (wxWindow* child : dialog.GetChildren())
    if (child->GetLabel() == label && number-- == 0) return *child;
  throw std::logic_error("no such button");
}
void Click(wxWindow& button) {
  Send(button, wxEVT_BUTTON, button.GetId());
}

Bytes ReadGenomeOf(const std::string& path, const std::string& name) {
  std::string error;
  Bytes genome;
  EXPECT_TRUE(ExtractGenomeBytes(error, {path, name}, genome)) << error;
  return genome;
}

}  // namespace

TEST(EggExportDialog, SavesAnEggAgentThatTheProgramOpens) {
  const TempFolder folder;
  const std::string father = folder / "FERN.gen";
  // The father's name differs from "fern" only in case, so it gets the suffix "_father" inside the
  // egg.
  WriteBytes(father, ReadBytes(SamplePath("sample-c3.gen")));
  WriteBytes(folder / "old.gen", ToBytes("dna2gene"));
  FakeHost host(LoadSampleGenome("sample-c3.gen"));
  host.source.path = "/genomes/fern.v1.gen";

  const auto fill = [&](wxDialog& dialog) {
    EXPECT_EQ(dialog.GetTitle(), wxS("Create Egg Agent"));
    EXPECT_TRUE(
        Shows(dialog, wxS("\"fern.v1\" becomes \"fern\" in the game, and replaces a genome of that name.")));
    Tick(&FindButton(dialog, wxS("Cross with another genome (Docking Station only)")));
    Click(FindButton(dialog, wxS("Save...")));  // without a father
    Click(FindButton(dialog, wxS("Choose..."), 2));
    Click(FindButton(dialog, wxS("Choose..."), 2));
    EXPECT_TRUE(Shows(dialog, wxS("The game will call the father's genome \"FERN_father\".")));
    FindField(dialog, wxS("fern.v1")).SetValue(wxString::FromUTF8("Оля"));
    EXPECT_TRUE(Shows(dialog, wxS("The game will show this name as \"???\".")));
    Click(FindButton(dialog, wxS("Save...")));
  };
  // Save without a father brings a message. The first choice is old.gen, which is refused with
  // another, and the second is the real father. Then come the file to save and the closing
  // message.
  const Answers answers{Answers::Operate(fill),
                        Answers::Press(wxID_OK),
                        Answers::PickFile(ToWx(folder / "old.gen")),
                        Answers::Press(wxID_OK),
                        Answers::PickFile(ToWx(father)),
                        Answers::PickFile(ToWx(folder / "egg")),  // without an extension
                        Answers::Press(wxID_OK)};
  ExportAsEgg(host);
  // Both parents come from the same sample, so both entries must equal the father's file. The
  // missing extension was added as ".agents".
  for (const char* name : {"fern.gen", "FERN_father.gen"})
    EXPECT_EQ(ReadGenomeOf(folder / "egg.agents", name), ReadBytes(father));
}

TEST(EggExportDialog, SavesAHatcheryEgg) {
  const TempFolder folder;
  FakeHost host(LoadSampleGenome("sample-c2.gen"));
  const auto fill = [](wxDialog& dialog) {
    EXPECT_TRUE(Shows(dialog, wxS("Build a Creatures 2 Hatchery egg (.egg) containing this genome.")));
    Click(FindButton(dialog, wxS("Save...")));
  };
  const Answers answers{Answers::Operate(fill), Answers::PickFile(ToWx(folder / "x.egg")),
                        Answers::Press(wxID_OK)};
  ExportAsEgg(host);
  // A Hatchery egg is read without an entry name.
  EXPECT_EQ(ReadGenomeOf(folder / "x.egg", ""), ReadBytes(SamplePath("sample-c2.gen")));
}

TEST(SanitizeFileName, GivesNamesThatAllGamesTake) {
  // Folders and the last extension go, but a leading dot starts no extension. Other characters
  // become one underscore per letter, not per byte: five Cyrillic letters give five.
  const struct {
    const char* text;
    const char* name;
  } cases[] = {{"My Egg", "My_Egg"}, {"norn.gen", "norn"}, {"/genomes/x y.gen", "x_y"}, {"norn.old", "norn"},
               {".norn", ".norn"},   {"Ольга", "_____"},   {"a-b_c.d.e", "a-b_c.d"},    {"", ""}};
  for (const auto& expected : cases) EXPECT_EQ(FromWx(SanitizeFileName(ToWx(expected.text))), expected.name);
}
