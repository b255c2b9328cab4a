/*
 * Converts a brain lobe between its fields and two byte forms, the genome's and the gene's own
 * image. Body describes both through a codec and hands Creatures 1 and 2 to OldLobeBody. For
 * Creatures 2, the reading and writing methods let the base class handle the body first and then
 * treat the extension blocks behind it. A known block ends up in the dendrites' wiring flags and
 * fan widths, and other blocks are kept in extensionBlocks. The remaining methods check, copy,
 * describe and compare lobes.
 */
#include "model/genes/BrainLobeGene.h"

#include "model/core/GeneFactory.h"
#include "model/genes/GeneBody.h"
#include "model/genes/RuleDifferences.h"
#include "model/genes/SummaryText.h"

namespace {

constexpr SVRule kNewRule{
    {{{39, 11, 248}, {36, 11, 0}, {37, 11, 0}, {38, 11, 0}, {40, 11, 0}, {41, 11, 0}, {42, 0, 0}}}};

// The rule's tokens in the length of the game, whatever the rule holds.
template <class Codec, class Rule>
void OldRule(Codec& codec, Rule& rule, std::string_view name) {
  const std::size_t length = C1C2SVRule::ByteCount(codec.game);
  if constexpr (Codec::kReads) {
    // The rule takes the game's length before its bytes are filled.
    rule.SetGameVersion(codec.game);
    const ByteLimits tokens = ReadUpTo(codec.game == 1 ? 29 : 45);
    // Messages count tokens from 1, so index 0 is named "Gain Strength Rule 1".
    for (std::size_t i = 0; i < length; ++i)
      codec.Byte(rule.bytes[i], {name, " ", static_cast<int>(i) + 1, ""}, tokens);
  } else {
    // A shorter rule is filled up with zeros and a longer one is cut, so the fields after it keep
    // their places.
    for (std::size_t i = 0; i < length; ++i) codec.Byte(i < rule.bytes.size() ? rule.bytes[i] : 0);
  }
}

template <class Codec, class Dendrite>
void DendriteBody(Codec& codec, Dendrite& dendrite) {
  // A maximum is read as at least the minimum before it.
  const auto from = [](int low) { return ByteLimits{low, 255}; };
  codec.Byte(dendrite.source);
  codec.Byte(dendrite.min);
  // The limit uses the minimum from the line before, so the two can't be swapped. With a minimum
  // of 10, a stored 4 is read as 10.
  codec.Byte(dendrite.max, "Max", from(dendrite.min));
  codec.Byte(dendrite.spread, "Spread", ReadUpTo(3));
  codec.Byte(dendrite.fanwidth, "Fan Width", UpTo(8));
  codec.Byte(dendrite.initial_ltw_min);
  codec.Byte(dendrite.initial_ltw_max, "Initial LTW Max", from(dendrite.initial_ltw_min));
  codec.Byte(dendrite.initial_strength_min);
  codec.Byte(dendrite.initial_strength_max, "Initial Strength Max", from(dendrite.initial_strength_min));
  codec.Byte(dendrite.migration, "Migration", ReadUpTo(2));
  codec.Byte(dendrite.relax_sus);
  codec.Byte(dendrite.relax_stw);
  codec.Byte(dendrite.ltw_rate);
  codec.Byte(dendrite.gain_strength);
  OldRule(codec, dendrite.gain_strength_rule, "Gain Strength Rule");
  codec.Byte(dendrite.lose_strength);
  OldRule(codec, dendrite.lose_strength_rule, "Lose Strength Rule");
  OldRule(codec, dendrite.sus_rule, "Susceptibility Rule");
  OldRule(codec, dendrite.reinforce_rule, "Reinforcement Rule");
  // A Creatures 1 dendrite ends after four rules.
  if (codec.game == 1) return;
  OldRule(codec, dendrite.charge_back_prop_rule, "Charge Back Rule");
  OldRule(codec, dendrite.charge_forward_prop_rule, "Charge Forward Rule");
}

template <class Codec, class Lobe>
void OldLobeBody(Codec& codec, Lobe& lobe) {
  // Unlike a position, a size can't be 0.
  constexpr ByteLimits size{1, 63};
  codec.Byte(lobe.x_position, "X", UpTo(63));
  codec.Byte(lobe.y_position, "Y", UpTo(63));
  codec.Byte(lobe.width, "Width", size);
  codec.Byte(lobe.height, "Height", size);
  codec.Byte(lobe.perceptible, "Perceptible", ReadUpTo(2));
  codec.Byte(lobe.celltype_threshold);
  codec.Byte(lobe.celltype_leakage);
  codec.Byte(lobe.celltype_rest_state);
  codec.Byte(lobe.celltype_attenuation);
  OldRule(codec, lobe.celltype_state_rule, "State Rule");
  codec.Byte(lobe.celltype_flags);
  for (auto& dendrite : lobe.dendrites) DendriteBody(codec, dendrite);
}

template <class Codec, class Text>
void LobeId(Codec& codec, Text& id) {
  TextField(codec, id, 4, ' ');
  // A field of four blanks becomes an empty id.
  if constexpr (Codec::kReads)
    if (id == "    ") id.clear();
}

// The Community Edition of Creatures 2 appends blocks to a lobe. In a genome each is "gext", the length of
// the rest, a version and data; in the gene's own image their number comes first, then version, length of the
// data and data. One block is known: for both dendrite types the wiring flags and the fan width where it
// exceeds what the body can say, else 0.
using ExtensionBlock = BrainLobeGene::ExtensionBlock;
constexpr std::string_view kBlockTag = "gext";
constexpr int kLargestFanWidth = 8;

// Checks only the form. The reader must also compare the stated length, because a longer block
// that was cut short can look the same.
bool IsKnownBlock(const ExtensionBlock& block) {
  return block.version == 1 && block.data.size() == 4;
}

// Collects the blocks for both byte forms, with the known one rebuilt from the dendrites and
// placed first. A first dendrite with fan width 12 and no wiring flags at all give the data 0, 12,
// 0, 0.
std::vector<ExtensionBlock> GetBlocksToWrite(const BrainLobeGene& lobe) {
  ExtensionBlock known{1, {}};
  bool needed = false;
  for (const LobeDendrite& dendrite : lobe.dendrites) {
    const bool wide = dendrite.fanwidth > kLargestFanWidth;
    known.data.push_back(dendrite.wiring_flags);
    known.data.push_back(wide ? dendrite.fanwidth : std::uint8_t{0});
    // A lobe whose values all fit the body gets no known block, so its bytes stay as they would be
    // without the extension.
    needed = needed || wide || dendrite.wiring_flags != 0;
  }
  std::vector<ExtensionBlock> blocks;
  if (needed) blocks.push_back(std::move(known));
  // A stored block of the same form was cut short in its file. Written with its true length it would be read
  // as the known one.
  std::remove_copy_if(lobe.extensionBlocks.begin(), lobe.extensionBlocks.end(), std::back_inserter(blocks),
                      IsKnownBlock);
  return blocks;
}

// Must run after the body was read: a width of 0 in the block means that the body's fan width
// stands. The data must hold four bytes, which IsKnownBlock ensures.
void TakeKnownBlock(BrainLobeGene& lobe, const Bytes& data) {
  for (std::size_t i = 0; i < 2; ++i) {
    lobe.dendrites[i].wiring_flags = data[2 * i];
    if (data[2 * i + 1] != 0) lobe.dendrites[i].fanwidth = data[2 * i + 1];
  }
}

// Fan widths aren't reset, since the body that was just read has already set them.
void ClearExtensions(BrainLobeGene& lobe) {
  lobe.extensionBlocks.clear();
  for (LobeDendrite& dendrite : lobe.dendrites) dendrite.wiring_flags = 0;
}

// The distance to the next gene or to the end marker.
std::size_t CountBytesToMarker(const GenomeReader& reader) {
  constexpr std::string_view marker = "gen";
  const auto start = reader.bytes.begin() + static_cast<std::ptrdiff_t>(reader.position);
  auto found = start;
  while ((found = std::search(found, reader.bytes.end(), marker.begin(), marker.end())) !=
         reader.bytes.end()) {
    const auto next = found + 3;
    // "gen" with any other letter behind it is data, so the search goes on one byte later. Without
    // a marker the distance runs to the end of the bytes.
    if (next != reader.bytes.end() && (*next == 'd' || *next == 'e')) break;
    ++found;
  }
  return static_cast<std::size_t>(found - start);
}

// Reads blocks as long as the tag follows, and never past the next marker, so a wrong length can't
// swallow the next gene.
void ReadExtensions(BrainLobeGene& lobe, GenomeReader& reader) {
  if (!reader.LooksAt(kBlockTag)) return;
  const std::uint64_t end = reader.position + CountBytesToMarker(reader);
  while (reader.LooksAt(kBlockTag)) {
    reader.position += kBlockTag.size();
    if (reader.position >= end) return;
    const int statedLength = reader.ReadByte();
    // The stated length is cut to what lies before the marker: 9 stated with 5 bytes left gives 5.
    const auto length = static_cast<int>(std::min<std::uint64_t>(statedLength, end - reader.position));
    if (length == 0) return;
    // The length counts the version byte too, hence one byte less of data.
    ExtensionBlock block{static_cast<std::uint8_t>(reader.ReadByte()), Bytes(length - 1)};
    for (std::uint8_t& byte : block.data) byte = static_cast<std::uint8_t>(reader.ReadByte());
    // A known block states 5, one version byte and four of data. Testing the stated length keeps a
    // block cut down to 5 among the unknown ones.
    if (statedLength == 5 && IsKnownBlock(block))
      TakeKnownBlock(lobe, block.data);
    else
      lobe.extensionBlocks.push_back(std::move(block));
  }
}

// Looks at the lines that run: the first "stop" ends the rule.
bool IsRuleValid(const SVRule& rule) {
  for (const SVRuleInstruction& line : rule.lines) {
    if (line.opcode == 0) break;
    // The operand matters only for opcodes that take one.
    if (line.opcode > 68 || (SVRuleOpcodeTakesOperand(line.opcode) && line.operand > 15)) return false;
  }
  return true;
}

}  // namespace

// Both Creatures 3 rules of a new lobe start out the same.
BrainLobeGene::BrainLobeGene() : init_rule(kNewRule), update_rule(kNewRule) {}

// One state rule and six rules in each of two dendrites make the thirteen. A rule added to
// LobeDendrite has to be listed here as well.
void BrainLobeGene::SetRuleGame(int game) {
  celltype_state_rule.SetGameVersion(game);
  for (LobeDendrite& dendrite : dendrites)
    for (auto rule : {&LobeDendrite::gain_strength_rule, &LobeDendrite::lose_strength_rule,
                      &LobeDendrite::sus_rule, &LobeDendrite::reinforce_rule,
                      &LobeDendrite::charge_back_prop_rule, &LobeDendrite::charge_forward_prop_rule})
      (dendrite.*rule).SetGameVersion(game);
}

// The two Creatures 3 forms hold the fields in different orders. The image begins with place and
// size and has the spare bytes after the rules; the genome begins with the id and has them before
// the rules. The reserved fields are in the image only, so reading a genome leaves them unchanged.
template <class Self, class Codec>
void BrainLobeGene::Body(Self& gene, Codec& codec) {
  if (codec.game != 3) {
    OldLobeBody(codec, gene);
    return;
  }
  const auto place = [&] {
    codec.Word(gene.x_position);
    codec.Word(gene.y_position);
    codec.Byte(gene.width);
    codec.Byte(gene.height);
  };
  if constexpr (Codec::kImage) {
    place();
    codec.Word(gene.reserved_word);
    LobeId(codec, gene.lobe_id);
    codec.Word(gene.update_at_time);
    for (auto& flag : gene.reserved_flags) {
      codec.Byte(flag);
      // Any value but 0 becomes 1.
      if constexpr (Codec::kReads) flag = flag != 0;
    }
  } else {
    LobeId(codec, gene.lobe_id);
    codec.Word(gene.update_at_time);
    place();
  }
  codec.Byte(gene.red);
  codec.Byte(gene.green);
  codec.Byte(gene.blue);
  codec.Byte(gene.winner_takes_all);
  codec.Byte(gene.tissue);
  codec.Byte(gene.init_rule_runs_always, "Initialization Rule Runs Always", ReadUpTo(1));
  const auto spare = [&] {
    for (auto& byte : gene.spare) codec.Byte(byte);
  };
  if constexpr (!Codec::kImage) spare();
  codec.Rule(gene.init_rule, "Init Rule");
  codec.Rule(gene.update_rule, "Update Rule");
  if constexpr (Codec::kImage) spare();
}

// Appends the blocks to a Creatures 2 image as a count, then version, data length and data for
// each. Without blocks even the count is left out, and SetBodyBytes takes an image that ends after
// the body to have none.
Bytes BrainLobeGene::GetBodyBytes() const {
  Bytes bytes = GeneOf::GetBodyBytes();
  if (GetGame() != 2) return bytes;
  std::vector<ExtensionBlock> blocks = GetBlocksToWrite(*this);
  if (blocks.empty()) return bytes;
  // The count is a single byte. The known block comes first and so survives the cut.
  if (blocks.size() > 255) blocks.resize(255);
  bytes.push_back(static_cast<std::uint8_t>(blocks.size()));
  for (const ExtensionBlock& block : blocks) {
    const std::size_t length = std::min<std::size_t>(block.data.size(), 255);
    bytes.insert(bytes.end(), {block.version, static_cast<std::uint8_t>(length)});
    bytes.insert(bytes.end(), block.data.begin(), block.data.begin() + static_cast<std::ptrdiff_t>(length));
  }
  return bytes;
}

// Reads what GetBodyBytes writes and moves `position` past it. If the base class can't read the
// body, the extensions stay as they were.
bool BrainLobeGene::SetBodyBytes(const Bytes& bytes, std::size_t& position) {
  if (!GeneOf::SetBodyBytes(bytes, position)) return false;
  // A Creatures 3 image says nothing about the older shape, whose values are kept.
  if (GetGame() == 3) return true;
  ClearExtensions(*this);
  if (GetGame() == 1 || position == bytes.size()) return true;
  // Each block needs at least two bytes, its version and its data length.
  for (int count = bytes[position++]; count > 0 && bytes.size() - position >= 2; --count) {
    const std::size_t length = bytes[position + 1];
    // A block longer than the rest ends the reading with `position` still in front of it; the
    // blocks before it are kept and the call succeeds.
    if (bytes.size() - position - 2 < length) break;
    const auto data = bytes.begin() + static_cast<std::ptrdiff_t>(position) + 2;
    ExtensionBlock block{bytes[position], Bytes(data, data + static_cast<std::ptrdiff_t>(length))};
    position += 2 + length;
    if (IsKnownBlock(block))
      TakeKnownBlock(*this, block.data);
    else
      extensionBlocks.push_back(std::move(block));
  }
  return true;
}

int BrainLobeGene::GetBodyLength() const {
  // Measures the image, since blocks make its length vary. One known block adds 7 bytes here, the
  // count, two bytes of head and four of data, but 10 in a genome, where the tag alone takes four.
  return static_cast<int>(GetBodyBytes().size());
}

bool BrainLobeGene::DeserializeFromGenome(GenomeReader& reader) {
  if (!reader.genome)
    throw std::runtime_error("BrainLobeGene::DeserializeFromGenome - No genome context available");
  // The body goes first because it sets the fan widths that a known block may then replace, and
  // because the blocks begin where it ends.
  GeneOf::DeserializeFromGenome(reader);
  if (reader.GetGame() == 3) return true;
  // Done for Creatures 1 too, so that a gene read anew keeps no blocks or flags from before.
  ClearExtensions(*this);
  if (reader.GetGame() == 2) ReadExtensions(*this, reader);
  return true;
}

// The blocks follow the body directly, where ReadExtensions looks for them, each with its own tag
// and no count.
void BrainLobeGene::SerializeToGenome(GenomeWriter& writer) const {
  if (!writer.dnaVersion)
    throw std::runtime_error("BrainLobeGene::SerializeToGenome - No DNA version available");
  GeneOf::SerializeToGenome(writer);
  if (writer.GetGame() != 2) return;
  for (const ExtensionBlock& block : GetBlocksToWrite(*this)) {
    // One less than in the image, because the length byte here includes the version: 254 + 1 just
    // fits.
    const std::size_t length = std::min<std::size_t>(block.data.size(), 254);
    writer.PutTag(kBlockTag);
    writer.PutByte(static_cast<int>(length) + 1);
    writer.PutByte(block.version);
    for (std::size_t i = 0; i < length; ++i) writer.PutByte(block.data[i]);
  }
}

std::unique_ptr<Gene> BrainLobeGene::Clone() const {
  std::unique_ptr<Gene> copy = GeneOf::Clone();
  // Set after the base class has made the copy, so both match the original whatever it does with
  // them.
  copy->genomeIndex = genomeIndex;
  copy->reservedWord = reservedWord;
  return copy;
}

std::string BrainLobeGene::GetSummary() const {
  return JoinText("Brain Lobe: ", lobe_id, " (", width, "x", height, ")", " at (", x_position, ",",
                  y_position, ")");
}

bool BrainLobeGene::IsValid() const {
  if (!FindGeneType(type, subtype) || switch_on > 6 || width == 0 || height == 0) return false;
  constexpr ByteLimits grid = UpTo(63);
  // The 0 to 63 grid binds only the older games; a Creatures 3 lobe just needs a size other than
  // 0.
  if (GetGame() != 3 &&
      !(grid.Hold(x_position) && grid.Hold(y_position) && grid.Hold(width) && grid.Hold(height)))
    return false;
  // Checked for the older games as well. There the rules pass as long as they hold kNewRule, whose
  // opcodes and operands are within the limits.
  return IsRuleValid(init_rule) && IsRuleValid(update_rule);
}

// Takes the plain fields from Gene and adds rows for the two Creatures 3 rules, both sides read by
// this gene's game. The other gene must be a brain lobe too.
std::vector<FieldDifference> BrainLobeGene::GetFieldDifferences(const Gene& other) const {
  const BrainLobeGene& right = AsSameType(other);
  std::vector<FieldDifference> rows = Gene::GetFieldDifferences(other);
  const int game = GetKnownGame();
  AppendRuleDifferences(rows, "Init Rule", init_rule, right.init_rule, game);
  AppendRuleDifferences(rows, "Update Rule", update_rule, right.update_rule, game);
  return rows;
}

// Body is a template defined in this file, so the base class that calls it is instantiated here,
// below all definitions.
template class GeneOf<BrainLobeGene>;
