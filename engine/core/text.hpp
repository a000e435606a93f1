// Texts: formats from data, characters, small reading helpers.
#pragma once
#include "engine/core/values.hpp"
#include <initializer_list>
#include <variant>

// What a format's %s and %d take.
struct Arg : std::variant<int64_t, double, std::string> {
  template <std::integral T> Arg(T v) : variant(int64_t(v)) {}
  Arg(double v) : variant(v) {}
  Arg(std::string v) : variant(std::move(v)) {}
  Arg(std::string_view v) : variant(std::string(v)) {}
  Arg(const char *v) : variant(std::string(v)) {}
};
// %s %d %i %f %.2f %05d %x %%: tolerant, since the text may come from data. A missing argument leaves its mark as it
// is, a real under %d is cut to its whole part, a text under %d stands as it is, and so does an unknown mark: "100%
// sure".
std::string format(std::string_view text, std::initializer_list<Arg> args);
std::string number(double v); // "3", "2.5": as short as it reads back the same

std::vector<std::string> split(
  std::string_view text, std::string_view at); // at each of these characters; keeps empty parts
std::string trim(std::string_view text);
std::string join(const std::vector<std::string> &parts, std::string_view between);
std::string replace(std::string text, std::string_view what, std::string_view with);
bool begins(std::string_view text, std::string_view with);
bool ends(std::string_view text, std::string_view with);
bool holds(std::string_view text, std::string_view part);
bool among(std::string_view word, std::string_view list); // one of these words: among(theme, "station city")
std::string upper(std::string_view text), lower(std::string_view text); // also of the font's accented letters
std::string capitalize(std::string_view text);                          // the first letter
std::string title_case(std::string_view id);                            // "glow_moth" is "Glow Moth"
// The whole text has to be a finite number, or it is the other one; whole() cuts a real.
double real(std::string_view text, double otherwise = 0);
int64_t whole(std::string_view text, int64_t otherwise = 0);

// UTF-8: characters, not bytes. Broken bytes read as "?".
char32_t next_char(std::string_view text, size_t &at);
std::u32string chars(std::string_view text);
std::string utf8(char32_t c);
size_t length(std::string_view text);
std::string first_chars(std::string_view text, size_t n);
