/*
 * Builds, cuts and reads texts that may come from data, so odd input gives a fallback and not an
 * exception. format() walks its text and lets a Mark read what follows a % and show one argument.
 * Whatever counts or changes characters goes through next_char(), which moves `at` by at least one
 * byte each time, so the loops over it end. real() and whole() accept a text only if all of it,
 * apart from blanks around it, is a number.
 */
#include "engine/core/text.hpp"
#include <charconv>

namespace {
constexpr size_t WIDEST = 200; // a width or precision from data may not ask for more

std::string fixed(double v, int places) {
  // The largest double has 309 digits before the point; with a sign, the point and 200 places it
  // takes 511 of these 520 characters.
  char buf[320 + WIDEST];
  return {buf, std::to_chars(buf, std::end(buf), v, std::chars_format::fixed, places).ptr};
}

// One mark of a format: %[-+0][width][.places]letter
struct Mark {
  bool left = false, plus = false, zeros = false;
  size_t width = 0;
  int places = -1;
  char kind = 0;
  size_t end = 0; // behind it

  Mark(std::string_view text, size_t at) : end(at + 1) {
    // Stops growing at WIDEST, so that a long row of digits cannot overflow: 999 goes 9, 99, 200.
    auto count = [&] {
      size_t n = 0;
      for (; end < text.size() && text[end] >= '0' && text[end] <= '9'; end++)
        n = min(n * 10 + (text[end] - '0'), WIDEST);
      return n;
    };
    // In %05d the 0 is a flag and 5 the width; in %10d the 1 ends the flags at once, and the width
    // is 10.
    for (; end < text.size() && holds("-+0", text.substr(end, 1)); end++)
      (text[end] == '-' ? left : text[end] == '+' ? plus : zeros) = true;
    width = count();
    if (end < text.size() && text[end] == '.') end++, places = int(count());
    if (end < text.size()) kind = text[end++];
  }

  std::string show(const Arg &arg) const {
    std::string s;
    if (auto *text = std::get_if<std::string>(&arg))
      s = kind == 's' && places >= 0 ? first_chars(*text, places) : *text;
    else if (auto *v = std::get_if<double>(&arg))
      s = kind == 's' ? number(*v) : kind == 'f' ? fixed(*v, places < 0 ? 6 : places) : digits(to_whole(*v));
    else if (int64_t n = std::get<int64_t>(arg); kind == 'f')
      s = fixed(double(n), places < 0 ? 6 : places);
    else
      s = digits(n);
    bool numeric = arg.index() != 2;
    if (numeric && plus && s[0] != '-') s = "+" + s;
    // Counted in characters, so that é fills one column though it takes two bytes.
    size_t n = length(s), gap = width > n ? width - n : 0;
    if (left) return s + std::string(gap, ' ');
    // Zeros go behind a sign: %+06d with 42 has "+42" and a gap of 3, which makes "+00042".
    if (numeric && zeros) return s.insert(s[0] == '-' || s[0] == '+', gap, '0');
    return std::string(gap, ' ') + s;
  }
  std::string digits(int64_t v) const {
    char buf[24];
    return {buf, std::to_chars(buf, std::end(buf), v, kind == 'x' ? 16 : 10).ptr};
  }
};

// Letters whose capital stands 32 before them: a to z, and à to þ without the division sign.
bool small(char32_t c) { return (c >= 'a' && c <= 'z') || (c >= 0xe0 && c <= 0xfe && c != 0xf7); }
char32_t up(char32_t c) { return small(c) ? c - 32 : c; }
char32_t down(char32_t c) { return small(c + 32) ? c + 32 : c; }

std::string each_char(std::string_view text, char32_t (*change)(char32_t)) {
  std::string out;
  for (size_t at = 0; at < text.size();) out += utf8(change(next_char(text, at)));
  return out;
}
} // namespace

std::string format(std::string_view text, std::initializer_list<Arg> args) {
  std::string out;
  const Arg *next = args.begin();
  for (size_t at = 0; at < text.size();) {
    if (text[at] != '%') {
      out += text[at++];
      continue;
    }
    Mark mark(text, at);
    // The second % has to follow at once, so %5% is no mark: its first % is copied alone, and
    // reading goes on at the 5.
    if (mark.kind == '%' && mark.end == at + 2)
      out += '%';
    else if (mark.kind && holds("sdifx", {&mark.kind, 1}) && next != args.end())
      out += mark.show(*next++);
    else
      mark.end = at + 1, out += '%'; // no mark, or nothing to put there: it stands as it is
    at = mark.end;
  }
  return out;
}

std::string number(double v) {
  if (v == 0) return "0";
  char buf[40];
  // Outside this range the plain form would be mostly zeros: 1e15 gives "1000000000000000", but
  // 1e16 gives "1e+16".
  bool plain = abs(v) >= 1e-5 && abs(v) < 1e16;
  auto form = plain ? std::chars_format::fixed : std::chars_format::general;
  return {buf, std::to_chars(buf, std::end(buf), v, form).ptr};
}

std::vector<std::string> split(std::string_view text, std::string_view at) {
  std::vector<std::string> parts;
  for (;;) {
    size_t end = text.find_first_of(at);
    parts.emplace_back(text.substr(0, end));
    if (end == text.npos) return parts;
    text.remove_prefix(end + 1);
  }
}
std::string trim(std::string_view text) {
  constexpr const char *BLANK = " \t\r\n";
  size_t from = text.find_first_not_of(BLANK);
  return from == text.npos ? "" : std::string(text.substr(from, text.find_last_not_of(BLANK) + 1 - from));
}
std::string join(const std::vector<std::string> &parts, std::string_view between) {
  std::string out;
  for (const std::string &part : parts) {
    if (&part != &parts[0]) out += between;
    out += part;
  }
  return out;
}
std::string replace(std::string text, std::string_view what, std::string_view with) {
  // An empty `what` is found everywhere, and the loop below would never end.
  if (what.empty()) return text;
  // Goes on behind what was put in, or replacing "a" with "aa" would never end.
  for (size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size()) text.replace(at, what.size(), with);
  return text;
}
bool begins(std::string_view text, std::string_view with) { return text.starts_with(with); }
bool ends(std::string_view text, std::string_view with) { return text.ends_with(with); }
bool holds(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

bool among(std::string_view word, std::string_view list) {
  return !word.empty() && holds(" " + std::string(list) + " ", " " + std::string(word) + " ");
}
std::string upper(std::string_view text) { return each_char(text, up); }
std::string lower(std::string_view text) { return each_char(text, down); }
std::string capitalize(std::string_view text) {
  std::string first = first_chars(text, 1);
  return upper(first) + std::string(text.substr(first.size()));
}
std::string title_case(std::string_view id) {
  std::vector<std::string> words = split(id, "_ ");
  for (std::string &word : words) word = capitalize(word);
  return join(words, " ");
}

double real(std::string_view text, double otherwise) {
  std::string s = trim(text);
  double v = 0;
  auto [end, fault] = std::from_chars(s.data(), s.data() + s.size(), v);
  return fault == std::errc() && end == s.data() + s.size() && std::isfinite(v) ? v : otherwise;
}
int64_t whole(std::string_view text, int64_t otherwise) {
  std::string s = trim(text);
  int64_t v = 0;
  auto [end, fault] = std::from_chars(s.data(), s.data() + s.size(), v);
  // Only what is no integer takes the way over a double, which would round beyond 2^53; "2.7"
  // comes here and ends as 2.
  return fault == std::errc() && end == s.data() + s.size() ? v : to_whole(real(s, double(otherwise)));
}

char32_t next_char(std::string_view text, size_t &at) {
  // Reads 0 behind the end, which is no continuation byte, so a character that is cut off counts
  // as broken.
  auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0u; };
  uint32_t c = byte(at++);
  if (c < 0x80) return c;
  int more = c >= 0xf0 && c < 0xf8 ? 3 : c >= 0xe0 ? 2 : 1;
  if (c < 0xc0 || c >= 0xf8) return '?';
  // The lead byte keeps its low 5, 4 or 3 bits, and each byte behind it adds 6: c3 a9 gives 3,
  // then 3 * 64 + 41 = 233, which is é.
  c &= 0x3f >> more;
  for (int i = 0; i < more; i++) {
    if ((byte(at + i) & 0xc0) != 0x80) return '?';
    c = c << 6 | (byte(at + i) & 0x3f);
  }
  constexpr uint32_t LEAST[] = {0, 0x80, 0x800, 0x10000};
  // Refuses forms longer than needed, numbers beyond Unicode and the halves of UTF-16 pairs.
  if (c < LEAST[more] || c > 0x10ffff || (c >= 0xd800 && c < 0xe000)) return '?';
  at += more;
  return c;
}
std::u32string chars(std::string_view text) {
  std::u32string out;
  for (size_t at = 0; at < text.size();) out += next_char(text, at);
  return out;
}
std::string utf8(char32_t c) {
  if (c < 0x80) return {char(c)};
  if (c < 0x800) return {char(0xc0 | c >> 6), char(0x80 | (c & 63))};
  if (c < 0x10000) return {char(0xe0 | c >> 12), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
  return {char(0xf0 | c >> 18), char(0x80 | (c >> 12 & 63)), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
}
size_t length(std::string_view text) {
  size_t n = 0;
  for (size_t at = 0; at < text.size(); n++) next_char(text, at);
  return n;
}
std::string first_chars(std::string_view text, size_t n) {
  size_t at = 0;
  while (n-- && at < text.size()) next_char(text, at);
  return std::string(text.substr(0, at));
}
