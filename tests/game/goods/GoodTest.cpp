/*
 * Checks how a Good built from a type, a model, an amount and a time unit presents itself: its
 * caption, its name in Japanese, its picture and icon, and the pieces of an amount. The Good is
 * called directly while a Game is running, without opening a page. Two tests walk through the
 * named reward types with models 0 to 60, whereas the others use tables of chosen cases. shown()
 * turns the pieces of an amount into a short string, so that layouts can be compared as text.
 */
#include "game/goods/Good.h"

#include <gtest/gtest.h>

#include "data/Named.h"
#include "tests/Game.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/core/UIViewResource.h"

namespace {

using enum REWARD_TYPE;

TEST(Good, HasACaptionForItsKindAndUnit) {
    Game game;
    // The unit decides how a duration reads: 48 hours become "2d", while 48 minutes stay "48m".
    // VIP_TIME gives "2d" even with MINUTES, so its amount counts as hours whatever the unit. An
    // unknown model (999) or type (200) must fall back to "Mystery prize".
    const std::pair<Good, const char*> cases[] = {
        {{FUND, 0, 1234567, Good::HOURS}, "1,234,567"}, {{DIAMOND, 0, -250, Good::HOURS}, "-250"},
        {{PATTERN, 1, 48, Good::HOURS}, "2d"},          {{PATTERN, 1, 48, Good::MINUTES}, "48m"},
        {{VIP_TIME, 0, 48, Good::MINUTES}, "2d"},       {{TANK, 5, 1, Good::HOURS}, "Corvus"},
        {{TANK, 999, 1, Good::HOURS}, "Mystery prize"}, {{200u, 0, 1, Good::HOURS}, "Mystery prize"}};
    for (const auto& [reward, caption] : cases) EXPECT_EQ(reward.caption(), caption);
}

TEST(Good, EveryModelIsCalledInThePlayersLanguage) {
    Game game({.setUpDevice = [](TestRuntime& device) { device.app.languageCode = "ja"; }});
    for (const REWARD_TYPE type : Named<REWARD_TYPE>) {
        for (uint32_t model = 0; model <= 60; ++model) {
            const std::string name = Good(type, model, 1, Good::HOURS).name();
            // A lowercase Latin letter betrays a text that was left in English; capitals and
            // digits are allowed.
            EXPECT_EQ(name.find_first_of("abcdefghijklmnopqrstuvwxyz"), name.npos)
                << name << ": " << num(type) << "/" << model;
        }
    }
}

TEST(Good, EveryModelOfEveryKindHasItsPictureAndItsIcon) {
    Game game;
    // A set, because several models may share a picture, which then needs to be loaded just once.
    std::set<std::string> pictures;
    for (const REWARD_TYPE type : Named<REWARD_TYPE>) {
        for (uint32_t model = 0; model <= 60; ++model)
            pictures.insert(Good(type, model, 1, Good::HOURS).picture());
        for (const char* size : {"NUMBER_MODE_SMALL", "NUMBER_MODE_NORMAL", "NUMBER_MODE_BIG"})
            Good(type, 1, 1, Good::HOURS).icon(size);
    }
    const auto holder = make<UIViewContainer2D>();
    std::vector<UIViewResource> wanted;
    for (const std::string& picture : pictures) wanted.push_back({picture, pictureUrl(picture)});
    holder->loadResources(wanted);
    game.settle();  // throws if a file is missing
    EXPECT_TRUE(holder->isLoadResourcesCompleted());
    holder->dispose();
}

// Describes the parts of an amount: "5" for a picture of digits, ":5" for text, "+" for an icon.
std::string shown(const LTPieces& pieces) {
    std::string text;
    for (const auto& piece : pieces) {
        if (const auto* run = std::get_if<TextRun>(&piece)) text += ":" + run->text;
        const auto* inlined = std::get_if<TextInline>(&piece);
        if (!inlined) continue;
        const auto& number = static_cast<const NodeGroup&>(*inlined->node);
        // The digits follow one leading character in the name, so a name of two characters stands
        // for one digit. The empty name is handled apart because size() - 1 would wrap round to a
        // huge number.
        const size_t digits = number.name.empty() ? 0 : number.name.size() - 1;
        // A child beyond the digits is taken for the icon: a name with one digit gives "5" with
        // one child and "+5" with two, and an unnamed group with one child gives "+".
        text += (number.size() > digits ? "+" : "") + (digits ? number.name.substr(1) : "");
    }
    return text;
}

TEST(Good, ShowsAnAmountOfAnyGoodsThatTheHallNames) {
    Game game;
    constexpr uint32_t Newer = 9999;
    const std::tuple<Good, const char*, const char*> cases[] = {
        {{DIAMOND, 0, 5, Good::HOURS}, "+5", "+"},
        {{TECH_PART, 3, 5, Good::HOURS}, "+5", "+"},
        {{TECH_PART, Newer, 5, Good::HOURS}, "+5", "+"},
        {{TANK_PIECE, Newer, 5, Good::HOURS}, "+5", "+"},
        {{ITEM, 1, 5, Good::HOURS}, "+5", "+"},
        {{ITEM, Newer, 5, Good::HOURS}, "+5", "+"},
        {{TANK, 5, 1, Good::HOURS}, ":Corvus", ""},
        {{TANK, Newer, 1, Good::HOURS}, ":Mystery prize", ""},
        {{GLOBAL_CLASH_BOX_TYPE, 0, 3, Good::HOURS}, ":3", ""},
        {{200u, Newer, 5, Good::HOURS}, ":Mystery prize", ""},
    };
    for (const char* size : {"NUMBER_MODE_SMALL", "NUMBER_MODE_NORMAL", "NUMBER_MODE_BIG"}) {
        for (const auto& [good, text, icon] : cases) {
            EXPECT_EQ(shown(good.text(size)), text) << num(good.type) << " " << size;
            EXPECT_EQ(shown(good.icon(size)), icon) << num(good.type) << " " << size;
        }
    }
}

}  // namespace
