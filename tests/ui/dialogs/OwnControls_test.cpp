/*
 * Tests what BaseGeneDialog does for the editors derived from it, by way of three small editors
 * for receptor genes. Open puts the id of one gene or the ids of several into the context, builds
 * the editor and registers it; the tests then change controls and call Apply, which returns false
 * when a value is refused. Results are compared as gene fields, as whole genomes or as the body
 * bytes that BodyOf cuts from a record. In a batch, fields are ticked first, and unticked ones
 * must stay as they are in each gene. RowEditor::tissues is shared, so a test that changes it has
 * to put it back.
 */
#include <wx/checkbox.h>
#include <wx/msgdlg.h>
#include <wx/notebook.h>
#include <wx/panel.h>
#include <wx/textctrl.h>

#include "EditorControls.h"
#include "model/formats/GenomeWriter.h"
#include "model/genes/ReceptorGene.h"
#include "ui/dialogs/framework/GeneDialogTable.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kChemical = 1, kDigital = 2, kOrgan = 3, kThreshold = 4, kThresholdText = 5, kNominal = 6,
              kTissue = 7, kLocus = 8;
constexpr GeneDialogType kReceptors{.type = 1, .subtype = 0, .word = "Receptor", .batchName = "Receptors"};

// One position opens the gene itself, several open a batch, and an empty list sets neither. Build
// is a step of its own after the constructor, because a base constructor cannot reach the
// BuildControls of the derived class. The editor must be registered for
// host.dialogs.RefreshChoiceLists to get to it.
template <class Editor>
BaseGeneDialog* Open(EditorHost& host, std::initializer_list<std::size_t> positions, bool selectFields) {
  DialogContext context = host.MakeContext();
  if (positions.size() == 1) context.geneId = host.genome->GetGene(*positions.begin())->uniqueId;
  if (positions.size() > 1)
    for (const std::size_t position : positions)
      context.batchGeneIds.push_back(host.genome->GetGene(position)->uniqueId);
  context.selectFields = selectFields;
  auto* editor = new Editor(kReceptors, std::move(context));
  editor->Build();
  host.dialogs.Register(*editor);
  return editor;
}

// Has a control of its own for a field, a field of the registry, and one entry for what belongs together.
class ControlEditor final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    // The array is a temporary that lives to the end of this statement; wxArrayString copies the
    // strings out of it.
    wxArrayString chemicals(3, std::array{wxS("None"), wxS("Salt"), wxS("Sugar")}.data());
    wxWindow* list = CreateChoiceControl(this, kChemical, chemicals);
    GetSizer()->Add(list);
    // Ties the list to the gene's field, so SaveToGene need not store the chemical.
    BindField("chemical", list);
    AddRow({this, GetSizer()}, "digital_mode", {.id = kDigital});
    auto* inOrgan = new wxCheckBox(this, kOrgan, wxS("In an organ"));
    GetSizer()->Add(inOrgan);
    // The key joins the check box to the entry of the same name in GetBatchFields, which is why
    // ticking Location enables the box.
    AddControls("location", {inOrgan});
  }
  // Adds an entry for the key location and leaves out gain, for which there is no control here.
  BatchFields GetBatchFields() const override { return {{{"location", wxS("Location")}}, {"gain"}}; }
  void SaveToGene(Gene& gene) const override {
    // The fixed 2 differs from the organs 0 and 1 in the test genes, so a stored value cannot be
    // mistaken for an old one.
    if (IsFieldSelected("location")) dynamic_cast<ReceptorGene&>(gene).organ = 2;
  }
};

TEST(EditorWithItsOwnControls, IsLoadedStoredAndOfferedForBatches) {
  EditorHost host(GenomeBuilder(3)
                      .Add(1, 0, Hex("00 00 00 09 00 00 FF FC"))
                      .Add(1, 0, Hex("01 02 03 01 00 00 00 03"))
                      .Build());
  BaseGeneDialog* editor = Open<ControlEditor>(host, {0}, false);
  EXPECT_EQ(GetChoiceCount(editor->FindWindow(kChemical)), 4U) << "one more for a value that it lacks";
  Tick(editor->FindWindow(kDigital));
  ASSERT_TRUE(editor->Apply());
  // The chemical 9 is not among the entries 0 to 2 and must survive being shown. In the flags only
  // the bit 0x02 is added, so 0xFC becomes 0xFE.
  EXPECT_EQ(host.GeneAt<ReceptorGene>(0).chemical, 9);
  EXPECT_EQ(host.GeneAt<ReceptorGene>(0).flags, 0xFE);
  editor->Destroy();

  editor = Open<ControlEditor>(host, {0, 1}, true);
  EXPECT_FALSE(wxWindow::FindWindowByLabel(wxS("Gain"), editor));
  EXPECT_FALSE(editor->FindWindow(kOrgan)->IsEnabled());
  Tick(wxWindow::FindWindowByLabel(wxS("Location"), editor));
  Tick(wxWindow::FindWindowByLabel(wxS("Chemical"), editor));
  EXPECT_TRUE(editor->FindWindow(kOrgan)->IsEnabled());
  SetChoiceSelection(editor->FindWindow(kChemical), 2);
  ASSERT_TRUE(editor->Apply());
  editor->Destroy();
  for (std::size_t i = 0; i < 2; ++i) {
    EXPECT_EQ(host.GeneAt<ReceptorGene>(i).organ, 2);
    EXPECT_EQ(host.GeneAt<ReceptorGene>(i).chemical, 2);
  }
  // Digital mode was not ticked for the batch, so the second gene keeps its flags.
  EXPECT_EQ(host.GeneAt<ReceptorGene>(1).flags, 3);
}

// Needs no code for loading and storing: a list that begins with "None" (255 in the gene), a fraction stored
// upside down, a text that must be a number, and lists that depend on each other and on names.
class RowEditor final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;
  static inline int tissues = 3;

 private:
  static wxArrayString Count(const wxString& word, int count) {
    wxArrayString items;
    for (int i = 0; i < count; ++i) items.push_back(word + wxString::Format(wxS(" %d"), i));
    return items;
  }
  void BuildControls(const Gene&) override {
    wxStaticBoxSizer* box = AddBox(wxS("Receptor"));
    // Position and value are shifted by one, round the byte: 255 stands at position 0, and 3 at (3
    // + 1) % 256 = 4, which is Drive 4. The way back is (4 + 255) % 256 = 3. The neutral 0 is a
    // position, hence 255 in the gene.
    AddRow(box, "chemical",
           {.id = kChemical,
            .toPosition = [](int value) { return (value + 1) % 256; },
            .toValue = [](int position) { return (position + 255) % 256; },
            .items = [] { return Count(wxS("Drive"), 5); },
            .neutral = 0});
    // Serves both ways, as it undoes itself: the byte 0x37 is 55, 255 - 55 = 200, and 200 / 255 is
    // shown as 0.784. The neutral 128 counts on the turned side too and is shown as 0.502.
    const auto turn = [](int number) { return 255 - number; };
    AddRow(box, "threshold",
           {.id = kThreshold, .textId = kThresholdText, .toPosition = turn, .toValue = turn, .neutral = 128});
    // The limits hold for what is typed. A gene may already hold 0 or 255, which is shown and kept
    // as long as the box is not touched.
    AddRow(box, "nominal",
           {.look = FieldLook::Number, .id = kNominal, .minimum = 1, .maximum = 16, .value = kNominalByte});
    // The locus row keeps this reference and asks it again when its list is refilled, so the field
    // must stay at its place in memory for as long as the editor lives.
    const EditorField& tissue =
        AddRow(box, "tissue", {.id = kTissue, .items = [] { return Count(wxS("Tissue"), tissues); }});
    // Tissue 2 gives three loci, 0 to 2. Since the count depends on the tissue, the list has to be
    // refilled when another one is chosen.
    AddRow(box, "locus",
           {.id = kLocus,
            .items = [&] { return Count(wxS("Locus"), tissue.GetValue() + 1); },
            .follows = "tissue"});
  }
  // The gene holds a fraction, the row a whole number. Without the + 0.5f a product just below 5
  // would be cut to 4, and an untouched gene could change when it is stored.
  static inline const FieldValue kNominalByte{
      [](const Gene& gene) { return int(static_cast<const ReceptorGene&>(gene).nominal * 255 + 0.5f); },
      [](Gene& gene, int value) { static_cast<ReceptorGene&>(gene).nominal = value / 255.0f; }};
};

// The body of a receptor is the last eight bytes of its record, so what stands before it plays no
// part in the comparison.
Bytes BodyOf(const EditorHost& host, std::size_t position) {
  const Bytes record = GeneRecordBytes(*host.genome->GetGene(position), *host.genome->GetGameVersion());
  return {record.end() - 8, record.end()};
}

TEST(EditorOfRows, ShowsValuesWhereTheyStandAndKeepsEveryByte) {
  // The last two rows hold values without an entry. Chemical 0x80 is 128 and would stand at
  // position 129 in a list of five, so its bare number is shown. A missing tissue or locus is
  // named instead: in the last row tissue 2 has the loci 0 to 2, yet Locus 9 is shown.
  const struct {
    const char* body;  // organ, tissue, locus, chemical, threshold, nominal, gain, flags
    const wchar_t *chemical, *threshold, *nominal, *tissue, *locus;
  } cases[] = {
      {"00 02 02 FF 00 05 FF FC", L"Drive 0", L"1.000", L"5", L"Tissue 2", L"Locus 2"},
      {"01 00 00 03 FF 10 01 00", L"Drive 4", L"0.000", L"16", L"Tissue 0", L"Locus 0"},
      {"01 C8 09 80 37 00 01 FF", L"128", L"0.784", L"0", L"Tissue 200", L"Locus 9"},
      {"01 02 09 04 37 FF 01 FF", L"4", L"0.784", L"255", L"Tissue 2", L"Locus 9"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.body);
    EditorHost host(GenomeBuilder(3).Add(1, 0, Hex(test.body)).Build());
    const Bytes before = host.genome->GetGenomeBytes();
    BaseGeneDialog* editor = Open<RowEditor>(host, {0}, false);
    EXPECT_EQ(Shown(editor, kChemical), test.chemical);
    EXPECT_EQ(Shown(editor, kThresholdText), test.threshold);
    EXPECT_EQ(Shown(editor, kNominal), test.nominal);
    EXPECT_EQ(Shown(editor, kTissue), test.tissue);
    EXPECT_EQ(Shown(editor, kLocus), test.locus);
    // A refill with the same names must not alter a value either, not even one without an entry.
    editor->RefreshChoiceLists();
    ASSERT_TRUE(editor->Apply());
    EXPECT_EQ(host.genome->GetGenomeBytes(), before);
  }
}

TEST(EditorOfRows, StoresWhatIsChosenAndRefusesWhatIsNoNumber) {
  EditorHost host(GenomeBuilder(3).Add(1, 0, Hex("00 02 02 FF 00 05 FF FC")).Build());
  BaseGeneDialog* editor = Open<RowEditor>(host, {0}, false);
  for (const char* wrong : {"", "x", "0", "17"}) {
    Type(editor, kNominal, ToWx(wrong));
    const Answers answers{[](wxDialog& dialog) {
      EXPECT_EQ(dynamic_cast<wxMessageDialog&>(dialog).GetMessage(), wxS("Nominal must be between 1 and 16"));
      return wxID_OK;
    }};
    EXPECT_FALSE(editor->Apply());
  }
  // The spaces are ignored and 16 is stored as 0x10. The threshold 0 is turned to 255 = 0xFF, and
  // position 3 becomes chemical (3 + 255) % 256 = 2.
  Type(editor, kNominal, wxS(" 16 "));
  Type(editor, kThresholdText, wxS("0"));
  Change(editor, kChemical, 3);
  ASSERT_TRUE(editor->Apply());
  EXPECT_EQ(BodyOf(host, 0), Hex("00 02 02 02 FF 10 FF FC"));
}

// Names and lobes change while the editor is open.
TEST(EditorOfRows, RefillsItsListsAndKeepsTheChoice) {
  EditorHost host(GenomeBuilder(3).Add(1, 0, Hex("00 02 01 FF 00 05 FF FC")).Build());
  BaseGeneDialog* editor = Open<RowEditor>(host, {0}, false);
  Change(editor, kTissue, 2);
  EXPECT_EQ(Shown(editor, kLocus), wxS("Locus 1")) << "the same tissue again changes nothing";
  // Tissue 1 has a Locus 1 as well, but choosing another tissue sends the locus back to the first
  // entry.
  Change(editor, kTissue, 1);
  EXPECT_EQ(Shown(editor, kLocus), wxS("Locus 0"));
  EXPECT_EQ(GetChoiceCount(editor->FindWindow(kLocus)), 2U);
  Change(editor, kLocus, 1);
  // The list now offers Tissue 0 alone, and the chosen tissue 1 gets an entry of its own, which
  // makes two. The tissue itself has not changed, so the locus stays.
  RowEditor::tissues = 1;
  host.dialogs.RefreshChoiceLists();
  EXPECT_EQ(GetChoiceCount(editor->FindWindow(kTissue)), 2U);
  EXPECT_EQ(Shown(editor, kLocus), wxS("Locus 1"));
  // The count is static and would otherwise still be 1 in the tests that run later.
  RowEditor::tissues = 3;
  ASSERT_TRUE(editor->Apply());
  EXPECT_EQ(BodyOf(host, 0), Hex("00 01 01 FF 00 05 FF FC"));
}

// A ticked field that is left at its neutral value gets it.
TEST(EditorOfRows, StartsBatchesWithNeutralValues) {
  EditorHost host(GenomeBuilder(3)
                      .Add(1, 0, Hex("00 02 01 03 00 05 FF FC"))
                      .Add(1, 0, Hex("00 01 01 04 00 05 FF FC"))
                      .Build());
  BaseGeneDialog* editor = Open<RowEditor>(host, {0, 1}, true);
  EXPECT_EQ(Shown(editor, kChemical), wxS("Drive 0"));
  EXPECT_EQ(Shown(editor, kThresholdText), wxS("0.502"));
  Tick(wxWindow::FindWindowByLabel(wxS("Chemical"), editor));
  ASSERT_TRUE(editor->Apply());
  // Both chemicals, 3 and 4, become FF, the value at position 0. The threshold was not ticked and
  // stays 00, although its box showed the neutral value.
  EXPECT_EQ(BodyOf(host, 0), Hex("00 02 01 FF 00 05 FF FC"));
  EXPECT_EQ(BodyOf(host, 1), Hex("00 01 01 FF 00 05 FF FC"));
}

// Each page of a notebook begins with its own choice of fields.
class PagesEditor final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  bool HasPages() const override { return true; }
  void BuildControls(const Gene&) override {
    auto* book = new wxNotebook(this, wxID_ANY);
    GetSizer()->Add(book);
    for (const auto& [key, id] : {std::pair("gain", kThreshold), std::pair("nominal", kNominal)}) {
      auto* page = new wxPanel(book);
      page->SetSizer(new wxBoxSizer(wxVERTICAL));
      // Adds to the top of the page the choice for this page's field, so it has to come before the
      // row.
      AddPageTop({page, page->GetSizer()}, {key});
      AddRow({page, page->GetSizer()}, key, {.id = id, .neutral = 255});
      book->AddPage(page, ToWx(key));
    }
  }
};

TEST(EditorWithPages, OffersTheFieldsOfEachPageThere) {
  EditorHost host(GenomeBuilder(3)
                      .Add(1, 0, Hex("00 00 00 09 00 00 00 00"))
                      .Add(1, 0, Hex("00 00 00 09 00 00 00 00"))
                      .Build());
  BaseGeneDialog* editor = Open<PagesEditor>(host, {0}, false);
  EXPECT_TRUE(editor->Apply());
  // The neutral 255 is for batches: with one gene the zeros are loaded and written back.
  EXPECT_EQ(BodyOf(host, 0), Hex("00 00 00 09 00 00 00 00"));
  editor->Destroy();

  editor = Open<PagesEditor>(host, {0, 1}, true);
  const wxWindow* first = editor->FindWindow(kThreshold)->GetParent();
  const wxWindow* second = editor->FindWindow(kNominal)->GetParent();
  // The box for nominal exists on the first page too but is hidden there, so the one to tick has
  // to be sought below the second page.
  EXPECT_FALSE(wxWindow::FindWindowByLabel(wxS("Nominal"), first)->IsShown());
  Tick(wxWindow::FindWindowByLabel(wxS("Nominal"), second));
  EXPECT_TRUE(editor->FindWindow(kNominal)->IsEnabled());
  EXPECT_FALSE(editor->FindWindow(kThreshold)->IsEnabled());
  ASSERT_TRUE(editor->Apply());
  // Only nominal was ticked, so its byte becomes FF, while gain stays 00 in spite of the same
  // neutral value.
  for (std::size_t i = 0; i < 2; ++i) EXPECT_EQ(BodyOf(host, i), Hex("00 00 00 09 00 FF 00 00"));
}

}  // namespace
