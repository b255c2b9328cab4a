/*
 * Holds the two ends of a tract, its settings and its two rules. The defaults give an unnamed
 * tract with one connection on each side; Body carries the values to and from bytes, and the
 * overrides add side names and rule rows to the lists of the base class.
 */
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "model/genes/GeneOf.h"
#include "model/vocabulary/SVRule.h"

// A bundle of dendrites from neurons of one lobe to neurons of another.
class BrainTractGene final : public GeneOf<BrainTractGene> {
 public:
  static constexpr const char* kTypeName = "BrainTractGene";
  static constexpr std::uint8_t kType = 0, kSubtype = 2;
  static constexpr int kFirstGame = 3;

  std::uint16_t update_at_time = 0;
  // IsValid accepts at most four characters.
  std::string src_lobe_id;
  std::uint16_t src_lower_bound = 0;
  std::uint16_t src_upper_bound = 0;
  std::uint16_t src_no_connections = 1;
  std::string dst_lobe_id;
  std::uint16_t dst_lower_bound = 0;
  std::uint16_t dst_upper_bound = 0;
  std::uint16_t dst_no_connections = 1;
  std::uint8_t random_dendrites = 0;
  std::uint8_t no_connections_is_random = 0;
  std::uint8_t src_ngf_state = 0;
  std::uint8_t dst_ngf_state = 0;
  std::uint8_t init_rule_runs_always = 0;
  // Carried along as read, so that these bytes survive a round trip.
  std::array<std::uint8_t, 5> spare{};
  SVRule init_rule;
  SVRule update_rule;

  bool HasSVRules() const override { return true; }
  std::vector<FormattedField> GetFormattedFields() const override;
  std::vector<FieldDifference> GetFieldDifferences(const Gene& other) const override;

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
  bool IsValid() const override;
};
