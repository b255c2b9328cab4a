/*
 * Guards a save into the genome file of an egg in a running game. MayWrite asks the game about the
 * egg first, refuses when it is gone or may be hatching, and lets the user decide when the game
 * gives no answer or the Genus gene differs. LookAgain asks again after the save, because the egg
 * can hatch in between, and can then only inform. The user's agreement is remembered in two flags
 * for as long as the object lives.
 */
#include "app/EggSaveCheck.h"

#include <wx/msgdlg.h>

#include "game/caos/CaosQueries.h"
#include "game/engine/ConnectionManager.h"
#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/formats/GenomeFile.h"
#include "model/formats/GenomeReader.h"
#include "ui/widgets/RunWithProgress.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr const wchar_t* kNotPending = L"Egg no longer pending";
constexpr const wchar_t* kUnknown = L"Egg status unknown";

// The defaults are the answer for a game that isn't connected, so AskGame can return them
// untouched.
struct EggAnswer {
  EggStatus status = EggStatus::StatusUnknown;
  std::string reason = "The game is not connected.";
};

EggAnswer AskGame(wxWindow& window, const LiveEgg& egg) {
  EggAnswer answer;
  ConnectionManager* games = ConnectionManager::Get();
  if (!games || !games->IsConnected(egg.game)) return answer;
  // The job fills the local answer by reference, so it has to be finished by the time this call
  // returns.
  RunWithProgress(&window, wxS("Saving Genome"), wxS("Waiting for the game..."),
                  [&, run = games->GetScriptRunner(egg.game)] {
                    answer.status = CheckEggPending(run, egg.game, egg.moniker, answer.reason);
                  });
  return answer;
}

void Say(wxWindow& window, const wxString& text, const wxString& title, long icon = wxICON_WARNING) {
  wxMessageBox(text, title, wxOK | icon, &window);
}
// No is the default button, and whatever isn't a clear Yes counts as a refusal.
bool Ask(wxWindow& window, const wxString& text, const wxString& title) {
  return wxMessageBox(text, title, wxYES_NO | wxNO_DEFAULT | wxICON_WARNING, &window) == wxYES;
}

// Looks at the first gene only; a gene of this type further down is not found and gives null.
const Gene* GetGenusGene(const Genome& genome) {
  const Gene* first = genome.GetGene(0);
  return first && first->type == 2 && first->subtype == 1 ? first : nullptr;
}

// What the game wrote down about the egg when it was laid comes from this gene.
bool IsGenusChanged(const Genome& genome, const std::string& path) {
  GenomeReader reader;
  const std::unique_ptr<Genome> stored = MakeGenome();
  // A stored file that can't be read counts as unchanged, so no question about the Genus gene
  // follows.
  if (!ReadGenome(reader, {path, {}}, *stored)) return false;
  const Gene* now = GetGenusGene(genome);
  const Gene* before = GetGenusGene(*stored);
  // With a gene on one side only, the pointers differ and that is a change; with none on either
  // side, both are null and it isn't.
  return now && before ? now->GetBodyBytes() != before->GetBodyBytes() : now != before;
}

}  // namespace

bool EggSaveCheck::MayWrite(const Genome& genome, const std::string& path) {
  const EggAnswer answer = AskGame(m_window, m_egg);
  // These two answers stop the save even if the user agreed earlier to go on with an unknown
  // status.
  if (answer.status == EggStatus::NotPending) {
    Say(m_window,
        wxS("This egg has hatched or been removed, so the genome was not saved. If it hatched, the file is "
            "now "
            "the creature's genome, which its offspring inherit. Use Save As to keep your changes in another "
            "file."),
        kNotPending);
    return false;
  }
  if (answer.status == EggStatus::MaybeHatching) {
    Say(m_window,
        wxS("A creature is hatching right now and the game can't say which egg it came from, so the genome "
            "was "
            "not saved. Try again once it has hatched."),
        wxS("Egg may be hatching"));
    return false;
  }
  if (answer.status == EggStatus::StatusUnknown && !m_isStatusUnknown) {
    // A refusal leaves the flag false, so the next attempt asks again; an agreement lasts for
    // later calls.
    m_isStatusUnknown = Ask(
        m_window,
        wxS("Orvane could not check whether this egg is still waiting to hatch:\n") + ToWx(answer.reason) +
            wxS("\n\nIf it has hatched, the file is the creature's genome and its offspring "
                "will inherit your changes. Save anyway?"),
        kUnknown);
    if (!m_isStatusUnknown) return false;
  }
  // The comparison comes last because it reads the file, which must still hold the genome from
  // before the save.
  if (m_isGenusChecked || m_egg.game != GameType::C3 || !IsGenusChanged(genome, path)) return true;
  m_isGenusChecked = Ask(
      m_window,
      wxS("The egg will hatch using the edited Genus gene. The game's history will still show the genus and "
          "parents recorded at conception.\n\nSave anyway?"),
      wxS("Genus gene changed"));
  return m_isGenusChecked;
}

void EggSaveCheck::LookAgain() {
  // The user already agreed to save without knowing the status, so a second message would add
  // nothing.
  if (m_isStatusUnknown) return;
  const EggAnswer answer = AskGame(m_window, m_egg);
  if (answer.status == EggStatus::MaybeHatching)
    Say(m_window,
        wxS("A creature hatched while the genome was being saved, and the game can't say which egg it came "
            "from. If it came from this egg, it was built from the previous genome, but its offspring will "
            "inherit your changes."),
        wxS("Egg may have hatched"));
  else if (answer.status == EggStatus::StatusUnknown)
    Say(m_window,
        wxS("The genome was saved, but Orvane could not confirm that the egg was still waiting to hatch:\n") +
            ToWx(answer.reason),
        kUnknown, wxICON_INFORMATION);
  else if (answer.status == EggStatus::NotPending)
    Say(m_window,
        wxS("The egg hatched or was removed while the genome was being saved. If it hatched, the creature "
            "was "
            "built from the previous genome, but its offspring will inherit your changes."),
        kNotPending);
}
