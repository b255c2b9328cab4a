/*
 * Describes the fields of a brain tract gene: its update time, the neurons it joins in the source
 * and destination lobes, the setup of its dendrites, and its two rules. The table stamps the
 * latest group name on each field it builds, so a field must stay below its Group line. Equal
 * labels such as "Lobe ID" are told apart by that group and by their keys.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/BrainTractGene.h"

using namespace FieldKinds;

namespace {

// Spells out both sides of the flag in nearly the words of the two headings registered after it;
// change them together.
std::string FormatMigration(const std::any& value, const Gene*) {
  return std::any_cast<bool>(value) ? "Dendrites migrate and are initialized randomly"
                                    : "Dendrites do not migrate and are initialized in order";
}

std::string FormatConnectionCount(const std::any& value, const Gene*) {
  return std::any_cast<bool>(value) ? "Random count up to the specified maximum" : "Fixed count as specified";
}

}  // namespace

void RegisterBrainTractFields(GeneFieldRegistry& registry) {
  using G = BrainTractGene;
  FieldTable<G> table(registry);
  // Needed because a field without a range gets 0 to 255, too small for 16-bit values.
  constexpr FieldRange kWordRange{0, 65535};

  table.Group("Processing");
  table.Add({"update_at_time", "Update At Time", "Update"}, Word, Control::Spin, &G::update_at_time,
            kWordRange);
  // Comes as a finished descriptor, so the table adds neither its group nor its games.
  table.Add(RelativeUpdateTimeField("Rel Update"));
  table.Group("Source");
  table.Add({"src_lobe_id", "Lobe ID", "Src Lobe"}, Text, Control::Text, &G::src_lobe_id).maxLength = 4;
  table.Add({"src_lower_bound", "Start Neuron", "Src Low"}, Word, Control::Spin, &G::src_lower_bound,
            kWordRange);
  table.Add({"src_upper_bound", "End Neuron", "Src High"}, Word, Control::Spin, &G::src_upper_bound,
            kWordRange);
  table.Add({"src_no_connections", "Connections Per Neuron", "Connections (Src)"}, Word, Control::Spin,
            &G::src_no_connections, kWordRange);
  table.Add({"src_ngf_state", "NGF State", "NGF"}, Byte, Control::Choice, &G::src_ngf_state);
  table.Group("Destination");
  table.Add({"dst_lobe_id", "Lobe ID", "Dst Lobe"}, Text, Control::Text, &G::dst_lobe_id).maxLength = 4;
  table.Add({"dst_lower_bound", "Start Neuron", "Dst Low"}, Word, Control::Spin, &G::dst_lower_bound,
            kWordRange);
  table.Add({"dst_upper_bound", "End Neuron", "Dst High"}, Word, Control::Spin, &G::dst_upper_bound,
            kWordRange);
  table.Add({"dst_no_connections", "Connections Per Neuron", "Connections (Dst)"}, Word, Control::Spin,
            &G::dst_no_connections, kWordRange);
  table.Add({"dst_ngf_state", "NGF State", "NGF"}, Byte, Control::Choice, &G::dst_ngf_state);
  table.Group("Connection");
  // The bool holds the choice; the two headings that follow carry only keys and labels, with an
  // empty text and a setter that ignores values.
  table.Add({"random_dendrites", "Dendrite Migration", "Migration"}, YesNo.ShownBy(FormatMigration),
            Control::None, &G::random_dendrites);
  table.AddHeading(
      {"dendrites_migrate_randomly", "Dendrites migrate and are initialized randomly.", "Random"}, "");
  table.AddHeading({"dendrites_ordered", "Dendrites do not migrate and are initialized in order.", "Ordered"},
                   "");
  table.Add({"no_connections_is_random", "Connection Count", "Connections"},
            YesNo.ShownBy(FormatConnectionCount), Control::None, &G::no_connections_is_random);
  table.AddHeading({"connections_random", "Random count up to the specified maximum", "Random"}, "");
  table.AddHeading({"connections_exact", "Fixed count as specified", "Exact"}, "");
  table.Group("Processing");
  // Shares update_at_time with the first field: off stores 0, on turns 0 into 1 and leaves any
  // other time alone.
  table.AddUpdateSwitch("update_tract", "Update Tract");
  table.Add({"init_rule_runs_always", "Initialization Rule Runs Always", "Init Always"}, YesNo,
            Control::CheckBox, &G::init_rule_runs_always);
  table.Group("SVRules");
  // Hands out a pointer into the gene, so it must not outlive the gene; writes through the
  // descriptor are ignored.
  table.AddObject({"sv_initialize_dendrite", "Initialize Dendrite Rule", ""}, Rule, Control::SVRuleEditor,
                  &G::init_rule);
  table.AddObject({"sv_update_dendrite", "Update Dendrite Rule", ""}, Rule, Control::SVRuleEditor,
                  &G::update_rule);
}
