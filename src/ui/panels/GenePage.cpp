/*
 * Looks the gene up anew by its id for each edit or jump, so a row never holds a pointer that
 * could outlive its gene; id 0 counts as no gene.
 */
#include "ui/panels/GenePage.h"

#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/panels/PanelHost.h"

Gene* GenePage::FindGene(std::uint64_t id) const {
  return GetGenome() && id ? GetGenome()->FindGeneByUniqueId(id) : nullptr;
}

BaseGeneDialog* GenePage::EditGene(std::uint64_t id) {
  const Gene* gene = FindGene(id);
  PanelHost* host = FindPanelHost(this);
  return gene && host ? OpenGeneEditor(*host, gene) : nullptr;
}

void GenePage::ShowInGeneList(std::uint64_t id) {
  const Gene* gene = FindGene(id);
  PanelHost* host = FindPanelHost(this);
  if (gene && host) host->GoToGene(static_cast<std::size_t>(GetGenome()->IndexOf(gene)));
}
