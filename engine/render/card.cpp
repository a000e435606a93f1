/*
 * Turns a frame's batches into OpenGL calls. Batches are drawn into sheets, pictures of the view's
 * size, and show() later stretches sheet 0 into the window. paint() first renews the kept pictures
 * that need it, then uploads the frame's corners in one go and draws ranges of them, switching
 * framebuffer and program just where a batch differs from the one before. Programs, sheets and
 * pictures are made at first use and remembered in one global Card, so open() has to succeed in a
 * current context first.
 */
#include "engine/render/card.hpp"
#include "engine/core/log.hpp"
#include "engine/render/shader.hpp"
#include "engine/render/texture.hpp"
#include <epoxy/gl.h>

namespace {
constexpr int W = int(VIEW.x), H = int(VIEW.y);
// Shaders of kept pictures that stay compiled: as many as a star system has worlds, whose shaders take 5 MB each.
constexpr size_t PAINTERS = 8;

// A linked shader with the inputs it really uses. An entry whose id is 0 stays in its map, so a
// faulty shader is reported once and not compiled again for each batch.
struct Program {
  struct Input {
    std::string name;
    int at, count;
    GLenum type;
    std::vector<float> first; // as the shader's text has it: what a material leaves out is not the last one's
  };
  GLuint id = 0; // 0: it has a fault
  std::vector<Input> inputs;
  bool ready = false; // it has the inputs that it needs without a material, which are always the same
};
struct Sheet {
  GLuint buffer = 0, picture = 0;
};

// All of it ends with the window.
struct Card {
  // Keyed by the shader's address, so a Shader must stay where it is while its program is kept.
  // Later insertions do not move the values, so paint() can compare pointers to them.
  std::unordered_map<const Shader *, Program> programs, sketches;
  std::vector<const Shader *> painters; // the one used last at the end
  std::vector<Sheet> sheets;
  GLuint corners = 0, order = 0, layout = 0, samplers[4] = {}, white = 0, seen = 0, sketch = 0, easel = 0,
         to_window = 0, vertex_shader = 0;
  size_t ordered = 0; // pieces that `order` has room for
  std::vector<std::weak_ptr<Texture::Data>> pictures;
  unsigned scene = 0; // how many there were
};
Card gl;
// A handle is good for one context, so textures note this number beside theirs. After another
// open() the numbers differ, and picture_of() uploads again.
unsigned window = 0; // which one it is

const char *const CORNERS = R"(#version 330 core
layout(location = 0) in vec4 place;
layout(location = 1) in vec4 color;
layout(location = 2) in vec2 kind;
uniform vec2 view;
const float NUDGE = 1. / 128.;
out vec4 uv_, color_;
void main() {
  gl_Position = vec4((place.xy + NUDGE) / view * 2. - 1., 0., 1.); // the first row is the top one
  uv_ = vec4(place.zw, kind);
  color_ = color;
}
)";
const Shader PLAIN{"plain", "vec4 paint() { return color * pic(uv); }"};
const Shader PICTURES{"pictures", R"(#version 330 core
in vec4 uv_, color_;
out vec4 out_;
uniform sampler2D tex;
void main() {
  vec4 c = clamp(color_ * texture(tex, uv_.xy), 0., 1.);
  out_ = vec4(c.rgb * c.a, c.a);
}
)"}; // the same for a batch of nothing else, which is most of every frame
// A sheet's colours are already multiplied by their alpha, so the tint must be too: (1, 1, 1, .5)
// scales all four parts by .5.
const Shader ENLARGED{
  "enlarged", "vec4 paint() { multiplied_ = true; return pic(uv) * vec4(color.rgb * color.a, color.a); }"};

// Whole factors show each pixel as a sharp square; others blend only where two of them share one of the window's.
const char *const TO_WINDOW_CORNERS = R"(#version 330 core
out vec2 uv;
void main() {
  uv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.;
  gl_Position = vec4(uv.x * 2. - 1., 1. - uv.y * 2., 0., 1.);
}
)";
// At 1.5 times, the window's pixels lie at p = 1/3, 1 and 5/3. The first and last give part = .5,
// the middle of a picture's pixel and so its pure colour; p = 1 gives 0, a border, where the
// smooth sampler mixes both neighbours evenly.
const char *const TO_WINDOW = R"(#version 330 core
in vec2 uv;
out vec4 c;
uniform sampler2D tex;
uniform float times;
void main() {
  vec2 size = vec2(textureSize(tex, 0)), p = uv * size, f = fract(p);
  vec2 part = clamp(f * times, 0., .5) + clamp((f - 1.) * times + .5, 0., .5);
  c = vec4(texture(tex, (floor(p) + part) / size).rgb, 1.);
}
)";

GLuint compile(GLenum kind, const std::string &text, std::string &fault) {
  GLuint id = glCreateShader(kind);
  const char *s = text.c_str();
  glShaderSource(id, 1, &s, nullptr);
  glCompileShader(id);
  GLint good = 0;
  glGetShaderiv(id, GL_COMPILE_STATUS, &good);
  if (!good) {
    char why[2000] = "";
    glGetShaderInfoLog(id, sizeof why, nullptr, why);
    fault += why;
  }
  return id;
}
GLuint link(GLuint corners, GLuint pixels, std::string &fault) {
  GLuint id = glCreateProgram();
  glAttachShader(id, corners);
  glAttachShader(id, pixels);
  glLinkProgram(id);
  GLint good = 0;
  glGetProgramiv(id, GL_LINK_STATUS, &good);
  for (GLuint part : {corners, pixels}) glDetachShader(id, part); // or their texts stay as long as the program
  glDeleteShader(pixels);
  if (good) return id;
  char why[2000] = "";
  glGetProgramInfoLog(id, sizeof why, nullptr, why);
  if (fault.empty()) fault = why;
  glDeleteProgram(id);
  return 0;
}

int parts_of(GLenum type) {
  switch (type) {
  case GL_FLOAT_VEC2:
  case GL_INT_VEC2:
  case GL_BOOL_VEC2: return 2;
  case GL_FLOAT_VEC3:
  case GL_INT_VEC3:
  case GL_BOOL_VEC3: return 3;
  case GL_FLOAT_VEC4:
  case GL_INT_VEC4:
  case GL_BOOL_VEC4: return 4;
  default: return 1;
  }
}
bool is_whole(GLenum type) { return type != GL_FLOAT && (type < GL_FLOAT_VEC2 || type > GL_FLOAT_VEC4); }

Program &program(const Shader &shader, bool sketch = false) {
  auto [it, fresh] = (sketch ? gl.sketches : gl.programs).try_emplace(&shader);
  Program &p = it->second;
  if (!fresh) return p;
  std::string fault,
    text = begins(shader.text, "#version") ? shader.text
                                           : SHADER_TOP + shader.text + (sketch ? SKETCH_BOTTOM : SHADER_BOTTOM);
  p.id = link(gl.vertex_shader, compile(GL_FRAGMENT_SHADER, text, fault), fault);
  if (!p.id) {
    error("The shader \"" + shader.name + "\" has a fault: " + trim(fault));
    return p;
  }
  GLint n = 0;
  glGetProgramiv(p.id, GL_ACTIVE_UNIFORMS, &n);
  // Read right after linking, before anything is set, so the values are those of the shader's
  // text. An array is listed as "name[0]", so the bracket is cut off and the elements are asked
  // for one by one.
  for (GLint i = 0; i < n; i++) {
    char name[100];
    Program::Input in;
    glGetActiveUniform(p.id, i, sizeof name, nullptr, &in.count, &in.type, name);
    in.at = glGetUniformLocation(p.id, name);
    in.name = std::string(name).substr(0, std::string(name).find('['));
    for (int k = 0; k < in.count && in.type != GL_SAMPLER_2D; k++) {
      float v[16] = {};
      glGetUniformfv(
        p.id, glGetUniformLocation(p.id, (in.name + (in.count > 1 ? "[" + std::to_string(k) + "]" : "")).c_str()), v);
      in.first.insert(in.first.end(), v, v + parts_of(in.type));
    }
    p.inputs.push_back(std::move(in));
  }
  return p;
}

constexpr GLenum UPLOADS = GL_TEXTURE15; // apart from those that drawing has set up

// The texture's handle in this window, uploaded if it has none yet. Without a picture it is the
// white pixel, so that colour times picture is the colour alone. Asking for a real one also stamps
// the running scene on it, which saves it in next_scene().
GLuint picture_of(Texture::Data *t) {
  if (!t || t->image.px.empty()) return gl.white;
  t->scene = gl.scene;
  if (t->handle && t->window == window) return t->handle;
  t->window = window;
  gl.pictures.push_back(t->weak_from_this());
  glActiveTexture(UPLOADS);
  glGenTextures(1, &t->handle);
  glBindTexture(GL_TEXTURE_2D, t->handle);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, t->image.w, t->image.h, 0, GL_RGBA, GL_UNSIGNED_BYTE, t->image.px.data());
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
  return t->handle;
}
// The sampler's number is 1 for smooth plus 2 for repeating, so both together give 3. A sampler
// overrules the texture's own settings, so one picture can be drawn in several ways within a
// frame.
void bind(int unit, GLuint picture, bool smooth, bool repeats) {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, picture);
  glBindSampler(unit, gl.samplers[smooth + 2 * repeats]);
}
GLuint blank_picture(int w, int h, const Rgba *pixels = nullptr) {
  GLuint id;
  glActiveTexture(UPLOADS);
  glGenTextures(1, &id);
  glBindTexture(GL_TEXTURE_2D, id);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, w, h, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
  return id;
}

// Makes the sheets up to n as needed. Growing may move them all, so a reference holds until the
// next sheet is made, and a new sheet's buffer is left bound.
Sheet &sheet(int n) {
  while (int(gl.sheets.size()) <= n) {
    Sheet &s = gl.sheets.emplace_back();
    s.picture = blank_picture(W, H);
    glGenFramebuffers(1, &s.buffer);
    glBindFramebuffer(GL_FRAMEBUFFER, s.buffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, s.picture, 0);
  }
  return gl.sheets[n];
}

// A shader's inputs: from the material, else from here, else as the shader's text has them.
void give_inputs(const Program &p, const Batch &b, const Material &common) {
  Material own = common;
  own.set("tint_", b.tint).set("coarse_", b.coarse);
  own.set("seen_size_", VIEW * (b.from >= 0 ? b.from_coarse : b.coarse));
  own.set("right_", b.to_node.x).set("down_", b.to_node.y).set("origin_", b.to_node.at);
  auto find = [&](const std::string &name) -> const Material::Input * {
    for (const Material *m : {b.material, &std::as_const(own)})
      if (m)
        for (const Material::Input &i : m->inputs)
          if (i.name == name) return &i;
    return nullptr;
  };
  // Units 0 and 1 belong to `tex` and `seen_`, which the caller binds. Further pictures get 2, 3
  // and so on in the program's order and are bound here.
  int unit = 2;
  for (const Program::Input &in : p.inputs) {
    const Material::Input *given = find(in.name);
    if (in.type == GL_SAMPLER_2D) {
      int at = in.name == "tex" ? 0 : in.name == "seen_" ? 1 : unit++;
      glUniform1i(in.at, at);
      if (in.name == "sketch_") {
        bind(at, gl.sketch, false, false);
        continue;
      }
      Texture::Data *t = given ? given->texture.data.get() : nullptr;
      if (at > 1) bind(at, picture_of(t), t && t->how.smooth, t && t->how.repeat);
      continue;
    }
    // Starts from the text's values and overwrites as many as are given: three parts for a vec4
    // leave the fourth alone, and a short list leaves an array's later elements alone.
    std::vector<float> v = in.first;
    int parts = parts_of(in.type);
    if (given)
      for (int i = 0; i < in.count; i++)
        for (int k = 0; k < min(parts, given->parts) && i * given->parts + k < int(given->values.size()); k++)
          v[i * parts + k] = given->values[i * given->parts + k];
    if (is_whole(in.type)) {
      std::vector<GLint> whole(v.begin(), v.end());
      (parts == 1      ? glUniform1iv
          : parts == 2 ? glUniform2iv
          : parts == 3 ? glUniform3iv
                       : glUniform4iv)(in.at, in.count, whole.data());
    } else {
      (parts == 1      ? glUniform1fv
          : parts == 2 ? glUniform2fv
          : parts == 3 ? glUniform3fv
                       : glUniform4fv)(in.at, in.count, v.data());
    }
  }
}

// `first` and `end` must be multiples of 4. Corners 8 to 16 are pieces 2 and 3: 12 numbers to
// draw, starting 2 * 6 * 4 = 48 bytes into `order`.
void draw_pieces(const Batch &b) {
  glDrawElements(GL_TRIANGLES, GLsizei((b.end - b.first) / 4 * 6), GL_UNSIGNED_INT,
    reinterpret_cast<void *>(size_t(b.first) / 4 * 6 * 4));
}

// With blending and clipping off, the shader's result replaces what was there, alpha included.
// Afterwards paint_on_sheets() must restore the state, and a sheet's buffer has to be bound again.
void paint_on(GLuint picture, int w, int h) { // instead of a sheet
  if (!gl.easel) glGenFramebuffers(1, &gl.easel);
  glBindFramebuffer(GL_FRAMEBUFFER, gl.easel);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture, 0);
  glViewport(0, 0, w, h);
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_BLEND);
}
void paint_on_sheets() {
  glViewport(0, 0, W, H);
  glEnable(GL_SCISSOR_TEST);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); // colours come multiplied by their alpha, so adding is alpha 0
}

// Runs the sketching variant of the material's shader on the same piece, just before the piece
// itself is drawn. `view` keeps its full size while the viewport is half of it, so the piece keeps
// its place at half the scale.
void paint_sketch(const Batch &b, const Material &common) {
  const Program &p = program(*b.material->shader, true);
  if (!p.id) return;
  if (!gl.sketch) gl.sketch = blank_picture(W / 2, H / 2);
  paint_on(gl.sketch, W / 2, H / 2);
  glUseProgram(p.id);
  give_inputs(p, b, common);
  bind(1, gl.seen, false, false);
  draw_pieces(b);
  paint_on_sheets();
}

// Runs the texture's painter over its whole picture once, so that later frames merely show it. It
// overwrites the corner buffer and draws with the first six numbers of `order`, so paint() calls
// it after filling `order` and before uploading the frame's corners.
void paint_kept(Texture::Data &t, const Material &common) {
  float w = float(t.image.w), h = float(t.image.h);
  GLuint picture = picture_of(&t);
  // Set before the shader is known to work, or a faulty one would be tried again in each frame.
  t.stale = false;
  const Program &p = program(*t.painter->shader);
  if (!p.id) return;
  paint_on(picture, int(w), int(h));
  const Vertex corners[] = {
    {0, 0, 0, 0, {}, 0, 0, {}}, {w, 0, 1, 0, {}, 0, 0, {}}, {w, h, 1, 1, {}, 0, 0, {}}, {0, h, 0, 1, {}, 0, 0, {}}};
  glBufferData(GL_ARRAY_BUFFER, sizeof corners, corners, GL_STREAM_DRAW);
  glUseProgram(p.id);
  give_inputs(p, {.material = &*t.painter}, Material(common).set("view", Vec2{w, h}).set("kept_", 1));
  glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, nullptr);

  // Moves this shader to the end of the list. When a ninth comes in, the front one, unused for the
  // longest time, loses its program and is compiled anew if it is needed again.
  std::erase(gl.painters, t.painter->shader);
  gl.painters.push_back(t.painter->shader);
  if (gl.painters.size() <= PAINTERS) return;
  auto oldest = gl.programs.find(gl.painters.front());
  glDeleteProgram(oldest->second.id);
  gl.programs.erase(oldest);
  gl.painters.erase(gl.painters.begin());
}
} // namespace

std::string card::open() {
  if (epoxy_gl_version() < 33) return "This computer's graphics do not offer OpenGL 3.3, which the game needs.";
  window++;
  gl = {};
  const Rgba white{255, 255, 255, 255};
  gl.white = blank_picture(1, 1, &white);
  gl.seen = blank_picture(W, H);
  std::string fault;
  gl.vertex_shader = compile(GL_VERTEX_SHADER, CORNERS, fault);
  gl.to_window =
    link(compile(GL_VERTEX_SHADER, TO_WINDOW_CORNERS, fault), compile(GL_FRAGMENT_SHADER, TO_WINDOW, fault), fault);
  if (!fault.empty()) return "This computer's graphics could not be set up: " + trim(fault);
  glGenSamplers(4, gl.samplers);
  for (int i = 0; i < 4; i++) {
    for (GLenum e : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
      glSamplerParameteri(gl.samplers[i], e, i % 2 ? GL_LINEAR : GL_NEAREST);
    for (GLenum e : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
      glSamplerParameteri(gl.samplers[i], e, i / 2 ? GL_REPEAT : GL_CLAMP_TO_EDGE);
  }
  glGenVertexArrays(1, &gl.layout);
  // Stays bound from here on: it remembers the order buffer and the parts set below, and the core
  // profile cannot draw without one. The corner buffer stays bound too, as the uploads in paint()
  // expect.
  glBindVertexArray(gl.layout);
  glGenBuffers(1, &gl.order);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gl.order);
  glGenBuffers(1, &gl.corners);
  glBindBuffer(GL_ARRAY_BUFFER, gl.corners);
  // The first part takes x, y, u and v in one go, so they must stay side by side in Vertex. Bytes
  // are not normalized: a flag of 1 arrives as 1, not as 1/255.
  auto part = [](int n, int size, GLenum type, size_t at) {
    glEnableVertexAttribArray(n);
    glVertexAttribPointer(n, size, type, GL_FALSE, sizeof(Vertex), reinterpret_cast<void *>(at));
  };
  part(0, 4, GL_FLOAT, offsetof(Vertex, x));
  part(1, 4, GL_FLOAT, offsetof(Vertex, color));
  part(2, 2, GL_UNSIGNED_BYTE, offsetof(Vertex, pictured));
  return "";
}

void card::close() { gl = {}; } // the context takes all of it with it

// Compares with the number of the scene that ends and counts on afterwards; the other way round,
// every picture would go. One that goes is marked stale, because uploading brings back `image`,
// not what a painter made of it on the card.
void card::next_scene() {
  std::erase_if(gl.pictures, [](const std::weak_ptr<Texture::Data> &known) {
    auto t = known.lock();
    if (t && t->scene == gl.scene) return false;
    if (t) glDeleteTextures(1, &t->handle), t->handle = 0, t->stale = true;
    return true;
  });
  gl.scene++;
}

void card::paint(const Batches &frame) {
  for (unsigned t : released_textures(window)) glDeleteTextures(1, &t);

  size_t pieces = frame.corners.size() / 4;
  if (pieces > gl.ordered) {
    // Taking twice the room spares a rebuild at each small growth. Piece 1 gets 4, 5, 6 and 4, 6,
    // 7: two triangles that share a diagonal.
    gl.ordered = max(pieces * 2, 4096);
    std::vector<uint32_t> order;
    for (uint32_t i = 0; i < gl.ordered; i++)
      for (uint32_t k : {0, 1, 2, 0, 2, 3}) order.push_back(i * 4 + k);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, order.size() * 4, order.data(), GL_STATIC_DRAW);
  }
  Material common;
  common.set("view", VIEW).set("time", now.real).set("px", camera() ? max(1, std::round(camera()->zoom)) : 1);
  for (const Batch &b : frame.all)
    if (b.tex && b.tex->painter && (b.tex->stale || b.tex->window != window)) paint_kept(*b.tex, common);
  glBufferData(GL_ARRAY_BUFFER, frame.corners.size() * sizeof(Vertex), frame.corners.data(), GL_STREAM_DRAW);
  paint_on_sheets();
  int on = -1;
  const Program *used = nullptr;
  for (const Batch &b : frame.all) {
    if (b.material && b.material->shader && b.material->shader->sketches) {
      paint_sketch(b, common);
      // The sketch has bound another framebuffer and program, so both must be set again.
      on = -1, used = nullptr;
    }
    Sheet &s = sheet(b.sheet);
    if (on != b.sheet) glBindFramebuffer(GL_FRAMEBUFFER, s.buffer);
    on = b.sheet;
    // Reading a picture while drawing on it is undefined in OpenGL, so shaders get a copy. It
    // comes from the buffer just bound and covers the whole sheet, whatever the clip.
    if (b.what == Batch::SEE) {
      glActiveTexture(GL_TEXTURE1);
      glBindTexture(GL_TEXTURE_2D, gl.seen);
      glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, W, H);
      continue;
    }
    glScissor(b.clip.x, b.clip.y, b.clip.w, b.clip.h);
    if (b.what == Batch::CLEAR) {
      // The frame starts solid black, other sheets empty, so that what lies beneath them shows
      // where nothing was drawn.
      glClearColor(0, 0, 0, b.sheet ? 0 : 1);
      glClear(GL_COLOR_BUFFER_BIT);
      continue;
    }
    Program *p = b.material && b.material->shader ? &program(*b.material->shader) : nullptr;
    if (!p || !p->id) p = &program(b.paint == Batch::ENLARGED ? ENLARGED : b.pictures ? PICTURES : PLAIN);
    if (p != used) glUseProgram(p->id);
    used = p;
    // A program keeps its inputs from draw to draw. After a material it counts as not ready, so
    // the next batch without one gives them afresh.
    if (b.material || !p->ready) give_inputs(*p, b, common);
    p->ready = !b.material;
    GLuint picture = b.from >= 0 ? sheet(b.from).picture : picture_of(b.tex);
    bind(0, picture, b.tex && b.tex->how.smooth, b.repeats || (b.tex && b.tex->how.repeat));
    bind(1, b.from >= 0 ? picture : gl.seen, false, false);
    draw_pieces(b);
  }
}

// A window 11 pixels wider than the view and just as high gives factor 1, with a bar of 5 on the
// left and 6 on the right.
Rect picture_in(double w, double h) {
  double times = min(w / VIEW.x, h / VIEW.y);
  Vec2 size = round(VIEW * times);
  return {floor((Vec2{w, h} - size) / 2), size};
}

void card::show(int w, int h) {
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  // Clipping has to be off, or the bars would be cleared just within the last batch's clip.
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_BLEND);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  Rect r = picture_in(w, h);
  glViewport(int(r.x), int(r.y), int(r.w), int(r.h));
  glUseProgram(gl.to_window);
  glUniform1f(glGetUniformLocation(gl.to_window, "times"), float(r.w / VIEW.x));
  bind(0, sheet(0).picture, true, false);
  // One triangle twice as wide and high as the viewport covers it without a seam.
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

Image card::read() {
  Image image(W, H);
  glBindFramebuffer(GL_FRAMEBUFFER, sheet(0).buffer);
  glReadPixels(0, 0, W, H, GL_RGBA, GL_UNSIGNED_BYTE, image.px.data());
  return image;
}
