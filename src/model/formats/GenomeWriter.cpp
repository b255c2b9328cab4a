/*
 * Writes a gene as its marker, its header bytes and then its body, moving the writer's cursor
 * along. Fields of fixed length are cut or filled up with zeros.
 */
#include "model/formats/GenomeWriter.h"

#include "model/core/Gene.h"

void GenomeWriter::PutTag(std::string_view text) {
  for (std::size_t i = 0; i < 4; ++i) PutByte(i < text.size() ? text[i] : 0);
}

void GenomeWriter::PutRuleBytes(std::span<const std::uint8_t> ruleBytes) {
  for (std::size_t i = 0; i < 48; ++i) PutByte(i < ruleBytes.size() ? ruleBytes[i] : 0);
}

void WriteGeneRecord(const Gene& gene, GenomeWriter& writer) {
  writer.PutTag("gene");
  for (const std::uint8_t byte :
       {gene.type, gene.subtype, gene.gene_id, gene.generation, gene.switch_on, gene.mutability})
    writer.PutByte(byte);
  // dnaVersion must be set by now: it decides which of these two bytes the header has, and so
  // where the body starts.
  if (writer.dnaVersion->HasMutabilityByte()) writer.PutByte(gene.mutability_degree);
  if (writer.dnaVersion->HasVariantByte()) writer.PutByte(gene.expression_variant);
  gene.SerializeToGenome(writer);
}

Bytes GeneRecordBytes(const Gene& gene, const GameVersion& game) {
  GenomeWriter writer;
  writer.dnaVersion = &game;
  WriteGeneRecord(gene, writer);
  return std::move(writer.bytes);
}
