// The record of a game: a row a field. What is not named with an underscore is saved.
//   F(type, name, value at the start of a new game, flags)   see record.hpp for the flags
// clang-format off

// The explorer, goods, ship and progress
F(std::string, difficulty, "easy", KEEP | SLOT_ONLY) // difficulty id "easy", "normal" or "hard"
F(bool, god_mode, false, KEEP | UNSAVED) // developer god mode: the player takes no damage and double-jumps without limit
F(std::string, player_name, "Explorer", PLAIN) // the explorer's name; texts that hold "{name}" show it
F(Color, hair_color, "#5a3a22", PLAIN) // the explorer's hair colour
F(Color, skin_color, "#eabf98", PLAIN) // the explorer's skin colour
F(std::string, hair_style, "short", PLAIN) // the explorer's hair style id
F(Value, flags, Value::dict(), PLAIN) // story and progress facts: a key that is there is set
F(int64_t, credits, 0, PLAIN) // money
F(int64_t, scrap, 0, PLAIN) // salvage: a currency and a building material
F(Value, items, Value::dict(), PLAIN) // item id to count: consumables, tonics, reagents, fish, trophies and materials
F(Value, gear, Value::dict(), PLAIN) // suit gear and key items owned, id to true
F(Value, active_jobs, Value::list(), PLAIN) // accepted jobs, each {"id", "board", "progress"}
F(Value, finished_jobs, Value::dict(), PLAIN) // job id to the number of times it was finished
F(std::string, ship_id, "wayfinder", PLAIN) // the hull in use (a "ships" id of the shop)
F(Value, owned, first_parts(), PLAIN) // ship hulls and parts owned, id to true
F(Value, equipped, first_fit(), PLAIN) // the ship's fitted parts: "weapon", "shield", "engine" (ids), "jump" (id or "")
F(double, ship_hull, -1.0, PLAIN) // the ship's hull points between scenes; -1 means full
F(int64_t, fuel, 4, PLAIN) // fuel cells in the ship (capacity 4, or 8 with the reserve tank)
F(Value, abilities, Value::dict(), PLAIN) // suit abilities unlocked (ids of ABILITY_NAMES), id to true
F(Value, ground_weapons, Value::list(), PLAIN) // suit weapon ids in the order they were gained; MAIN_WEAPONS
F(int64_t, ground_weapon_index, 0, PLAIN) // index of the selected special weapon
F(int64_t, energy_tanks, 0, PLAIN) // energy tanks, each one more point of maximum health on foot
F(int64_t, tank_pieces, 0, PLAIN) // pieces toward the next energy tank (TANK_PIECES = 5 make one)
F(Value, keycards, Value::dict(), PLAIN) // keycards held: location id, colon, colour
F(Value, collected, Value::dict(), PLAIN) // changes to rooms that stay: room id, colon, cell or word
F(int64_t, relics, 0, CARRY) // Razer relics, the currency of mods, sockets and honours
F(Value, mods_owned, Value::dict(), CARRY) // relic mods owned (shards included), id to true
F(Value, mods_fitted, Value::list(), CARRY) // relic mods fitted, in socket order (only the first mod_sockets count)
F(Value, crew_hired, Value::dict(), CARRY) // crew members hired, id to true
F(Value, crew_aboard, Value::list(), PLAIN) // crew ids in the ship's berths
F(int64_t, ng_plus, 0, PLAIN) // New Game+ cycle: 0 on a first play, one more on each New Game+
F(Value, crew_loyal, Value::dict(), CARRY) // crew members won loyal, id to true
F(Value, weapon_kills, Value::dict(), CARRY) // suit weapon id to kills made with it (weapon mastery)
F(Value, mod_sets, two_lists(), CARRY) // two saved mod loadouts, each a list of mod ids
F(Value, pairs_found, Value::dict(), CARRY) // mod pairs discovered, pair id to true
F(Value, mods_tuned, Value::dict(), CARRY) // relic mods tuned, id to true
F(int64_t, mod_sockets, 1, CARRY) // relic-mod sockets owned
F(int64_t, mod_kills, 0, PLAIN) // kills counted toward the next heal of the "kill_heal" effect
F(Value, bestiary, Value::dict(), CARRY) // creature id to kills (study and mastery)
F(Value, weapon_levels, Value::dict(), CARRY) // suit weapon id to its bore level (1 when missing)
F(Value, notes_sold, Value::dict(), CARRY) // creatures whose study notes were sold, id to true
F(Value, flawless, Value::dict(), CARRY) // bosses beaten without being hit, boss id to true
F(Value, swift, Value::dict(), CARRY) // bosses beaten swiftly, boss id to true
F(Value, peddler, Value::dict(), PLAIN) // the wandering peddler of this system: {"at": port location id, "stock": list of offers}
F(Value, shards, Value::dict(), CARRY) // relic shards, mod id to the shard's definition
F(int64_t, shard_count, 0, CARRY) // shards ever made; the next shard's id is "shard_" + the new count
F(std::string, blessing, "", PLAIN) // the shrine blessing in force; cleared on landing and on leaving for space
F(Value, echoes, Value::dict(), PLAIN) // boss echoes laid to rest, boss id to true
F(Value, charts, Value::list(), PLAIN) // treasure charts held, each {"level", "x", "y"}
F(int64_t, charts_dug, 0, PLAIN) // treasure charts dug up
F(int64_t, pit_best, 0, CARRY) // best wave reached in the Pit
F(int64_t, rival_wins, 0, CARRY) // wins over the rival hunter (3 end the rivalry)
F(Value, moonbeasts, Value::dict(), CARRY) // Hunter's Moon beasts slain, location id to true
F(std::string, hunters_moon, "", PLAIN) // location under the Hunter's Moon in this system
F(std::string, omen, "", PLAIN) // omen rolled on the last jump
F(std::string, omen_world, "", PLAIN) // location where the omen holds
F(int64_t, familiar_kills, 0, CARRY) // kills made by familiars (familiar levels)
F(int64_t, hunter_xp, 0, CARRY) // experience toward the next hunter level
F(int64_t, hunter_level, 1, CARRY) // hunter level
F(Value, attuned, Value::dict(), CARRY) // attunement path id to steps taken
F(Value, boons, Value::list(), CARRY) // boons and bonds taken, by id
F(Value, boon_offer, Value::list(), CARRY) // boon or bond ids on offer to choose from (empty when none)
F(Value, vows, Value::list(), CARRY) // vows sworn, by id
F(Value, vows_kept, Value::dict(), CARRY) // vow id to the bosses beaten under it, {boss id: true}
F(int64_t, _hits_taken, 0, KEEP) // blows the player has taken this run; compared before and after by wagers
F(int64_t, pilot_kills, 0, CARRY) // ships destroyed in space (pilot rank)
F(Value, mod_wake_kills, Value::dict(), CARRY) // relic mod id to kills made toward its awakening
F(Value, weak_known, Value::dict(), CARRY) // creature id to the weaknesses learnt, {kind: true}
F(Value, bestiary_loot, Value::dict(), CARRY) // creature id to the loot kinds seen from it, {kind: true}

// Where the explorer is
F(std::string, current_level, "", KEEP) // room the player is in or about to enter
F(std::string, room_entry, "", KEEP) // how the room is entered
F(int64_t, ground_health, -1, KEEP) // the player's health carried between rooms; -1 means full
F(std::string, current_system, "", PLAIN) // star system the ship is in
F(std::string, space_location, "", PLAIN) // location the ship is at or landed on; "" in open space after a jump
F(std::string, last_station, "", PLAIN) // last location docked at (a ship lost in space is towed there)
F(Value, anomaly, Value::dict(), PLAIN) // the anomaly site rolled in this system: {"type", "system", "pos"} or empty
F(std::string, pending_cutscene, "", KEEP) // cutscene the cutscene scene plays next
F(Value, checkpoint, Value::dict(), PLAIN) // {"level": room id} and, once a checkpoint was touched, "pos": its position

// Saving and the fade
F(std::string, save_dir, "saves", KEEP | UNSAVED) // folder of the slot saves: "saves" in the user data folder
F(int64_t, save_slot, 0, KEEP | UNSAVED) // save slot in use, 1 to 3; 0 = none (no saving, no autosave)
F(double, play_time, 0.0, PLAIN) // seconds played in this game; also the slot file's "time"
F(bool, _autosave_due, false, KEEP) // an autosave was asked for and is written by the next per-frame update
F(Vec2, savestate_pos, Vec2(), KEEP | UNSAVED) // where a restore puts the player or ship (zero = the scene's own spawn)
F(bool, _fading, false, KEEP) // a scene change is under way

// Tonics, gun perks, the crew's call
F(Value, _tonics, Value::dict(), PLAIN) // tonic item id to seconds left of its effect
F(Value, ascended, Value::dict(), CARRY) // suit weapons ascended, id to true
F(Value, perk_alt, Value::dict(), CARRY) // suit weapons switched to their alternative perk, id to true
F(double, _crew_call_cd, 0.0, KEEP) // seconds until the crew call can be used again
F(double, _keen, 0.0, KEEP) // seconds left of the keen state (every player hit is critical)
F(bool, _shrine_landing, false, LANDING) // a shrine was rolled on this landing

// Activity rules (quarries, lodge, nests, runwisps, fishing, echoes, wagers, the Pit, trials, races, the Moot, fervor)
F(int64_t, provings_won, 0, CARRY) // proving grounds won
F(bool, _proving_landing, false, LANDING) // a proving ground was rolled on this landing
F(bool, _glimmer_landing, false, LANDING) // a glimmer was rolled on this landing
F(bool, _cache_landing, false, LANDING) // a cache was rolled on this landing
F(std::string, meal, "", PLAIN) // meal in force; it lasts one further landing
F(bool, meal_fresh, false, PLAIN) // the meal was eaten since the last landing and survives the next one
F(Value, apexes, Value::dict(), CARRY) // apex creatures brought down, creature id to true
F(bool, _apex_landing, false, LANDING) // an apex appeared on this landing
F(Value, quarry, Value::dict(), PLAIN) // this landing's quarry {"kind", "world", "got"}; empty when none
F(int64_t, quarries_taken, 0, CARRY) // quarries completed
F(int64_t, lodge_stage, 0, CARRY) // stages of the hunters' lodge rebuilt (0 to 5)
F(Value, commissions, Value::list(), PLAIN) // open lodge commissions, each {"key", "base"}
F(double, _commission_t, 0.0, KEEP) // seconds until the next check of the commissions
F(bool, _lodge_fed, false, LANDING) // the lodge meal was taken on this landing
F(int64_t, rested, 0, PLAIN) // rested experience left (that much further experience counts double)
F(Value, pales, Value::dict(), CARRY) // pale creatures brought down, creature id to true
F(int64_t, nests_broken, 0, CARRY) // brood nests broken
F(int64_t, _nests_landing, 0, LANDING) // brood nests placed on this landing (a per-landing limit applies)
F(int64_t, wisps_caught, 0, PLAIN) // runwisps caught
F(Value, links_walked, Value::dict(), PLAIN) // room links walked, key to true; the key is the room left, ">" and the room entered
F(Value, _wisp, Value::dict(), LANDING) // the runwisp under way {"target", "left", "time", "steps"}; empty when none
F(bool, _wisp_landing, false, LANDING) // a runwisp was started on this landing
F(Value, _wisp_ok, Value::dict(), KEEP) // room id to whether a runwisp may pass through it (cache)
F(int64_t, fish_caught, 0, CARRY) // fish caught
F(Value, legends_landed, Value::dict(), CARRY) // legendary fish landed, fish id to true
F(Value, deep_echoes, Value::dict(), PLAIN) // boss id to deep echoes of it beaten
F(Value, _deep_landing, Value::dict(), LANDING) // bosses whose deep echo appeared on this landing, id to true
F(int64_t, wager_streak, 0, PLAIN) // wagers won in a row (broken by a landing whose wager was lost)
F(Value, _wager, Value::dict(), PLAIN) // this landing's wager {"id", "need", "got", "won", "hits", "long"}
F(Value, _tally, Value::dict(), PLAIN) // this landing's tally {"kills", "xp", "credits", "relics", "best"}
F(int64_t, _pit_wave, 0, KEEP) // the Pit's current wave
F(std::string, _pit_call, "", KEEP) // the Pit's current call ("" or a call id such as "blood")
F(Value, _trial, Value::dict(), KEEP) // the trial under way {"job", "level", "kills", "left", "failed"}; empty when none
F(bool, _moon_told, false, KEEP) // the Hunter's Moon was announced on foot in this system
F(bool, _rival_landing, false, LANDING) // a rival hunter appeared on this landing
F(int64_t, race_wins, 0, CARRY) // races won
F(int64_t, race_losses, 0, CARRY) // races lost
F(bool, vey_beaten, false, CARRY) // the duellist Vey was beaten
F(int64_t, vey_rematches, 0, CARRY) // rematches won against Vey
F(bool, _vey_landing, false, LANDING) // Vey was met on this landing
F(bool, _race_landing, false, LANDING) // a race is on for this landing
F(int64_t, _race_rooms, 0, LANDING) // rooms walked on this landing toward the race
F(bool, _race_out, false, LANDING) // the race opponent has appeared on this landing
F(int64_t, moot_wins, 0, CARRY) // Moot champions beaten
F(int64_t, moot_bouts, 0, CARRY) // Moot bouts fought
F(int64_t, moot_clean, 0, CARRY) // Moot bouts won without being hit
F(bool, _moot_landing, false, LANDING) // the Moot crier was met on this landing
F(int64_t, _friend, -1, LANDING) // index of the Moot friend visiting on this landing; -1 none
F(bool, _friend_out, false, KEEP) // the Moot friend has appeared on this landing
F(bool, grand_moot_won, false, CARRY) // the grand Moot was won
F(int64_t, _grand_left, 0, LANDING) // bouts left in the grand Moot under way
F(int64_t, ashe_wins, 0, CARRY) // wins over the hunter Ashe
F(bool, moonbeast_out, false, KEEP) // the Hunter's Moon beast has appeared in this system
F(int64_t, _fervor, 0, KEEP) // fervor stacks
F(double, _fervor_left, 0.0, KEEP) // seconds until the fervor stacks lapse

// Hunter progression rules (honours, surge, arts, weaves)
F(Value, honours, Value::dict(), CARRY) // honour id to points spent in it
F(std::string, surge_art, "burst", CARRY) // the chosen surge art
F(double, _fury, 0.0, PLAIN) // the fury gauge, 0 to 1, that fills toward a surge
F(double, _surge_left, 0.0, PLAIN) // seconds left of the surge in progress
F(Value, surge_uses, Value::dict(), CARRY) // surge art id to uses (its rank)
F(Value, art_uses, Value::dict(), CARRY) // hunter's art id to uses (its rank)
F(int64_t, _cast_n, 0, KEEP) // running number of hunter's art casts
F(Value, _cast_hits, Value::dict(), KEEP) // cast number to the creatures it has hit (the last 12 casts)
F(Value, weaves_found, Value::dict(), CARRY) // named weaves found, key to true

// Activity rules (lodge guests, trades, records)
F(int64_t, guest_seed, 0, KEEP) // random number rolled on every landing that picks lodge guests and Moot opponents
F(bool, _guest_gifted, false, LANDING) // the lodge guest's gift was given on this landing
F(Value, trades, Value::dict(), PLAIN) // trade chain id to steps done
F(Value, records, Value::dict(), CARRY) // counters and bests kept by the activities

// Discovery rules
F(int64_t, troves_broken, 0, PLAIN) // troves broken
F(Value, rooms_seen, Value::dict(), PLAIN) // rooms entered, id to true
F(bool, _fresh_landing, false, PLAIN) // true from a landing until its first room is noted

// Grudge rules
F(Value, grudge, Value::dict(), PLAIN) // the creature that downed the player and took credits {"kind", "world", "name", "rank", "purse"}
F(int64_t, grudges_settled, 0, CARRY) // grudges settled
F(bool, grudge_out, false, LANDING) // the grudge creature has appeared on this landing

// Title, dye, sparring and feat rules
F(std::string, title, "", CARRY) // the title worn
F(Value, titles_seen, Value::dict(), CARRY) // titles already looked at or announced, id to true
F(Value, kept_trophies, Value::list(), CARRY) // the lodge trophy wall's mounts, refreshed before every slot save
F(Value, titles_won, Value::dict(), CARRY) // titles ever earned, id to true
F(std::string, scarf_dye, "", CARRY) // the scarf dye worn ("" the default colour)
F(Value, dyes_seen, Value::dict(), CARRY) // scarf dyes found, id to true
F(int64_t, spar_wins, 0, CARRY) // sparring wins
F(bool, _spar_landing, false, LANDING) // a sparring bout was won on this landing (no second bout until the next landing)
F(Value, feats, Value::dict(), CARRY) // feats done, id to true
F(Value, _weave_times, Value::list(), KEEP) // clock times, in seconds, of the weave casts of the last 6 seconds

// Activity rules (the companion, spoor, the warden, the greenhouse, the gallery, the revenant, fables, the Long Night)
F(Value, pip_trip, Value::dict(), PLAIN) // the companion's hunting trip under way {"home", "left"}; empty when none
F(Value, pip_spoils, Value::dict(), PLAIN) // spoils of a finished trip waiting to be handed over {"home", "credits", "items", "relics"}
F(int64_t, pip_trips, 0, CARRY) // hunting trips completed
F(bool, pip_proven, false, CARRY) // the young hunter's proving duel was won
F(bool, _pip_landing, false, LANDING) // the proving duel was offered on this landing
F(int64_t, _pip_tries, 0, KEEP) // times the proving duel was offered this run
F(int64_t, spoor_hunts, 0, CARRY) // spoor trails run to ground
F(Value, _spoor, Value::dict(), LANDING) // this landing's spoor trail {"target", "script", "name", "found"}
F(bool, _spoor_landing, false, LANDING) // a spoor trail was rolled on this landing
F(int64_t, warden_wins, 0, CARRY) // First Warden trials won
F(bool, warden_clean, false, CARRY) // a First Warden trial was won without being hit
F(bool, _warden_landing, false, LANDING) // the warden trial was offered on this landing
F(bool, watch_feasted, false, CARRY) // the watch's feast was held
F(Value, cuttings, Value::dict(), CARRY) // world id to bloom cuttings held for the greenhouse
F(Value, garden, Value::list(), CARRY) // the greenhouse beds, each {} or {"world", "grown"}
F(Value, garden_bloomed, Value::dict(), CARRY) // world id to blooms harvested from the greenhouse
F(bool, _bloom_landing, false, LANDING) // a wild bloom was placed on this landing
F(int64_t, gallery_best, 0, CARRY) // best shooting-gallery score
F(int64_t, gallery_medal, 0, CARRY) // shooting-gallery medal reached, 0 to 3
F(Value, _titles_told, Value::dict(), KEEP) // titles announced this run, id to true
F(int64_t, revenant_wins, 0, CARRY) // wins over the relic revenant
F(bool, _revenant_landing, false, LANDING) // the revenant appeared on this landing
F(int64_t, _rhythm_ms, -100000, KEEP) // clock time in milliseconds of the last kill counted by the "rhythm" effect
F(bool, captain_freed, false, CARRY) // the captain's fable was ended
F(bool, king_slain, false, CARRY) // the fable king was slain
F(Value, fables_told, Value::dict(), CARRY) // fable id to the world it was told for
F(Value, fables_slain, Value::list(), CARRY) // fable ids whose beast is slain
F(int64_t, fable_rounds, 0, CARRY) // times the fables were told anew (each New Game+ after all were slain)
F(Value, hunt_worlds, Value::dict(), CARRY) // worlds where a hunt took place, id to true (fables are told for them)
F(int64_t, _fable_rooms, 0, LANDING) // rooms walked on this landing toward the fable beast
F(bool, _fable_out, false, LANDING) // the fable beast has appeared on this landing
F(int64_t, unkept_wins, 0, CARRY) // wins over the Unkept
F(int64_t, long_night_best, 0, CARRY) // most lamps kept lit in a Long Night
F(int64_t, long_night_wins, 0, CARRY) // Long Nights kept
// clang-format on
