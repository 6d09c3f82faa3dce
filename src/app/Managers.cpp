/*
 * Lists the features of a session for a FeatureRegistry that the caller passes in. The first list
 * names the managers to create, the second the types whose `update` functions run every frame. A
 * type may stand in one list alone: Fuel is created but not updated, while Log and Platform are
 * updated but not created here. Position counts separately in each list, so TechManager is created
 * before TopListManager but updated after it. The registry class is also the one through which
 * MessageLisenter delivers the server's messages.
 */
#include "analytics/Log.h"
#include "app/Lists.h"
#include "game/chat/MailManager.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/GarageManager.h"
#include "game/garage/ItemManager.h"
#include "game/garage/PatternDecalManager.h"
#include "game/garage/SpeedUpManager.h"
#include "game/garage/TankElementManager.h"
#include "game/garage/TankManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/garage/TechManager.h"
#include "game/goals/AchievementManager.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goals/CardGameManager.h"
#include "game/goals/LoginBounsManager.h"
#include "game/goals/PickUpEventManager.h"
#include "game/goals/QuestManager.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/AssistManager.h"
#include "game/legion/LegionColorManager.h"
#include "game/legion/LegionIconManager.h"
#include "game/legion/LegionMedalManager.h"
#include "game/matching/BattleActivityManager.h"
#include "game/matching/BattleManager.h"
#include "game/matching/TeamManager.h"
#include "game/offers/CouponManager.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/offers/VipManager.h"
#include "game/player/BattleResults.h"
#include "game/player/ChatLimits.h"
#include "game/player/FeatureRegistry.h"
#include "game/player/Fuel.h"
#include "game/player/GameStepManager.h"
#include "game/player/LobbyMemory.h"
#include "game/player/LocalNotificationManager.h"
#include "game/player/MissedBattleResults.h"
#include "game/player/NotificationManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlatformDataManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/player/RoleManager.h"
#include "game/player/ServerNews.h"
#include "game/player/SignCalendar.h"
#include "game/player/SignIn.h"
#include "game/rankings/CupManager.h"
#include "game/rankings/HOFManager.h"
#include "game/rankings/TankSeasonManager.h"
#include "game/rankings/TopListManager.h"
#include "game/store/ExchangeManager.h"
#include "game/store/IAPManager.h"
#include "game/store/MarketManager.h"
#include "platform/Platform.h"
#include "screens/tutorial/RookieGuide.h"
#include "social/SocialBonuses.h"

// Both lists are template arguments, so their order is fixed at compile time, and a new entry
// needs its declaration from the headers above. A new manager belongs behind those that its
// constructor uses; ahead of them, it would ask for something that does not exist yet. For
// example, a manager whose constructor reads OwnedTanks may stand anywhere after the second place.
// If it also has work to do in every frame, it must be added to the second list as well. Swapping
// two entries there changes which of them sees the other's changes within the same frame.
void addManagers(FeatureRegistry& registry) {
    // Created in this order whenever the splash screen starts a session. A constructor may read the tables
    // and use the managers listed before it, but there is no profile yet.
    registry.registerManagers<
        PlayerProfile, OwnedTanks, Fuel, Rewards, Purchases, BattleResults, LobbyMemory, ChatLimits,
        ServerNews, SignCalendar, SocialBonuses, SignIn, ItemManager, IAPManager, GarageManager, RoleManager,
        GameStepManager, TechManager, AchievementManager, HOFManager, TopListManager, SaleManager,
        QuestManager, ActiveChallengeManager, MailManager, LegionIconManager, AssistManager, VipManager,
        CouponManager, BattleActivityManager, PackageManager, NotificationManager, LocalNotificationManager,
        TankSeasonManager, BattleManager, ComposedPatternManager, TankManager, PatternManager, DecalManager,
        LandWarManager, TeamManager, PlatformDataManager, MissedBattleResults, LegionColorManager,
        MarketManager, TankElementManager, CupManager, CardGameManager, LegionMedalManager,
        PickUpEventManager, LoginBounsManager, TankSkinManager, TankSkinPieceManager, SpeedUpManager,
        ExchangeManager, RookieGuide>();

    // The `update` functions of these managers are called every frame, in this order.
    registry.registerUpdates<TopListManager, SaleManager, QuestManager, ActiveChallengeManager, Log,
                             VipManager, CouponManager, TankSeasonManager, BattleActivityManager,
                             LandWarManager, MarketManager, PlatformDataManager, Platform, TechManager,
                             IAPManager, CupManager, PickUpEventManager, LegionIconManager, TankManager,
                             BattleManager, MissedBattleResults, RookieGuide>();
}
