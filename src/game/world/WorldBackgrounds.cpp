/*
 * Finds, decodes and keeps the background pictures of worlds, or a log that tells why there is
 * none. GetMetaroom and GetOldWorld look for the files and make a key and a reader; Update runs
 * the reader only when the key differs from the kept one or the picture was dropped. LimitMemory
 * then gives up the pictures shown longest ago while their sum is too large. m_shownCount serves
 * as its clock and rises with each Update.
 */
#include "game/world/WorldBackgrounds.h"

#include <algorithm>
#include <cstdio>
#include <numeric>

#include "game/engine/BridgeProtocol.h"
#include "game/install/RunningEngines.h"
#include "game/sprites/BackgroundGallery.h"
#include "game/world/WorldFiles.h"
#include "utils/TextEncoding.h"

namespace {

// A metaroom with the most pixels allowed takes 300 million bytes, and about a third more for its
// smaller levels, so one such picture fits.
constexpr std::size_t kMaximumMemory = 512 * 1024 * 1024;

std::size_t GetMemory(const PictureLevels& levels) {
  return std::accumulate(
      levels->begin(), levels->end(), std::size_t{0},
      [](std::size_t sum, const RgbImageBuffer& level) { return sum + level.pixels.size(); });
}

std::string DescribeMetaroom(const MetaroomInfo& metaroom) {
  const auto text = [](int number) { return std::to_string(number); };
  std::string log = "Metaroom " + text(metaroom.id) + "  (mloc " + text(metaroom.x) + "," + text(metaroom.y) +
                    "  " + text(metaroom.width) + "x" + text(metaroom.height) + ")\n" + "engine path: '" +
                    ToReadableLine(GetRunningEngineDirectory()) + "'\nbkds name: '" +
                    ToReadableLine(metaroom.background) + "'  (bytes:";
  // The bytes show what a readable text may hide in a name that was not found. Without the cast to
  // unsigned char, one above 7F could print as a negative number with more digits.
  for (const char c : metaroom.background) {
    char byte[8];
    std::snprintf(byte, sizeof byte, " %02X", static_cast<unsigned>(static_cast<unsigned char>(c)));
    log += byte;
  }
  return log + ")\n";
}

std::vector<NamedFolder> GetOldFolders(GameType game, const std::string& key) {
  return {{"User \"" + key + "\" (HKCU)", GetBridgeUserDirectory(game, key)},
          GetEngineInstallValue(game, key)};
}

}  // namespace

WorldBackgrounds::Background WorldBackgrounds::GetMetaroom(const MetaroomInfo& metaroom,
                                                           const std::string& worldName) {
  std::string log = DescribeMetaroom(metaroom);
  std::string path;
  if (metaroom.background.empty()) {
    log += "(the engine reported no background for this metaroom)";
  } else {
    // The search stops at the first hit, so .blk32 is preferred; the log collects the places tried
    // for both.
    for (const char* extension : {".blk32", ".blk"})
      if (path.empty())
        path = FindGameFile("Backgrounds Directory", metaroom.background, extension, worldName, &log);
    if (path.empty()) log += "result: .blk32/.blk not found in any backgrounds folder";
  }
  const auto read = [&](RgbImageBuffer& image, std::string& error) {
    return LoadMetaroomBackground(path, m_decodePng, image, error);
  };
  // The name and the file's identity form the key, so a change of either leads to a new read.
  // Without a path the reader is empty, which makes Update keep the log alone. `read` refers to
  // locals here, which is fine because Update calls it before it returns.
  return Update(metaroom.id, metaroom.background + "|" + GetFileIdentity(path), log,
                path.empty() ? Reader() : read);
}

WorldBackgrounds::Background WorldBackgrounds::GetOldWorld(GameType game, int width, int height) {
  const bool isFirst = game == GameType::C1;
  std::string log;
  BackgroundGallery gallery{isFirst ? 1 : 2, {}, {}, width, height};
  const std::string name = isFirst ? "Back.spr" : "Back.S16";
  std::vector<NamedFolder> folders = GetOldFolders(game, isFirst ? "Image Directory" : "Images Directory");
  if (!isFirst)
    folders.insert(folders.begin(), {"Images beside Creatures2.exe", FolderBesideExecutable("Images")});
  gallery.path = FindInFolders(folders, name, &log);
  if (isFirst)
    gallery.palettePath = FindInFolders(GetOldFolders(game, "Palette Directory"), "PALETTE.DTA", &log);

  // Only the first game's gallery holds palette indices and needs a second file; for the other the
  // palette path stays empty.
  const bool lacksPalette = isFirst && gallery.palettePath.empty();
  Reader read = [&](RgbImageBuffer& image, std::string& error) {
    return LoadBackgroundGallery(gallery, image, error);
  };
  // The log names one missing file, the gallery before the palette. Clearing the reader keeps
  // Update from trying to decode with half of what it needs.
  if (gallery.path.empty() || lacksPalette) {
    log += "result: " + (gallery.path.empty() ? name : "PALETTE.DTA") + " not found";
    read = {};
  }
  // The size belongs to the key because the gallery is decoded for a given world size.
  const std::string key = GetFileIdentity(gallery.path) + "|" + GetFileIdentity(gallery.palettePath) + "|" +
                          std::to_string(width) + "x" + std::to_string(height);
  // A failed search can give the same key again, and Update would then return the old log. Erasing
  // the entry brings in the new one.
  if (m_entries[0].background.levels->empty()) m_entries.erase(0);  // the folders may be others now
  return Update(0, key, log, read);
}

WorldBackgrounds::Background WorldBackgrounds::Update(int id, const std::string& key, const std::string& log,
                                                      const Reader& read) {
  Entry& entry = m_entries[id];
  entry.lastShown = ++m_shownCount;
  // A failure under the same key is not tried again, since its log is not empty. Picture and log
  // are both empty in a new entry and in one that LimitMemory has cleared.
  if (entry.key != key || (entry.background.levels->empty() && entry.background.log.empty())) {
    // Lets go of the old picture before the new one is decoded, so that the entry doesn't hold
    // both at once.
    entry = {key, {}, m_shownCount};
    RgbImageBuffer image;
    std::string error;
    if (read && read(image, error))
      entry.background.levels =
          std::make_shared<std::vector<RgbImageBuffer>>(BuildImagePyramid(std::move(image)));
    else
      entry.background.log = log + (read ? "decode failed: " + ToReadableText(error) : "");
    LimitMemory();
  }
  // The copy shares the levels, so a caller's picture survives when the entry is cleared later.
  return entry.background;
}

// What was not shown for longest can be read again.
void WorldBackgrounds::LimitMemory() {
  while (true) {
    std::size_t memory = 0;
    Entry* oldest = nullptr;
    for (auto& [id, entry] : m_entries) {
      const std::size_t size = GetMemory(entry.background.levels);
      memory += size;
      // The entry just shown is spared even if it alone exceeds the limit; otherwise it would be
      // decoded again at each call. With no other candidate the loop ends.
      if (size > 0 && entry.lastShown != m_shownCount && (!oldest || entry.lastShown < oldest->lastShown))
        oldest = &entry;
    }
    if (memory <= kMaximumMemory || !oldest) return;
    // The key stays, and Update recognises the emptied background and reads it again when it is
    // next shown.
    oldest->background = {};
  }
}

// Entries are matched by id alone. The picture of an old world is kept under 0 and goes as well,
// unless a metaroom in the list has that id.
void WorldBackgrounds::KeepOnly(const std::vector<MetaroomInfo>& metarooms) {
  std::erase_if(m_entries, [&](const auto& entry) {
    return std::ranges::find(metarooms, entry.first, &MetaroomInfo::id) == metarooms.end();
  });
}
