// The services window: what a place offers to whoever hails it from a ship, or to a customer on foot. Its pages are
// Rows<Page>, and a place's record names those that it has. Each scene has a window of its own.
#pragma once
#include "game/ui/page.hpp"

struct Npc;

struct YardPage : Page { // a part of the shipyard's
  double order = 0;
};

struct ServicesMenu : PageHost {
  // In space: flies the ship down to that place, then goes on. Without it the way down is taken at once.
  std::function<void(const std::string &id, const std::function<void()> &then)> descend;
  std::function<const struct Material *(const std::string &id)>
    world;                                       // in space: a place's globe, as it is painted there
  size_t message = 0;                            // of the radio messages, the one that shows
  Texture view;                                  // of the place, or of who keeps shop there
  void show_view(Control &picture, double side); // in space a world turns in it
  std::string notices;                           // what was handed in on arrival

  ServicesMenu();
  void frame(double dt) override;
  bool early(const Event &e) override;
  // A place's "id", "name", "kind", "faction", "description", "services"; the pages read more.
  void open(const Value &place, const Texture &picture = {}, Npc *keeper = nullptr);

private:
  Ref<Npc> _keeper; // whose eyes blink, and close with pleasure when he is paid
  double _blink = 0, _pleased = 0;
  int64_t _had = 0; // credits, a frame ago
  Control *_title, *_kind, *_gem, *_faction, *_about, *_credits, *_scrap, *_portrait, *_services;
  const Page *find(const std::string &key) const override { return ::row<Page>(key); }
  void dress(const Page &p) override;
  Control *home() override;
  void fill_services();
};

ServicesMenu &services_window(); // the scene's own, made when it is first asked for

// On foot, where the ship stands.
void open_shop(Npc &keeper);
void open_shrine(const Texture &stone = {}); // 40 x 40, as all pictures there
