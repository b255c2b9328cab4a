/*
 * Builds an egg around a genome and writes it to a file that the user chooses. ShowEggExportDialog
 * picks one of two modal dialogs by the genome's game: a Hatchery egg for games 1 and 2, an egg
 * agent for the rest. Their common base lays out the rows and connects the Save button to the
 * virtual Save, whose result decides whether the dialog closes. The agent dialog must create its
 * controls before it fills the notes below them, because one method updates notes from several
 * groups, and the buttons come last because adding them sizes the window. Both dialogs keep a
 * reference to the genome, which has to outlive them.
 */
#include "ui/game/EggExportDialog.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/dialog.h>
#include <wx/filedlg.h>
#include <wx/filename.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/spinctrl.h>
#include <wx/statline.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/utils.h>

#include "game/eggs/BreedFiles.h"
#include "game/eggs/EggAgent.h"
#include "game/eggs/HatcheryEgg.h"
#include "game/engine/BridgeProtocol.h"
#include "game/install/GameFolders.h"
#include "game/install/InstalledGames.h"
#include "game/install/RunningEngines.h"
#include "model/core/Genome.h"
#include "model/formats/ContainerFile.h"
#include "model/formats/GenomeReader.h"
#include "notes/CaptionPaths.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/FileDialogs.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"
#include "utils/TextEncoding.h"

namespace {

// The checks, the notes and the saved names all read their fields through this, so a name of
// nothing but spaces counts as empty, and the notes judge the same text that is saved.
wxString Trimmed(const wxTextCtrl* field) {
  return field->GetValue().Strip(wxString::both);
}

// What both kinds of eggs share: rows of a label with its control, and the buttons.
class EggDialog : public wxDialog {
 protected:
  EggDialog(wxWindow* parent, const wxString& title, const Genome& genome, const wxString& suggestedName)
      : wxDialog(parent, wxID_ANY, title), m_genome(genome), m_suggestedName(suggestedName) {
    // The helpers below add to GetSizer(), so it must exist before the constructor of a derived
    // dialog calls them.
    SetSizer(new wxBoxSizer(wxVERTICAL));
  }

  // Column 1, where the controls are, takes the spare width. A grid therefore needs at least two
  // columns.
  wxFlexGridSizer* AddGrid(int columns = 2) {
    auto* grid = new wxFlexGridSizer(columns, FromDIP(wxSize(8, 6)));
    grid->AddGrowableCol(1, 1);
    GetSizer()->Add(grid, wxSizerFlags().Expand().Border(wxALL, FromDIP(10)));
    return grid;
  }
  // Fills two cells. In a grid of three columns the caller must add a third item, or the next
  // label slips into this row. The control comes back with its own type, ready to be stored in a
  // member.
  template <typename Control>
  Control* AddRow(wxSizer* grid, const wxString& label, Control* control) {
    grid->Add(new wxStaticText(this, wxID_ANY, label), wxSizerFlags().CentreVertical());
    grid->Add(control, wxSizerFlags().Expand().CentreVertical());
    return control;
  }
  wxTextCtrl* AddText(wxSizer* grid, const wxString& label, const wxString& value, const wxString& tip) {
    auto* field = AddRow(grid, label, new wxTextCtrl(this, wxID_ANY, value));
    field->SetToolTip(tip);
    return field;
  }
  // Explains the control above it.
  wxStaticText* AddNote(wxSizer* sizer, const wxSizerFlags& flags) {
    auto* note = new wxStaticText(this, wxID_ANY, wxString());
    FollowTheme(*note, [note] { note->SetForegroundColour(GetNoteColour()); });
    sizer->Add(note, flags);
    return note;
  }

  // An empty text hides the note, so that it takes no room, and the dialog is fitted to its new
  // content each time. SetLabelText keeps an "&" in a typed name visible, where SetLabel would
  // take it for a shortcut mark.
  void ShowNote(wxStaticText* note, const wxString& text) {
    note->SetLabelText(text);
    note->Show(!text.empty());
    GetSizer()->SetSizeHints(this);
  }

  // To be called after all other controls were added, because the size and the centred position
  // are worked out from what the sizer holds by then.
  void AddButtons() {
    GetSizer()->Add(new wxStaticLine(this), wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, FromDIP(10)));
    auto* buttons = CreateStdDialogButtonSizer(wxOK | wxCANCEL);
    // The button can be found by its id only once the standard buttons were created above.
    FindWindow(wxID_OK)->SetLabel(wxS("Save..."));
    GetSizer()->Add(buttons, wxSizerFlags().Expand().Border(wxALL, FromDIP(10)));
    GetSizer()->SetSizeHints(this);
    CentreDialog(*this);
    // The event isn't skipped, so the dialog's own handling of OK, which would close it, doesn't
    // run. After a mistake, an error or a cancelled file choice the dialog stays open with its
    // entries.
    Bind(
        wxEVT_BUTTON,
        [this](wxCommandEvent&) {
          if (Save()) EndModal(wxID_OK);
        },
        wxID_OK);
  }

  // Returns true when the file was written and the dialog may close. An implementation tells the
  // user itself what went wrong.
  virtual bool Save() = 0;

  // The result is true for the information icon alone. Save can thus end with "return Say(...)":
  // an error or a warning keeps the dialog open, a success closes it.
  bool Say(const wxString& text, long icon, const wxString& caption = wxString()) {
    wxMessageBox(text, caption.empty() ? GetTitle() : caption, wxOK | icon, this);
    return icon == wxICON_INFORMATION;
  }

  // Not a copy: the caller's genome must stay alive while the dialog is open.
  const Genome& m_genome;
  const wxString m_suggestedName;
};

// Creatures 1 and 2

class HatcheryEggDialog : public EggDialog {
 public:
  HatcheryEggDialog(wxWindow* parent, const Genome& genome, const wxString& suggestedName);

 private:
  bool Save() override;

  wxWindow* m_sex;
  wxSpinCtrl* m_image;
  wxTextCtrl* m_description;
};

HatcheryEggDialog::HatcheryEggDialog(wxWindow* parent, const Genome& genome, const wxString& suggestedName)
    : EggDialog(parent, wxS("Create Egg"), genome, suggestedName) {
  // The label below repeats this limit in its text, so change both together.
  constexpr int kLastImage = 16;
  const wxString game = ToWx(GameTypeName(static_cast<GameType>(genome.GetGame())));
  GetSizer()->Add(
      new wxStaticText(this, wxID_ANY,
                       wxS("Build a ") + game + wxS(" Hatchery egg (.egg) containing this genome.")),
      wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, FromDIP(10)));
  wxSizer* grid = AddGrid();
  // The index of the choice is stored in the egg as its sex: 0 for Random, 1 for Male, 2 for
  // Female. The order of the texts matters for that reason.
  m_sex =
      AddRow(grid, wxS("Sex:"), CreateChoiceControl(this, wxID_ANY, ToWxArray({"Random", "Male", "Female"})));
  m_image = AddRow(grid, wxS("Hatchery image (0-16):"),
                   new wxSpinCtrl(this, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize,
                                  wxSP_ARROW_KEYS, 0, kLastImage, 0));
  m_description = AddText(grid, wxS("Description:"), wxString(), wxS("Optional text stored in the egg."));
  AddButtons();
  m_sex->SetFocus();
}

// The genome is turned into bytes before the user is asked for a path, so that a genome that can't
// be stored fails at once. The moniker has to wait for the path, because the target is one of the
// places given to the search for it.
bool HatcheryEggDialog::Save() {
  std::string error;
  HatcheryEgg egg;
  egg.genome = m_genome.GetGenomeBytes(&error);
  if (egg.genome.empty()) return Say(wxS("Failed to serialize the genome: ") + ToWx(error), wxICON_ERROR);

  const wxString name = m_suggestedName.empty() ? wxString(wxS("egg")) : SanitizeFileName(m_suggestedName);
  const wxString path = ChooseSavePath(this, wxS("Save Egg"), wxString(), name + wxS(".egg"),
                                       wxS("Egg files (*.egg)|*.egg"), wxS("egg"));
  if (path.empty()) return false;

  const wxBusyCursor busy;
  const auto game = static_cast<GameType>(m_genome.GetGame());
  egg.moniker = ChooseEggMoniker(egg.genome, {FromWx(path), GetBridgeUserDirectory(game, "Eggs Directory"),
                                              GetBridgeUserDirectory(game, "Genetics Directory")});
  if (egg.moniker.empty()) return Say(wxS("Every egg moniker is already in use."), wxICON_ERROR);
  // No selection would be a negative index; it becomes 0, which is Random, rather than wrapping
  // round to a large byte.
  egg.sex = static_cast<std::uint8_t>(std::max(0, GetChoiceSelection(m_sex)));
  // The spin control keeps this within 0 to 16, so the cast loses nothing.
  egg.image = static_cast<std::uint8_t>(m_image->GetValue());
  egg.description = FromWx(m_description->GetValue());
  if (!WriteEggFile(FromWx(path), egg, error))
    return Say(wxS("Failed to create egg:\n") + ToWx(error), wxICON_ERROR);
  return Say(wxS("Egg created successfully:\n") + ReadablePath(path), wxICON_INFORMATION);
}

// Creatures 3 family

// The game's files are found through the running game, else through the one that was installed by Steam.
std::string FindGameConfig() {
  std::string path = GetMachineConfigPath();
  if (!path.empty()) return path;
  path = FindSteamGameFolder("Creatures Docking Station/Docking Station");
  if (!path.empty()) path += "/machine.cfg";
  // Without a Steam folder the path is still empty here, no such file exists, and the result is
  // empty as well. A folder without machine.cfg ends the same way.
  return wxFileName::FileExists(PathToWx(path)) ? path : std::string();
}

// The dialog for egg agents. Besides the names it offers an icon, the breed's files and a father
// to cross with; notes under the fields tell what the game will make of the entries.
class EggAgentDialog : public EggDialog {
 public:
  EggAgentDialog(wxWindow* parent, const Genome& genome, const wxString& suggestedName);

 private:
  // A path that can't be typed into and the button that sets it. The controls belong to the dialog
  // as their parent, so a row can be copied freely. Whether the path is enabled also tells
  // FindMistake if it is required.
  struct FileRow {
    wxStaticText* label = nullptr;
    wxTextCtrl* path = nullptr;
    wxButton* choose = nullptr;
    void Enable(bool enable) const {
      path->Enable(enable);
      choose->Enable(enable);
    }
  };
  template <typename Action>
  FileRow AddFile(wxSizer* grid, const wxString& label, Action action);

  void CreateNames();
  void CreateIcon();
  void CreateContents();
  void FindBreed();
  void ShowNames();
  void ShowIcon();
  void ChooseImage(const FileRow& row);
  void ChooseFather();
  wxString GetFatherName() const;
  wxString FindMistake() const;
  EggAgentOptions GetOptions() const;
  bool Save() override;

  wxTextCtrl* m_eggName = nullptr;
  wxStaticText* m_eggNameNote = nullptr;
  wxTextCtrl* m_geneticsName = nullptr;
  wxStaticText* m_geneticsNameNote = nullptr;
  wxTextCtrl* m_animation = nullptr;
  wxWindow* m_icon = nullptr;
  wxStaticText* m_iconNote = nullptr;
  FileRow m_maleImage;
  FileRow m_femaleImage;
  wxCheckBox* m_includeCaptions = nullptr;
  wxCheckBox* m_includeBreed = nullptr;
  wxStaticText* m_breedNote = nullptr;
  wxCheckBox* m_cross = nullptr;
  FileRow m_father;
  wxStaticText* m_fatherNote = nullptr;

  // Must stay above the two folder lists: members are initialized in the order of their
  // declaration, and both lists are made from this path.
  const std::string m_gameConfig = FindGameConfig();
  const std::vector<std::string> m_imageFolders =
      GetCandidateDirectories("Images Directory", {}, m_gameConfig);
  const std::vector<std::string> m_bodyDataFolders =
      GetCandidateDirectories("Body Data Directory", {}, m_gameConfig);

  // These two describe the same file and are replaced together, after a chosen father passed all
  // checks. No genome here means that no father was chosen yet.
  std::unique_ptr<Genome> m_fatherGenome;
  EggAgentOptions::Father m_fatherFiles;
};

EggAgentDialog::EggAgentDialog(wxWindow* parent, const Genome& genome, const wxString& suggestedName)
    : EggDialog(parent, wxS("Create Egg Agent"), genome, suggestedName) {
  CreateNames();
  CreateIcon();
  CreateContents();
  // ShowNames writes to the father's note as well, which CreateContents makes, so it can't run any
  // earlier.
  ShowNames();
  ShowIcon();
  FindBreed();
  AddButtons();
  m_eggName->SetFocus();
}

void EggAgentDialog::CreateNames() {
  wxSizer* grid = AddGrid();
  // The empty cell stands in for the label, which puts the note in the column of the control it
  // explains.
  const auto addNote = [&] {
    grid->AddSpacer(0);
    return AddNote(grid, wxSizerFlags().Expand());
  };
  m_eggName =
      AddText(grid, wxS("Egg name:"), m_suggestedName.empty() ? wxString(wxS("My Egg")) : m_suggestedName,
              wxS("Shown in the egg-layer info bar."));
  m_eggNameNote = addNote();
  m_geneticsName =
      AddText(grid, wxS("Genetics file name:"),
              m_suggestedName.empty() ? wxString(wxS("orvane_egg")) : SanitizeFileName(m_suggestedName),
              wxS("Enter the genome filename without .gen. The game installs it in its Genetics folder."));
  m_geneticsNameNote = addNote();
  m_animation =
      AddText(grid, wxS("Egg animation frame:"), wxS("0"),
              wxS("ANIM string for the egg-layer icon. For example, \"8\" displays frame 8. Breed head "
                  "sprites often use 8, and custom face images usually use 0."));
  // Bound after both fields and their notes were created, so setting the first values doesn't call
  // ShowNames while notes are missing.
  for (wxTextCtrl* field : {m_eggName, m_geneticsName})
    field->Bind(wxEVT_TEXT, [this](wxCommandEvent&) { ShowNames(); });
}

// Adds a row of three cells and connects the button to the action. The row is stored by the caller
// after this returns, so an action should look up the member when it runs, as the lambdas with
// "this" do, and not copy the row beforehand.
template <typename Action>
EggAgentDialog::FileRow EggAgentDialog::AddFile(wxSizer* grid, const wxString& label, Action action) {
  FileRow row;
  row.path = AddRow(
      grid, label,
      new wxTextCtrl(this, wxID_ANY, wxString(), wxDefaultPosition, FromDIP(wxSize(260, -1)), wxTE_READONLY));
  row.choose = new wxButton(this, wxID_ANY, wxS("Choose..."));
  row.choose->Bind(wxEVT_BUTTON, [action](wxCommandEvent&) { action(); });
  grid->Add(row.choose, wxSizerFlags().CentreVertical());
  return row;
}

void EggAgentDialog::CreateIcon() {
  wxSizer* grid = AddGrid(3);
  m_icon = AddRow(grid, wxS("Egg-layer icon:"),
                  CreateChoiceControl(this, wxID_ANY,
                                      ToWxArray({"Breed head sprite (default)", "Custom images", "Blank"})));
  // The choice has no button, so the first spacer fills the third cell of its row. The second
  // takes the place of a label before the note, and the one after the note completes that row.
  grid->AddSpacer(0);
  grid->AddSpacer(0);
  m_iconNote = AddNote(grid, wxSizerFlags().Expand());
  grid->AddSpacer(0);
  m_maleImage = AddFile(grid, wxS("Male image:"), [this] { ChooseImage(m_maleImage); });
  m_femaleImage = AddFile(grid, wxS("Female image:"), [this] { ChooseImage(m_femaleImage); });
  m_femaleImage.path->SetToolTip(wxS("Optional. If left empty, the male image is used for both sexes."));
  BindChoice(m_icon, [this](wxCommandEvent&) { ShowIcon(); });
}

void EggAgentDialog::CreateContents() {
  const auto addCheck = [this](const wxString& label, const wxString& tip) {
    auto* check = new wxCheckBox(this, wxID_ANY, label);
    if (!tip.empty()) check->SetToolTip(tip);
    GetSizer()->Add(check, wxSizerFlags().Border(wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(10)));
    return check;
  };
  m_includeCaptions = addCheck(wxS("Include gene captions (.gno)"), wxString());
  // Ticked from the start if the genome has captions to include.
  m_includeCaptions->SetValue(m_genome.captions.GetCount() > 0);
  m_includeBreed = addCheck(
      wxS("Include images and body data (self-contained breed)"),
      wxS("Bundle this breed's sprites and attachments so the egg works on systems that don't have the breed "
          "installed."));
  m_breedNote = AddNote(GetSizer(), wxSizerFlags().Border(wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(10)));
  m_cross =
      addCheck(wxS("Cross with another genome (Docking Station only)"),
               wxS("Docking Station crosses the two parent genomes each time it lays an egg. Creatures 3 "
                   "uses only the mother's genome."));
  wxSizer* grid = AddGrid(3);
  m_father = AddFile(grid, wxS("Father:"), [this] { ChooseFather(); });
  // Matches the unticked box above; the handler below keeps the two in step. Unticking keeps the
  // chosen father, so ticking again brings him back.
  m_father.Enable(false);
  grid->AddSpacer(0);
  m_fatherNote = AddNote(grid, wxSizerFlags().Expand());
  m_cross->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent&) { m_father.Enable(m_cross->GetValue()); });
}

// Counts the breed's files in the game's folders. If there are none, the box is disabled; as it
// starts unticked, GetOptions then reads false from it.
void EggAgentDialog::FindBreed() {
  const std::size_t sprites = FindBreedFiles(m_genome, m_imageFolders, kBreedSpriteExtensions).size();
  const std::size_t bodies = FindBreedFiles(m_genome, m_bodyDataFolders, kBodyDataExtensions).size();
  const bool hasFiles = sprites + bodies > 0;
  m_includeBreed->Enable(hasFiles);
  // No folders at all means that no game was found, which is a different message from a game that
  // lacks this breed.
  m_breedNote->SetLabelText(
      m_imageFolders.empty() && m_bodyDataFolders.empty()
          ? wxString(wxS("Game install not found - cannot bundle images."))
      : hasFiles ? wxString::Format(wxS("Breed files found (%zu sprite files, %zu body data files)."),
                                    sprites, bodies)
                 : wxString(wxS("No matching breed art found (breed may not be installed).")));
}

// Names that the game takes otherwise than they were meant.
void EggAgentDialog::ShowNames() {
  const wxString eggName = Trimmed(m_eggName);
  // The name is stored as Latin-1, so it is sent there and back to see what survives. "Zoë"
  // returns unchanged and needs no note; a name in Japanese letters doesn't, and the note shows
  // the result.
  const wxString shownName = ToWx(DecodeLatin1(EncodeLatin1(FromWx(eggName))));
  ShowNote(m_eggNameNote, shownName == eggName
                              ? wxString()
                              : wxString::Format(wxS("The game will show this name as \"%s\"."), shownName));

  const wxString typed = Trimmed(m_geneticsName);
  const wxString stored = SanitizeFileName(typed);
  // The field starts with the suggestion already cleaned, which alone would hide the change. For a
  // suggested "My Norn" the field holds "My_Norn"; comparing with the suggestion itself still
  // gives the note that "My Norn" becomes "My_Norn".
  const bool isSuggested = !m_suggestedName.empty() && typed == SanitizeFileName(m_suggestedName);
  const wxString& meant = isSuggested ? m_suggestedName : typed;
  ShowNote(
      m_geneticsNameNote,
      typed.empty() || stored == meant
          ? wxString()
          : wxString::Format(wxS("\"%s\" becomes \"%s\" in the game, and replaces a genome of that name."),
                             meant, stored));
  // Renewed on each change of the genetics name too, because the father's name depends on it.
  ShowNote(m_fatherNote,
           !m_fatherGenome
               ? wxString()
               : wxString::Format(wxS("The game will call the father's genome \"%s\"."), GetFatherName()));
}

void EggAgentDialog::ShowIcon() {
  // The index of the choice is used as an EggIcon, so the texts in CreateIcon must stand in the
  // order of that enumeration.
  const auto icon = static_cast<EggIcon>(GetChoiceSelection(m_icon));
  const EggGlyphNames glyphs = GetEggGlyphNames(m_genome);
  m_iconNote->SetLabelText(icon == EggIcon::Blank
                               ? wxString(wxS("The egg shows a blank icon in the egg layer."))
                           : icon == EggIcon::CustomImages
                               ? wxString(wxS("Choose the image(s) shown in the egg layer."))
                               : wxString::Format(wxS("Uses the breed's head sprite: %s (male) / %s "
                                                      "(female)."),
                                                  ToWx(glyphs.male + ".c16"), ToWx(glyphs.female + ".c16")));
  // Paths chosen earlier stay in the disabled fields and are back in use when custom images are
  // picked again.
  m_maleImage.Enable(icon == EggIcon::CustomImages);
  m_femaleImage.Enable(icon == EggIcon::CustomImages);
}

void EggAgentDialog::ChooseImage(const FileRow& row) {
  wxFileDialog dialog(
      this, wxS("Choose Egg Image"), wxString(), wxString(),
      MakeCaseInsensitiveWildcard(wxS("Sprite images (*.c16;*.s16;*.s32;*.bmp)|*.c16;*.s16;*.s32;"
                                      "*.bmp|All files (*.*)|*.*")),
      wxFD_OPEN | wxFD_FILE_MUST_EXIST);
  if (dialog.ShowModal() == wxID_OK) row.path->SetValue(dialog.GetPath());
}

// Everything is read into locals first, so a file that is refused leaves an earlier father
// untouched.
void EggAgentDialog::ChooseFather() {
  constexpr std::size_t kSmallest = 4;
  wxFileDialog dialog(this, wxS("Choose Father Genome"), wxString(), wxString(),
                      MakeCaseInsensitiveWildcard(wxS("Genome files (*.gen)|*.gen")),
                      wxFD_OPEN | wxFD_FILE_MUST_EXIST);
  if (dialog.ShowModal() != wxID_OK) return;
  const auto fail = [this](const wxString& text) { Say(text, wxICON_ERROR, wxS("Crossover")); };
  const std::string path = FromWx(dialog.GetPath());

  EggAgentOptions::Father files;
  // The smallest size is the length of the "dna3" mark, which is compared next.
  if (!ReadWholeFileBytes(path, files.genomeFile) || files.genomeFile.size() < kSmallest)
    return fail(wxS("Could not read the selected genome file."));
  if (!StartsWith(files.genomeFile, "dna3"))
    return fail(
        wxS("The father must be a Creatures 3 / Docking Station genome (a .gen file with a \"dna3\" "
            "header)."));
  GenomeReader reader;
  auto genome = MakeGenome();
  if (!reader.Parse(files.genomeFile, *genome))
    return fail(wxS("Failed to parse the father genome:\n") + ToWx(reader.errorMessage));
  // The result is ignored because captions are optional: a father without a readable caption file
  // is accepted.
  ReadWholeFileBytes(FindCaptionFile(path), files.captionFile);

  m_fatherGenome = std::move(genome);
  m_fatherFiles = std::move(files);
  m_father.path->SetValue(dialog.GetPath());
  // The path has to be set before this, since the father's name in the note is made from it.
  ShowNames();
}

// The file name without folder and extension, cleaned for the game. It must differ from the
// mother's, and case doesn't count: with a mother "Norn", the file "norn.gen" gives "norn_father".
wxString EggAgentDialog::GetFatherName() const {
  wxString name = SanitizeFileName(m_father.path->GetValue());
  if (name.empty()) name = wxS("father");
  const bool isMothers = name.CmpNoCase(SanitizeFileName(Trimmed(m_geneticsName))) == 0;
  return isMothers ? name + wxS("_father") : name;
}

// Returns the first thing that keeps the egg from being made, or an empty text. GetOptions relies
// on this having passed.
wxString EggAgentDialog::FindMistake() const {
  if (Trimmed(m_eggName).empty()) return wxS("Please enter an egg name.");
  if (Trimmed(m_geneticsName).empty()) return wxS("Please enter a genetics file name.");
  if (m_cross->GetValue() && !m_fatherGenome)
    return wxS("Please choose a father genome for the cross, or uncheck crossover.");
  // The field is enabled for custom images alone, so this asks for a file just then. An empty
  // female image is allowed.
  if (m_maleImage.path->IsEnabled() && m_maleImage.path->IsEmpty())
    return wxS("Please choose a male egg image, or pick a different icon option.");
  return {};
}

EggAgentOptions EggAgentDialog::GetOptions() const {
  EggAgentOptions options;
  options.eggName = EncodeLatin1(FromWx(Trimmed(m_eggName)));
  options.geneticsFileName = FromWx(SanitizeFileName(Trimmed(m_geneticsName)));
  options.animation = FromWx(Trimmed(m_animation));
  options.includeCaptions = m_includeCaptions->GetValue();
  options.icon = static_cast<EggIcon>(GetChoiceSelection(m_icon));
  options.maleImagePath = FromWx(m_maleImage.path->GetValue());
  options.femaleImagePath = FromWx(m_femaleImage.path->GetValue());
  options.includeBreedFiles = m_includeBreed->GetValue();
  options.imageFolders = m_imageFolders;
  options.bodyDataFolders = m_bodyDataFolders;
  if (m_cross->GetValue()) {
    options.father = m_fatherFiles;
    // A plain pointer into m_fatherGenome: the options must be used up before the dialog closes or
    // another father is chosen.
    options.father.genome = m_fatherGenome.get();
    options.father.geneticsFileName = FromWx(GetFatherName());
  }
  return options;
}

bool EggAgentDialog::Save() {
  if (const wxString mistake = FindMistake(); !mistake.empty()) return Say(mistake, wxICON_WARNING);
  const wxString folder = PathToWx(GetEffectiveDirectory("Resource Files Directory", m_gameConfig));
  const wxString path = ChooseSavePath(this, wxS("Save Egg Agent"), folder,
                                       SanitizeFileName(Trimmed(m_eggName)) + wxS(".agents"),
                                       wxS("Agent files (*.agents)|*.agents"), wxS("agents"));
  if (path.empty()) return false;
  std::string error;
  bool written = false;
  {
    const wxBusyCursor busy;
    written = WriteEggAgentFile(error, FromWx(path), m_genome, GetOptions());
  }
  if (!written) return Say(wxS("Failed to create egg agent:\n") + ToWx(error), wxICON_ERROR);
  return Say(wxS("Egg agent created successfully:\n") + ReadablePath(path) +
                 wxS("\n\nPlace it in the game's \"My Agents\" folder to use it."),
             wxICON_INFORMATION);
}

}  // namespace

// A game number other than 1 or 2 leads to the agent dialog. ShowModal returns after the dialog
// has closed, so the references it holds need to last no longer than this call.
void ShowEggExportDialog(wxWindow* parent, const Genome& genome, const wxString& suggestedName) {
  const int game = genome.GetGame();
  if (game == 1 || game == 2)
    HatcheryEggDialog(parent, genome, suggestedName).ShowModal();
  else
    EggAgentDialog(parent, genome, suggestedName).ShowModal();
}

void ExportAsEgg(PanelHost& host) {
  // The suggested name is the genome's file name without its extension, "dawn" for "dawn.gen".
  // With no path it is empty, and the dialogs use their own default names.
  if (const Genome* genome = host.GetGenome())
    ShowEggExportDialog(host.GetWindow(), *genome, wxFileName(host.GetGenomePath()).GetName());
  else
    wxMessageBox(wxS("Please open a genome before creating an egg."), wxS("Create Egg"),
                 wxOK | wxICON_INFORMATION, host.GetWindow());
}

// Folders and the last extension are dropped before the characters are replaced: "eggs/Grün Norn
// 2.gen" becomes "Gr_n_Norn_2". If no name is left, as with "eggs/", the whole text is used and
// gives "eggs_". An empty text stays empty.
wxString SanitizeFileName(const wxString& text) {
  wxString name = wxFileName(text).GetName();
  if (name.empty()) name = text;
  // Iterating over a wxString yields a proxy for the character, so the assignment below changes
  // the string even though "auto" has no "&".
  for (auto character : name) {
    // The test for ASCII comes first because wxIsalnum can accept letters such as "ü" as well.
    const bool isKept =
        character.IsAscii() && (wxIsalnum(character) || wxString(wxS("-._")).Contains(character));
    if (!isKept) character = '_';
  }
  return name;
}
