// Follows each link from a screen of one feature to a screen of another, and goes back.
#include <gtest/gtest.h>

#include "data/BattleInfo.h"
#include "data/LegionCodes.h"
#include "data/OfferInfo.h"
#include "data/StoreCodes.h"
#include "data/rows/StoreRows.h"
#include "game/garage/GarageManager.h"
#include "game/goals/AchievementManager.h"
#include "game/offers/Links.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameTables.h"
#include "game/player/LobbyMemory.h"
#include "game/player/NotificationManager.h"
#include "game/player/RoleManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/SeasonMessages.h"
#include "net/messages/SharedMessages.h"
#include "net/messages/TankMessages.h"
#include "screens/goals/QuestUI.h"
#include "screens/store/StoreUI.h"
#include "tests/fixture/PhoneStore.h"
#include "tests/fixture/PopUps.h"
#include "ui/core/UIViewManager.h"

namespace {

using UI = ExhibitionUI;

// Returns the pages that the back button leads to, then the current page and its mode.
std::string way(Game& game) {
    // Pages open over several frames, so the lists are read only after the game has come to rest.
    game.settle();
    std::string text;
    for (const BackInfo& behind : lobby().backList()) text += behind.uiName + " ";
    // Cuts the first four characters off the current name, which the names in the back list don't
    // carry. On the main page the back list is empty and the result is just "_mainUI".
    return text + lobby().getCurrentUIName().substr(4);
}

// Settles before each look, because closing one dialog can let the next one open. The loop ends
// only when nothing has come up.
void closeDialogs(Game& game) {
    while (game.settle(), views().topView()) views().clear();
}

// Removes the digits, so that a running countdown doesn't make two texts differ.
std::string withoutDigits(std::string text) {
    // The number of digits doesn't matter either: "10:00" and "9:59" both become ":".
    std::erase_if(text, [](char letter) { return letter >= '0' && letter <= '9'; });
    return text;
}

// Presses the back button until the main page is open. Each press must go back by exactly one page.
void goHome(Game& game) {
    closeDialogs(game);
    // The number of steps is fixed before the first press. A button that does nothing therefore
    // can't cause an endless loop, and one that skips a page shows up in a failed press or in the
    // last check.
    for (size_t steps = lobby().backList().size(); steps > 0; --steps) {
        game.press("top/back_button");
        closeDialogs(game);
    }
    EXPECT_EQ(way(game), "_mainUI");
}

}  // namespace

TEST(Links, EachKindOfSaleLeadsToItsGoods) {
    using enum SALE_TYPE;
    // Each row holds the kind of sale, the pages expected on the way, and a check that the goods
    // themselves are in view. Packages and cards open over the main page, so their way is
    // "_mainUI" alone.
    const struct {
        SALE_TYPE type;
        const char* way;
        std::function<bool(uint32_t model)> shows;
    } links[]{
        {TANK, "_mainUI _bottomUI _garageUI", [](uint32_t model) { return garage().prevSelected == model; }},
        {PATTERN, "_mainUI _bottomUI _tankExteriorUI",
         [](uint32_t model) { return lobby().previewedLooks.pattern == model; }},
        {DECAL, "_mainUI _bottomUI _tankExteriorUI",
         [](uint32_t model) { return lobby().previewedLooks.decal == model; }},
        {UPGRADE, "_mainUI _upgradeUI", [](uint32_t) { return lobby().has(InformationPanel.name); }},
        {LIMIT_TIME_MARKET_BOX, "_mainUI _storeTabUI Store_Mode:",
         [](uint32_t) { return StoreUI::instance()->mode() == STORE_UI_TYPE::BOX; }},
        {PAKEAGE, "_mainUI", [](uint32_t) { return Hands::sees("sale/buy_button"); }},
        {CARD_ACTIVITY, "_mainUI", [](uint32_t) { return Hands::sees("card_activity"); }},
    };
    Game game;
    for (const auto& link : links) {
        SCOPED_TRACE(num(link.type));
        // The list must hold a sale of each kind in the table; the ASSERT below stops the test
        // before a missing one is dereferenced.
        const auto& promotions = sales().salesMessageOfPromotions();
        const auto sale = std::ranges::find(promotions, num(link.type),
                                            [](const auto& sale) { return sale->info->sales_type; });
        ASSERT_NE(sale, promotions.end());
        const uint32_t model = (*sale)->info->sales_model_id;
        Links::onSalesPromotionGot(**sale);
        // way() must come before shows(), since it settles the game and the page is complete only
        // then.
        EXPECT_EQ(way(game), link.way);
        EXPECT_TRUE(link.shows(model)) << game.screen();
        // Each link has to start from the main page, or the pages of the last one would still be
        // in the back list.
        goHome(game);
    }

    // The page shows the goods of the link, not the first ones on sale.
    Links::setSales(num(PATTERN), 3);
    game.settle();
    EXPECT_EQ(lobby().previewedLooks.pattern, 3u);
    goHome(game);
    // For composed patterns the number names an offer, not a pattern. Number 22 stands for pattern
    // 2 with its second duration, so both the preview and the chosen duration are checked.
    constexpr uint32_t SecondDurationOfPattern2 = 22, ForAnotherTier = 52;
    // The three kinds take the same number and must lead to the same page, pattern and duration.
    for (const SALE_TYPE type : {COMPOSE_PATTERN_ALL, COMPOSE_PATTERN_DIAMOND, COMPOSE_PATTERN_PICEC}) {
        Links::setSales(num(type), SecondDurationOfPattern2);
        EXPECT_EQ(way(game), "_mainUI _bottomUI _tankExteriorUI");
        EXPECT_EQ(lobby().previewedLooks.composedPattern, 2u);
        EXPECT_EQ(garage().currentTimeMode, 2u);
        goHome(game);
    }
    for (const auto& [kind, tab] : {std::pair{MERCHANDISE_TYPE::FUND_TYPE, "Fund"},
                                    std::pair{MERCHANDISE_TYPE::DIAMOND_TYPE, "Diamond"}}) {
        // Looks up a product of the kind in the game's table, so the test depends on no product
        // id. The kind then decides which tab of the store opens.
        const auto product = GameTables::PRODUCT_INFO().find(&DB_PRODUCT_INFO::merchandise_type, num(kind));
        Links::setSales(num(MERCHANDISE), product->product_id);
        EXPECT_EQ(way(game), std::string("_mainUI _storeTabUI Store_Mode:") + tab);
        goHome(game);
    }
    // These must leave the player where he is, with no dialog. MERCHANDISE is among them although
    // it opens the store above: with the number 9999 it must lead nowhere.
    for (const SALE_TYPE nowhere : {ENERGY, FULL_ENERGY, DELIVERNOW, FAK, BATTLE, TANK_SHOW, MERCHANDISE}) {
        Links::setSales(num(nowhere), 9999);
        EXPECT_EQ(way(game), "_mainUI");
        EXPECT_FALSE(views().topView());
    }
    // The pattern doesn't fit the current tank, so a message appears and the page with the
    // patterns stays closed.
    Links::setSales(num(COMPOSE_PATTERN_ALL), ForAnotherTier);
    game.see("ALART_AGSALES_CHANGETANK");
    EXPECT_EQ(way(game), "_mainUI");
}

TEST(Links, EachNotificationOpensItsWindow) {
    Game game({.prepare = withPopUps});
    // Lets the pop-ups of the sign-in appear and closes them, so that the windows seen later come
    // from the notifications pushed here.
    game.wait(2000);
    closeDialogs(game);

    const auto notice = make<XMO_Server_Notice>();
    notice->description = "The hall closes at noon.";
    const auto bonus = make<XMO_Server_Bonus_200>();
    bonus->description = "A gift for your patience.";
    const auto tank = make<XMO_Got_Super_Tank>();
    tank->model_id = 9;
    XMO_Level_Up_Bonus_200 rise;
    rise.level_up_type = num(RANK_LEVEL_UP_TYPE::RANK);
    rise.bonus_level = 3;
    // Asks for the achievements, which arrive by the settle below. The table takes the first of
    // them with at(0), which throws on an empty list.
    achievements().getAchievementList();
    roles().localGameCenterID = "G:1";  // an account to which the player could bind his role
    game.settle();

    using Check = std::function<bool()>;
    // These three helpers return closures that are called long after the helper has ended, so each
    // captures its argument by value.
    const auto says = [](std::string sign) -> Check { return [=] { return Hands::sees(sign); }; };
    const auto opens = [](auto key) -> Check {
        // The name alone is not enough: the view must also have its window before it counts as
        // open.
        return [=] { return lobby().has(key.name) && lobby().view(key.name)->window(); };
    };
    const auto quests = [](QUESTUI_TYPE tab) -> Check {
        // QuestUI has an instance only while it exists, so the pointer is tested before the mode
        // is read.
        return [=] { return QuestUI::instance() && QuestUI::instance()->mode() == tab; };
    };
    using enum Notification::Type;
    // The payload has the type of param1, which can hold a message, a plain number or a callback.
    // Rows without one leave it empty.
    const struct {
        Notification::Type type;
        Check shown;
        decltype(Notification::param1) payload = {};
    } told[]{
        {SERVER_NOTICE, says(notice->description), notice},
        {SERVER_BONUS, says(bonus->description), bonus},
        {CHAT_BLOCKED, says("CHAT_ABUSE")},
        {FACEBOOK_SHARE_SUCCEED, says("FACEBOOK_SHARE_SUCCEED")},
        {FACEBOOK_SHARE_FAILED, says("FACEBOOK_SHARE_FAILED")},
        {GOLD_TANK, says("TANK_NAME_DRACO"), tank},
        {RANK_LEVEL_UP, opens(enterLevelUpUI), make<RankLevelUpInfo>(0, rise)},
        {VIP_LEVEL_UP, opens(enterVipLevelUpUI), 2u},
        {ACHIEVEMENT, opens(enterAchievementDialogUI), achievements().achievementViewInfos().at(0)},
        {ACHIEVEMENT_LOGIN, says("~You have earned")},
        {SHOW_NEED_BIND_GC, says("~keep your progress")},
        {BIND_ACCOUNT, says("~to the account")},
        {SHOW_TASK, quests(QUESTUI_TYPE::QUEST_MODE)},
        {SHOW_CHALLENGE_MODE, quests(QUESTUI_TYPE::CHALLENGE_MODE)},
        {SHOW_ACHIEVEMENT, quests(QUESTUI_TYPE::ACHIEVEMENT_MODE)},
        {SHOW_PACKAGE_SALE, opens(enterPackageSale)},
        {SHOW_LOGIN_BOUNS, opens(enterLoginBounsUI)},
        {SHOW_PICKUP, opens(enterFifthAnniversaryUI)},
        {SHOW_STATISTICS, says("DIALOG_NEED_SHOW_STATISTICS")},
        {REFRESH_ARMY, opens(ChatPanel),
         Callback<>(&lobby(), [] { lobby().enterExclamationUI(ExclamationOverlay::CHAT_MODE, 3); })},
        {JOIN_LEAVE_ARMY, opens(MyLegionPage)},
    };
    for (const auto& [type, shown, payload] : told) {
        SCOPED_TRACE(type);
        // If the window were already there, the wait below would succeed at once and prove nothing
        // about the notification.
        ASSERT_FALSE(shown());
        notifications().pushNotification({type, Notification::PRIORITY_TOP, payload});
        game.until(shown, "the window of notification " + std::to_string(type));
        closeDialogs(game);
    }
    EXPECT_FALSE(lobby().has(ExclamationPanel.name));  // closed by opening the legion's page
    // closeDialogs leaves pages open, and the last row has opened the legion's page, so the way
    // back must be walked too.
    goHome(game);
}

TEST(Links, EachPageIsFoundAsItWasLeftAfterALookAtTheMail) {
    // The way also names the tab or mode, such as "Battle_Mode:Team", so a page that comes back on
    // its first tab is noticed.
    const struct {
        std::vector<const char*> presses;  // the buttons to press, beginning on the main page
        const char* way;
    } pages[]{
        {{"week_button", "Small_Button_3"}, "_mainUI _leaderboardUI LeaderBoard_Type:Global_Person"},
        {{"legion_button"}, "_mainUI _MyLegionMainUI Legion_Type:"},
        {{"legion_button", "history_button"}, "_mainUI _MyLegionMainUI Legion_Type:Legion_History"},
        {{"legion_button", "land_button"}, "_mainUI _MyLegionMainUI Legion_Type:Legion_Land"},
        {{"showroom_button"}, "_mainUI _myShowRoomUI"},
        {{"option_button", "language"}, "_mainUI _optionUI"},
        {{"vip_icon_button"}, "_mainUI _UserStatisticsUI"},
        {{"GCT2_TITLE", "about_button"}, "_mainUI _TankChampionshipsLBUIB"},
        {{"LANDWAR_BATTLE_INFO_TYPE", "button_rank"}, "_mainUI _legionCommandMainUI"},
        {{"next_button", "garage_button"}, "_mainUI _bottomUI _garageUI"},
        {{"next_button", "upgrade_button"}, "_mainUI _bottomUI _upgradeUI"},
        {{"next_button", "technology_button"}, "_mainUI _bottomUI _TechnologyUI"},
        {{"next_button", "customize_button"}, "_mainUI _bottomUI _tankExteriorUI"},
        {{"next_button", "battle_button", "tab_button_02"}, "_mainUI _bottomUI _battleUI Battle_Mode:Team"},
    };
    Game game;
    for (const auto& page : pages) {
        SCOPED_TRACE(page.way);
        // Both calls belong to the loop: a dialog that opens with a page would otherwise cover the
        // next button.
        for (const char* sign : page.presses) game.press(sign), closeDialogs(game);
        EXPECT_EQ(way(game), page.way);
        // The whole text of the screen is kept, to be compared after the return. Running
        // countdowns would change it, so the digits are left out on both sides.
        const std::string before = withoutDigits(game.screen());
        game.press("mail_button");
        game.settle();
        EXPECT_EQ(lobby().currentUIName(), UI::MAIL_UI_STR);
        game.press("top/back_button");
        closeDialogs(game);
        // The back list must be as it was too, with no trace of the mail page in it.
        EXPECT_EQ(way(game), page.way);
        EXPECT_EQ(withoutDigits(game.screen()), before);
        goHome(game);
    }
}

TEST(Links, TheSeasonStripOpensWhoeverIsInView) {
    Game game;
    game.settle();
    const XMO_Thumbnail_List& boards = *lobbyMemory().mainSeasonList;
    // Pairs the first title of each board with the dialog that it should open. at(0) throws if a
    // board is empty, so the test can't go on with nothing to look for.
    const std::pair<std::string, std::string_view> rows[]{
        {boards.individual_list.at(0)->title, enterPersonalInfoUI.name},
        {boards.legion_list.at(0)->title, enterLegionInfoUI.name},
        {boards.land_list.at(0)->title, enterLandWarArmyListDetailInfoUI.name}};
    for (const auto& [title, dialog] : rows) {
        game.see("main_season/" + title);  // waits for this title, since the strip shows one after the other
        game.wait(1000);
        // The same slot serves all three titles, so what opens depends on the one shown at this
        // moment.
        game.press("main_season/slot");
        game.settle();
        EXPECT_TRUE(lobby().has(dialog)) << dialog;
        // Closes the dialog so that the next title can be seen and pressed.
        game.press("close");
    }
}

TEST(Links, TheTankOnShowOpensItsPackage) {
    Game game({.prepare = [](Game& game) {
        withPopUps(game);
        // Level and rank are set before the player signs in, so that the package is on offer to
        // him from the start.
        game.role().setLevelAndRank(12, 4);
    }});
    game.wait(2000);
    // Clears what opened by itself, so that the package seen below must come from the button.
    closeDialogs(game);
    game.press("package_button");
    game.see("sale/buy_button");
    EXPECT_TRUE(game.sees("sale/TAURUS PACK")) << game.screen();
}

TEST(Links, AnAdvertForMoneyComesOnlyToWhoCanPay) {
    const auto isOffered = [](Game& game) {
        // Gives the first pop-up three seconds and each later one a second after the last was
        // cleared. The answer is false only once none follows, so an advert that waits behind
        // other windows is still found.
        for (game.wait(3000); game.settle(), views().topView(); game.wait(1000)) {
            if (game.sees("sale/TAURUS PACK")) return true;
            views().clear();
        }
        return false;
    };
    // Both games get the same preparation, so the means of payment is what sets them apart.
    const auto prepare = [](Game& game) {
        withPopUps(game);
        game.role().setLevelAndRank(12, 4);
    };
    {
        // The store is declared before the game that uses it, so it is destroyed after it. The
        // block ends both before the desktop game begins.
        PhoneStore store(DeviceKind::Android);
        Game phone(store.setup(prepare));
        EXPECT_TRUE(isOffered(phone));
    }
    // No phone store is set up here, so the same player must not be shown the package.
    Game desktop({.prepare = prepare});
    EXPECT_FALSE(isOffered(desktop));
}
