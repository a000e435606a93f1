// The hostile ships of a system: they keep to their zones, and come back when nobody looks; one of them may have a
// price on it; and others wait for ships that cruise past.
#include "game/space/drift/raiders.hpp"
#include "engine/app.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/jobs.hpp"
#include "game/services/news.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/space/drift/lanes.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/foe.hpp"
#include "game/space/ships/friend.hpp"
#include "game/space/ships/player.hpp"

namespace {
constexpr double UNSEEN = 900; // beyond a zone's edge: only then does it fill up again
constexpr double FIRST_WAIT = 5, NEXT_WAIT = 75, ROLL_EVERY = 6; // seconds, the last of cruising
constexpr double FIRST_ROLL = 1.5; // of each cruise: from world to world it takes but three seconds
constexpr double GREAT_ONE = 3500; // px: so near him nobody else dares to
// Factors on the chance of an ambush: a chance of .1 becomes .05 within 1500 pixels of a lane and
// .15 farther out.
constexpr double NEAR_LANE = 1500, SAFER = .5, WILDER = 1.5;
constexpr const char *AMBUSH = "skirmish"; // its music
// The ambush music holds while a foe is within HUNTED pixels, and for CALM seconds after the last
// one was.
constexpr double HUNTED = 1800, CALM = 5;

// `alive` goes up in fill() and down when one of the zone's ships is destroyed. `next` is the time
// left until a replacement may come; it may run below 0 while the player is near.
struct Zone {
  Vec2 centre;
  double radius;
  std::vector<std::string> types;
  int count;
  double respawn, speed, size;
  int alive = 0;
  double next = 0;
};

// The result is never empty, so a pick from it always finds something. A missing list falls back
// silently; only one that is given but empty is reported.
std::vector<std::string> types_of(const Value &from) {
  auto types = from["types"].texts();
  if (types.empty() && from.has("types")) error("A list of raiders is empty: raider skiffs fly in their place.");
  if (types.empty()) types = {"raider_skiff"};
  return types;
}
// The distance is picked evenly, not the area, so ships gather towards the middle: half of them
// start within half the radius, which is a quarter of the zone.
Vec2 somewhere_in(const Zone &z) { return z.centre + polar(rnd.real(0, TAU), rnd.real() * z.radius); }

struct Raiders : Node {
  std::vector<Zone> zones;
  Ref<Foe> wanted;
  double wait = FIRST_WAIT, cruised = 0;
  double calm = -1; // since an ambush's last raider was near; below 0: the system's own music plays

  void enter() override {
    for (auto &[_, z] : sector()->system["spawn_zones"].items())
      zones.push_back({z("center", Vec2()), z("radius", 600.), types_of(z), z("count", 1), z("respawn", 45.),
        z("speed_mult", 1.), z("size_mult", 1.)});
    // The zones are filled only once the list is complete; it doesn't grow after that, so the
    // indexes kept by the ships' handlers stay right.
    for (size_t i = 0; i < zones.size(); i++)
      for (int n = 0; n < zones[i].count; n++) fill(i);
    add_wanted();
  }
  // Needs a player ship; step() returns early without one. A zone of radius 600 is unseen from
  // more than 1500 pixels away.
  bool unseen(const Zone &z) { return distance(player_ship()->pos, z.centre) > z.radius + UNSEEN; }

  void fill(size_t i) {
    Zone &z = zones[i];
    Foe *foe = add_foe(*parent(), rnd.pick(z.types), z.centre, z.radius, somewhere_in(z), [&](Foe &f) {
      for (double *n : {&f.type.pilot.max_speed, &f.type.pilot.thrust, &f.type.pilot.turn}) *n *= z.speed;
      f.type.look.size *= z.size;
    });
    // A ship that couldn't be made isn't counted as alive, so step() tries again after another
    // respawn time.
    if (!foe) return;
    z.alive++;
    // Each loss starts the zone's wait afresh, so a zone under steady attack doesn't refill
    // between kills.
    foe->destroyed.on(*this, [this, i] { zones[i].alive--, zones[i].next = zones[i].respawn; });
  }

  void add_wanted() {
    std::string job = GameState::wanted_ship_here();
    // These checks make it harmless to call on each step: without a job or a zone, or with the
    // wanted ship still about, nothing happens.
    if (job.empty() || zones.empty() || wanted) return;
    const Value &def = GameState::job_def(job);
    wanted =
      add_foe(*parent(), def("enemy", ""), zones[0].centre, zones[0].radius, somewhere_in(zones[0]), [&](Foe &f) {
        f.wanted = job;
        f.type.hull *= def("hp_mult", 4.);
        f.type.shield *= 1.5;
        f.type.look.size *= 1.3;
        f.type.guns.damage *= 1.3;
        f.type.look.color = lighten(f.type.look.color, .15);
      });
    if (wanted) toast(format("Wanted: %s is flying in this system.", {amid(def("elite_name", ""))}));
  }

  void step(double dt) override {
    PlayerShip *p = player_ship();
    if (!p) return;
    for (size_t i = 0; i < zones.size(); i++) {
      Zone &z = zones[i];
      if (!z.alive && distance(p->pos, z.centre) < z.radius) tell_empty(z);
      // The order matters: a full zone doesn't count down, and a short one counts down even in
      // sight, so a replacement may be due the moment the player is far enough away. One ship
      // comes at a time, with a whole respawn time before the next.
      if (z.alive >= z.count || (z.next -= dt) > 0 || !unseen(z)) continue;
      fill(i);
      z.next = z.respawn;
    }
    if (zones.size() && unseen(zones[0]) && !GameState::_fading)
      add_wanted(); // whoever took the job by hail needn't leave and come back
    wait -= dt;
    if (p->split == PlayerShip::CRUISING)
      lie_in_wait(*p, dt);
    else
      cruised = ROLL_EVERY - FIRST_ROLL;
    if (calm >= 0) calm_down(*p, dt);
  }

  // Whoever still needs some of them could wait there for ever.
  void tell_empty(const Zone &z) {
    // Checked first, since step() calls this again and again while the player is in an empty zone,
    // and the search through the jobs can then be spared.
    if (GameState::flags.has("empty_told")) return;
    auto flies = [&](const Value &def) { return std::count(z.types.begin(), z.types.end(), def("enemy", "")) > 0; };
    if (!GameState::open_job("bounty", flies).empty())
      hint("empty_told", "Nobody is left here. Others turn up once you've been gone for a minute or two.");
  }

  void lie_in_wait(PlayerShip &p, double dt) {
    const Value &how = sector()->system["interdiction"];
    // `cruised` grows only once `wait` has run out, because || stops at the first true part.
    if (!how.size() || wait > 0 || (cruised += dt) < ROLL_EVERY) return;
    // The roll is used up here, even if a boss close by then prevents the ambush.
    cruised = 0;
    if (SpaceBody *b = sector()->boss.get(); b && foes.has(*b) && distance(b->pos, p.pos) < GREAT_ONE) return;
    // A system without lanes keeps its plain chance. Otherwise to_lane() would report a huge
    // distance, and the whole system would count as wild.
    double far = to_lane(p.pos), wild = sector()->lanes.empty() ? 1 : far < NEAR_LANE ? SAFER : WILDER;
    if (rnd.chance(how("chance", .1) * wild)) interdict(how);
  }

  void calm_down(PlayerShip &p, double dt) {
    // Something else has changed the music meanwhile: stop watching and leave it alone, instead of
    // cutting it off with the system's own.
    if (Audio::current_music != AMBUSH) {
      calm = -1;
    } else if (nearest(foes, p.pos, HUNTED, [](SpaceBody &) { return true; })) {
      calm = 0;
    } else if ((calm += dt) > CALM) {
      calm = -1;
      Audio::music(sector()->system("music", ""), 3, true);
    }
  }
};
Group<Raiders> raiders{"raiders"};

const Rows<SpaceBuild> here{{"raiders", SpaceStage::FOES, [](Sector &s) { raiders.join(s.add<Raiders>()); }}};

const Rows<Word> words{
  {"fly", "TYPE X Y", "a ship of this type, hostile or not, is there", [](const std::string &line) -> std::string {
     auto w = split(line, " ");
     if (!sector() || w.size() < 3) return "in space, say which and where: fly raider_skiff 400 0";
     Vec2 at{real(w[1]), real(w[2])};
     // Friendly types are told apart by the galaxy data; anything else is tried as a foe, which
     // gets a zone of 600 pixels round the spot.
     if (GameState::data("galaxy")["friendly_types"].has(w[0]))
       add_friend(*sector(), w[0], at);
     else if (!add_foe(*sector(), w[0], at, 600, at))
       return "there is no such ship";
     return "";
   }}};
} // namespace

// Needs a sector with a ship and a Raiders node in it; none of them is checked. The ship needn't
// be in split: then the message is shown as a toast.
void interdict(const Value &how) {
  Sector &s = *sector();
  PlayerShip &p = *s.ship.get();
  std::string said = how("message", "Interdicted! Raiders pulled you out of split.");
  p.split ? p.drop_split(said) : toast_now(said);

  // A ship that hardly moves has no useful direction of flight, so its heading decides where the
  // fan opens.
  Vec2 way = p.velocity.length() > 1 ? unit(p.velocity) : polar(p.turn);
  auto types = types_of(how);
  const Value &count = how["count"];
  // The first entry is the least and the last the most, so a list with one number gives exactly
  // that many; without a list there are two or three.
  int n = count.size() ? int(rnd.whole(count.at(0)(2), count.at(count.size() - 1)(3))) : int(rnd.whole(2, 3));
  for (int i = 0; i < n; i++) { // in a fan ahead, all facing the ship
    // The fan spans 2.2 radians, and each ship takes the middle of its share: three stand at -.73,
    // 0 and .73 from the way ahead, two at -.55 and .55.
    double at = angle(way) + 2.2 * ((i + .5) / n - .5);
    // Their zone is centred 500 pixels ahead with a radius of 900, so all of them start inside it,
    // and so does the player.
    Foe *foe = add_foe(s, rnd.pick(types), p.pos + way * 500, 900, p.pos + polar(at, rnd.real(650, 850)),
      [&](Foe &f) { f.turn = at + PI; });
    if (foe) drop_in(s, foe->pos, polar(foe->turn), "#ff6a4a");
  }
  SHAKE::kick(.4);
  Audio::play("teleport_in", -2, .7);

  Raiders *r = raiders.first();
  // Set for ambushes from any caller, so no roll can bring another within 75 seconds.
  r->wait = NEXT_WAIT;
  // `calm` is left as it was in that case: only music started here has to be turned back by
  // calm_down().
  if (!among(Audio::current_music, s.system("music", "") + " " + AMBUSH)) return; // a greater fight has its own
  Audio::music(AMBUSH, .5);
  r->calm = 0;
}
const Rows<DataKey> keys{
  {"systems.spawn_zones", "<zone>...: where enemies are"},
  {"zone.center", "x,y!"},
  {"zone.radius", "pixels!"},
  {"zone.types", "$enemy...!"},
  {"zone.count", "count>=1!"},
  {"zone.respawn", "seconds: until they come again"},
  {"zone.size_mult", "factor"},
  {"zone.speed_mult", "factor"},
  {"systems.interdiction", "<ambush>: who may pull one out of split"},
  {"ambush.chance", "part<=1: for each flight"},
  {"ambush.types", "$enemy...!"},
  {"ambush.count", "least,most: of them"},
  {"ambush.message", "|"},
};
