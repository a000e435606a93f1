// Heads: 13 x 13 pixels, from the side and from the front.
#include "game/fx/figure/body.hpp"

namespace {
using Heads = std::initializer_list<std::pair<const char *, Stamp>>;
const Heads SIDE = {
  {"short",
    {
      "....HHHHHH...", //
      "..HHHXXXXXHH.", //
      ".hHHXXXXXXXXH", //
      ".HHXXYYYXXXXH", //
      "hHHXYYXXXXHXH", //
      "hHHHXXXXHXHHX", //
      "hhHHHXXHHXhkH", //
      "hhHHHHhkhkkk.", //
      ".hhhjkjkkEEk.", //
      "..hhjjkkkeikk", //
      ".hhhjkkkkkkk.", //
      "..h.jjkkkkak.", //
      ".....jjkkkk..", //
    }},
  {"long",
    {
      "....HHHHH....", //
      "..HHHXXXXHH..", //
      ".hHXXXXXXXXH.", //
      "hHHXXYYYXXXXH", //
      "hHXXYYXXXXXXH", //
      "hHXXXXXXXHHXX", //
      "hHHXXXXHHhkHX", //
      "hHHXXHHhkkkk.", //
      "hHHXXHjkkEEk.", //
      "hHHXXHjkkeikk", //
      "hHHXHHjkkkkk.", //
      "hHHHHhjkkkak.", //
      "hHHHh.jjkkk..", //
    }},
  {"ponytail",
    {
      "....HHHHH....", //
      "..HHXXXXXHH..", //
      ".HHXXXXXXXXH.", //
      "hHXXYYYYXXXXH", //
      "HXXHHXXXYXXXH", //
      "HHHHHHHXXXHHX", //
      "hhhHHHHHXHkkH", //
      ".hhhhhHhkkkk.", //
      "..hhkjhkkEEk.", //
      "...hjjkkkeikk", //
      "....jkkkkkkk.", //
      "....jjkkkkak.", //
      ".....jjkkkk..", //
    }},
  {"curly",
    {
      "..HHX.HXXH...", //
      ".HXXYHXYYXHX.", //
      "HXYXHXXXXHXXH", //
      "HXXHHXXHXHXYX", //
      "hHHXXHHHHXHXH", //
      "HXHXYXHXXHhHH", //
      "HXXHXHhXHhkhk", //
      "hHHHHXHhkkkk.", //
      "hHXHhHjkkEEk.", //
      ".HXXHhjkkeikk", //
      ".hHHhjkkkkkk.", //
      "..hh.jjkkkak.", //
      ".....jjkkkk..", //
    }},
  {"helmet",
    {
      "....SLLLL....", //
      "..SSLLWWWLL..", //
      ".sSSLLLWWLLL.", //
      "sSSSSLLLLLLLL", //
      "sSSSSSssssssL", //
      "sSSSSsVVVVVVs", //
      "sSMSSsVvvVVVV", //
      "sMwMSsVvVVVVV", //
      "sSMSSsVVVVVVV", //
      ".sSSSSsVVVVVs", //
      ".qsSSSSssssS.", //
      "..qssSSSSSs..", //
      "..qqqqqqqqq..", //
    }},
  {"bald",
    {
      ".............", //
      "....kkkkkk...", //
      "..jkkkknnkkk.", //
      ".jkkkkknnkkk.", //
      ".jkkkkkkkkkkk", //
      "jjkkkkkkkkkkk", //
      "hhjkkkkkkkkkk", //
      "hHhhjkkkkkkk.", //
      "hHhkjkjkkEEk.", //
      ".hhjjkkkkeikk", //
      ".hhhjkkkkkkk.", //
      "....jjkkkkak.", //
      ".....jjkkkk..", //
    }},
  {"crop",
    {
      ".............", //
      "....HHHHHH...", //
      "..HHXXXXXHHH.", //
      ".hHXXXXXXXXH.", //
      ".hHHXHXHXHXHH", //
      "hhHHHHHHHkHkk", //
      "hhHHhkhkkkkkk", //
      "hhHhjkkkkkkk.", //
      ".hhkjkjkkEEk.", //
      "..hjjkkkkeikk", //
      "....jkkkkkkk.", //
      "....jjkkkkak.", //
      ".....jjkkkk..", //
    }},
};
const Heads FRONT = {
  {"short",
    {
      "....HHHHHH...", //
      "..HHXXXXXHH..", //
      ".HHXXYYXXXHH.", //
      "hHXXYYXXXXXHh", //
      "hHXXXXXXXXXHh", //
      "hHXXHXXHXXHHh", //
      "hHHXhHHkHXhHh", //
      "hHhhkkhkkhkhh", //
      "hkkEEkkkEEkkh", //
      ".jkeikkkiekj.", //
      "..kkkkkkkkk..", //
      "..jkkkaakkj..", //
      "....jkkkj....", //
    }},
  {"long",
    {
      "....HHHHH....", //
      "..HHXXXXXHH..", //
      ".HXXXYYXXXXH.", //
      "hHXXYYXXXXXHh", //
      "hHXXXXHXXXXHh", //
      "hHXXXHhHXXXHh", //
      "hHXXHkkkHXXHh", //
      "hHXHkkkkkHXHh", //
      "hHXEEkkkEEXHh", //
      "hHHeikkkieHHh", //
      "hHHkkkkkkkHHh", //
      "hHHjkkaakjHHh", //
      "hHh.jkkkj.hHh", //
    }},
  {"ponytail",
    {
      "....HHHHH....", //
      "..HHXXXXXHH..", //
      ".HXXXYYXXXXH.", //
      "hHXXYYXXXXXHh", //
      "hHXHXXXXHXXHh", //
      "hHHXXHXXXHXHh", //
      "hHHHHkHHHkHHh", //
      "hHhkkkkkkkkhh", //
      ".kkEEkkkEEkk.", //
      ".jkeikkkiekj.", //
      "..kkkkkkkkk..", //
      "..jkkkaakkj..", //
      "....jkkkj....", //
    }},
  {"curly",
    {
      "..HXX.HXXH...", //
      ".HXYXHXYYXHH.", //
      "HXXXHXXXXHXXH", //
      "HXHHXXHXXXHXH", //
      "hHXXHXXHHXXHH", //
      "HXXHXHHXXHHXH", //
      "HXHHhkHHkhXXH", //
      "hHHhkkkkkkhHh", //
      "HXhEEkkkEEhXH", //
      "hHheikkkiehHh", //
      ".Hhkkkkkkkhh.", //
      "..hjkkaakjh..", //
      "....jkkkj....", //
    }},
  {"helmet",
    {
      "....SLLLS....", //
      "..SLLWWWLLS..", //
      ".sSLLWWLLLSs.", //
      "sSSLLLLLLLSSs", //
      "sSsssssssssSs", //
      "MsVVVVVVVVVsM", //
      "wsVvvVVVVVVsw", //
      "MsVvVVVVVVVsM", //
      "MsVVVVVVVVVsM", //
      "sSsVVVVVVVsSs", //
      ".sSsssssssSs.", //
      "..qsSSSSSsq..", //
      "..qqqqqqqqq..", //
    }},
};

const Stamp &named(const Heads &heads, std::string_view style) {
  for (auto &[name, rows] : heads)
    if (style == name) return rows;
  return heads.begin()->second;
}
} // namespace

const Stamp &side_head(std::string_view style) { return named(SIDE, style); }
const Stamp &front_head(std::string_view style) { return named(FRONT, style); }
