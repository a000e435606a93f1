/*
 * Times the layout of a long scrolling page of cards, built once under the tree and removed after
 * the measurement.
 */
#include "engine/ui/ui.hpp"
#include "tools/bench/bench.hpp"

namespace {
double lay_out_page() {
  UiRoot &ui = tree.root.add<UiRoot>();
  Control &window = ui.root.add(Control::MIDDLE).add(Control::PANEL);
  window.least = {1060, 616};
  Control &list = window.add(Control::SCROLL);
  // Counts the middle, the panel and the scroll list; each card adds 6, so the loop ends after 50
  // cards, at 303.
  int controls = 3;
  while (controls < 300) { // a shop's cards
    Control &card = list.add(Control::PANEL).add(Control::ROW), &lines = card.add(Control::COLUMN);
    lines.grow_across = true;
    lines.add(Control::LABEL, "Seam charge");
    lines.add(Control::LABEL, "Burrows into rock and goes off when it meets a hollow, a vein or somebody's cellar.")
      .cut = Control::WRAP;
    card.add(Control::BUTTON, "Buy");
    controls += 6;
  }
  double secs = median([&] { ui.layout(); }, 15);
  ui.free();
  tree.flush();
  return secs;
}
const Rows<Measure> here{{"ui", 110, "page of 300 controls, `layout()`", 2, 'N', lay_out_page}};
} // namespace
