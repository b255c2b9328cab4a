#pragma once
#include <string>

#include "standins/World.h"

// What a script comes to. The stand-ins run no scripts: each row of their tables knows one by a few words,
// takes its values and gives what the game would. To teach them another script, add a row.
struct Answer {
  std::string text;
  bool failed = false;
};

Answer AnswerEngineScript(World& world, const std::string& script);  // Creatures 3 family
Answer AnswerBridgeScript(World& world, const std::string& script);  // Creatures 1 and 2

// Finding values in a script: the text between two others, and the word behind one.
std::string Between(const std::string& text, const std::string& start, const std::string& end);
std::string WordAfter(const std::string& text, const std::string& start);
inline bool Has(const std::string& text, const char* part) {
  return text.find(part) != std::string::npos;
}
