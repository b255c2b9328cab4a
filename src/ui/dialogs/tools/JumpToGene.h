#pragma once

class PanelHost;

// Asks for the number of a gene and shows it in the gene list.
void JumpToGene(PanelHost& host);
