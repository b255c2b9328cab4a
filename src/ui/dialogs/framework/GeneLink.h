#pragma once
#include <wx/control.h>

#include <cstdint>
#include <functional>

class Gene;
class Genome;
struct DialogContext;

// A text that stands for another gene, found from the position of the edited one: a click or the space
// bar opens the gene's editor, the context menu shows it in the gene list.
using FindLinkedGene = std::function<const Gene*(const Genome* genome, std::int64_t position)>;

wxControl* CreateGeneLink(wxWindow* parent, const wxString& text);
// The context must live as long as the link.
void BindGeneLink(wxControl& link, const DialogContext& context, FindLinkedGene find);
