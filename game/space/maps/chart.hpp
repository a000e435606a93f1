// Both maps: a page over the whole view, which stops the game. One picks a spot by mouse or by direction and reads
// about it in the panel. A map says where its spots are, draws itself, and does what it is for:
//   struct SystemMap : Chart { ... };      const Rows<SpaceBuild> here{{"system_map", SpaceStage::WINDOWS, add_map}};
#pragma once
#include "engine/ui/ui.hpp"
#include "game/ui/theme.hpp"

struct Chart : UiRoot {
  const char *title = "", *key = "";    // its heading; the action that opens it and closes it again
  const char *keyboard = "", *pad = ""; // what one can press here
  std::string far;                      // whose gas glows behind it, and how
  Color gas;
  std::string picked;        // a spot's id
  double t = 0;              // seconds it has been open
  bool pick_accepts = false; // a click on what is picked accepts it
  bool broad = false;        // its panel lies along the lower edge, since there are spots in all corners
  struct Spot {
    std::string id;
    Vec2 at;
    double reach;      // of the mouse
    double weight = 1; // above 1 the keys rather pick another
    Rect name = {};    // a click there means it, too
  };
  virtual std::vector<Spot> spots() = 0;
  virtual void draw_chart(Draw &d) = 0;           // in view pixels
  virtual void chosen(const std::string &id) = 0; // tell of it in the panel; "" is nothing
  virtual void accept() = 0;                      // Enter, and the panel's first button
  virtual std::string first_pick() = 0;           // it opens: time to look at what there is

  Chart();
  void enter() override;
  void frame(double dt) override;
  bool input(const Event &e) override;
  void leave() override;
  void open(), close();
  void pick(const std::string &id);

protected:
  Control *name = nullptr, *about = nullptr, *status = nullptr, *panel = nullptr;
  Control &add_button(const char *text, std::function<void()> press); // for the mouse: keys pick spots
  void hide();                                                        // without a sound; the game goes on

private:
  Control *_chart = nullptr, *_buttons = nullptr;
  bool _paused_before = false;
  Timer _going; // while a direction is held
  void pick_toward(Vec2 way), go_on(Vec2 way, int code, double wait);
};

// Where a label goes: the first of its places that lies on nothing taken, else the one with the least on it (`cost`
// adds to that). Takes it, and answers which.
size_t place_label(
  const std::vector<Rect> &tries, std::vector<Rect> &taken, const std::function<double(Rect)> &cost = {});
