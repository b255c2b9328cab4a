/*
 * Three lists of names, one per game, and a function that picks the list for a game number. A
 * name's place in its list, counted from 0, is the stimulus number, so nothing may be inserted,
 * removed or reordered in the middle: each later stimulus would get its neighbour's name. Unused
 * numbers keep a placeholder such as "<spare action 3>" for the same reason. The lists are
 * constants built at compile time and share no state, so there is no order of calls to keep.
 */
#pragma once
#include "model/vocabulary/NameTables.h"

// What happened to the creature, by stimulus number.
inline constexpr auto C1StimulusNames = MakeNames(
    "Disappointment", "Pointer patted me", "Creature patted me", "Pointer slapped me", "Creature slapped me",
    "Object is approaching", "Object is retreating", "I've hit a wall", "New object in view",
    "Heard unrecognised speech", "Heard user speak", "Heard creature speak", "I am quiescent (periodic)",
    "I've Activated1", "I've Activated2", "I've Deactivated", "I am approaching (periodic)",
    "I have retreated", "I have Got", "I have Dropped", "I've stated need", "I am Resting (periodic)",
    "I am sleeping (periodic)", "I am travelling (periodic)", "<spare action 3>", "<spare action 4>",
    "<spare action 5>", "<spare action 6>", "Involuntary action 0", "Involuntary action 1",
    "Involuntary action 2", "Involuntary action 3", "Involuntary action 4", "Involuntary action 5",
    "Involuntary action 6", "Involuntary action 7");
inline constexpr auto C2StimulusNames = MakeNames(
    "Disappointment", "Pointer patted me", "Creature patted me", "Pointer slapped me", "Creature slapped me",
    "Object is approaching", "Object is retreating", "I've hit a wall", "New object in view",
    "Heard unrecognised speech", "Heard user speak", "Heard creature speak", "I am quiescent (periodic)",
    "I've Activated1", "I've Activated2", "I've Deactivated", "I am approaching (periodic)",
    "I have retreated", "I have Got", "I have Dropped", "I've stated need", "I am Resting (periodic)",
    "I am sleeping (periodic)", "I am travelling (periodic)", "I've been pushed", "I've been hit",
    "I've eaten something", "<spare action 6>", "Involuntary action 0", "Involuntary action 1",
    "Involuntary action 2", "Involuntary action 3", "Involuntary action 4", "Involuntary action 5",
    "Involuntary action 6", "Involuntary action 7", "Approaching edge", "Retreating from edge",
    "Falling through air", "Impact after fall", "Pointer spoken 'Yes'", "Creature spoken 'Yes'",
    "Pointer spoken 'No'", "Creature spoken 'No'", "I've performed aggression", "I've mated");
// Has 99 names, 0 to 98. Up to 45 the places match those of Creatures 2, though the wording
// differs and stimuli marked DEPRECATED still hold their numbers. The smells start at 55, so
// "Reached smell n" is number 55 + n: smell 19 is 74, and "Patience" follows at 75.
inline constexpr auto C3StimulusNames = MakeNames(
    "Disappointment", "Pointer pats me", "Creature pats me", "Pointer slaps me", "Creature slaps me",
    "[It approaches DEPRECATED]", "[It retreats DEPRECATED]", "I bump into wall", "[New obj DEPRECATED]",
    "Unrecognized word", "Heard user speak", "Heard creature speak", "I am quiescent (periodic)",
    "I've Activated1", "I've Activated2", "I've Deactivated", "I am approaching (periodic)",
    "I have retreated", "I have Got", "I have Dropped", "I've stated need", "I am Resting (periodic)",
    "I am sleeping (periodic)", "I am travelling (periodic)", "I've been pushed", "I've been hit",
    "I've eaten something", "<spare action>", "involuntary action 0", "involuntary action 1",
    "involuntary action 2", "involuntary action 3", "involuntary action 4", "involuntary action 5",
    "involuntary action 6", "involuntary action 7", "[Approaching edge DEPRECATED]",
    "[Retreating from edge DEPRECATED]", "[Falling through air DEPRECATED]", "Impact post fall",
    "Pointer has spoken 'Yes'", "Creature has spoken 'Yes'", "Pointer has spoken 'No'",
    "Creature has spoken 'No'", "I've performed a hit", "I've mated", "I've been tickled by the opposite sex",
    "I've been tickled by the same sex", "Need to stay", "Need to enter", "Need to exit", "Need to go up",
    "Need to go down", "Need to go left", "Need to go right", "Reached smell 0", "Reached smell 1",
    "Reached smell 2", "Reached smell 3", "Reached smell 4", "Reached smell 5", "Reached smell 6",
    "Reached smell 7", "Reached smell 8", "Reached smell 9", "Reached smell 10", "Reached smell 11",
    "Reached smell 12", "Reached smell 13", "Reached smell 14", "Reached smell 15", "Reached smell 16",
    "Reached smell 17", "Reached smell 18", "Reached smell 19", "Patience", "Discomfort", "Eaten plant",
    "Eaten fruit", "Eaten food", "Eaten animal", "Eaten detritus", "Consume alcohol",
    "Interacted with dangerous plant", "Interacted friendly plant", "Played with bug", "Played with critter",
    "Hit critter", "Played with dangerous animal", "Activated button", "Activated machine", "Got machine",
    "Hit machine", "Got creature egg", "Travelled in lift", "Travelled through external(meta) door",
    "Travelled through internal door", "Played with toy", "Drop everything");

// The list of a game (1 or 2; any other number counts as Creatures 3).
constexpr NameList GetStimulusNames(int game) {
  // Each table is converted to NameList by name, because the tables differ in length and the
  // branches of a conditional expression need one common type. Game 0 or 7 ends in the last
  // branch. The tables exist as long as the program runs.
  return game == 1   ? NameList(C1StimulusNames)
         : game == 2 ? NameList(C2StimulusNames)
                     : NameList(C3StimulusNames);
}
