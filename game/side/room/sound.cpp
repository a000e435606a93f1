// What a room sounds like: its music, and the bed of the place under it.
#include "engine/core/files.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/worlds.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"

// The first match wins, so the order counts: a planet or a theme alone is enough, and a room that
// is not Place::OUT ends as "cave" before the look's own word is asked. That word, or "wind", is
// left for open places which no line above claims.
std::string ambience_for(const RoomLook &look) {
  auto is = [&](const char *planet, const char *theme) { return look.planet == planet || look.theme == theme; };
  if (is("station", "station") || look.place == Place::WORKS) return "hum";
  if (is("ossuary", "alien") || begins(look.id, "skull_")) return "void";
  if (is("cinder", "lava")) return "lava";
  if (is("mirefen", "toxic") || look.planet == "hvergel") return "swamp";
  if (is("underhew", "mine") || look.place != Place::OUT) return "cave";
  return look.word("bed", "wind");
}

namespace {
// The room's own setting comes first, then what worlds::said has for its id, then the location,
// then the system.
void play_music(Level &l) {
  const std::string *tune = worlds::said(l.id(), "music");
  const Value place = GameState::location(GameState::space_location);
  std::string outside = place ? GameState::system()("music", "") : ""; // what one flew in with
  l.room_music = l.meta("music", tune ? *tune : place("music", outside));
  // Kept for the comparison below: if the track stays, its layer fades over; if it has changed,
  // the layer is set with a fade of 0.
  std::string before = Audio::current_music;
  if (!escape_running() && !l.room_music.empty()) // its alarm plays on; no word, no change
    Audio::music(l.room_music == "none" ? "" : l.room_music, 1.6, true);
  // Only now, or what fades out would change its layer on the way.
  Audio::music_layer(l.look.place == Place::OUT ? "out" : "in", Audio::current_music == before ? Audio::LAYER_FADE : 0);
}
// A gale is heard only while the level has wind; other beds play regardless.
void play_bed(Level &l) {
  std::string bed = l.meta("ambience", ambience_for(l.look));
  Audio::ambience(bed == "gale" && !wind(l) ? "" : bed);
}
const Rows<RoomStep> steps{{"music", RoomStage::SOUND, play_music}, {"ambience", RoomStage::SOUND, play_bed}};
const Rows<RoomSetting> settings{
  {"music", "$track: of its own, or none"}, {"ambience", "$bed: what the place sounds like"}};
// These lists stand behind "$track" and "$bed" above. "none" is no track of the data, so it is
// added by hand for play_music to catch.
const Rows<WordList> words{{"track",
                             [] {
                               auto all = keys_of(GameState::data("music"));
                               all.push_back("none");
                               return all;
                             }},
  {"bed", [] {
     auto all = files::list("audio/ambience", ".ogg");
     // Drops the four characters of ".ogg", so that the names read like those that ambience_for
     // returns.
     for (std::string &name : all) name.resize(name.size() - 4);
     return all;
   }}};
} // namespace
