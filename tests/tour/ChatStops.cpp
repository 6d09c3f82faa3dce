/*
 * Brings the chat and the mail into the states that the tour shows. The player's own steps are
 * presses on the screen, while the deeds of other players and of the hall are carried out directly
 * on the simulated hall. Where the next view depends on such a change, settle() lets it reach the
 * game first. Paths shared by several stops are kept in two helpers.
 */
#include "lobby/ExhibitionUI.h"
#include "net/messages/LegionMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "peers/hall/Legions.h"
#include "peers/hall/Mail.h"
#include "peers/hall/Matching.h"
#include "screens/chat/ChatUI.h"
#include "tests/fixture/ChatWays.h"
#include "tests/fixture/Tour.h"

namespace {

// Ends with a reason chosen but the report not yet confirmed. Pressing report_button once more
// leads on to the confirmation.
void report(Game& game) {
    openChat(game, "globle");
    game.press("body/statsButton");
    game.press("report_button");
    game.press("REPORT_REASON_3");
}

void read(Game& game, const char* title) {
    game.press("mail_button");
    game.press(title);
    game.see("mail_theme");
}

}  // namespace

STOP(chat_warning, .toLobby = true) {
    game.press("exclamation_button");
    game.see("WELCOME_TIPS_BAN_TITLE");
}
STOP(chat_guide, .toLobby = true) {
    lobby().enterExclamationUI(1, ChatUI::GLOBLE_MODE);
    game.press("ok_button");
    game.see("AVATAR_CHAT_TIPS");
}
STOP(chat_global, .toLobby = true) {
    openChat(game, "globle");
    for (const char* line :
         {"Good evening!", "Who is up for a round in the salt marsh? I bring the big gun."})
        game.hall().part<hall::Chat>().say(game.role(), line);
    game.wait(1000);
    game.press("body/statsButton");
}
STOP(chat_resting, .toLobby = true) {
    openChat(game, "globle");
    game.press("news_text");
    game.type("Good evening!");
    game.press("news_button");
}
STOP(chat_report, .toLobby = true) { report(game); }
STOP(chat_report_confirm, .toLobby = true) {
    report(game);
    game.press("report_button");
}
STOP(chat_legion) { openChat(game, "legion"); }
STOP(chat_legion_help, .toLobby = true) {
    // The button for tech parts has its longest text when the player may not ask for more.
    auto& counts = game.role().savedRecord<XMO_Army_Assist_Info_Notice>();
    // Changing the saved record alone would not alter the screen, so it is also sent to the game
    // before the chat opens.
    counts.cur_request_blue_print_count = counts.max_request_blue_print_count;
    game.role().send(counts);
    openChat(game, "legion");
    game.press("dowm_assist_button");
    game.wait(1000);
}
STOP(chat_legion_team, .toLobby = true) {
    openChat(game, "legion");
    game.press("CHAT_REFUSE");
    auto& legions = game.hall().part<hall::Legions>();
    XMO_Team_Base_Create team;
    team.battle_type = num(BATTLE_TYPE::LEGION_ENCOUNTER_TYPE);
    // Another member makes the team, so the invitation comes from someone else. This needs a
    // player who is in a legion with at least three members.
    game.hall().part<hall::Matching>().found(*legions.rolesOf(*legions.of(game.role())).at(2), team);
    game.press("title/statsButton");
}
STOP(chat_history, .toLobby = true) {
    openChat(game, "legion_team");
    game.press("normal_mode[1]");
}
STOP(chat_no_legion, .toLobby = true) {
    game.hall().part<hall::Legions>().leave(game.role());
    game.settle();
    openChat(game, "legion");
}
STOP(chat_thrown_out, .toLobby = true) {
    auto& legions = game.hall().part<hall::Legions>();
    if (const hall::Legion* legion = legions.of(game.role())) {
        hall::Role& heir = *legions.rolesOf(*legion).at(1);
        // The founder's access passes to another member before the kick, so that the one who kicks
        // stands above the player. Without a legion the block is skipped, and the chat opens all
        // the same.
        legions.memberOf(*legion, game.role().id())->access = num(ARMY_ACCESS::MEMBER);
        legions.memberOf(*legion, heir.id())->access = num(ARMY_ACCESS::FOUNDER);
        legions.kick(heir, game.role());
    }
    game.settle();
    openChat(game, "legion");
}

STOP(mail_box) { game.press("mail_button"); }
STOP(mail_letter, .toLobby = true) { read(game, "MAIL_REPAIRS_TITLE"); }
STOP(mail_many_gifts, .toLobby = true) { read(game, "MAIL_SUPPLIES_TITLE"); }
STOP(mail_from_the_net, .toLobby = true) { read(game, "MAIL_ADVICE_TITLE"); }
STOP(mail_looks, .toLobby = true) {
    hall::sendMail(
        game.role(),
        {"MAIL_SEASON_TITLE", "MAIL_SUPPLIES_TEXT", {{5, 5, 1}, {6, 3, 1440}, {14, 0, 48}, {42, 3, 12}}});
    // The letter must have arrived before read() looks for its title.
    game.settle();
    read(game, "MAIL_SEASON_TITLE");
}
STOP(mail_empty, .toLobby = true) {
    game.press("mail_button");
    // The gifts are taken and the letter is opened first, so that delete_button leaves no mail
    // behind.
    game.press("get_button");
    game.settle();
    game.press("MAIL_ADVICE_TITLE");
    game.press("close");
    game.press("delete_button");
    game.see("MAIL_NOMAIL");
    game.wait(3000);
    // This press takes away the highlight, and the stop ends only when it has left the view.
    game.pressAt({20, 400});
    game.waitUntilGone("highlight");
}
