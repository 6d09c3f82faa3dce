/*
 * Checks the global chat channel and the mailbox against a simulated hall that answers the
 * client's requests. Actions on the client take effect once settle has let the messages through,
 * so the checks follow it. The mail tests go from listing and reading to collecting and deleting,
 * also over a restart, and then cover the limit of the list and the text built from a mail's JSON.
 */
#include <gtest/gtest.h>

#include "content/LT.h"
#include "game/chat/GlobalChannel.h"
#include "game/chat/MailManager.h"
#include "game/player/Labels.h"
#include "game/player/PlayerProfile.h"
#include "peers/hall/Chat.h"
#include "peers/hall/Mail.h"
#include "tests/fixture/WarWays.h"

namespace {

TEST(GlobalChannel, ShowsTheEchoKeepsFiftyLinesAndDropsTheBlocked) {
    Game game;
    GlobalChannel& channel = *GlobalChannel::instance();
    hall::Chat& chat = game.hall().part<hall::Chat>();
    // The counts below hold only if no other lines come in.
    chat.smallTalkMs = 0;
    GlobalChannel::sendChatMessage("hello");
    GlobalChannel::sendChatMessage("");
    game.settle();
    // The empty message left no line, or it would be the last one here.
    const ChatMessage own = *channel.messages().back();
    EXPECT_EQ(std::tie(own.msg_matter, own.sender_nickname),
              std::tuple("hello", game.role().profile.nickname));
    EXPECT_FALSE(own.sender_army_name.empty());

    const hall::Role &pest = *game.hall().roles()[0], &bore = *game.hall().roles()[1];
    channel.addBan(pest.id());
    // Sixty lines from 0 to 59 leave the last fifty, which start at 10. The blocked player's line
    // comes after them, so the last line would show it if it got through.
    for (int i = 0; i < 60; ++i) chat.say(bore, std::to_string(i));
    chat.say(pest, "buy my diamonds");
    game.settle();
    EXPECT_EQ(channel.messages().size(), 50u);
    EXPECT_EQ(channel.messages().front()->msg_matter, "10");
    EXPECT_EQ(channel.messages().back()->msg_matter, "59");
}

std::vector<std::string> titles() {
    std::vector<std::string> all;
    for (const auto& mail : MailManager::instance()->sortMailList())
        all.push_back(mail->xmo->text_title.substr(5, 4));
    return all;
}

TEST(MailManager, ReadsCollectsAndDeletesUntilTheBoxIsEmpty) {
    Game game({.prepare = warAt<LAND_WAR_STAGE_TYPE::AUCTION>});  // no season ends, so no rewards are mailed
    MailManager& box = *MailManager::instance();
    using Titles = std::vector<std::string>;
    EXPECT_EQ(titles(), (Titles{"SUPP", "SEAS", "REPA", "ADVI", "WELC"}));
    EXPECT_EQ(box.noReadNum(), 4u);

    const auto mails = box.sortMailList();
    const auto season = MailManager::formatDetailJson(mails[1]->xmo->text_detail);
    EXPECT_NE(season.value().find("place 14 with your " + LTString(Labels::getTankNameByModelId(8))),
              std::string::npos);
    const uint32_t diamonds = me().diamonds();
    // Index 1 is the mail SEAS and index 3 is ADVI, in the order checked above.
    MailManager::getMailReward(mails[1]->xmo->guid);
    box.setMailIsRead(mails[3]->xmo->guid);
    // Marking a mail twice must send one request, as counted below.
    box.setMailIsRead(mails[3]->xmo->guid);
    game.settle();
    EXPECT_EQ(me().diamonds(), diamonds + 120);
    EXPECT_EQ(game.requestsOf<XMO_MailSystem_SetMailReadFlagReq>().size(), 1u);

    // Stops 30 seconds short of two hours, so that the rest passes while the restarted client is
    // running.
    game.hall().advance(2 * 3'600'000 - 30'000);
    game.restart();
    EXPECT_EQ(titles(), (Titles{"SUPP", "REPA", "ADVI", "WELC"}));
    game.skip(30'000);
    EXPECT_EQ(MailManager::instance()->noReadNum(), 1u);

    // Rewards are collected before the deletion, after which no mail is left. The client's fund
    // must then match the hall's.
    MailManager::getAllMailReward();
    MailManager::delAllReadMail();
    game.settle();
    EXPECT_EQ(titles(), Titles{});
    EXPECT_EQ(me().fund(), game.role().profile.fund);
}

TEST(MailManager, ShowsTheEarliestNinetyNineAndCountsAll) {
    Game game({.prepare = [](Game& game) {
        // Empties the stored box first, so that the 120 mails below are the whole of it.
        game.role().savedRecord<XMO_MailSystem_Mailist>() = {};
        for (uint32_t age = 0; age < 120; ++age)
            hall::sendMail(game.role(), {std::to_string(age), "text"}).create_time -= age;
    }});
    const auto shown = MailManager::instance()->sortMailList();
    EXPECT_EQ(shown.size(), 99u);
    // Titles are ages, so 119 is the earliest mail. The 99 earliest are those from 21 to 119,
    // shown with the newest of them first.
    EXPECT_EQ(shown.front()->xmo->text_title, "21");
    EXPECT_EQ(MailManager::instance()->noReadNum(), 120u);
}

TEST(MailManager, FillsInBodiesOrSaysThatItCannot) {
    Game game;
    const auto body = [](const std::string& entry, const std::string& value, const std::string& placeholder) {
        return MailManager::formatDetailJson(R"({"details": "#{a} and #{a} or L1 L2", "sub_details": {")" +
                                             entry + R"(": {"val_string": ")" + value +
                                             R"(", "dst_value": ")" + placeholder + R"("}}})");
    };
    // An entry named number fills one place, whereas landname fills them all.
    EXPECT_EQ(body("number", "5", "#{a}"), "5 and #{a} or L1 L2");
    EXPECT_EQ(body("landname", "Moor", "#{a}"), "Moor and Moor or L1 L2");
    // The placeholder may arrive with its braces escaped, and $1 in a value is plain text, not a
    // reference to a match.
    EXPECT_EQ(body("landname", "$1", R"(#\\{a\\})"), "$1 and $1 or L1 L2");
    EXPECT_EQ(body("landname", "Moor", "(L|L)*[0-9]"), "#{a} and #{a} or L1 L2")
        << "a text from the server must not be used as a regular expression";
    // The player's name looks like the other placeholder. Text that has been filled in is not
    // searched again, so it stays as it is.
    EXPECT_EQ(MailManager::formatDetailJson(R"({"details": "#{who} won #{n}", "sub_details": {
        "player_name": {"val_string": "#{n}", "dst_value": "#{who}"}, "number": {"val_string": "5", "dst_value": "#{n}"}}})"),
              "#{n} won 5");
    // An unknown tank, missing sub_details and broken JSON all give no text instead of a partly
    // filled one.
    EXPECT_EQ(body("tank_name", "99999", "#{a}"), std::nullopt);
    EXPECT_EQ(MailManager::formatDetailJson(R"({"details": "x"})"), std::nullopt);
    EXPECT_EQ(MailManager::formatDetailJson("{"), std::nullopt);
}

}  // namespace
