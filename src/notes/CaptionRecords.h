#pragma once
#include <cstdint>
#include <span>
#include <string>

#include "notes/GeneAnnotationManager.h"
#include "notes/SVRuleNotesManager.h"
#include "utils/SafeFile.h"

// The pieces that caption files are made of. Readers take their bytes off the front of `rest` and throw
// std::runtime_error when those are cut short or wrong. All numbers are little-endian.

constexpr std::size_t kMaximumCaptionTextLength = 65'535;

std::uint16_t ReadNoteCount(std::span<const std::uint8_t>& rest, bool& isEmpty);
std::string ReadCaptionText(std::span<const std::uint8_t>& rest);  // always UTF-8
GeneAnnotation ReadCaptionRecord(std::span<const std::uint8_t>& rest);
SVRuleNoteRecord ReadRuleNotesRecord(std::span<const std::uint8_t>& rest);

// Texts must not be longer than kMaximumCaptionTextLength.
void WriteNoteCount(Bytes& bytes, std::size_t count, bool isEmpty);
void WriteCaptionRecord(Bytes& bytes, const GeneAnnotation& record);
void WriteRuleNotesRecord(Bytes& bytes, const SVRuleNoteRecord& record);
