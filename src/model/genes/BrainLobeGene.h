#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "model/genes/GeneOf.h"
#include "model/vocabulary/C1C2SVRule.h"
#include "model/vocabulary/SVRule.h"

// One of the two dendrite types of a Creatures 1 or 2 lobe.
struct LobeDendrite {
  std::uint8_t source = 0;
  std::uint8_t min = 0;
  std::uint8_t max = 0;
  std::uint8_t spread = 0;    // 0 to 3
  std::uint8_t fanwidth = 0;  // above 8 only with the Community Edition's extension
  std::uint8_t initial_ltw_min = 0;
  std::uint8_t initial_ltw_max = 0;
  std::uint8_t initial_strength_min = 0;
  std::uint8_t initial_strength_max = 0;
  std::uint8_t migration = 0;  // 0 to 2
  std::uint8_t relax_sus = 0;
  std::uint8_t relax_stw = 0;
  std::uint8_t ltw_rate = 0;
  std::uint8_t gain_strength = 0;
  C1C2SVRule gain_strength_rule;
  std::uint8_t lose_strength = 0;
  C1C2SVRule lose_strength_rule;
  C1C2SVRule sus_rule;
  C1C2SVRule reinforce_rule;
  C1C2SVRule charge_back_prop_rule;     // Creatures 2 only
  C1C2SVRule charge_forward_prop_rule;  // Creatures 2 only
  std::uint8_t wiring_flags = 0;        // Community Edition of Creatures 2
};

// One lobe of the brain. It holds the fields of both shapes, the one of Creatures 1 and 2 and the one of
// Creatures 3; the game of its genome decides which is read and written, and the other one keeps its values.
class BrainLobeGene final : public GeneOf<BrainLobeGene> {
 public:
  static constexpr const char* kTypeName = "BrainLobeGene";
  static constexpr std::uint8_t kType = 0, kSubtype = 0;
  static constexpr int kFirstGame = 1;

  BrainLobeGene();

  int x_position = 0;
  int y_position = 0;
  std::uint8_t width = 8;
  std::uint8_t height = 8;

  // Creatures 1 and 2.
  std::uint8_t perceptible = 0;  // 0 to 2
  std::uint8_t celltype_threshold = 0;
  std::uint8_t celltype_leakage = 0;
  std::uint8_t celltype_rest_state = 0;
  std::uint8_t celltype_attenuation = 0;
  C1C2SVRule celltype_state_rule;
  std::uint8_t celltype_flags = 0;
  std::array<LobeDendrite, 2> dendrites;
  struct ExtensionBlock {
    std::uint8_t version = 0;
    Bytes data;
  };
  std::vector<ExtensionBlock> extensionBlocks;  // Community Edition blocks that this program doesn't know

  // Creatures 3.
  std::string lobe_id = "UNKN";  // at most four characters
  std::uint32_t update_at_time = 0;
  std::uint8_t red = 128;
  std::uint8_t green = 128;
  std::uint8_t blue = 128;
  std::uint8_t winner_takes_all = 0;
  std::uint8_t tissue = 0;
  bool init_rule_runs_always = false;
  SVRule init_rule;
  SVRule update_rule;
  std::array<std::uint8_t, 7> spare{};
  std::uint16_t reserved_word = 0;  // this and the next travel only in the gene's own byte image
  std::array<std::uint8_t, 3> reserved_flags{};

  // Gives all thirteen rules of the old shape the length of that game.
  void SetRuleGame(int game);

  std::unique_ptr<Gene> Clone() const override;
  bool HasSVRules() const override { return true; }
  std::vector<FieldDifference> GetFieldDifferences(const Gene& other) const override;

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  Bytes GetBodyBytes() const override;
  bool SetBodyBytes(const Bytes& bytes, std::size_t& position) override;
  int GetBodyLength() const override;
  bool DeserializeFromGenome(GenomeReader& reader) override;
  void SerializeToGenome(GenomeWriter& writer) const override;
  std::string GetSummary() const override;
  bool IsValid() const override;
};
