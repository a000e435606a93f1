/*
 * Compares pictures pixel by pixel to learn which requests lead to the same drawing and which must
 * differ. The first case walks the shop and weapon data, so an item added there without a picture
 * fails. Each case makes an App before it asks for a texture.
 */
#include "game/ui/icons.hpp"
#include "engine/app.hpp"
#include "game/fx/figure.hpp"
#include "game/services/documents.hpp"
#include "game/ui/badges.hpp"
#include "game/ui/weapon_icons.hpp"
#include <doctest/doctest.h>

using namespace UI_ART;
static bool same(const Texture &a, const Texture &b) { return a.image() == b.image(); }

TEST_CASE("whatever can be carried has a picture") {
  App app;
  // The picture for unknown names; an item that gets this one has none of its own.
  const Texture plain = icon("no such thing");
  CHECK(plain.size() == Vec2{32, 32});
  CHECK(!plain.image().empty());
  CHECK(same(item_icon("no such thing"), icon("crate")));
  CHECK(same(icon("crate"), icon("trade")));

  for (auto &[id, _] : GameState::data("shop")["items"].items()) {
    CAPTURE(id);
    const GearIcon *g = gear_icon(id);
    REQUIRE(g);
    CHECK(!same(icon(g->icon), plain));
  }
  for (auto &[id, gun] : GameState::data("ground_weapons").items()) {
    CAPTURE(id);
    const WeaponGrid *g = weapon_grid(id);
    // Only these two may lack a grid; all others are 16 rows of 16 characters.
    CHECK((g || id == "blaster" || id == "charge"));
    for (const char *row : g ? g->rows : std::vector<const char *>()) CHECK(std::string_view(row).size() == 16);
    if (g) CHECK(g->rows.size() == 16);
  }
}

TEST_CASE("a tint colours what can be tinted, however faint it is") {
  App app;
  // A tint's alpha doesn't weaken it: 40 colours as fully as no alpha given. Only 00 means no
  // tint.
  CHECK(same(icon("tonic", "#ff504040"), icon("tonic", "#ff5040")));
  CHECK(same(icon("tonic", "#ff504000"), icon("tonic")));
  CHECK(!same(icon("tonic", "#ff5040"), icon("tonic")));
  CHECK(same(icon("fuel", "#ffd890"), item_icon("fuel_cell"))); // a canister has its own colours
  CHECK(same(weapon_icon("charge", "#ff5040"), icon("charge", "#ff5040")));
  CHECK(same(weapon_icon("fire"), weapon_icon("fire", "#ffe08a")));
  CHECK(!same(weapon_icon("sword", "#ff5040"), icon("sword", "#ff5040")));

  // With false the dye's colour mustn't show, so red and green look alike.
  CHECK(same(scarf_swatch("#ff0000", false), scarf_swatch("#00ff00", false)));
  CHECK(!same(scarf_swatch("#ff0000", true), scarf_swatch("#00ff00", true)));
  CHECK(same(path_icon("nowhere", "#ff0000"), path_icon("might", "#ff0000")));
}

TEST_CASE("a place always looks the same, a moon unlike a planet, and a keeper stands in his shop") {
  App app;
  auto place = [](const char *kind, const char *look) {
    return Value::dict({{"id", "myr"}, {"kind", kind}, {"look", look}, {"color", "#8aa0c8"}});
  };
  CHECK(same(portrait(place("planet", "")), portrait(place("planet", ""))));
  CHECK(!same(portrait(place("planet", "")), portrait(place("moon", ""))));
  CHECK(same(portrait(place("planet", "rift")), portrait(place("anomaly", ""))));
  Look who = FOLK::dress("Tahm", 3);
  auto shop = [&](const char *service) { return portrait(Value::dict({{"services", Value::list({service})}}), &who); };
  // Trade is also the setting for a keeper without any place.
  CHECK(same(shop("trade"), portrait({}, &who)));
  CHECK(!same(shop("trade"), shop("shipyard")));
  CHECK(!same(shop("trade"), portrait({}, &who, true)));
  for (Rgba p : face(who, true).image().px) // those ashore are nearly grey
    if (p.a) CHECK(max(max(p.r, p.g), p.b) - min(min(p.r, p.g), p.b) < 110);
}
