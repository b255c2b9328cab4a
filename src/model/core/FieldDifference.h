/*
 * Pairs a field's name with its text in two genes. Compared derives the difference from the texts
 * alone, so values that are written alike count as equal, whatever was stored.
 */
#pragma once
#include <string>
#include <utility>

// One row of the comparison of two genes.
struct FieldDifference {
  std::string fieldName;
  std::string leftText;
  std::string rightText;
  bool isDifferent = false;
  bool onlyInOneGame = false;

  static FieldDifference Equal(std::string name, std::string text) {
    return {std::move(name), text, text, false, false};
  }
  static FieldDifference Compared(std::string name, std::string left, std::string right,
                                  bool onlyInOneGame = false) {
    const bool different = left != right;
    return {std::move(name), std::move(left), std::move(right), different, onlyInOneGame};
  }
};
