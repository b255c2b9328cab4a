/*
 * Describes the fields of a facial expression gene: the expression with its weight, then four
 * drives with an amount each.
 */
#include "model/core/GeneticError.h"
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/FacialExpressionGene.h"

using namespace FieldKinds;

namespace {

// The games count in a circle through their expressions.
std::string FormatExpression(const std::any& value, const Gene* gene) {
  const auto* expression = std::any_cast<std::uint8_t>(&value);
  if (!expression) return "Invalid Expression";
  const auto& names = GetFacialExpressionNames(gene ? gene->GetTargetGame() : 0);
  // The number wraps round the list, so with six names 7 shows the second one, followed by the
  // stored "(7)". The list must not be empty.
  return names[*expression % names.size()] + " (" + std::to_string(*expression) + ")";
}

}  // namespace

void RegisterFacialExpressionFields(GeneFieldRegistry& registry) {
  using G = FacialExpressionGene;
  FieldTable<G> table(registry);

  table.Group("Expression");
  table.Add({"expression_id", "Expression", "Expr"}, Byte.ShownBy(FormatExpression), Control::Spin,
            &G::expression_id, {0, 11});
  table.Add({"expression_weighting", "Weight", "Weight"}, Float, Control::Slider, &G::expression_weighting,
            {0.0, 1.0});
  table.Group("Drives");
  // Elements count from 0 but keys and labels from 1: element 0 becomes "drive1" and
  // "drive1_weight". Each path keeps its own copy of i.
  for (int i = 0; i < 4; ++i) {
    const std::string number = std::to_string(i + 1);
    table.Add({"drive" + number, "Drive " + number, "D" + number}, Drive, Control::Choice,
              ElementOf(&G::drives, i, &G::Drive::drive), {0, 19});
    table.Add({"drive" + number + "_weight", "Amount " + number, "Amt"}, Float.ShownBy(FormatSignedAmount),
              Control::Slider, ElementOf(&G::drives, i, &G::Drive::weight), {-1, 1});
  }
}
