/*
 * Holds the fixed list of sounds and leads from a requested name to an entry and its mp3 path. The
 * list is built once, on the first call of all(), and doesn't change afterwards, so pointers and
 * spans into it stay valid while the program runs. find() picks the entry for a name, and file()
 * on that entry gives the path.
 */
#include "sound/SoundTable.h"

#include <vector>

#include "runtime/base/Find.h"

std::span<const SoundInfo> SoundInfo::all() {
    static const std::vector<SoundInfo> table = [] {
        // The values follow the order of the fields: name, path, kind, factor, radius, weight. A
        // row that stops early keeps the defaults, so "get_item" is an Effect with factor 1 and no
        // radius or weight.
        std::vector<SoundInfo> sounds{{"BGM", "BGM", Music},
                                      {"main_bgm", "main_ui_sound/main_bgm", Music, 0.5},
                                      {"end_battle", "End_Battle", Music, 0.5},
                                      {"tank_engine", "Tank_Engine", Loop | Variants, 0.5, 50, 1},
                                      {"burn", "Burn", Loop, 1, 30, 2},
                                      {"bomber_prepare", "Bomber_Prepare", Loop, 1, 150, 5},
                                      {"tank_fire", "Tank_Fire", Variants, 1, 100, 3},
                                      {"explosion", "Explosion", Variants, 1, 100, 3},
                                      {"tank_crush", "Tank_Crush", Variants, 1, 150, 5},
                                      {"tank_impact", "Tank_Impact", Variants, 1, 30, 2},
                                      {"wall_impact", "Wall_Impact", Variants, 0.5, 30, 2},
                                      {"high_injury_explosion", "High_Injury_Explosion", Effect, 1, 100, 3},
                                      {"N2O", "Nitro_Boost", Effect, 1, 50, 3},
                                      {"bomber", "Bomber", Effect, 1, 200, 6},
                                      {"electromagnetic", "Electromagnetic", Effect, 1, 150, 3},
                                      {"radar_jamming", "Radar_Jamming", Effect, 1, 150, 3},
                                      {"repair_package", "Repair_Package", Effect, 1, 50, 3},
                                      {"get_item", "Get_Item"},
                                      {"hunter_mark", "Hunter_Mark", Effect, 0.8},
                                      {"jamming_receiver", "Jamming_Receiver"},
                                      {"cd_ready", "CD_Ready"},
                                      {"tank_reload", "Tank_Reload"},
                                      {"bottom", "Bottom"},
                                      {"bottom_button", "Bottom_Button"},
                                      {"show_vs", "ShowVS"}};
        // The loop variable is a std::string rather than a char pointer, so that + can join it to
        // the folder.
        for (const std::string name : {"FirstBlood", "DoubleKill", "TripleKill", "UltraKill", "Rampage",
                                       "Unstoppable", "WhickedSick", "MegaKill", "GodLike", "Ownage"})
            sounds.push_back({name, "special_event/" + name, Announcement});
        // These are plain effects whose file has the same name as the sound.
        for (const std::string name :
             {"attention", "attention_not_alert", "change", "clicked", "skill_clicked", "fund", "diamond",
              "pattern", "decal", "composedpattern", "technology", "camera", "level_up", "rank_level_up",
              "energy_fill", "enter_battle", "score", "exp", "buy_succeed"})
            sounds.push_back({name, "main_ui_sound/" + name});
        return sounds;
    }();
    return table;
}

// Cuts off the instance suffix before the search: "burn.7" is looked up as "burn". Without a dot,
// find() gives npos and substr() keeps the whole name. A name in the table must therefore not
// contain a dot, or it could not be found.
const SoundInfo* SoundInfo::find(std::string_view fullName) {
    return findBy(all(), &SoundInfo::name, fullName.substr(0, fullName.find('.')));
}

// The variant counts only for sounds with the Variants bit: "tank_fire" with variant 2 gives
// "assets/sound/Tank_Fire2.mp3", while "burn" gives "assets/sound/Burn.mp3" for any variant.
std::string SoundInfo::file(int variant) const {
    return "assets/sound/" + path + (is(Variants) ? std::to_string(variant) : "") + ".mp3";
}
