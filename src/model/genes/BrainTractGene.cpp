/*
 * Describes the body of a tract gene once, and the codecs walk that description in order to read,
 * write or count it. Lists of fields and differences start from the rows of the base class, then
 * have the labels of the two ends told apart; differences end with rows for the two rules. A
 * comparison throws unless the other gene has the same type.
 */
#include "model/genes/BrainTractGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/RuleDifferences.h"
#include "model/genes/SummaryText.h"

namespace {

// The registry labels both ends of a tract alike: the first field of a label belongs to the source.
class SideLabels {
 public:
  // Prefixes a label only on an exact match. The first "Lobe ID" becomes "Source: Lobe ID", the
  // next "Destination: Lobe ID", so one object must see the labels of a single list in order.
  void Complete(std::string& label) {
    for (auto& [text, seen] : m_labels) {
      if (label != text) continue;
      label.insert(0, seen ? "Destination: " : "Source: ");
      seen = true;
      return;
    }
  }

 private:
  struct Label {
    std::string_view text;
    bool seen = false;
  };
  std::array<Label, 5> m_labels{
      {{"Lobe ID"}, {"Start Neuron"}, {"End Neuron"}, {"Connections Per Neuron"}, {"NGF State"}}};
};

}  // namespace

// The fields before the rules take 32 bytes, in a genome as in the image.
template <class Self, class Codec>
void BrainTractGene::Body(Self& gene, Codec& codec) {
  codec.Word(gene.update_at_time);
  // A shorter ID is padded with zero bytes and a longer one cut; after reading, the string has
  // four characters, zeros included.
  TextField(codec, gene.src_lobe_id, 4, '\0');
  codec.Word(gene.src_lower_bound);
  codec.Word(gene.src_upper_bound);
  codec.Word(gene.src_no_connections);
  TextField(codec, gene.dst_lobe_id, 4, '\0');
  codec.Word(gene.dst_lower_bound);
  codec.Word(gene.dst_upper_bound);
  codec.Word(gene.dst_no_connections);
  codec.Byte(gene.random_dendrites);
  codec.Byte(gene.no_connections_is_random);
  codec.Byte(gene.src_ngf_state, "Source NGF State Var Index", ReadUpTo(7));
  codec.Byte(gene.dst_ngf_state, "Destination NGF State Var Index", ReadUpTo(7));
  codec.Byte(gene.init_rule_runs_always, "Initialization Rule Runs Always", ReadUpTo(1));
  for (auto& byte : gene.spare) codec.Byte(byte);
  codec.Rule(gene.init_rule, "Init Rule");
  codec.Rule(gene.update_rule, "Update Rule");
}

std::string BrainTractGene::GetSummary() const {
  return JoinText("Brain Tract Gene - Src: ", src_lobe_id, " Dst: ", dst_lobe_id,
                  " Update: ", update_at_time);
}

bool BrainTractGene::IsValid() const {
  return update_at_time <= 32767 && src_lobe_id.size() <= 4 && dst_lobe_id.size() <= 4;
}

std::vector<FormattedField> BrainTractGene::GetFormattedFields() const {
  std::vector<FormattedField> fields = Gene::GetFormattedFields();
  SideLabels sides;
  for (FormattedField& field : fields) sides.Complete(field.first);
  return fields;
}

std::vector<FieldDifference> BrainTractGene::GetFieldDifferences(const Gene& other) const {
  const BrainTractGene& right = AsSameType(other);
  std::vector<FieldDifference> rows = Gene::GetFieldDifferences(other);
  SideLabels sides;
  for (FieldDifference& row : rows) sides.Complete(row.fieldName);
  const int game = GetKnownGame();
  AppendRuleDifferences(rows, "Init Dendrite Rule", init_rule, right.init_rule, game);
  AppendRuleDifferences(rows, "Update Dendrite Rule", update_rule, right.update_rule, game);
  return rows;
}

template class GeneOf<BrainTractGene>;
