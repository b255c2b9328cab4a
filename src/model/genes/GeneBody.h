#pragma once
#include <algorithm>
#include <bit>
#include <stdexcept>

#include "model/core/Genome.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/GenomeWriter.h"
#include "model/genes/GeneOf.h"
#include "model/genes/UnitByte.h"
#include "model/vocabulary/SVRule.h"

// The four ways in which the description of a gene's body is carried out. Only the sources of the gene
// classes include this file.

// What a game accepts of a byte in a genome. Other bytes are read as another value; writing limits the value.
struct ByteLimits {
  int low = 0, high = 255;
  int lowWritten = 0, highWritten = 255;

  constexpr bool Hold(int value) const { return low <= value && value <= high; }
};
constexpr ByteLimits Between(int low, int high) {
  return {low, high, low, high};
}
constexpr ByteLimits UpTo(int high) {
  return Between(0, high);
}
// Written as it is held, so that a wrong value shows when the genome is read back.
constexpr ByteLimits ReadUpTo(int high) {
  return {0, high};
}

// How a value that is no plain byte travels as one.
template <class Value>
struct ByteCode {
  std::uint8_t (*encode)(Value);
  Value (*decode)(int);
};
constexpr ByteCode<float> kUnit{UnitToByte, ByteToUnit};
constexpr ByteCode<float> kSignedUnit{SignedUnitToByte, ByteToSignedUnit};

struct GenomeBodyReader {
  static constexpr bool kReads = true, kImage = false;
  GenomeReader& reader;
  int knownGame = reader.genome && reader.genome->GetGameVersion() ? reader.GetGame() : 0;
  int game = knownGame ? knownGame : 3;

  template <class Value>
  void Byte(Value& value, const FieldName& name = "", ByteLimits limits = {}) {
    value = static_cast<Value>(limits.low == 0 && limits.high == 255
                                   ? reader.ReadByte()
                                   : reader.ReadByteInRange(limits.low, limits.high, name));
  }
  template <class Value>
  void Coded(Value& value, ByteCode<Value> code, const FieldName& name = "", ByteLimits limits = {}) {
    int byte = 0;
    Byte(byte, name, limits);
    value = code.decode(byte);
  }
  // A value that is one coded byte in the gene's own image too.
  template <class Value>
  void CodedEverywhere(Value& value, ByteCode<Value> code, const FieldName& name, ByteLimits limits) {
    Coded(value, code, name, limits);
  }
  template <class Value>
  void Word(Value& value) {
    value = reader.ReadUInt16BE();
  }
  void Rule(SVRule& rule, std::string_view name) { ReadSVRuleFromGenome(rule, reader, name); }
};

struct GenomeBodyWriter {
  static constexpr bool kReads = false, kImage = false;
  GenomeWriter& writer;
  int knownGame = writer.dnaVersion ? writer.GetGame() : 0;
  int game = knownGame ? knownGame : 3;

  void Byte(int value, const FieldName& = "", ByteLimits limits = {}) {
    writer.PutByte(std::clamp(value, limits.lowWritten, limits.highWritten));
  }
  template <class Value>
  void Coded(Value value, ByteCode<Value> code, const FieldName& = "", ByteLimits = {}) {
    writer.PutByte(code.encode(value));
  }
  template <class Value>
  void CodedEverywhere(Value value, ByteCode<Value> code, const FieldName&, ByteLimits) {
    Coded(value, code);
  }
  void Word(std::int64_t value) {
    writer.PutUInt16BE(static_cast<int>(std::clamp<std::int64_t>(value, 0, 65535)));
  }
  void Rule(const SVRule& rule, std::string_view) { writer.PutRuleBytes(rule.GetBytes()); }
};

// The gene's own image holds every value as the gene does: fractions as the bits of the float, numbers with
// the low byte first. The caller has seen to it that the bytes suffice.
struct ImageReader {
  static constexpr bool kReads = true, kImage = true;
  const Bytes& bytes;
  std::size_t position;
  int game;

  std::uint8_t Next() {
    std::uint8_t byte = 0;
    ReadBodyByte(bytes, position, byte);
    return byte;
  }

  template <class Value>
  void Byte(Value& value, const FieldName& = "", ByteLimits = {}) {
    value = static_cast<Value>(Next());
  }
  void Coded(std::uint8_t& value, ByteCode<std::uint8_t>, const FieldName& = "", ByteLimits = {}) {
    value = Next();
  }
  void Coded(float& value, ByteCode<float>, const FieldName& = "", ByteLimits = {}) {
    std::uint32_t bits = 0;
    for (int shift = 0; shift < 32; shift += 8) bits |= std::uint32_t{Next()} << shift;
    value = std::bit_cast<float>(bits);
  }
  template <class Value>
  void CodedEverywhere(Value& value, ByteCode<Value> code, const FieldName&, ByteLimits) {
    value = code.decode(Next());
  }
  template <class Value>
  void Word(Value& value) {
    const int low = Next();
    value = static_cast<Value>(low + 256 * Next());
  }
  void Rule(SVRule& rule, std::string_view) { rule.ReadBodyBytes(bytes, position); }
};

// Target is Bytes, or ByteCount to learn the length.
template <class Target>
struct ImageWriter {
  static constexpr bool kReads = false, kImage = true;
  Target& target;
  int game;

  void Put(std::uint32_t value) { target.push_back(static_cast<std::uint8_t>(value)); }

  void Byte(int value, const FieldName& = "", ByteLimits = {}) { Put(std::clamp(value, 0, 255)); }
  void Coded(std::uint8_t value, ByteCode<std::uint8_t>, const FieldName& = "", ByteLimits = {}) {
    Put(value);
  }
  void Coded(float value, ByteCode<float>, const FieldName& = "", ByteLimits = {}) {
    const auto bits = std::bit_cast<std::uint32_t>(value);
    for (int shift = 0; shift < 32; shift += 8) Put(bits >> shift);
  }
  template <class Value>
  void CodedEverywhere(Value value, ByteCode<Value> code, const FieldName&, ByteLimits) {
    Put(code.encode(value));
  }
  void Word(std::int64_t value) {
    const auto word = static_cast<std::uint32_t>(std::clamp<std::int64_t>(value, 0, 65535));
    Put(word);
    Put(word >> 8);
  }
  void Rule(const SVRule& rule, std::string_view) {
    for (const std::uint8_t byte : rule.GetBytes()) Put(byte);
  }
};

struct ByteCount {
  std::size_t count = 0;
  void push_back(std::uint8_t) { ++count; }
};

// A text in a field of fixed length: cut, or filled up with the padding. Reading takes the field as it is.
template <class Codec, class Text>
void TextField(Codec& codec, Text& text, std::size_t length, char padding) {
  if constexpr (Codec::kReads) {
    text.resize(length);
    for (char& character : text) codec.Byte(character);
  } else {
    for (std::size_t i = 0; i < length; ++i)
      codec.Byte(static_cast<std::uint8_t>(i < text.size() ? text[i] : padding));
  }
}

template <class Derived>
std::size_t CountImageBytes(const Derived& gene, int game) {
  ByteCount bytes;
  ImageWriter<ByteCount> codec{bytes, game};
  Derived::Body(gene, codec);
  return bytes.count;
}

template <class Derived>
Bytes GeneOf<Derived>::GetBodyBytes() const {
  const auto& gene = static_cast<const Derived&>(*this);
  Bytes bytes;
  ImageWriter<Bytes> codec{bytes, GetGame()};
  bytes.reserve(CountImageBytes(gene, codec.game));
  Derived::Body(gene, codec);
  return bytes;
}

template <class Derived>
bool GeneOf<Derived>::SetBodyBytes(const Bytes& bytes, std::size_t& position) {
  auto& gene = static_cast<Derived&>(*this);
  ImageReader codec{bytes, position, GetGame()};
  if (position > bytes.size() || bytes.size() - position < CountImageBytes(gene, codec.game)) return false;
  Derived::Body(gene, codec);
  position = codec.position;
  return true;
}

template <class Derived>
int GeneOf<Derived>::GetBodyLength() const {
  return static_cast<int>(CountImageBytes(static_cast<const Derived&>(*this), GetGame()));
}

template <class Derived>
bool GeneOf<Derived>::DeserializeFromGenome(GenomeReader& reader) {
  GenomeBodyReader codec{reader};
  Derived::Body(static_cast<Derived&>(*this), codec);
  return true;
}

template <class Derived>
void GeneOf<Derived>::SerializeToGenome(GenomeWriter& writer) const {
  GenomeBodyWriter codec{writer};
  Derived::Body(static_cast<const Derived&>(*this), codec);
}

template <class Derived>
const Derived& GeneOf<Derived>::AsSameType(const Gene& other) const {
  const auto* same = dynamic_cast<const Derived*>(&other);
  if (!same || other.type != type || other.subtype != subtype)
    throw std::invalid_argument("Cannot compare genes of different types");
  return *same;
}
