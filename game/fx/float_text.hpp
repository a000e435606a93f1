// What floats over the scene in the game's own letters: damage, short words that rise and fade, name tags.
#pragma once
#include "engine/core/core.hpp"

// `kind`: "", "weak", "crit" or "resist". Quick hits on one source add up in one number; `heavy` makes it big.
void damage_number(
  Vec2 at, double amount, const std::string &kind = "", const Node *source = nullptr, bool heavy = false);
std::string damage_text(double amount); // one decimal below ten, where it needs one
// A big word shows even for players who want no numbers.
void float_text(Vec2 at, const std::string &text, Color tint, bool big = false);

// Stays over its owner until that has gone: the text's upper middle at the owner's `offset`.
struct FloatLabel : Node {
  Ref<Node> owner;
  Vec2 offset;
  std::string text;
  Color color;
  std::function<double()> wanted; // 0 to 1: how much it shows; always, without
  void frame(double dt) override;
  void draw(Draw &d) override;
};
FloatLabel &float_label(
  Node &owner, Vec2 offset, const std::string &text, Color c, std::function<double()> wanted = nullptr);
