/*
 * Answers questions about a world that has been read: which creatures a metaroom shows, and which
 * tiles with which labels make up the list. Tiles are sorted by the orders that WorldQuery has
 * filled in, with the off-map entry kept apart at the end.
 */
#include "game/world/WorldSnapshot.h"

#include <algorithm>

#include "game/world/WorldQuery.h"

// The pointer leads into the vector and is lost when metarooms changes. Null if there is no such
// number.
const MetaroomInfo* WorldSnapshot::FindMetaroom(int id) const {
  const auto found = std::ranges::find(metarooms, id, &MetaroomInfo::id);
  return found == metarooms.end() ? nullptr : &*found;
}

std::vector<CreatureInfo> WorldSnapshot::GetCreaturesIn(int metaroom) const {
  std::vector<CreatureInfo> inside;
  std::ranges::copy_if(creatures, std::back_inserter(inside), [&](const CreatureInfo& creature) {
    // Being carried outweighs the position: a carried creature in metaroom 3 shows off the map and
    // not in 3.
    return metaroom == kOffMap ? creature.carried || creature.metaroom < 0
                               : !creature.carried && creature.metaroom == metaroom;
  });
  return inside;
}

std::vector<MetaroomTile> ArrangeMetaroomTiles(const std::vector<MetaroomInfo>& metarooms) {
  std::vector<std::pair<long, MetaroomTile>> tiles;
  for (const MetaroomInfo& metaroom : metarooms) {
    if (metaroom.id == kOffMap) continue;
    // A metaroom with two places gets two tiles, which may end up apart, as each is sorted by its
    // own order.
    for (const FavouritePlace& place : metaroom.places)
      tiles.push_back({place.order, {metaroom.id, place.gallery, GetPlaceLabel(place.gallery)}});
    if (metaroom.places.empty())
      tiles.push_back({GetUnorderedKey(metaroom), {metaroom.id, {}, GetMetaroomLabel(metaroom)}});
  }
  std::ranges::stable_sort(tiles, {}, &std::pair<long, MetaroomTile>::first);
  std::vector<MetaroomTile> sorted;
  for (auto& tile : tiles) sorted.push_back(std::move(tile.second));
  // Relies on the off-map entry being the last one.
  if (!metarooms.empty() && metarooms.back().id == kOffMap)
    sorted.push_back({kOffMap, {}, GetMetaroomLabel(metarooms.back())});
  return sorted;
}

std::string GetPlaceLabel(std::string_view gallery) {
  constexpr std::string_view kPrefix = "fav_place_";
  if (gallery.empty()) return "metaroom";
  // "fav_place_north_beach" becomes "north beach"; a gallery without the prefix only has its
  // underscores replaced.
  if (gallery.starts_with(kPrefix)) gallery.remove_prefix(kPrefix.size());
  std::string label(gallery);
  std::ranges::replace(label, '_', ' ');
  return label;
}

std::string GetMetaroomLabel(const MetaroomInfo& metaroom) {
  if (metaroom.id < 0) return "Off-map / Inventory";
  if (metaroom.places.empty()) return "Metaroom " + std::to_string(metaroom.id);
  std::string label;
  // Two places give "north beach / old tower".
  for (const FavouritePlace& place : metaroom.places)
    label += (label.empty() ? "" : " / ") + GetPlaceLabel(place.gallery);
  return label;
}
