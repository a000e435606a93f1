#include "engine/render/card.hpp"
#include <SDL.h>
#include <epoxy/gl.h>
#include <malloc.h>

namespace {
SDL_Window *the_window = nullptr;
SDL_GLContext context = nullptr;
bool is_hidden = false;
Layer frame;
std::vector<Drawn> last_drawn;
} // namespace
bool screen::keeps_drawn = false;

std::string screen::open(const char *title, bool hidden) {
  close();
  is_hidden = hidden;
  // Drawing in software takes and frees many megabytes a frame. Handing them back each time costs more than the
  // drawing: a change of scene does.
  mallopt(M_TRIM_THRESHOLD, 512 << 20);
  if (hidden)
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  else
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
  bool failed = SDL_InitSubSystem(SDL_INIT_VIDEO);
  // Without a display the library falls back on a driver that shows nothing.
  std::string_view driver = failed ? "" : SDL_GetCurrentVideoDriver();
  if (failed || (!hidden && !SDL_getenv("SDL_VIDEODRIVER") && (driver == "offscreen" || driver == "dummy"))) {
    close();
    return "There is no display to show the game on.";
  }
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
  int any = SDL_WINDOWPOS_CENTERED;
  the_window = SDL_CreateWindow(title, any, any, int(VIEW.x), int(VIEW.y),
    SDL_WINDOW_OPENGL | (hidden ? 0 : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
  context = the_window ? SDL_GL_CreateContext(the_window) : nullptr;
  std::string fault =
    context ? card::open() : "This computer's graphics do not offer OpenGL 3.3, which the game needs.";
  if (!fault.empty()) {
    close();
    return fault;
  }
  if (!hidden && SDL_GL_SetSwapInterval(-1)) SDL_GL_SetSwapInterval(1);
  return "";
}

void screen::close() {
  if (context) {
    card::close();
    SDL_GL_DeleteContext(context);
  }
  if (the_window) SDL_DestroyWindow(the_window);
  context = nullptr, the_window = nullptr;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
bool screen::is_open() { return context; }
void *screen::window() { return the_window; }

void screen::draw(bool paint) {
  if (Camera *c = camera()) c->follow_goal();
  walk_tree(frame);
  last_drawn.clear();
  if (keeps_drawn) list_drawn(frame, {}, {}, last_drawn);
  if (!context || !paint) return;
  static uint64_t scene = 0;
  if (uint64_t id = tree.scene ? tree.scene->id : 0; std::exchange(scene, id) != id) {
    card::next_scene();
    malloc_trim(0);
  }
  static Batches batches;
  batches.make(frame);
  card::paint(batches);
  if (is_hidden) return;
  int w, h;
  SDL_GL_GetDrawableSize(the_window, &w, &h);
  card::show(w, h);
  SDL_GL_SwapWindow(the_window);
  glFinish(); // or frames queue up, and a key shows that much later
}
const std::vector<Drawn> &screen::drawn() { return last_drawn; }
Image screen::picture() { return context ? card::read() : Image(); }

void screen::fullscreen(bool yes) {
  if (!the_window) return;
  SDL_SetWindowFullscreen(the_window, yes ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  SDL_SetWindowMouseGrab(the_window, SDL_bool(yes)); // a shot on the next screen would take the keys away
}
Vec2 screen::from_window(Vec2 p) {
  if (!the_window) return p;
  int w, h;
  SDL_GetWindowSize(the_window, &w, &h);
  Rect r = picture_in(w, h);
  return r.w > 0 && r.h > 0 ? (p - r.at()) / r.size() * VIEW : p;
}
