// Every place that shows a text by another player gets the same difficult texts.
#include <gtest/gtest.h>

#include "lobby/DialogOpeners.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/PlayerMessages.h"
#include "peers/hall/Mail.h"
#include "runtime/base/Json.h"
#include "screens/chat/ChatUI.h"
#include "screens/kit/Kit.h"
#include "tests/fixture/ChatWays.h"
#include "tests/fixture/LegionPage.h"

namespace {

// The texts look like the game's own placeholders, break lines, run from right to left, join
// several emoji into one, exceed any label, resemble an address or markup, and contain a byte that
// is not valid UTF-8.
const std::string Nastiest[]{"#{playername} (#{roleid}) won 500#{diamond_icon}",
                             "#{legionname}#{members}",
                             "one\ntwo\r\nthree\n\n\nfour",
                             "مرحبا שלום abc",
                             "🎉👨‍👩‍👧💥",
                             std::string(10'000, 'W'),
                             "http://evil.example/../x",
                             "<b>&amp;</b>\xff",
                             ""};

// Replaces line breaks one for one, so "\r\n" becomes two spaces. Both sides of a comparison pass
// through here and stay alike.
std::string onOneLine(std::string text) {
    std::ranges::replace_if(text, [](char c) { return c == '\n' || c == '\r'; }, ' ');
    return text;
}

// Accepts the whole text, or its beginning followed by three dots. An invalid byte may have been replaced.
bool holds(const std::string& shown, const std::string& text) {
    // The comparison stops before the invalid byte. Without such a byte, find returns npos and
    // substr keeps the whole text.
    const std::string line = onOneLine(shown), wanted = onOneLine(text.substr(0, text.find('\xff')));
    if (line.find(wanted) != line.npos) return true;
    for (size_t kept = 4; kept < std::min(wanted.size(), line.size()); ++kept) {
        if (line.find(wanted.substr(0, kept) + "...") != line.npos) return true;
    }
    return false;
}

// A member of the player's legion who writes the text everywhere. He and the legion have the highest scores,
// so they are at the top of all rankings.
class Stranger {
public:
    // Keeps a reference to the text, which must outlive this object. The legion needs at least
    // three members, since the writer is the one at index 2.
    Stranger(Game& game, const std::string& text)
        : game(game), text(text), legion(ownLegion(game)), writer(*legions(game).rolesOf(legion).at(2)) {
        writer.profile.nickname = writer.profile.nationality = legion.army_name = legion.army_notice = text;
        writer.savedRecord<XMO_Sign_Info_Change>().sign_info = text;
        hall::Legions::memberOf(legion, writer.id())->exploit_score = 90'000'000;
    }

    void inTheGlobalChat() {
        openChat(game, "globle");
        game.hall().part<hall::Chat>().say(writer, text);
        expectInNewest({"words", "title/name"});
        // The sheet and the report are opened from the line itself, so both have to carry over the
        // name, and the report also the words.
        game.pressAt(newest().find("title/statsButton")->absCenterPos());
        expectInDialog({"name_text"});
        game.press("report_button");
        expectInDialog({"name", "chat_message"});
        game.press("close");
    }

    void inTheLegionsChat() {
        using enum LEGION_MSG_TYPE;
        game.press("ChatUI/legion");
        legions(game).post(legion, CHITCHAT, writer, text);
        expectInNewest({"words", "title/name"});
        // Here the writer is not the sender but the member whom the message is about. His name
        // therefore stands within the words and not in the title.
        legions(game).post(legion, ACCESS_CHANGED, *legions(game).rolesOf(legion).at(0), "5", &writer);
        expectInNewest({"words"});
        legions(game).askForParts(writer, 1);
        expectInNewest({"title/name"});

        XMO_LegionTeamMsg team;
        team.msg_type = Corps::MSG_TYPE_ELAMT_Win;
        // The text is first the name of the rival legion and then that of a player's own teammate,
        // so both places are covered.
        for (const bool asRival : {true, false}) {
            team.msg_time_stamp = game.hall().now();
            team.match_army_name = asRival ? text : "Rivals";
            team.members = {make<XMO_LegionTeamMemberMsg>(asRival ? "Mate" : text, 1u, 1u)};
            legions(game).post(legion, team);
            expectInNewest({"words"});
        }

        // The result of a battle with more legions and players than fit in a row, and with tanks that don't
        // exist.
        XMO_NewLegionTeamResultMsg battle;
        // The names are cut to 200 bytes here. The lists are filled with copies of one pointer, so
        // the entries of a list share one object and a name set through the first legion appears
        // in all five.
        battle.member.assign(6, make<XMO_LegionTeamMemberMsg>(text.substr(0, 200), 1u, 4'000'000'000));
        battle.armys.assign(5, make<XMO_NewLegionTeamResultMsgElement>());
        battle.armys[0]->army_name = text.substr(0, 200);
        battle.armys[0]->new_match_army_icon = legion.new_army_icon;
        legions(game).post(legion, battle);
        game.press("ChatUI/legion_team");
        expectInBattle();
        ChatUI::closeOverlay();
    }

    void onTheLegionsPages() {
        openLegion(game);
        expectOnPage({"legion_name_text", "announcement", "list/list_name_text"});
        XMO_New_LegionName name;
        name.legion_name = text;
        // The new name arrives while the page is open, so the label has to follow without the page
        // being entered again.
        game.role().send(name);
        expectOnPage({"legion_name_text"});
        game.press("information_board/edit_button");
        expectOnPage({"name_text_show"});
        game.press("history_button");
        expectInBattle();
        game.press("search_button");
        expectOnPage({"list_name_text"});
    }

    void inTheDialogs() {
        enterLegionInfoUI(legion.army_id, LEGION_INFO_TYPE::SCORE);
        expectInDialog({"legion_name_text", "announcement", "list_name_text"});
        // The text with many line breaks must not push the rest of the dialog away, so two lines
        // are the limit.
        EXPECT_LE(dialog().find<UIText>("announcement")->numLines(), 2u);
        game.press("legion_history_button");
        expectInDialog({"own/corps_name", "army_0/corps_name"});
        game.press("legion_history/close");
        game.press("legion_info/land_button");
        expectInDialog({"legion_name_text", "announcement"});
        game.press("land_war_army_info_pop/legion_button");
        game.press("legion_list_button_0");
        expectInDialog({"name_text", "signature", "legion_text"});
        game.press("Personal_info/close");
    }

    // A plain mail, and one that contains a player's name. The client knows only one of the attached goods.
    void inTheMail() {
        // The client puts the value of player_name where the body says "#{name}". The text is cut
        // before its invalid byte, as it has to be written as JSON.
        const Json named = Json::Object{
            {"details", "From #{name}"},
            {"sub_details",
             Json::Object{{"player_name", Json::Object{{"val_string", text.substr(0, text.find('\xff'))},
                                                       {"dst_value", "#{name}"}}}}}};
        for (const std::string& body : {text, named.write()}) {
            lobby().enterMainUI();
            game.wait(1200);  // the new mail must be later than the others to be at the top
            hall::sendMail(game.role(), {text, body, {{0, 0, 1}, {6, 9999, 0}, {999, 0, 1}}});
            game.press("mail_button");
            expectOnPage({"mail_list_item_button/theme"});
            game.press("mail_list_item_button");
            expectInDialog({"mail_theme", "mail_text"});
            game.press("close");
        }
        lobby().enterMainUI();
    }

private:
    using Labels = std::initializer_list<const char*>;

    static UIView& dialog() { return *views().dialogViews().back(); }
    // The newest line is the one with the smallest y. It is looked up at each call, because a
    // reference to an older line would go on showing the message before.
    static UIView& newest() {
        const UIViews items = ChatUI::instance()->find("content_text/content")->children();
        return **std::ranges::min_element(items, {}, &UIView::y);
    }

    // A missing label ends only this call, not the test. The shown text is cut to 80 bytes in the
    // message, since one of the texts has 10,000.
    void expectIn(UIView& view, Labels labels) {
        for (const char* label : labels) {
            const auto found = view.find<UIText>(label);
            ASSERT_TRUE(found) << label;
            EXPECT_TRUE(holds(found->text(), text)) << label << ": " << found->text().substr(0, 80);
        }
        // Besides the labels, the whole screen must be free of flaws after each text.
        EXPECT_EQ(game.flaws(), std::vector<std::string>{});
    }
    void expectInNewest(Labels labels) { game.wait(1200), expectIn(newest(), labels); }
    void expectInDialog(Labels labels) { game.settle(), expectIn(dialog(), labels); }
    void expectOnPage(Labels labels) { game.settle(), expectIn(lobby(), labels); }
    void expectInBattle() {
        // Opens the first battle of the list and checks the names of both sides in its open form.
        game.press("normal_mode");
        game.see("detailed_mode");
        expectIn(*Hands::view("detailed_mode"), {"own/member_0", "army_0/corps_name"});
    }

    // The order of these fields matters: the writer is found through the legion, so the legion has
    // to be initialized before him.
    Game& game;
    const std::string& text;
    hall::Legion& legion;
    hall::Role& writer;
};

TEST(NastiestTexts, AreShownAsTheyAreOrCutToFitAndSendNoRequestAnywhere) {
    Game game({.prepare = withoutSmallTalk});
    game.wait(10'000);  // waits for the main page's own downloads
    // A copy of the requests made so far. At the end the list must be unchanged, so a text that
    // looks like an address has caused no download.
    const std::vector<std::string> asked = game.runtime().http.asked;
    for (const std::string& text : Nastiest) {
        SCOPED_TRACE(text.substr(0, 30));
        Stranger stranger(game, text);
        stranger.inTheGlobalChat();
        stranger.inTheLegionsChat();
        stranger.onTheLegionsPages();
        stranger.inTheDialogs();
        stranger.inTheMail();
        game.settle();
    }
    EXPECT_EQ(game.runtime().http.asked, asked);
}

}  // namespace
