#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Speeds that genes store as one byte, in plain words.

std::string FormatOneDecimal(double number);        // "12.3", "5"
std::string FormatThousands(std::uint64_t number);  // "1,234,567"
std::string FormatDuration(double seconds);         // "1.5 hrs"
// "about 1.8 secs (4 biochemistry updates)"
std::string FormatAboutDuration(std::uint64_t count, std::string_view unit, double secondsPerUnit);

// The share that Creatures 1 and 2 keep of a chemical at each step, in 1/65536, for a rate byte.
std::uint32_t GetDecayFactor(int rate);
// How many updates it takes from 255 to 0 in Creatures 1 and 2; 0 when the first update takes all.
std::uint64_t CountDecaySteps(int rate);

std::string DescribeReactionRate(int rate, int game, double organClockRate);
// How fast a chemical of this half-life byte goes away.
std::string DescribeHalfLife(int rate, int game);
// How often a neuro-emitter of this clock rate byte reads its neurons, in two lines.
std::string DescribeNeuroEmitterClock(int rate);
// How long Creatures 1 and 2 take to bring a neuron's or dendrite's value back to `target`.
std::string DescribeRelaxation(int rate, std::string_view target, int game);
