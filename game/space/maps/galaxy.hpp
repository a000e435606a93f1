// The map of the galaxy: galaxy.cpp knows which stars there are and where one may jump, galaxy_art.cpp how it looks.
#pragma once
#include "game/space/maps/chart.hpp"
#include <optional>

struct GalaxyMap : Chart {
  struct Star {
    std::string id;
    Value info; // its record in the galaxy's document
    Vec2 at;
    bool masked;  // one has heard of it, not more
    bool visited; // one has been there
    bool arena, beaten;
    bool here, lead;
    std::string label;
    Vec2 label_at = {};                                   // its middle
    bool tagged() const { return arena || here || lead; } // more words stand below it
  };
  struct Lane {
    const Star *a, *b;
    int drive;
    bool open, from_here;
    std::optional<Vec2> tag_at = {}; // none where it would cover something
  };
  std::vector<Star> stars; // as it was opened: nothing changes while one looks
  std::vector<Lane> lanes;

  GalaxyMap();
  void enter() override;
  std::vector<Spot> spots() override;
  std::string first_pick() override;
  void chosen(const std::string &id) override;
  void accept() override;
  void draw_chart(Draw &d) override;
  std::string why_not(const std::string &id) const; // one can't jump there now, or ""

private:
  Control *_jump = nullptr;
  const Star *star(std::string_view id) const;
  void survey(), place_labels(), add_far_away();
};

void open_galaxy(); // of the sector

// A mark beside a star that one has visited, by its system's "sky": const Rows<SkyMark> here{{"dust", dust}};
struct SkyMark {
  const char *key;
  void (*draw)(Draw &d, Vec2 at, Color star, double t);
};
