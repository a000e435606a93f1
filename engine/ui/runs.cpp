// Coloured text with pictures in it, broken into lines.
#include "engine/ui/parts.hpp"

// `laid.lines` holds the result of an earlier call. While runs, width, size, wrap and alignment
// compare equal, that same object is handed back and nothing is measured. The result keeps its own
// copies of the runs and the ink, because the next call compares against those.
std::shared_ptr<const RunLines> break_runs(const Control &c, const Ink &ink) {
  if (auto &old = c.laid.lines; old && old->ink.width == ink.width && old->ink.size == ink.size &&
      old->ink.wrap == ink.wrap && old->ink.align == ink.align && old->runs == c.runs)
    return old;
  auto lines = std::make_shared<RunLines>();
  lines->runs = c.runs;
  lines->ink = ink;
  auto &pieces = lines->pieces;
  const double between = text_scale(ink.size), high = line_height(ink.size);
  Ink measure{.size = ink.size, .mono = ink.mono};
  struct Line {
    size_t end; // of its pieces
    double width;
  };
  std::vector<Line> all;
  size_t first = 0; // piece of the present line
  Vec2 at;
  double line = high;

  auto end_line = [&] {
    all.push_back({pieces.size(), pieces.size() > first ? pieces.back().at.right() : 0});
    for (size_t i = first; i < pieces.size(); i++) pieces[i].at.y += std::floor((line - pieces[i].at.h) / 2);
    lines->size = {max(lines->size.x, all.back().width), at.y + line};
    first = pieces.size();
    at = {0, at.y + line + ink.gap};
    line = high;
  };
  // Words of one run that follow each other on a line are one piece; the blanks before a word are only drawn within a
  // line.
  std::string blanks;
  auto put = [&](size_t run, std::string_view word, Vec2 size) {
    double before = blanks.empty() ? 0 : text_size(blanks, measure).x + between;
    // A line breaks only where blanks stand, so a word right behind a picture or another run's
    // word stays with it, even past the width. A word wider than the whole width leaves no empty
    // line before it, since `at.x` is still 0.
    if (ink.wrap && at.x > 0 && at.x + before + size.x > ink.width && !blanks.empty()) {
      end_line();
      before = 0, blanks.clear();
    }
    bool joins = pieces.size() > first && pieces.back().run == run && !pieces.back().text.empty();
    // A new piece begins beyond the blanks, so they're dropped; a joined one takes them into its
    // text.
    if (!joins) pieces.push_back({run, "", {{at.x + before, at.y}, {0, size.y}}}), blanks.clear();
    RunLines::Piece &p = pieces.back();
    p.text += blanks;
    p.text += word;
    // With `between` 2, a word of 40, a blank of 6 and a word of 30 make 40 + 2 + 6 + 2 + 30 = 80.
    p.at.w = at.x + before + size.x - p.at.x;
    at.x = p.at.right() + between;
    line = max(line, size.y);
    blanks.clear();
  };

  for (size_t r = 0; r < c.runs.size(); r++) {
    const Run &run = c.runs[r];
    if (run.pic) put(r, "", run.size != Vec2{} ? run.size : run.pic.size());
    for (size_t i = 0; i < run.text.size();) {
      if (run.text[i] == '\n') {
        end_line();
        blanks.clear();
        i++;
      } else if (run.text[i] == ' ') {
        blanks += ' ';
        i++;
      } else {
        size_t end = min(run.text.find_first_of(" \n", i), run.text.size());
        std::string_view word(&run.text[i], end - i);
        put(r, word, {text_size(word, measure).x, high});
        i = end;
      }
    }
  }
  // The last line has no break of its own; without any runs this still gives one empty line.
  end_line();

  size_t i = 0;
  // Lines are aligned within the widest of them, not within the ink's width: 60 in 100 moves by 20
  // in the middle, by 40 at the right.
  for (const Line &l : all)
    for (double room = lines->size.x - l.width; i < l.end; i++)
      pieces[i].at.x += ink.align == Ink::LEFT ? 0 : ink.align == Ink::RIGHT ? room : std::floor(room / 2);
  return lines;
}
