// Who the people are: townspeople dressed by their names, and those who have a look of their own.
#include "engine/render/draw.hpp"
#include "game/fx/figure.hpp"

namespace {
using Words = std::vector<const char *>;
using Colors = std::vector<Color>;

// Turns a name into a Look and a motion into a Pose, which PIXEL::frame makes into a picture.
// Strangers are rolled: dress() draws an outfit from a seed, lets the first role whose words are
// in the name override parts of it, then adjusts the result to age, sex, place and hat. Characters
// in LOOKS skip chance and are copied from their row once, into a map that named(), crew() and
// draw() share through look(). pose() keeps no state; it derives blink, stride and breath from the
// time and velocity it is given.
const Colors SKIN{std::begin(ART::SKIN_COLORS), std::end(ART::SKIN_COLORS)},
  HAIR{"#2a1d16", "#5a3a22", "#a8652c", "#e3c27a", "#b8342a", "#1a1a1a", "#7a5a3a", "#8a7a6a"},
  TOPS{"#8a3a2e", "#3a5a8a", "#5a6a32", "#8a6a3a", "#4e3a62", "#a8783a", "#2e5a5a", "#7a4a5a", "#6a4a32", "#3a6a4a",
    "#9a5a2a", "#4a4a6a", "#7a6a5a", "#a84a4a", "#3a4a3a", "#5a7a9a"},
  BOTTOMS{"#3a3440", "#4a3a2e", "#2e3a2e", "#3e3448", "#55504a", "#2a3448", "#5a4a3a", "#3a3a3a"},
  ACCENTS{"#c8a048", "#d8d0b8", "#a84838", "#4a8aa8", "#e8c870", "#6a8a4a", "#b88858", "#8a6aa8"},
  SHIRTS{"#e0d8c0", "#c8c0a8", "#d8c8a8", "#b8c8d0", "#e8e0d0"}, BOOTS{"#4a3428", "#2a2420", "#5a4030", "#3a3038"},
  BRIGHT{"#d84a3a", "#3a8ad8", "#e8b830", "#4ab868", "#c858a8"}, GREY{"#dcdcdc", "#b8b8b8", "#e8e4dc"},
  WILD{"#5a4a3a", "#4a5a3a", "#6a4a32", "#4a4a52", "#7a5a3a", "#3e4a4a"};

// An empty list and a list holding an empty string differ: without .hat a person keeps the hat
// chance gave, while {""} takes it off, as for doctors. A word that stands twice in a list is
// likelier to be picked.
struct Role { // what is left empty stays as chance gave it; of several, one is picked
  Words words;
  Words build = {}, outfit = {}, hat = {}, beard = {};
  std::vector<int> glasses = {};
  Words sleeves = {}, item = {};
  bool tall_boots = false;
  Colors suit = {}, accent = {};
  bool bright = false, grey = false;
};
// Earlier entries win, so their order is part of the data. An "apprentice smith" meets the smith's
// words first and gets an apron; "technician" is listed twice, and the scientists' entry is
// reached before the mechanics'.
const Role ROLES[] = {
  {.words = {"kid", "child", "young", "boy", "girl", "yard-girl", "lad", "lass", "pip"},
    .build = {"child"},
    .outfit = {"tunic", "overalls", "tunic"},
    .hat = {"", "", "cap", "beanie"},
    .bright = true},
  {.words = {"smith", "blacksmith", "forge", "farrier", "anvil"},
    .build = {"stout", "avg"},
    .outfit = {"apron"},
    .hat = {"", "bandana"},
    .beard = {"", "full", "mustache"},
    .sleeves = {"short"},
    .item = {"hammer"},
    .accent = {"#6a4a2a"}},
  {.words = {"barkeep", "bartender", "cook", "brewer", "innkeeper", "tapster", "chef", "baker", "brewmaster"},
    .build = {"stout", "avg"},
    .outfit = {"apron"},
    .hat = {"", "", "bandana"},
    .sleeves = {"short"},
    .item = {"mug"},
    .accent = {"#e8e0d0"}},
  {.words = {"dr.", "doctor", "surgeon", "medic", "healer", "nurse", "physician"},
    .outfit = {"labcoat"},
    .hat = {""},
    .glasses = {true},
    .suit = {"#e6e9ee"}},
  {.words = {"scientist", "researcher", "analyst", "technician", "chemist"},
    .outfit = {"labcoat"},
    .hat = {""},
    .glasses = {true, false},
    .suit = {"#e6e9ee"}},
  {.words = {"scholar", "archivist", "librarian", "sage", "scribe", "keeper", "curator", "historian", "lorekeeper",
     "clerk", "survey", "surveyor", "counter"},
    .outfit = {"robe", "coat"},
    .hat = {"", "", "hood"},
    .glasses = {true, true, false},
    .item = {"book"}},
  {.words = {"apprentice", "prentice", "novice", "student", "cadet"},
    .build = {"slim", "avg"},
    .outfit = {"tunic", "vest", "jacket"},
    .hat = {"", "cap", "beanie"},
    .item = {"", "book", ""}},
  {.words = {"priest", "priestess", "monk", "acolyte", "mender", "oracle", "seer", "pilgrim", "mystic", "listener",
     "sister", "brother", "nun"},
    .outfit = {"robe"},
    .hat = {"hood", "hood", "headscarf"},
    .item = {"", "staff", "lantern"}},
  {.words = {"elder", "old", "grandmother", "grandfather", "granny", "gran", "matriarch", "patriarch"},
    .build = {"old"},
    .outfit = {"robe", "coat", "dress"},
    .hat = {"", "", "headscarf", "wide"},
    .beard = {"", "long", "full"},
    .item = {"staff"},
    .grey = true},
  {.words = {"guard", "warden", "watchman", "watch", "sergeant", "officer", "marshal", "sentry", "soldier", "trooper",
     "customs", "inspector", "constable"},
    .build = {"avg", "tall", "stout"},
    .outfit = {"armor"},
    .hat = {"helm", "cap", "helm"},
    .tall_boots = true,
    .accent = {"#a84838"}},
  {.words = {"captain", "commander", "admiral", "harbourmaster", "harbormaster", "lord", "lady", "governor", "mayor",
     "magistrate", "chancellor", "reeve", "dyke-reeve"},
    .build = {"tall", "avg"},
    .outfit = {"coat"},
    .hat = {"wide", "cap", ""},
    .beard = {"", "", "full", "mustache"},
    .tall_boots = true,
    .accent = {"#c8a048"}},
  {.words = {"miner", "digger", "prospector", "quarryman", "driller", "delver", "tunneler", "puller", "pullers",
     "hauler"},
    .build = {"stout", "avg"},
    .outfit = {"overalls"},
    .hat = {"hardhat"},
    .beard = {"", "stubble", "full"},
    .sleeves = {"short"},
    .accent = {"#e8b830"}},
  {.words = {"mechanic", "engineer", "tinker", "shipwright", "wright", "fixer", "rigger", "welder", "machinist",
     "technician"},
    .outfit = {"overalls"},
    .hat = {"goggles", "goggles", "cap", ""},
    .sleeves = {"short", "long"},
    .item = {"wrench"}},
  {.words = {"farmer", "gardener", "grower", "herder", "shepherd", "beekeeper", "orchardist", "planter", "glass-mender",
     "rope-walk", "roper", "weaver", "spinner", "sheep", "burner", "cutter", "baskets", "basket", "withies", "reeds",
     "farm"},
    .outfit = {"overalls", "tunic", "dress"},
    .hat = {"wide", "wide", "headscarf", ""},
    .item = {"basket", ""},
    .accent = {"#d8b868"}},
  {.words = {"fisher", "fisherman", "sailor", "dockhand", "boatman", "ferryman", "deckhand", "net-mender", "angler",
     "bosun"},
    .outfit = {"coat"},
    .hat = {"beanie", "beanie", "wide"},
    .beard = {"", "full", "stubble"},
    .tall_boots = true,
    .suit = {"#d8b030", "#3a5a8a", "#2e4a5a"}},
  {.words = {"pilot", "flier", "courier", "runner", "racer", "navigator", "scout"},
    .outfit = {"jacket"},
    .hat = {"goggles", "goggles", "cap"},
    .tall_boots = true},
  {.words = {"hunter", "tracker", "trapper", "ranger"},
    .outfit = {"coat", "jacket", "vest"},
    .hat = {"hood", "", "bandana"},
    .beard = {"", "stubble", "full"},
    .tall_boots = true,
    .suit = {"#6a4a2a", "#4a5a32", "#5a4a3a"}},
  {.words = {"trader", "merchant", "shopkeeper", "vendor", "dealer", "broker", "peddler", "chandler", "quartermaster",
     "factor", "fence", "tailor", "jeweller", "jeweler"},
    .outfit = {"vest", "coat", "vest", "dress"},
    .hat = {"", "wide", "cap", ""},
    .beard = {"", "mustache", ""},
    .glasses = {false, false, true},
    .accent = {"#c8a048"}},
  {.words = {"crier", "herald", "bard", "singer", "minstrel", "player", "dancer", "storyteller"},
    .outfit = {"tunic", "dress", "vest"},
    .hat = {"cap", "wide", ""},
    .bright = true},
  {.words = {"lodgewarden", "steward", "host", "hostess", "landlady", "landlord"},
    .outfit = {"dress", "vest", "apron"},
    .hat = {"", "headscarf"},
    .item = {"", "lantern"}},
  {.words = {"lamp-keeper", "lamplighter", "lampkeeper"},
    .outfit = {"coat"},
    .hat = {"hood", "cap"},
    .item = {"lantern"}},
  {.words = {"pit", "brawler", "fighter", "champion", "gladiator", "boxer"},
    .build = {"stout", "tall"},
    .outfit = {"vest"},
    .hat = {"bandana", ""},
    .beard = {"", "stubble", "full"},
    .sleeves = {"short"}},
};
// An index into ROLES, counted from 0. An entry added above the scientists' must raise it, or
// dress() would give scientists someone else's clothes.
constexpr int SCIENTIST = 4;
// Women have no beards, and men no dresses. Names tell, and most of hers end in "a"; these don't.
constexpr const char *WOMEN[] = {"mrs.", "miss", "madam", "lady", "widow", "aunt", "mother", "grandmother", "granny",
  "gran", "matriarch", "sister", "nun", "priestess", "lass", "bette", "bibi", "brigid", "corrie", "dorrit", "emm",
  "gunnvor", "hanne", "hesper", "ilse", "imke", "ines", "jorunn", "juno", "lene", "linnet", "lise", "lotte", "mags",
  "maud", "odalys", "odile", "ottilie", "pru", "ruth", "sabine", "solveig", "tamsin", "tansy", "tove"};
bool womanly(std::string_view word) { // "yard-girl", "signalwoman", "greta"
  return word.size() > 2 &&
    (ends(word, "a") || ends(word, "woman") || ends(word, "girl") || ends(word, "wife") || ends(word, "mistress"));
}

// The rows of LOOKS are filled by position, so the order here is their order. The last three may
// be left out from the end only: orla has no flags but writes 0 to reach her lantern.
struct Named {
  const char *id, *build, *outfit, *hat, *style;
  Color suit, skin, hair, legs, accent, shirt, boots;
  int more = 0;
  const char *beard = "", *item = "";
};
constexpr int TALL = 1, SHORT = 2, GLASSES = 4, PATCH = 8; // boots, sleeves
// The first row is also what look() shows for an unknown id. Since crew() takes the first id a
// member's name begins with, pell_hask has to stay above pell; further down it would be dressed as
// pell.
constexpr Named LOOKS[] = {
  {"kestrel", "tall", "coat", "wide", "ponytail", "#2e6a62", "#eabf98", "#2a1d16", "#2a3038", "#c8a048", "#d8d0b8",
    "#3a2a20", TALL},
  {"ashe", "stout", "coat", "", "crop", "#6a6878", "#d39b6e", "#8a8a90", "#2a2a34", "#d8d0f0", "#b8b0c8", "#2a2420",
    TALL, "stubble"},
  {"vey", "slim", "jacket", "goggles", "short", "#a8402e", "#e8c0a0", "#2a1a14", "#3a3440", "#ffd060", "#e0d8c0",
    "#4a3428", TALL},
  {"oskar", "stout", "armor", "", "crop", "#5a6470", "#eabf98", "#8a6a48", "#3a3440", "#8a9aa8", "#c8c0a8", "#2a2420",
    TALL, "full"},
  {"sefa", "slim", "vest", "bandana", "braid", "#4a6a3a", "#a8724a", "#c8a060", "#3a3a2e", "#3a4a2a", "#c8c0a0",
    "#4a3428", TALL | SHORT},
  {"hakon", "tall", "coat", "", "long", "#3a4a5a", "#f6d7c3", "#c8c8d0", "#2a2e38", "#2a3440", "#c8d0d8", "#2a2420",
    TALL, "stubble"},
  {"pip", "child", "tunic", "bandana", "short", "#7a5a3a", "#eabf98", "#c87838", "#3a3440", "#c84040", "#e0d8c0",
    "#4a3428"},
  {"ines", "avg", "coat", "", "bun", "#6a3a34", "#d39b6e", "#9a9aa0", "#3a3440", "#c8a048", "#e0d8c0", "#3a2a20", TALL,
    "", "lantern"},
  {"garrow", "old", "coat", "wide", "crop", "#5a4a3a", "#eabf98", "#c8c8c8", "#3a3440", "#4a3a2a", "#b8a888", "#2a2420",
    TALL | PATCH, "full", "staff"},
  {"brigid", "stout", "apron", "bandana", "braid", "#4a5a6a", "#f6d7c3", "#b8342a", "#3a3440", "#8a5a32", "#c8c0a8",
    "#2a2420", TALL | SHORT, "", "hammer"},
  {"orla", "slim", "robe", "headscarf", "long", "#2e4a5e", "#a8724a", "#2a1d16", "#2a3038", "#e8c870", "#d8d0b8",
    "#3a2a20", 0, "", "lantern"},
  {"ragna", "tall", "jacket", "", "braid", "#8a2e2e", "#eabf98", "#e3c27a", "#2a3038", "#e8c870", "#e8e0d0", "#2a2420",
    TALL},
  {"first_warden", "tall", "armor", "helm", "long", "#8a7a5a", "#b8aa8c", "#988a6c", "#6a5e48", "#ffd27a", "#a89a78",
    "#5a5040", TALL},
  {"jory_brand", "stout", "vest", "bandana", "crop", "#5a4a3a", "#d39b6e", "#2a1d16", "#3a3440", "#a84838", "#c8c0a8",
    "#2a2420", TALL | SHORT, "full"},
  {"edda_vin", "avg", "coat", "", "bun", "#4a5a7a", "#f6d7c3", "#a8652c", "#3a3440", "#c8a048", "#e0d8c0", "#3a2a20",
    GLASSES, "", "book"},
  {"tobin_reyes", "slim", "jacket", "goggles", "short", "#8a6a3a", "#a8724a", "#1a1a1a", "#2e3a2e", "#d8d0b8",
    "#e0d8c0", "#3a2a20", TALL},
  {"pell_hask", "tall", "coat", "hood", "short", "#4a5a32", "#eabf98", "#7a5a3a", "#3a3a2e", "#3a4a2a", "#c8c0a0",
    "#4a3428", TALL, "stubble"},
  {"ansel_kroy", "avg", "labcoat", "", "short", "#e6e9ee", "#eabf98", "#8a7a6a", "#3a4150", "#a84838", "#b8c8d0",
    "#2a2420", GLASSES, "mustache"},
  {"nyx_arrow", "slim", "armor", "", "ponytail", "#3a4a6a", "#7a4e30", "#e8e8f0", "#2a2e38", "#7fd8ff", "#b8c8d0",
    "#2a2420", TALL},
  {"wex_dunmore", "stout", "overalls", "goggles", "curly", "#c8742c", "#f6d7c3", "#b8342a", "#3a3440", "#e8b830",
    "#c8c0a8", "#2a2420", SHORT, "", "wrench"},
  {"lise", "slim", "overalls", "cap", "braid", "#3a5a8a", "#eabf98", "#b8342a", "#3a3440", "#c8a048", "#e0d8c0",
    "#3a2a20"},
  // The expedition.
  {"brenn", "old", "labcoat", "", "short", "#e6e9ee", "#eabf98", "#dcdcdc", "#3a4150", "#4a8aa8", "#b8c8d0", "#2a2420",
    GLASSES, "full"},
  {"okafor", "avg", "labcoat", "", "curly", "#e6e9ee", "#7a4e30", "#2a1d16", "#3a4150", "#4a8aa8", "#b8c8d0", "#2a2420",
    GLASSES},
  {"arnesen", "tall", "labcoat", "", "short", "#e6e9ee", "#f6d7c3", "#e3c27a", "#3a4150", "#4a8aa8", "#b8c8d0",
    "#2a2420", 0, "stubble"},
  {"varn", "avg", "labcoat", "", "long", "#e6e9ee", "#d39b6e", "#5a3a22", "#3a4150", "#4a8aa8", "#b8c8d0", "#2a2420"},
  {"sana", "avg", "labcoat", "", "long", "#e6e9ee", "#a8724a", "#2a1d16", "#3a4150", "#4a8aa8", "#b8c8d0", "#2a2420"},
  {"pell", "slim", "labcoat", "", "curly", "#e6e9ee", "#eabf98", "#a8652c", "#3a4150", "#4a8aa8", "#b8c8d0", "#2a2420"},
  {"rafe", "stout", "overalls", "goggles", "short", "#c8742c", "#4a2e1e", "#2a1d16", "#3a4150", "#4a8aa8", "#b8c8d0",
    "#2a2420", SHORT},
  {"moss", "avg", "labcoat", "", "ponytail", "#e6e9ee", "#f6d7c3", "#e3c27a", "#3a4150", "#4a8aa8", "#b8c8d0",
    "#2a2420"},
};
} // namespace

// The order of the steps matters: base draws, then the role's, then rules that strike out what
// doesn't go together, then the place, and last the fit of hair below the hat, which needs the
// final hat. The same name, seed, scientist flag and place give the same Look.
Look FOLK::dress(std::string_view who, uint64_t seed, bool scientist, std::string_view place) {
  std::string name = lower(who);
  // Hyphens don't split, so "lamp-keeper" is one word and isn't taken for the scholars' "keeper".
  std::vector<std::string> words = split(name, " ,'");
  auto says = [&](std::string_view word) {
    // A plain word has to match a whole word: "goldsmith" is no "smith". A hyphenated one may be
    // found anywhere in the name, so "net-menders" still counts as "net-mender".
    return std::find(words.begin(), words.end(), word) != words.end() ||
      (word.find('-') != word.npos && name.find(word) != name.npos);
  };
  static const Role NOBODY{};
  const Role *role = scientist ? &ROLES[SCIENTIST] : &NOBODY;
  for (const Role &r : ROLES)
    if (role == &NOBODY && std::any_of(r.words.begin(), r.words.end(), says)) role = &r;

  // The draws and their order make the same person the same on every visit.
  Rng rng(seed);
  Look l{.folk = true};
  l.skin = rng.pick(SKIN), l.hair = rng.pick(HAIR);
  l.style = rng.pick({"short", "long", "ponytail", "curly", "bald", "bun", "crop", "braid"});
  l.build = rng.pick({"avg", "avg", "slim", "stout", "tall"});
  l.outfit = rng.pick({"tunic", "vest", "coat", "dress", "jacket", "tunic"});
  l.hat = rng.pick({"", "", "", "cap", "wide", "beanie", "bandana", "headscarf"});
  l.beard = rng.pick({"", "", "", "", "stubble", "full", "mustache"});
  l.glasses = rng.chance(.1), l.sleeves = rng.chance(.75) ? "long" : "short";
  l.suit = rng.pick(TOPS), l.legs = rng.pick(BOTTOMS), l.accent = rng.pick(ACCENTS), l.shirt = rng.pick(SHIRTS);
  l.boots = rng.pick(BOOTS), l.tall_boots = rng.chance(.3);

  // Draws only for lists that have something in them, so from here on the number of draws depends
  // on the role. The order of the calls below is therefore part of how a person turns out.
  auto set = [&](auto &field, const auto &from) {
    if (!from.empty()) field = rng.pick(from);
  };
  set(l.build, role->build), set(l.outfit, role->outfit), set(l.hat, role->hat), set(l.beard, role->beard);
  set(l.glasses, role->glasses), set(l.sleeves, role->sleeves), set(l.item, role->item);
  l.tall_boots |= role->tall_boots;
  set(l.suit, role->suit), set(l.accent, role->accent);
  if (role->bright) l.suit = rng.pick(BRIGHT);
  // The name's own "old" counts too: an "old smith" keeps the apron and gains grey hair and the
  // old build. Since child is read after this, an "old pip" is dressed as a grown person.
  if (role->grey || says("old") || says("elder")) l.hair = rng.pick(GREY), l.build = "old";
  bool child = l.build == "child", woman = std::any_of(words.begin(), words.end(), womanly);
  for (const char *name : WOMEN) woman |= says(name);
  if (!woman && l.outfit == "dress") l.outfit = "tunic";
  if (child || woman) l.beard = "";
  if (child) l.item = "";
  // HAIR.back() is the ash tone and HAIR[1] a brown; reordering HAIR would break this test.
  if (child && l.hair == HAIR.back()) l.hair = HAIR[1]; // ash makes one old
  // The coin is tossed only for bald grown men, since the tests before it end the expression. Half
  // of them stay bald.
  if (l.style == "bald" && (child || woman || rng.chance(.5))) l.style = "crop";
  // Children and women can't be bald any more at this point, so the beard they lost above doesn't
  // come back.
  if (l.style == "bald" && l.hat.empty() && rng.chance(.3)) l.beard = "full";

  auto any = [](const std::string &word, auto... of) { return ((word == of) || ...); };
  // The place comes after the role and can undo it: in the city a captain's wide hat comes off. A
  // place not listed here changes nothing.
  if (place == "desert") {
    if (l.hat.empty() && rng.chance(.6)) l.hat = rng.pick({"headscarf", "wide", "hood"});
  } else if (place == "ice") {
    if (any(l.hat, "", "cap")) l.hat = rng.pick({"beanie", "hood", "beanie"});
    l.sleeves = "long";
    if (any(l.outfit, "tunic", "vest", "dress")) l.outfit = "coat";
  } else if (place == "city") {
    if (any(l.hat, "wide", "headscarf")) l.hat = "";
  } else if (place == "wild") {
    if (any(l.outfit, "tunic", "dress", "vest") && rng.chance(.7)) l.outfit = "coat";
    if (any(l.hat, "", "cap", "wide") && rng.chance(.5)) l.hat = rng.pick({"hood", "beanie", "bandana"});
    l.tall_boots = true;
    // Suits the role insisted on survive: hunters keep their greens and browns, and a bright child
    // stays bright.
    if (role->suit.empty() && !role->bright) l.suit = rng.pick(WILD);
  }
  // Hair has to fit below what is worn over it.
  if (any(l.hat, "helm", "hood", "headscarf") && any(l.style, "bald", "crop")) l.style = "short";
  // Long hair under these hats is cut in half of the cases, and the coin is tossed only when both
  // hat and hair are on the lists. Caps and bandanas are left out and go with long hair.
  if (any(l.hat, "helm", "hood", "headscarf", "hardhat", "beanie", "goggles", "wide") &&
    any(l.style, "long", "ponytail", "braid") && rng.chance(.5))
    l.style = "short";
  return l;
}

// An id is built once and kept for good. Map entries don't move when others are added, so the
// references and pointers handed out by look(), named() and crew() stay valid.
const Look &PERSON::look(const std::string &id) {
  static std::map<std::string, Look> known;
  auto [i, fresh] = known.try_emplace(id);
  if (!fresh) return i->second;
  // An id without a row ends up with the first one, kestrel, and is stored that way under its own
  // name.
  const Named *n = LOOKS;
  for (const Named &one : LOOKS)
    if (id == one.id) n = &one;
  Look &l = i->second;
  l.folk = true, l.build = n->build, l.outfit = n->outfit, l.hat = n->hat, l.style = n->style, l.beard = n->beard;
  l.suit = n->suit, l.skin = n->skin, l.hair = n->hair, l.legs = n->legs, l.accent = n->accent, l.shirt = n->shirt;
  l.boots = n->boots, l.item = n->item, l.sleeves = n->more & SHORT ? "short" : "long";
  l.tall_boots = n->more & TALL, l.glasses = n->more & GLASSES, l.patch = n->more & PATCH;
  return l;
}
const Look *PERSON::named(const std::string &name) {
  // Only the last word counts: "Old Garrow" finds garrow. Without a space rfind gives npos, and
  // npos + 1 wraps to 0, so the whole name is taken. An id without a row gives null, unlike
  // look(), which would answer with kestrel.
  std::string id = lower(name.substr(name.rfind(' ') + 1));
  for (const Named &l : LOOKS)
    if (id == l.id) return &look(id);
  return nullptr;
}
// Compares beginnings in table order and looks up the row's id instead of the member's, so names
// that start with vey share one cached entry. Null if none fits.
const Look *PERSON::crew(const std::string &member) {
  for (const Named &l : LOOKS) // vey_sallow is vey
    if (begins(member, l.id)) return &look(l.id);
  return nullptr;
}

// Three cases, tried in order: in the air, moving sideways faster than 12, and standing. Aim and
// blink are worked out first because all three carry them.
Pose PERSON::pose(Vec2 velocity, double t, bool on_floor, Vec2 aim, double facing) {
  Pose p{.aim = unit(aim), .eye = mod(t, 3.7) > 3.58 ? "closed" : "open"};
  if (!on_floor) {
    static const Pose RISE{.lean = .12, .legs = {.75, 1.4, -.35, .7}, .arm_back = {2.3, .3}, .arm_front = {-.6, .4}},
      FALL{.legs = {.25, .45, -.15, .3}, .arm_back = {1.6, .5}, .arm_front = {1.3, .4}};
    // Downward speed is positive. At -150 or less this is RISE, at 300 or more FALL, and at 0, the
    // top of the jump, a third of the way between them.
    Pose air = mix(RISE, FALL, clamp((velocity.y + 150) / 450, 0, 1));
    air.aim = p.aim, air.eye = p.eye;
    return air;
  }
  double speed = abs(velocity.x);
  if (speed > 12) {
    bool forward = sign(velocity.x) == sign(facing);
    // Hair streams against the motion, 2.4 at a speed of 200, and goes into p before run_pose()
    // receives it.
    p.hair = {(forward ? -.012 : .012) * speed, std::sin(18 * t)};
    // Going backward runs the cycle in reverse through a negative phase. The second value stays
    // between .35 and 1: a speed of 150 gives .75, and slow steps keep the .35.
    p = ART::run_pose(forward ? 9 * t : -9 * t, clamp(speed / 200, .35, 1), p);
    if (!forward) p.lean = -.08;
    return p;
  }
  double breath = std::sin(2.6 * t);
  // A comparison, so bob is 0 or 1: a whole pixel for a bit over a third of each breath, with
  // nothing in between.
  p.bob = breath > .4;
  p.arm_back = {.12 + .03 * breath, .25}, p.arm_front = {-.08, .3};
  p.lean = .02 * std::sin(.8 * t);
  return p;
}

Texture PERSON::draw(Draw &d, const std::string &id, const Pose &pose, double facing, Vec2 feet) {
  Texture t = PIXEL::frame(pose, look(id));
  // Feet are what the caller knows; the place the picture hangs from lies 15 pixels above them.
  // Rounding keeps it on whole pixels, and the negative scale mirrors it for facing left. A facing
  // of 0 counts as right.
  d.place(round(feet + Vec2{0, -15}), 0, {facing < 0 ? -1 : 1, 1}).pic(t, PIXEL::OFFSET).place();
  return t;
}
