// Plays a cutscene of data/story.json: painted panels whose text types itself. As a scene of its own it hands over to
// GameState::finish_cutscene; over a room it pauses that, and gives and leads nowhere.
#pragma once
#include "game/story/over.hpp"
#include "game/story/tableau.hpp"

struct Cutscene : Node {
  std::string id; // empty: GameState::pending_cutscene
  bool overlay = false;
  std::string end_toast; // once an overlay has closed
  size_t panel() const { return _index; }
  bool typing() const { return _chars < double(_length); }
  void enter() override;
  void frame(double dt) override;
  void draw(Draw &d) override;
  void leave() override;
  bool early(const Event &e) override;

private:
  std::vector<Value> _panels;
  size_t _index = 0, _length = 0; // of the text, in characters
  double _chars = 0, _width = 0;  // typed so far; of its lines
  double _from = 0, _hasty = -1;  // when it began, and when a key was last pressed for what was before it
  std::string _text, _room_music;
  Ref<Picture> _picture;
  bool _ended = false, _was_paused = false, _enter = false; // pressed here: held on from elsewhere it does nothing
  std::string art(size_t i) const { return _panels[i]("art", "starfield"); }
  Moment moment(size_t i) const;
  void show(size_t i);
  void advance(), end(), close();
};
inline Group<Cutscene> cutscenes{"cutscenes"}; // the one that plays
