#pragma once
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <string_view>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"

// A genome that a test fills gene by gene. Game 0 means none.
class TestGenome : public Genome {
 public:
  explicit TestGenome(int game) { SetGameVersion(GameVersionRegistry::Find(game)); }

  // A new gene at the end. `edit` gets it before it joins the genome.
  template <class GeneClass, class Edit>
  GeneClass& Add(Edit edit) {
    for (const GeneTypeInfo& info : GetGeneTypes()) {
      if (info.typeName == GeneClass::kTypeName) {
        std::unique_ptr<Gene> gene = CreateGene(info.type, info.subtype);
        edit(static_cast<GeneClass&>(*gene));
        AddGene(std::move(gene));
      }
    }
    return static_cast<GeneClass&>(*GetGenes().back());
  }
  template <class GeneClass>
  GeneClass& Add() {
    return Add<GeneClass>([](GeneClass&) {});
  }

  BrainLobeGene& AddLobe(std::string_view id, int tissue, int width = 2, int height = 2) {
    return Add<BrainLobeGene>([&](BrainLobeGene& lobe) {
      lobe.lobe_id = id;
      lobe.tissue = static_cast<std::uint8_t>(tissue);
      lobe.width = static_cast<std::uint8_t>(width);
      lobe.height = static_cast<std::uint8_t>(height);
    });
  }
};
