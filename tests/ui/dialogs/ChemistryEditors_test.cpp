/*
 * Drives the dialogs for receptors, emitters, reactions, half-lives, neuroemitters and a few other
 * small genes, and compares what ends up in the gene. Most tests build a genome from hex bytes,
 * open an editor on it through EditorHost, set controls by their numeric IDs, apply, and look at
 * the bytes or fields. Two tables cover single controls and single batch fields. The remaining
 * tests deal with what a table can't express: refused input, descriptive texts, values outside the
 * lists, and genes that change while the dialog is open.
 */
#include <wx/listbox.h>
#include <wx/msgdlg.h>

#include "EditorControls.h"
#include "model/core/GeneFactory.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/HalfLivesGene.h"
#include "model/genes/NeuroEmitterGene.h"
#include "model/genes/ReactionGene.h"
#include "ui/widgets/ToWx.h"
#include "ui/widgets/WarningText.h"
#include "undo/commands/DeleteGeneCommand.h"

namespace {

// The reaction IDs go up in twos because each slot has a proportion and then a chemical: 4010 and
// 4011 are the first reactant. kLobe and kNeuron belong to the first input, and the input's index
// is added for the others.
constexpr int kRateText = 4001, kReactant1 = 4010, kReactant2 = 4012, kProduct2 = 4022, kHalfLifeText = 3001,
              kLobe = 1020, kNeuron = 1030;

// The label has to match as a whole, line breaks included, so a text that is only part of a longer
// label isn't found.
bool Shows(const BaseGeneDialog* editor, const char* text) {
  return wxWindow::FindWindowByLabel(ToWx(text), editor) != nullptr;
}

constexpr const char *kReceptor = "01 04 05 06 07 08 09 FC", *kEmitter = "01 04 05 06 07 08 09 F8",
                     *kReaction = "01 03 02 04 03 05 04 06 80",
                     *kNeuroEmitter = "04 46 00 09 05 05 80 10 20 11 21 12 22 13 23";

// Columns: game, gene type, subtype, body, control ID, new value, and the body expected
// afterwards; "07*256" repeats a byte. Choosing an outer part of a location clears the inner ones:
// a new organ zeroes tissue and locus, a new tissue only the locus. Flags change their own bit, so
// FC becomes FD or FE. For the receptor on 14020 and 14021 the locus is four times the first
// choice plus the second: 5 is 1 and 1, so choosing 0 gives 1, and choosing 3 in the other list
// gives 7.
const Edit kEdits[] = {
    {3, 1, 0, kReceptor, 14000, 2, "02 00 00 06 07 08 09 FC"},
    {3, 1, 0, kReceptor, 14001, 5, "01 05 00 06 07 08 09 FC"},
    {2, 1, 0, kReceptor, 14002, 3, "01 04 03 06 07 08 09 FC"},
    {3, 1, 0, kReceptor, 14003, 200, "01 04 05 C8 07 08 09 FC"},
    {3, 1, 0, kReceptor, 14004, 255, "01 04 05 06 FF 08 09 FC"},
    {1, 1, 0, kReceptor, 14006, 100, "01 04 05 06 07 64 09 FC"},
    {3, 1, 0, kReceptor, 14008, 0, "01 04 05 06 07 08 00 FC"},
    {3, 1, 0, kReceptor, 14010, 1, "01 04 05 06 07 08 09 FD"},
    {3, 1, 0, kReceptor, 14011, 1, "01 04 05 06 07 08 09 FE"},
    {3, 1, 0, "00 04 05 06 07 08 09 FF", 14020, 0, "00 04 01 06 07 08 09 FF"},
    {3, 1, 0, "00 04 05 06 07 08 09 FF", 14021, 3, "00 04 07 06 07 08 09 FF"},
    {3, 1, 1, kEmitter, 13000, 0, "00 00 00 06 07 08 09 F8"},
    {1, 1, 1, kEmitter, 13001, 0, "01 00 00 06 07 08 09 F8"},
    {3, 1, 1, kEmitter, 13002, 37, "01 04 25 06 07 08 09 F8"},
    {3, 1, 1, kEmitter, 13003, 0, "01 04 05 00 07 08 09 F8"},
    {3, 1, 1, kEmitter, 13006, 100, "01 04 05 06 64 08 09 F8"},
    {2, 1, 1, kEmitter, 13005, 1, "01 04 05 06 07 01 09 F8"},
    {3, 1, 1, kEmitter, 13004, 255, "01 04 05 06 07 08 FF F8"},
    {3, 1, 1, kEmitter, 13012, 1, "01 04 05 06 07 08 09 F9"},
    {3, 1, 1, kEmitter, 13011, 1, "01 04 05 06 07 08 09 FA"},
    {3, 1, 1, kEmitter, 13013, 1, "01 04 05 06 07 08 09 FC"},
    {3, 1, 2, kReaction, 4010, 9, "09 03 02 04 03 05 04 06 80"},
    {3, 1, 2, kReaction, 4011, 9, "01 09 02 04 03 05 04 06 80"},
    {3, 1, 2, kReaction, 4012, 9, "01 03 09 04 03 05 04 06 80"},
    {3, 1, 2, kReaction, 4013, 9, "01 03 02 09 03 05 04 06 80"},
    {1, 1, 2, kReaction, 4020, 9, "01 03 02 04 09 05 04 06 80"},
    {1, 1, 2, kReaction, 4021, 9, "01 03 02 04 03 09 04 06 80"},
    {2, 1, 2, kReaction, 4022, 9, "01 03 02 04 03 05 09 06 80"},
    {2, 1, 2, kReaction, 4023, 9, "01 03 02 04 03 05 04 09 80"},
    {2, 1, 2, kReaction, 4000, 1, "01 03 02 04 03 05 04 06 01"},
    {3, 1, 2, kReaction, 4000, 255, "01 03 02 04 03 05 04 06 FF"},
    {3, 1, 3, "07*256", 3000, 200, "C8 07*255"},
    {3, 1, 4, "21 80", 11000, 5, "05 80"},
    {1, 1, 4, "21 80", 11001, 5, "21 05"},
    {3, 1, 5, kNeuroEmitter, 1020, 9, "09 00 00 09 05 05 80 10 20 11 21 12 22 13 23"},
    {3, 1, 5, kNeuroEmitter, 1022, 0, "04 46 00 09 FF 00 80 10 20 11 21 12 22 13 23"},
    {3, 1, 5, kNeuroEmitter, 1030, 0, "04 00 00 09 05 05 80 10 20 11 21 12 22 13 23"},
    {3, 1, 5, kNeuroEmitter, 1001, 255, "04 46 00 09 05 05 FF 10 20 11 21 12 22 13 23"},
    {3, 1, 5, kNeuroEmitter, 1040, 0, "04 46 00 09 05 05 80 00 20 11 21 12 22 13 23"},
    {3, 1, 5, kNeuroEmitter, 1043, 7, "04 46 00 09 05 05 80 10 20 11 21 12 22 07 23"},
    {3, 1, 5, kNeuroEmitter, 1002, 0, "04 46 00 09 05 05 80 10 00 11 21 12 22 13 23"},
    {3, 1, 5, kNeuroEmitter, 1005, 255, "04 46 00 09 05 05 80 10 20 11 21 12 22 13 FF"},
    {3, 2, 2, "01 02 03", 2001, 4, "04 02 03"},
    {3, 2, 2, "01 02 03", 2002, 30, "01 1E 03"},
    {2, 2, 2, "01 02 03", 2003, 0, "01 02 00"},
    {3, 2, 6, "01 C8", 1000, 2, "02 C8"},
    {3, 2, 6, "01 C8", 1001, 0, "01 00"},
};

TEST(ChemistryEditors, ChangeTheBytesOfOneControl) {
  ExpectEdits(kEdits);
}

// The texts of a batch go on with the genes that are left.
TEST(ChemistryEditors, DescribeABatchWithoutItsFirstGene) {
  EditorHost host(
      GenomeBuilder(3).Add(1, 2, Hex(kReaction), {.id = 1}).Add(1, 2, Hex(kReaction), {.id = 2}).Build());
  BaseGeneDialog* editor = OpenBatchEditor(host, {0, 1}, false);
  host.undo.Submit(std::make_unique<DeleteGeneCommand>(host, 0));
  // Typing makes the dialog work out its text again after the deletion. Both genes were alike, so
  // the text has to be the one for rate 8, now taken from the second gene.
  Type(editor, kRateText, wxS("8"));
  EXPECT_TRUE(Shows(editor, "Half-life of about 0.9 secs (2.2 organ runs at Clockrate 0.500)"));
}

TEST(ChemistryEditors, LeaveFieldsOfABatchThatAreNotTicked) {
  // Columns: gene type, subtype, label of the field to tick, control ID, new value, and the change
  // expected in each body. Where a field spans several bytes, the function also clears the
  // dependent ones, as with tissue and locus under a new organ.
  const BatchEdit edits[] = {
      {1, 0, "Location (Organ, Tissue, Locus)", 14000, 2,
       [](Bytes& body) { body[0] = 2, body[1] = body[2] = 0; }},
      {1, 0, "Gain", 14008, 7, [](Bytes& body) { body[6] = 7; }},
      {1, 0, "Output REDUCES with increased stimulation", 14010, 1, [](Bytes& body) { body[7] |= 1; }},
      {1, 1, "Emitter Type (Analogue/Digital)", 13011, 1, [](Bytes& body) { body[7] |= 2; }},
      {1, 1, "Clear source byte after reading", 13012, 0, [](Bytes& body) { body[7] &= 0xFE; }},
      {1, 2, "Rate", 4000, 7, [](Bytes& body) { body[8] = 7; }},
      {1, 2, "Product 1 Proportion", 4020, 7, [](Bytes& body) { body[4] = 7; }},
      {1, 5, "Source 2 (Lobe + Neuron)", 1021, 7, [](Bytes& body) { body[2] = 7, body[3] = 0; }},
      {1, 5, "Amount 3", 1004, 7, [](Bytes& body) { body[12] = 7; }},
  };
  for (const BatchEdit& edit : edits)
    ExpectBatchEdit(edit, [&](int gene) {
      // The fill differs from gene to gene, so a field copied from one gene to another without
      // being ticked shows up as a wrong byte.
      Bytes body(edit.subtype == 5 ? 15 : edit.subtype == 2 ? 9 : 8, static_cast<std::uint8_t>(gene + 1));
      if (edit.subtype < 2) body[0] = static_cast<std::uint8_t>(gene % 3);
      // The even bytes before the rate are proportions, and the editor refuses those outside 1 to
      // 16. Gene 16 is filled with 17, which would be refused, and gets 1 + 16 % 16 = 1 here
      // instead.
      for (int slot = 0; edit.subtype == 2 && slot < 8; slot += 2)
        body[slot] = static_cast<std::uint8_t>(1 + gene % 16);
      return body;
    });
}

TEST(ReactionEditor, RefusesProportionsThatNoGeneHolds) {
  const struct {
    const char* text;
    int stored;  // 0: refused
  } cases[] = {{"0", 0}, {"17", 0}, {"-1", 0}, {"x", 0}, {"", 0}, {"016", 16}};
  // "016" has to be read as decimal 16; taken as octal it would be 14.
  for (const auto& test : cases) {
    EditorHost host(GenomeBuilder(3).Add(1, 2, Hex("01 03 02 04 03 05 04 06 80")).Build());
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
    Type(editor, kReactant2, ToWx(test.text));
    if (test.stored == 0) {
      // Lives only to the end of this branch, so it answers the message that Apply raises and
      // nothing later.
      const Answers answers{[](wxDialog& dialog) {
        EXPECT_EQ(dynamic_cast<wxMessageDialog&>(dialog).GetMessage(),
                  wxS("Reactant 2 proportion must be an integer from 1 to 16."));
        EXPECT_EQ(dialog.GetTitle(), wxS("Invalid Reaction Proportion"));
        return wxID_OK;
      }};
      EXPECT_FALSE(editor->Apply());
    } else {
      EXPECT_TRUE(editor->Apply());
    }
    // The second reactant starts with proportion 2, and a refused text must leave it there.
    EXPECT_EQ(host.GeneAt<ReactionGene>(0).slots[1].proportion, test.stored ? test.stored : 2);
  }
}

// The file ends inside the gene.
TEST(ReactionEditor, OpensAGeneThatIsCutShort) {
  EditorHost host(GenomeBuilder(3).Add(1, 2, Hex("03 05")).Build());
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  EXPECT_EQ(Shown(editor, kReactant1), wxS("3"));
  // The bytes end after the first reactant, so the proportion of this product was never read. It
  // has to come up as 1 and not 0, because Apply refuses a proportion of 0.
  EXPECT_EQ(Shown(editor, kProduct2), wxS("1"));
  EXPECT_TRUE(editor->Apply());
}

TEST(ReactionEditor, ShowsTheRateAsTheGameStoresIt) {
  // One and the same rate byte, 08, is described differently for each game: by biochemistry
  // updates in the first, by organ runs in the others, and as a half-life only in the third.
  const struct {
    int game;
    const char *slowest, *fastest, *speed;
  } cases[] = {
      {1, "Extremely slow", "Instant", "Max to 0 in about 1.8 secs (4 biochemistry updates)"},
      {2, "Never", "Instant", "Max to 0 in about 1.6 secs (4 organ runs at Clockrate 0.502)"},
      {3, "Never", "Fastest", "Half-life of about 0.9 secs (2.2 organ runs at Clockrate 0.500)"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.game);
    EditorHost host(GenomeBuilder(test.game).Add(1, 2, Hex("01 03 01 04 01 05 01 06 08")).Build());
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
    EXPECT_EQ(Shown(editor, kRateText), wxS("8"));
    for (const char* text : {test.slowest, test.fastest, test.speed})
      EXPECT_TRUE(Shows(editor, text)) << text;
    Type(editor, kRateText, wxS("9"));
    EXPECT_TRUE(editor->Apply());
    EXPECT_EQ(host.genome->GetGenomeBytes(),
              GenomeBuilder(test.game).Add(1, 2, Hex("01 03 01 04 01 05 01 06 09")).GetBytes());
  }
}

TEST(ReactionEditor, KnowsTheOrganOfANewGene) {
  // The new reaction goes in at index 1, between an organ whose first byte is FF and a blank one.
  // It belongs to the organ before it; if the editor looked at the one behind, the text about
  // Clockrate 0 would appear.
  EditorHost host(GenomeBuilder(3).Add(3, 0, Hex("FF 00 00 00 00")).AddBlank(3, 0).Build());
  GeneInsertEntry entry;
  entry.gene = CreateGene(1, 2);
  const BaseGeneDialog* editor = OpenNewGeneEditor(host, std::move(entry), 1);
  EXPECT_FALSE(Shows(editor, "Clockrate 0: no regular organ runs"));
}

void SelectChemical(const BaseGeneDialog* editor, int chemical) {
  auto* list = FindChild<wxListBox>(*editor);
  list->SetSelection(chemical);
  // In wxWidgets SetSelection sends no event, so without this the editor wouldn't notice that
  // another chemical was chosen.
  Send(*list, wxEVT_LISTBOX, list->GetId());
}

TEST(HalfLivesEditor, KeepsWhatWasChangedForEachChemical) {
  EditorHost host(GenomeBuilder(2).AddBlank(1, 3).Build());
  host.GeneAt<HalfLivesGene>(0).half_lives[9] = 0.3f;  // no byte says so exactly
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  EXPECT_TRUE(Shows(editor, "Extremely slow"));
  SelectChemical(editor, 4);
  Type(editor, kHalfLifeText, wxS("64"));
  EXPECT_TRUE(Shows(editor, "Max to 0 in about 40 secs (198 biochemistry updates)"));
  SelectChemical(editor, 5);
  EXPECT_EQ(Shown(editor, kHalfLifeText), wxS("0"));
  Type(editor, kHalfLifeText, wxS("255"));

  // Another value elsewhere leaves the edits alone.
  host.GeneAt<HalfLivesGene>(0).half_lives[6] = 1.0f;
  // Reloading has to merge: chemicals 4 and 5 keep the values typed but not yet applied, while
  // chemical 6 takes the 1.0 just written to the gene. A plain reload would lose the first two,
  // and ignoring it would write the old value back over the third.
  editor->ReloadFromGene();
  EXPECT_EQ(Shown(editor, kHalfLifeText), wxS("255"));
  EXPECT_TRUE(editor->Apply());
  const auto& stored = host.GeneAt<HalfLivesGene>(0).half_lives;
  // A typed byte is stored as a fraction of 255, so 64 becomes 64 / 255 and 255 becomes exactly 1.
  EXPECT_EQ(stored[4], 64 / 255.0f);
  EXPECT_EQ(stored[5], 1.0f);
  EXPECT_EQ(stored[6], 1.0f);
  EXPECT_EQ(stored[7], 0.0f);
  // 0.3 * 255 is 76.5, so passing this value through a byte would change it. It survives only if
  // untouched chemicals aren't written back.
  EXPECT_EQ(stored[9], 0.3f);
}

TEST(HalfLivesEditor, GivesABatchAllValues) {
  EditorHost host(GenomeBuilder(3).AddFilled(1, 3, Hex("01 02 03")).AddFilled(1, 3, Hex("07 08")).Build());
  BaseGeneDialog* editor = OpenBatchEditor(host, {0, 1}, false);
  SelectChemical(editor, 1);
  Type(editor, kHalfLifeText, wxS("9"));
  EXPECT_TRUE(editor->Apply());
  EXPECT_EQ(host.undo.GetUndoName(), "Edit 2 Half-Lives Genes");
  EXPECT_EQ(host.GeneAt<HalfLivesGene>(0).half_lives, host.GeneAt<HalfLivesGene>(1).half_lives);
  EXPECT_EQ(host.GeneAt<HalfLivesGene>(1).half_lives[1], 9 / 255.0f);
  // The second gene's own bytes end after chemical 1. The 3 comes from the first gene, whose whole
  // table goes to both genes together with the typed 9.
  EXPECT_EQ(host.GeneAt<HalfLivesGene>(1).half_lives[2], 3 / 255.0f);
}

TEST(NeuroEmitterEditor, KeepsNeuronsThatItsListsLack) {
  auto genome = GenomeBuilder(3).AddBlank(0, 0).AddFilled(1, 5, Hex("04 46 00 09 00 05 03")).Build();
  auto& lobe = dynamic_cast<BrainLobeGene&>(*genome->GetGene(0));
  lobe.lobe_id = "driv";
  lobe.tissue = 3;
  // 8 x 8 gives neurons 0 to 63, so the 46 hex in the body, neuron 70, lies past the end.
  lobe.width = lobe.height = 8;
  dynamic_cast<NeuroEmitterGene&>(*genome->GetGene(1)).inputs[2].lobe = 254;  // as the clipboard may bring it
  EditorHost host(std::move(genome));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(1));
  const char* shown[] = {"Tissue 3: driv", "Neuron 70 (past the lobe's end)", "<NOT USED>", "<NOT USED>",
                         "Lobe 254",       "Neuron 5 (past the lobe's end)"};
  // Even entries of the array are lobe lists and odd ones neuron lists, so i = 5 reads control
  // 1030 + 2, the neuron of the third input.
  for (int i = 0; i < 6; ++i) EXPECT_EQ(Shown(editor, (i % 2 ? kNeuron : kLobe) + i / 2), ToWx(shown[i]));
  EXPECT_TRUE(Shows(editor, "Reads its inputs about every 17 secs\n(85 biochemistry updates)"));
  const Bytes before = host.genome->GetGenomeBytes();
  // Applying an untouched dialog must not replace the values that its lists lack with some entry
  // they do have.
  EXPECT_TRUE(editor->Apply());
  EXPECT_EQ(host.genome->GetGenomeBytes(), before);

  // The lobe comes before the neuron because choosing a lobe resets the neuron to 0, as the first
  // input shows below. Entry 0 of the lobe list means unused, so entry 4 is lobe 3 and entry 1 is
  // lobe 0.
  Change(editor, kLobe + 1, 4);
  Change(editor, kNeuron + 1, 2);
  Change(editor, kLobe, 1);
  EXPECT_TRUE(editor->Apply());
  const auto& inputs = host.GeneAt<NeuroEmitterGene>(1).inputs;
  EXPECT_EQ(inputs[0].lobe, 0);
  EXPECT_EQ(inputs[0].neuron, 0);
  EXPECT_EQ(inputs[1].lobe, 3);
  EXPECT_EQ(inputs[1].neuron, 2);
}

TEST(NeuroEmitterEditor, WarnsOfLobesThatItCantReachWhole) {
  auto genome = GenomeBuilder(3).AddBlank(0, 0).AddFilled(1, 5, Hex("04 00 04 01 00 00")).Build();
  auto& lobe = dynamic_cast<BrainLobeGene&>(*genome->GetGene(0));
  lobe.lobe_id = "driv";
  lobe.tissue = 3;
  // 20 x 15 makes 300 neurons, more than the 256 that a one-byte neuron number can tell apart. Two
  // inputs read this lobe, yet the warning names it once.
  lobe.width = 20;
  lobe.height = 15;
  EditorHost host(std::move(genome));
  const BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(1));
  wxString warning = FindChild<WarningText>(*editor)->GetLabelText();
  // Where the warning wraps is a matter of layout, so line breaks count as spaces.
  warning.Replace(wxS("\n"), wxS(" "));
  EXPECT_EQ(warning,
            wxS("Warning: The following lobe has more than 256 neurons: Tissue 3: driv (300 neurons). Only "
                "neurons 0-255 can be referenced due to genome format limitations."));
}

}  // namespace
