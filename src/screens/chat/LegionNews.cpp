/*
 * Builds the items of the legion's feed from its records and carries out the player's answers to
 * them. LegionNews::of chooses the class by which part of the record is set, and listIDOf tests
 * the parts in the same order to give the feed an ID that changes with the item's look. Each
 * constructor passes the sender to News, picks a text key by message type, fills in the
 * placeholders through say and decides whether the buttons show. The button handlers then use the
 * message's ID or the stored record to send a request, join a team or help a member.
 */
#include "screens/chat/LegionNews.h"

#include <charconv>

#include "data/BattleKind.h"
#include "data/LegionCodes.h"
#include "game/landwar/LandTables.h"
#include "game/landwar/LandWarJoining.h"
#include "game/legion/AssistManager.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionRequests.h"
#include "game/matching/BattleEntryCheck.h"
#include "game/matching/TeamManager.h"
#include "game/player/Labels.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "lobby/ExhibitionUI.h"
#include "runtime/base/Strings.h"
#include "screens/chat/ChatUI.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"

namespace {

using enum BATTLE_TYPE;
using Team = Ref<const XMO_LegionTeamMsg>;

std::string nameOf(const std::string& nickname) { return shortened(LTName(nickname), 32); }

// The name is passed as a literal, so that nothing a player puts into it is read as a placeholder.
// Red marks bad news, apricot everything else.
LTValue nameValue(const std::string& name, bool badNews) {
    return {literal(name), "T26", LTOptions{badNews ? "COLOR_RED" : "COLOR_APRICOT", "FONT_MIX"}};
}

// Returns the text key of a notice, or null for a message that a member wrote.
const char* noticeKey(LEGION_MSG_TYPE type) {
    using enum LEGION_MSG_TYPE;
    // The order is irrelevant, as the table is searched from the start. A notice type that is not
    // listed here is displayed like a member's own message, with its raw `msg_matter`.
    static constexpr std::pair<LEGION_MSG_TYPE, const char*> Keys[]{
        {REQUEST_JOIN, "MSG_TYPE_REQUEST_JOIN"},
        {JOIN, "MSG_TYPE_JOIN"},
        {PART, "MSG_TYPE_PART"},
        {RESPONSED_JOIN, "MSG_TYPE_RESPONSED_JOIN"},
        {REFUSE_JOIN, "MSG_TYPE_REFUSE_JOIN"},
        {MODE_CHANGED, "MSG_TYPE_MODE_CHANGED"},
        {KICK_OUT, "MSG_TYPE_KICK_OUT"},
        {ACCESS_CHANGED, "MSG_TYPE_ACCESS_CHANGED"},
        {LEGION_NAME_CHANGED, "MSG_TYPE_LEGION_NAME_CHANGED"},
        {LEGION_ANC_CHANGED, "MSG_TYPE_LEGION_ANC_CHANGED"}};
    for (const auto& [known, key] : Keys) {
        if (known == type) return key;
    }
    return nullptr;
}

// --- Teams ---

bool isLandWar(uint32_t battle_type) { return BattleKind::of(battle_type).goal == BattleKind::LAND; }

// Returns an empty text if there is nothing to name, and the caller then leaves out the brackets
// as well.
std::string battleName(const XMO_LegionTeamMsg& team) {
    switch (BATTLE_TYPE{team.battle_type}) {
        case LEGION_VS_LEGION_TYPE:
            return LTString("MSG_LVL");
        case TANK_SEASON:
            return LTString("GCT2_TITLE");
        case DOMINATION:
            return LTString("STRONGHOLD_TITLE");
        case LAND_WAR_4V4:
            return LTString("TWMODE_4X2");
        case LAND_WAR_3V3V3: {
            const uint32_t size = LandTables::getLandTypeByLandID(team.land_id);
            // Only sizes 1 to 3 have a text of their own: size 2 gives the land's name followed by
            // the text of "TW_MODE_3X3_BATTLETYPE_2". Any other size falls back to the general
            // name of the mode.
            if (size < 1 || size > 3) return LTString("TW_MODE_3X3");
            return LTString(LandTables::getLandNameById(team.land_id)) +
                   LTString("TW_MODE_3X3_BATTLETYPE_" + std::to_string(size));
        }
        case FREE_MULTI_PLAY_TYPE:
        case TEAM_MULTI_PLAY_TYPE:
        case LEGION_ENCOUNTER_TYPE:
        case FREE_FAK_DIAMOND_TYPE:
        case FREE_FAK_FUND_TYPE:
        case ROOKIE_TYPE:
            break;
    }
    // Reached by the types that break out of the switch and by values it doesn't list. A type with
    // its own name above keeps that name even if the team belongs to an activity.
    return team.activity_id ? LTString("MSG_ACTIVITY") : "";
}

std::string teamText(uint32_t type, bool own) {
    // The endings must stay in the order of the MSG_TYPE_ELAMT constants, because the distance
    // from the invitation is the index. The invitation itself has index 0 and gives
    // "MSG_TYPE_ELAMT_NEW_INVITE". The range check below keeps unknown types from reading past the
    // array.
    static constexpr const char* Endings[]{"NEW_INVITE", "JOIN", "FULL",  "REFUSE", "PREPARE", "BATTLE",
                                           "WIN",        "LOSE", "EQUAL", "CLOSE",  "COMPLETE"};
    if (type < Corps::MSG_TYPE_ELAMT_Invite || type > Corps::MSG_TYPE_ELAMT_COMPLETE) return {};
    // The player's own joining gets a different wording from the one used for other members.
    if (own && type == Corps::MSG_TYPE_ELAMT_Join) return LTString("MSG_TYPE_ELAMT_COMPLETE_INVITE");
    return LTString(std::string("MSG_TYPE_ELAMT_") + Endings[type - Corps::MSG_TYPE_ELAMT_Invite]);
}

void onJoinTeamSucceed(const XMO_LegionTeamMsg& team) {
    ChatUI::closeOverlay();
    // The activity is tested first, so a team of TEAM_MULTI_PLAY_TYPE with an activity opens the
    // event screen, not the team screen.
    if (team.activity_id || team.battle_type == LEGION_VS_LEGION_TYPE)
        lobby().enterBattleUI(BATTLE_PLAY_MODE::EVENT);
    else if (team.battle_type == TEAM_MULTI_PLAY_TYPE || team.battle_type == LEGION_ENCOUNTER_TYPE)
        lobby().enterBattleUI(BATTLE_PLAY_MODE::TEAM);
    else
        lobby().enterBattleUI();
}

// The callbacks are bound to the lobby, since the feed removes the invitation's view when the player joins.
void joinTeam(const Team& team) {
    // Land wars take their own route, in which the player selects a tank, and skip the entry check
    // below.
    if (isLandWar(team->battle_type))
        return LandWarJoining::joinTeamSelectTank(team->battle_type, team->land_id, team->team_id);
    // Captures the Ref by value, which keeps the message alive until the reply arrives, even if
    // the feed has dropped the item by then.
    const auto join = [team] {
        teams().joinTeam(static_cast<int32_t>(team->team_id),
                         {&lobby(), [team] { onJoinTeamSucceed(*team); }});
    };
    // `join` is handed over as a callback, so the request to join is not sent from here directly
    // but when the check calls it.
    BattleEntryCheck{team->battle_type, team->map_id, team->activity_id, 0, true}.run({&lobby(), join});
}

}  // namespace

// A record with neither an assist nor a team part is taken to have `legionNews` set, which
// LegionChatNews reads without a check.
Ref<News> LegionNews::of(const LegionNewsXMO& entry) {
    if (entry.legionAssistNews) return make<LegionAssistNews>(entry);
    if (entry.legionTeamNews) return make<LegionTeamNews>(entry);
    return make<LegionChatNews>(entry);
}

std::string LegionNews::listIDOf(const LegionNewsXMO& entry) {
    // The item's text shows how many parts the player has. The id contains this number, so that a new item is
    // created when the number changes.
    if (const auto& help = entry.legionAssistNews)
        return addressOf(help.get()) + std::to_string(me().getTechPart(help->blue_print_type));
    if (entry.legionTeamNews) return addressOf(entry.legionTeamNews.get());
    const XMO_LegionMsg& line = *entry.legionNews;
    // The "?" marks a request that this player may answer. If the player gains or loses that
    // right, the ID changes and the item is rebuilt with or without its buttons. The nickname and
    // nationality are part of the ID for the same reason.
    const bool asks = line.msg_type == LEGION_MSG_TYPE::REQUEST_JOIN && LegionChatNews::mayManage();
    return addressOf(&line) + (asks ? "?" : "") + line.sender_nickname + line.sender_nationality;
}

// --- Lines and notices ---

const ScreenLayout LegionChatNews::Layout{News::Layout,
                                          LayoutName{"chat"}.row("question"),
                                          {{"allowButtonClicked", &LegionChatNews::onAllowButtonClicked},
                                           {"refuseButtonClicked", &LegionChatNews::onRefuseButtonClicked}}};

// Access levels are ordered numbers, and every level above MEMBER may answer.
bool LegionChatNews::mayManage() { return corps().ownAccess() > num(ARMY_ACCESS::MEMBER); }

LegionChatNews::LegionChatNews(const LegionNewsXMO& entry)
    : LegionNews(Layout, entry,
                 {entry.legionNews->sender_id, entry.legionNews->sender_nickname,
                  entry.legionNews->sender_nationality, entry.legionNews->msg_time_stamp, Corps::id()}) {
    const XMO_LegionMsg& message = *entry.legionNews;
    using enum LEGION_MSG_TYPE;
    const LEGION_MSG_TYPE type{message.msg_type};
    _controls->setVisible(type == REQUEST_JOIN && mayManage());
    const char* key = noticeKey(type);
    // Without a key the message is a member's own text, and none of the placeholders below apply.
    if (!key) {
        say(written(message.msg_matter));
        return;
    }
    uint32_t access = 0;
    // Some notices carry an access level as digits in `msg_matter`. If the text doesn't start with
    // a number, or the number is too large, `access` keeps its 0, so the result needs no check.
    std::from_chars(message.msg_matter.data(), message.msg_matter.data() + message.msg_matter.size(), access);
    const bool bad = type == PART || type == REFUSE_JOIN || type == KICK_OUT;
    say(LTString(key),
        {{"opername", nameValue(nameOf(message.oper_nickname), bad)},
         {"access", {Corps::getDutyString(access)}}},
        bad);
}

// The request is named by its message ID alone, here and in the refusal. The item doesn't change
// itself: a new look comes from a changed record.
void LegionChatNews::onAllowButtonClicked() {
    GameDataManager::requestData<ops::ALLOW_JOIN_ARMY_TYPE>({.msg_id = newsMsgID});
}

void LegionChatNews::onRefuseButtonClicked() {
    GameDataManager::requestData<ops::DIFFUSE_JOIN_ARMY_TYPE>({.msg_id = newsMsgID});
}

// --- Teams ---

const ScreenLayout LegionTeamNews::Layout{News::Layout,
                                          LayoutName{"chat"}.row("question"),
                                          {{"allowButtonClicked", &LegionTeamNews::onAllowButtonClicked},
                                           {"refuseButtonClicked", &LegionTeamNews::onRefuseButtonClicked}}};

LegionTeamNews::LegionTeamNews(const LegionNewsXMO& entry)
    : LegionNews(
          Layout, entry,
          {entry.legionTeamNews->sender_id, entry.legionTeamNews->sender_nickname,
           entry.legionTeamNews->sender_nationality, entry.legionTeamNews->msg_time_stamp, Corps::id()}) {
    const XMO_LegionTeamMsg& message = *entry.legionTeamNews;
    // Only an invitation can be answered. Other news about the team is plain text.
    _controls->setVisible(message.msg_type == Corps::MSG_TYPE_ELAMT_Invite);
    takeTapsOnText(false);
    const bool bad = message.msg_type == Corps::MSG_TYPE_ELAMT_Full;
    std::string members;
    // Puts one name on each line, without a break before the first: "Ann" and "Bob" become
    // "Ann\nBob".
    for (const auto& member : message.members)
        members += (members.empty() ? "" : "\n") + nameOf(member->role_nickname);
    const std::string battle = battleName(message);
    const std::string rival = message.match_army_name.empty() ? LTString("TEAMBATTLE_UNKNOW_TIPS")
                                                              : shortened(message.match_army_name, 32);
    // The formatter would replace "#{playername}" by the reader's own name, so the placeholder is renamed.
    const std::string text = replaceFirst(teamText(message.msg_type, isMy), "#{playername}", "#{members}");
    // The same name fills two placeholders, "opername" and "player", so a text may use either.
    const LTValue from = nameValue(nameOf(message.sender_nickname), bad);
    say((battle.empty() ? "" : "[" + battle + "] ") + text,
        {{"opername", from},
         {"player", from},
         {"members", nameValue(members, bad)},
         {"legionname", nameValue(rival, bad)}},
        bad, "FONT_ZH_CN");
}

void LegionTeamNews::onAllowButtonClicked() { joinTeam(_entry.legionTeamNews); }
void LegionTeamNews::onRefuseButtonClicked() {
    teams().refuseTeam(static_cast<int32_t>(_entry.legionTeamNews->team_id));
}

// --- Requests for help ---

const ScreenLayout LegionAssistNews::Layout{
    News::Layout,
    LayoutName{"chat"}.row("assist"),
    {{"allowButtonClicked", &LegionAssistNews::onAllowButtonClicked}}};

// Sets up three kinds of request. For an unknown kind `text` stays empty, and that also hides the
// button further down.
LegionAssistNews::LegionAssistNews(const LegionNewsXMO& entry)
    : LegionNews(Layout, entry,
                 {entry.legionAssistNews->sender_role_id, entry.legionAssistNews->sender_role_name,
                  entry.legionAssistNews->sender_nation_flag, entry.legionAssistNews->msg_create_time_stamp,
                  Corps::id()}),
      _wantsParts(entry.legionAssistNews->msg_type == Corps::ASSIST_TYPE_TECH_PART) {
    const XMO_Army_Assist_Chat_Msg& message = *entry.legionAssistNews;
    const auto technology = [](uint32_t type) {
        return LTValue{LTString("SKILL_NAME_" + std::to_string(type))};
    };
    std::string text;
    LTValues values;
    if (_wantsParts) {
        text = LTString(isMy ? "ASSIST_TYPE_BP_ME" : "ASSIST_TYPE_BP_REQUEST");
        // Shows how many parts the reader owns, not the sender. This is the number that listIDOf
        // adds to the ID.
        values = {{"tech_type", technology(message.blue_print_type)},
                  {"tech_number", {me().getTechPart(message.blue_print_type)}}};
    } else if (message.msg_type == Corps::ASSIST_TYPE_UPGRADE) {
        text = LTString(isMy ? "ASSIST_TANK_UPGRADE_ME" : "ASSIST_TYPE_UPGRADE");
        // The level shown is one below `upgrade_level`, so 5 appears as 4. Raising 0 to 1 first
        // avoids an unsigned wrap to a huge number.
        values = {{"tank", {LTString(Labels::getTankNameByModelId(message.tank_model))}},
                  {"upgrade_type", {LTString(Labels::getUpgradeNameByTypeId(message.upgrade_type))}},
                  {"level", {std::max(message.upgrade_level, 1u) - 1}}};
    } else if (message.msg_type == Corps::ASSIST_TYPE_TECH_PART_UPGRADE) {
        // Here `upgrade_type` holds the technology, and the level is shown unchanged.
        text = LTString(isMy ? "ASSIST_TECH_UPGRADE_ME" : "ASSIST_TYPE_TECH_PART");
        values = {{"tech_type", technology(message.upgrade_type)}, {"level", {message.upgrade_level}}};
    }
    // Players can't answer their own request.
    _controls->setVisible(!isMy && !text.empty());
    takeTapsOnText(false);
    say(text, values, false, "FONT_ZH_CN");

    const uint32_t given = message.loading_show_cur, needed = message.loading_show_max;
    find("progress")->setVisible(!_wantsParts);
    // Guards against division by zero when no target is given, and caps the bar at full: 3 of 4
    // fills 0.75, and 5 of 4 fills 1. The count beneath it is not capped and would read "5/4".
    find<UIMask2D>("progress/mask")->setValue(needed ? std::min(1.0, double(given) / needed) : 0);
    find<UIText>("progress/count")->show(std::to_string(given) + "/" + std::to_string(needed));
    find<UIText>("AllowButton/text")->show(LTString(_wantsParts ? "CHAT_DONATE" : "CHAT_ASSIST"));
    // Each player can help once per request, so the button is disabled if the player is already
    // among the donors.
    find<UIButton2D>("AllowButton")
        ->setEnabled(std::ranges::none_of(message.donater_list, [](const auto& donor) {
            return donor->player_id == RoleManager::currentRoleID();
        }));
}

void LegionAssistNews::onAllowButtonClicked() {
    // For these items the message ID doubles as the ID of the assist request, which AssistManager
    // takes as 32 bits.
    const auto guid = static_cast<uint32_t>(newsMsgID);
    _wantsParts ? AssistManager::AssistTechPart(guid) : AssistManager::AssistUpgrarde(guid);
}
