#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

#include "model/core/GeneInsertEntry.h"

class BaseGeneDialog;
class Genome;
class PanelHost;

// The ways to a gene editor. Editors are modeless and stay open beside the main window. A kind of gene
// without an editor opens none; the status bar says so. Pages get their host from FindPanelHost(this).

// The editor of a gene of the host's genome: the open one comes to the front, else a new one opens.
BaseGeneDialog* OpenGeneEditor(PanelHost& host, const Gene* gene);

// The editor of a gene that is inserted when the user applies it, before the gene that stands at insertIndex
// then; -1 for the end. Caption and notes of the entry come with it. Without an editor for its kind the user
// is told, and the gene is dropped.
BaseGeneDialog* OpenNewGeneEditor(PanelHost& host, GeneInsertEntry entry, std::int64_t insertIndex);

// One editor for several genes of one kind. Asks before it closes editors that are open for them, and says
// why where a batch edit is not possible. With selectFields the user ticks the fields to change.
BaseGeneDialog* OpenBatchEditor(PanelHost& host, const std::vector<std::size_t>& positions,
                                bool selectFields);

bool HasGeneEditor(std::uint8_t type, std::uint8_t subtype);
// Two genes or more, all of one kind.
bool CanBatchEdit(const Genome* genome, const std::vector<std::size_t>& positions);
// Why a batch edit can't offer a choice of fields for genes of this kind; null when it can.
const wchar_t* GetFieldChoiceObstacle(const Gene& gene);
