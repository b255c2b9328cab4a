/*
 * Checks the path from an engine's reply to what the map shows: reading the world, naming and
 * ordering its metarooms and creatures, and working out positions on screen. Replies are written
 * in a short form that ToReply expands, and Parse runs them through the real reader. For the older
 * games a function answers in the engine's place. The map tests need no window, as they only
 * compute with numbers.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "game/caos/CaosText.h"
#include "game/world/CreatureScripts.h"
#include "game/world/CreatureTexts.h"
#include "game/world/MapMarkers.h"
#include "game/world/MapView.h"
#include "game/world/WorldQuery.h"
#include "utils/Sha256.h"

using testing::ElementsAre;
using testing::Field;

namespace {

// "#" and ";" stand for the ends of sections and records.
std::string ToReply(const std::string& text) {
  std::string reply;
  for (const char c : text) reply += c == '#' ? "@@@SEC@@@" : c == ';' ? "@@@REC@@@" : std::string(1, c);
  return reply;
}

std::string Parse(const std::string& text, WorldSnapshot& world, bool showHidden = false) {
  std::string error;
  const bool isWorld = ParseWorldReply(ToReply(text), showHidden, world, error);
  EXPECT_EQ(isWorld, error.empty());
  return error;
}

std::vector<int> GetIds(const WorldSnapshot& world) {
  std::vector<int> ids;
  for (const MetaroomInfo& metaroom : world.metarooms) ids.push_back(metaroom.id);
  return ids;
}

// The size is set first, because fitting the world depends on it.
MapView MakeView(WorldRect world, int width, int height) {
  MapView view;
  view.Resize(width, height);
  view.ShowWorld(world);
  return view;
}

}  // namespace

TEST(WorldQuery, AsksForEverythingAtOnce) {
  const std::string script = GetWorldScript();
  EXPECT_EQ(script.size(), 2415u);
  // Pins the script's text without repeating it, so a deliberate change to the script needs a new
  // length and a new hash here.
  EXPECT_EQ(ComputeSha256Hex(script.data(), script.size()).substr(0, 16), "ece7c5782e064809");
}

TEST(WorldQuery, ReadsMetaroomsCreaturesAndEggs) {
  WorldSnapshot world;
  // Six sections mix good records with odd ones. The name comes as character codes, so 72 0 105
  // reads "H i" with a space for the zero, and a position of nan becomes 0. The record "bad" has
  // too few fields and is dropped.
  ASSERT_EQ(Parse("Garden #1|0 0 800 600|,, forest ,lake;5|0 0 9 9|x;2|900 0 400 300|;#"
                  "7|2|fav_place_Old_Mill;#001-a|72 0 105 |100.5|nan|1|1|2|0;bad;001-b|300|0|0|1|1|1|0;#"
                  "egg1|1e300|20|-1|1;#7|3;#; ship ;",
                  world),
            "");
  EXPECT_EQ(world.worldName, "Garden");
  // Metaroom 2 goes before 1 because it alone has a place, and the entry for what is off the map
  // comes last.
  EXPECT_THAT(GetIds(world), ElementsAre(2, 1, kOffMap));
  // The list of backgrounds begins with empty entries, so the first one with a name is used,
  // without the spaces around it.
  EXPECT_EQ(world.metarooms[1].background, "forest");
  EXPECT_EQ(world.inventoryGallery, "ship");
  ASSERT_EQ(world.creatures.size(), 2u);
  EXPECT_EQ(world.creatures[0].name, "H i");
  EXPECT_EQ(world.creatures[0].x, 100.5);
  EXPECT_EQ(world.creatures[0].y, 0);
  EXPECT_EQ(world.creatures[1].x, 0);
  EXPECT_TRUE(world.creatures[1].carried);
  EXPECT_EQ(world.GetCreaturesIn(1).size(), 1u);
  EXPECT_EQ(world.GetCreaturesIn(kOffMap).size(), 1u);

  std::vector<std::string> labels;
  for (const MetaroomTile& tile : ArrangeMetaroomTiles(world.metarooms)) labels.push_back(tile.label);
  EXPECT_THAT(labels, ElementsAre("Old Mill", "Metaroom 1", "Off-map / Inventory"));
}

TEST(WorldQuery, LeavesOutTheGamesOwnMetarooms) {
  // A metaroom is hidden if the splash screen is its first background, but not if that comes
  // second, as in the other record with the id 0. The id -1 stays out even when hidden ones are
  // shown.
  const std::string world = "#0|a 0 9 9|DS_Splash ,x;0|0 0 9|x,ds_splash;-1|0 0 9 9|x;9|0 0 9 9|x;#####";
  WorldSnapshot shown;
  ASSERT_EQ(Parse(world, shown), "");
  EXPECT_THAT(GetIds(shown), ElementsAre(0));
  ASSERT_EQ(Parse(world, shown, true), "");
  EXPECT_THAT(GetIds(shown), ElementsAre(0, 0, 9));
}

TEST(WorldQuery, RefusesWhatIsNoWorld) {
  WorldSnapshot world;
  // A refused reply must leave the caller's world as it was, which the last check of this test
  // looks at.
  world.inventoryGallery = "kept";
  EXPECT_EQ(Parse("######", world), "No metarooms reported by the engine.");
  // One separator short of the six that a reply has.
  EXPECT_EQ(Parse("#1|0 0 9 9|x;####", world), "Unexpected response from the engine.");
  std::string endless = "#";
  // The separators are right this time, so the sheer number of records is what gets refused.
  for (int i = 0; i < 10'001; ++i) endless += "1|0 0 9 9|x;";
  EXPECT_EQ(Parse(endless + "#####", world), "Unexpected response from the engine.");
  EXPECT_EQ(world.inventoryGallery, "kept");
}

TEST(WorldQuery, ReadsTheOlderWorlds) {
  // Tells the questions apart by words in the script: the size of the world, the eggs, and
  // otherwise the creatures.
  const auto answer = [](const std::string& script) {
    ExecuteResult result;
    result.ok = true;
    if (script.find("wldw") != std::string::npos)
      result.reply = "ORV|8000|2400|END";
    else if (script.find("2 5 0") != std::string::npos)
      result.reply = "ORV|~R~|7|1128415537|-10|2400|1|7|END";
    else
      result.reply = "ORV|~R~|1|1|2|1145258561|100|20| Fern\n|Co |1|1|END";
    return result;
  };
  WorldSnapshot world;
  std::string error;
  ASSERT_TRUE(ReadWorld(GameType::C2, answer, false, world, error)) << error;
  ASSERT_EQ(world.creatures.size(), 2u);
  // The moniker is a number holding four characters, lowest byte first: 1145258561 is 44434241 hex
  // and reads ABCD. The name contains a line break and the separator itself, and neither may break
  // the record.
  EXPECT_EQ(GetDescription(world.creatures[0]), "Fern |Co (ABCD)\nNorn, female");
  EXPECT_EQ(GetDescription(world.creatures[1]), "Egg (1ABC)");
  // The world is a ring 8000 wide, so -10 is the same place as 7990.
  EXPECT_EQ(world.creatures[1].x, 7990);
  EXPECT_FALSE(world.creatures[1].onMap);
}

TEST(MetaroomTiles, FollowTheOrderOfTheirPlaces) {
  std::vector<MetaroomInfo> metarooms(4);
  metarooms[0].id = 2;
  metarooms[1].id = 3;
  metarooms[2].id = 7;
  metarooms[3].id = kOffMap;
  // The last number of a place is its rank. Sorted, that is b (1), c (3), a (5), so metaroom 2
  // gets two tiles with metaroom 3 between them. Metaroom 7 has no place and follows after them.
  metarooms[0].places = {{1, "a", 5}, {1, "b", 1}};
  metarooms[1].places = {{1, "c", 3}};
  std::vector<int> ids;
  for (const MetaroomTile& tile : ArrangeMetaroomTiles(metarooms)) ids.push_back(tile.metaroom);
  EXPECT_THAT(ids, ElementsAre(2, 3, 2, 7, kOffMap));
  EXPECT_EQ(GetMetaroomLabel(metarooms[0]), "a / b");
}

TEST(CreatureTexts, NameEveryone) {
  CreatureInfo egg;
  egg.isEgg = true;
  egg.moniker = "1ABC";
  EXPECT_EQ(GetListText(egg), "Egg 1ABC");
  egg.fatherName = "Moss";
  EXPECT_EQ(GetListText(egg), "Egg 1ABC (? x Moss)");
  EXPECT_EQ(GetDescription(egg), "Egg (1ABC)\nMother: unknown\nFather: Moss");
  CreatureInfo creature;
  // The length is given so that the zero byte stays part of the text. Characters that can't be
  // shown appear as "?".
  creature.moniker = std::string("a\nb\0", 4);
  EXPECT_EQ(GetListText(creature), "(unnamed) [Unknown] a?b?");
  EXPECT_EQ(GetShortLabel(creature), "a?b?");
}

TEST(CreatureScripts, ReachOnlyWhomTheyMean) {
  CreatureInfo creature;
  creature.moniker = "001-a";
  // The script searches by moniker and acts only after the loop. If nobody matches, va10 stays
  // null and the reply is -1.
  EXPECT_EQ(GetActionScript(creature, CreatureAction::Export),
            "setv va01 -1\nseta va10 null\nenum 4 0 0\n  sets va00 gtos 0\n  doif va00 = \"001-a\"\n"
            "    seta va10 targ\n  endi\nnext\ndoif va10 <> null\n  targ va10\n"
            "  sets name \"Pray Extra Moniker\" gtos 0\n  setv va01 pray expo \"DSEX\"\nendi\noutv va01\n");
  // The moniker is written into the script between quotes, so one with other characters gets no
  // script at all.
  creature.moniker = "../x";
  EXPECT_EQ(GetActionScript(creature, CreatureAction::Remove), "");
}

TEST(MapView, ZoomsInAndBackToTheWholeWorld) {
  MapView view = MakeView({0, 0, 8352, 1200, true}, 1000, 600);
  // The height decides: 600 / 1200. Then 2000 units of the world are visible, and centring them
  // gives (8352 - 2000) / 2 = 3176.
  EXPECT_DOUBLE_EQ(view.scale, 0.5);
  EXPECT_DOUBLE_EQ(view.originX, 3176);
  view.ZoomAt({500, 300}, 1);
  // One step multiplies by 1.2. The point under the cursor stays put: 4176 was at x = 500 and
  // still is, as 4176 - 500 / 0.6 = 3342.67.
  EXPECT_DOUBLE_EQ(view.scale, 0.6);
  EXPECT_NEAR(view.originX, 3342.67, 0.01);
  EXPECT_NEAR(view.originY, 100, 1e-9);
  EXPECT_FALSE(view.fitted);
  for (int height = 100; height < 1500; ++height) {  // whatever the rounding
    view = MakeView({0, 0, 8352, 1200, true}, 1000, height);
    view.ZoomAt({500, 300}, 1);
    view.ZoomAt({500, 300}, -1);
    // Zooming in and out again need not give exactly the old scale, so the view has to recognise
    // the whole world and count as fitted.
    ASSERT_TRUE(view.fitted) << height;
  }
  view.ZoomAt({0, 0}, 100);
  // The limit is 2 or twice the fitting scale, whichever is larger. The loop ended at a height of
  // 1499, so it is about 2.5 here.
  EXPECT_DOUBLE_EQ(view.scale, std::max(2.0, 2 * 1499 / 1200.0));
}

TEST(MapView, StaysInsideTheWorld) {
  MapView view = MakeView({100, 50, 300, 200, false}, 600, 600);
  // The narrower side decides, 600 / 300. The view then shows 300 units of height for a world of
  // 200, which is centred and so starts 50 above it, at 0.
  EXPECT_EQ(view.scale, 2);
  EXPECT_EQ(view.originX, 100);
  EXPECT_EQ(view.originY, 0);
  view.ZoomAt({0, 300}, 2);
  view.CentreOn(-1000, 150);
  // This world is no ring, so the view stops at its left edge.
  EXPECT_EQ(view.originX, 100);

  MapView ring;
  ring.world = {0, 0, 1000, 800, true};
  ring.scale = 1;
  ring.viewWidth = ring.viewHeight = 800;
  // The first argument is a margin. A marker at 995 is also at -5, and with a margin of 9 it still
  // reaches into the view. At 985 it would be at -15 and out of reach, so it stays on the right.
  EXPECT_EQ(ring.WorldToScreen(9, 995, 0), (MapPoint{-5, 0}));
  EXPECT_EQ(ring.WorldToScreen(9, 985, 0), (MapPoint{985, 0}));
  // Huge positions are limited before they become an int, which could not hold them.
  EXPECT_EQ(ring.WorldToScreen(9, 0, 1e300).y, 100'000'000);
}

TEST(MapMarkers, AreHitNearby) {
  // The last marker is so far off that the square of its distance exceeds a 32-bit int (46,341
  // squared is 2,147,488,281). It must not turn into a hit.
  const std::vector<MapPoint> markers = {{0, 0}, {20, 0}, {46'341, 0}};
  const auto find = [&](int x) {
    return FindMarkerAt({x, 0}, markers.size(), [&](std::size_t i) { return markers[i]; });
  };
  EXPECT_EQ(find(9), 0);
  // Ten pixels from both markers: the later one wins. Eleven pixels, as in the next check, are too
  // far.
  EXPECT_EQ(find(10), 1);
  EXPECT_EQ(find(31), -1);
}

TEST(MapMarkers, StandInsideThePicture) {
  EXPECT_EQ(GetGridPosition({0, 0, 600, 400}, true, 0), (MapPoint{83, 65}));
  // Item 11 stands straight below item 0, 46 pixels further down.
  EXPECT_EQ(GetGridPosition({0, 0, 600, 400}, true, 11), (MapPoint{83, 111}));
  EXPECT_EQ(GetGridPosition({0, 0, 500, 400}, false, 9), (MapPoint{455, 41}));
  // The picture is doubled to fill the width, and the 400 pixels of height left over are split
  // evenly above and below.
  EXPECT_EQ(FitPicture(300, 100, {0, 0, 600, 600}), (MapRect{0, 200, 600, 200}));
}
