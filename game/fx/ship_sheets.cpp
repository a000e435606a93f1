/*
 * Lays both ships out at several sizes and frames, and the planets at several sizes, as enlarged
 * sheets. row sets images side by side, contact::column takes the rows, and the table at the end
 * names the sheets.
 */
#include "game/fx/contact.hpp"
#include "game/fx/planet_disc.hpp"
#include "game/fx/ship_art.hpp"

namespace {
Image row(const std::vector<Image> &all) {
  // Measured first, since the sheet needs its full size before anything is blended in; `w` then
  // starts again as the place of the next image.
  int w = 0, h = 0;
  for (const Image &i : all) w += i.w + 4, h = max(h, i.h);
  Image out(w, h, to8(contact::GROUND));
  w = 0;
  for (const Image &i : all) {
    out.blend(i, {0, 0, i.w, i.h}, {w, 0});
    w += i.w + 4;
  }
  return out;
}
Image ships() {
  std::vector<Image> landed, flying;
  for (int f = 0; f < 4; f++)
    landed.push_back(skidbladnir(104, f * 2)), flying.push_back(skidbladnir(60, f * 2, {.legs = false, .flame = true}));
  flying.push_back(skidbladnir(40, 0, {.legs = false, .flame = true}));
  // Makes room for the overgrown ship as the fourth in the row.
  landed.resize(3);
  landed.push_back(skidbladnir(104, 3, {.overgrown = true}));
  return contact::column({row(landed), row(flying), row({skidbladnir(200, 1, {.legs = false, .flame = true})}),
                           row({skidbladnir(300, 3, {.overgrown = true})}), row({huginn(300, 0)}),
                           row({huginn(70, 0), huginn(70, 1), huginn(70, 2), huginn(120, 0)})})
    .enlarge(3);
}
Image planets() {
  auto fire = [](int r) {
    Image i = fire_world(r), glow = fire_cracks(r);
    // The cracks are a separate picture, laid over the world here.
    i.blend(glow, {0, 0, glow.w, glow.h}, {});
    return i;
  };
  return contact::column(
    {row({ice_world(112), fire(126)}), row({jungle_world(170), jungle_world(40), ice_world(18), fire(22)}),
      row({ice_world(62), fire_world(62), fire(62)})})
    .enlarge(2);
}
const Rows<Contact> here{{"ships", ships}, {"planets", planets}};
} // namespace
