/*
 * Tells which season cups the player holds, and which picture belongs to each. A cup type is an
 * index into a table that links a count in the profile to a picture name. Land-war cups also have
 * table rows with season ranges, which are compared with the state of the war. When a countdown
 * ends, update() clears the counts locally, and renew() fetches the profile again once a new
 * season has begun.
 */
#include "game/rankings/CupManager.h"

#include "data/GameQueries.h"
#include "data/PlayerCodes.h"
#include "data/Tables.h"
#include "data/rows/LegionRows.h"
#include "game/landwar/LandWarManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/PlayerMessages.h"

namespace {

using Profile = XMO_Attribute_Info_200;
using LandCup = DB_LAND_SEASON_TOPLIST_CUP;

// Points to a member of the profile, so that one piece of code can read the count of any cup type.
struct Kind {
    uint32_t Profile::* count;
    const char* picture;
};
// The order matters: type 1 is the first entry and type 5 the last. The land-war name ends in an
// underscore because a model id is added to it.
constexpr Kind Kinds[] = {{&Profile::person_cup, "PersonSeasonIcon"},
                          {&Profile::legion_cup, "LegionSeasonIcon"},
                          {&Profile::diamond_cup, "DiamondCup"},
                          {&Profile::tank_toplist_cup, "TankSeasonCup"},
                          {&Profile::land_toplist_cup, "LandWarCup_"}};

const Kind* kindOf(uint32_t type) {
    // Type 0 and types beyond the table give null, which isCup() reports as false.
    return type >= 1 && type <= std::size(Kinds) ? &Kinds[type - 1] : nullptr;
}

// Each land-war cup is for a range of seasons. It is current if the last season whose war is over
// (`lastDecided`) is in this range.
bool isCurrent(const Row<LandCup>& cup) {
    const LandWarManager* war = LandWarManager::instance();
    if (!war || !war->stage()) return false;
    // While the war of season 12 still runs, the last decided season is 11; after its end it is
    // 12. The signed 64-bit type lets serial 0 become -1 instead of wrapping around.
    const int64_t lastDecided = int64_t{war->stage()->season_serial} - (war->seasonWarEndTime() > 0);
    return lastDecided >= cup->cup_begin_season && lastDecided <= cup->cup_end_season;
}

Row<LandCup> currentLandCup() {
    const auto found = std::ranges::find_if(CupManager::LAND_WAR_CUP(), isCurrent);
    return found == CupManager::LAND_WAR_CUP().end() ? nullptr : *found;
}

}  // namespace

const Rows<LandCup>& CupManager::LAND_WAR_CUP() { return *table<LandCup>(); }

Row<LandCup> CupManager::getLandCupData(uint32_t model_id) {
    return LAND_WAR_CUP().find(&LandCup::model_id, model_id);
}

std::string CupManager::getCupImageName(uint32_t type, uint32_t model_id, uint32_t size) {
    std::string name = kindOf(type) ? kindOf(type)->picture : "";
    if (type == CUP_TYPE::LAND_WAR) {
        // A model_id of 0 stands for the current cup. For model 3 in the small size the result is
        // "LandWarCup_3_Small.png".
        const Row<LandCup> cup = model_id ? getLandCupData(model_id) : currentLandCup();
        name = cup ? name + std::to_string(cup->model_id) : "";
    }
    return name + (size == SMALL_SIZE ? "_Small" : size == BIG_SIZE ? "_Big" : "") + ".png";
}

bool CupManager::isCup(uint32_t type) { return kindOf(type) != nullptr; }

bool CupManager::hasCup(uint32_t type, uint32_t model_id) {
    const Profile* profile = GameQueries::current().xAttributeInfo();
    if (!profile || !kindOf(type) || profile->*kindOf(type)->count == 0) return false;
    // The other types have no model, and for land war a model_id of 0 asks for any cup, so a count
    // above zero is enough.
    if (type != CUP_TYPE::LAND_WAR || model_id == 0) return true;
    // Several rows may match the model; one whose seasons include the last decided one is enough.
    return std::ranges::any_of(LAND_WAR_CUP().where(&LandCup::model_id, model_id), isCurrent);
}

// The client removes old cups when its countdown ends, but only the profile has the number of new ones. So
// the profile is requested again when a new season begins.
void CupManager::renew(Holding& held, int64_t seconds) {
    // Must be read before `held` is replaced. The first known value doesn't count as a new season,
    // so it causes no request.
    const bool begins = held.isKnown && held.end <= 0;
    held = Holding(seconds);
    if (begins) Purchases::refetchProfile();
}

void CupManager::update() {
    Profile* profile = me().xAttributeInfo().get();
    if (!profile) return;
    // These three cups share one countdown and are cleared together.
    if (_topList.endsNow()) profile->person_cup = profile->legion_cup = profile->diamond_cup = 0;
    if (_tankSeason.endsNow()) profile->tank_toplist_cup = 0;
    if (_landWar.endsNow()) profile->land_toplist_cup = 0;
}
