/*
 * Tells which players and legions are in the hall of fame, styles their names to match, and
 * fetches the lists and details behind the pages. The ids from handlerHOFlist() decide who is
 * famous; the static name functions read them through current() and pass the chosen look to
 * showName(). Requests go through GameDataManager, and their replies are sorted where order
 * matters before the caller hears of them. So a caller can read showPersonList() or showArmyList()
 * from inside its callback.
 */
#include "game/rankings/HOFManager.h"

#include "game/requests/Request.h"
#include "net/messages/RankingMessages.h"
#include "ui/widgets/text/UIText.h"

namespace ops {
struct HOF_GET_PERSON_LIST : Op<XMO_HoF_GetPersonList, XMO_MsgHoFPerson> {};
struct HOF_GET_ARMY_LIST : Op<XMO_HoF_GetArmyList, XMO_MsgHoFArmy> {};
struct HOF_GET_PERSON_DETAIL : Op<XMO_HoFPersonDetailReq, XMO_HoFPersonDetailRsp> {};
struct HOF_GET_ARMY_DETAIL : Op<XMO_HoFArmyDetailsReq, XMO_HoFArmyDetailsRsp> {};
// This reply carries its own error code, so judge() turns a nonzero ErrCode into a refusal with
// ErrInfo as its key. A message of another class is left for others, and `key` stays untouched.
struct HOF_CHANGEAD : Op<XMO_HoF_ChangeAD, XMO_HoF_ChangeAD_Rsp> {
    Verdict judge(const XMO_Interface& message, std::string& key) const override {
        const auto* reply = dynamic_cast<const Reply*>(&message);
        if (!reply) return Verdict::NOT_MINE;
        key = reply->ErrInfo;
        return reply->ErrCode == 0 ? Verdict::SUCCEEDED : Verdict::REFUSED;
    }
};
}  // namespace ops

namespace {

// A null `color` makes showName() remove the named colours from the options, so that the style
// decides the colour.
struct NameLook {
    const char* color;
    std::optional<Glow> outline;  // if empty, the text keeps its own outline
};

// Type 0 gives light brown without an outline, types 1 and 2 add a black one, and 3 or more gives
// no colour at all.
NameLook playerLook(uint32_t show_type) {
    if (show_type > HOFManager::PERSONAL_NAME_TYPE_BROWN_LIGHT) return {nullptr, {}};
    if (show_type == HOFManager::PERSONAL_NAME_TYPE_BROWN) return {LTOption::COLOR_LIGHTBROWN, {}};
    return {LTOption::COLOR_LIGHTBROWN, LTOption::GLOW_BLACK};
}

// The ARMY_NAME_TYPE_ constants are the indexes of this table, so its order must follow them.
// Types from 5 up get plain purple.
NameLook legionLook(uint32_t show_type) {
    static constexpr NameLook Looks[] = {{LTOption::COLOR_LIGHTPURPLE_1, {}},
                                         {LTOption::COLOR_LIGHTPURPLE_1, LTOption::GLOW_BLACK},
                                         {LTOption::COLOR_PURPLE, LTOption::GLOW_PURPLE},
                                         {LTOption::COLOR_PURPLE_1, {}},
                                         {LTOption::COLOR_PURPLE_2, {}}};
    return show_type < std::size(Looks) ? Looks[show_type] : NameLook{LTOption::COLOR_PURPLE, {}};
}

// An empty `famous` means an ordinary name. `custom` is a copy, so changing its colours doesn't
// affect the caller's options.
void showName(UIText& text, const std::string& name, std::optional<NameLook> famous, std::string_view style,
              LTOptions custom, std::optional<Glow> outline) {
    if (famous) {
        const auto isNamedColor = [](const std::string& option) {
            return option.find("COLOR_") != option.npos;
        };
        if (famous->color) {
            // Colours are swapped in place, and the other options keep their positions.
            std::ranges::replace_if(custom, isNamedColor, famous->color);
        } else {
            std::erase_if(custom, isNamedColor);
        }
        // The caller's `outline` is not used for famous names; it applies only in the branch
        // below.
        if (famous->outline) text.setOutline(famous->outline);
    } else {
        text.setOutline(outline);
    }
    text.setText(LT(literal(name), style, custom));
}

// Sorts by the first key in descending order, then by the second in ascending order.
template <class T, class Falling, class Rising>
void rank(std::vector<Ref<T>>& list, Falling falling, Rising rising) {
    // The first keys are compared crosswise, b before a, which turns their order around. With keys
    // (7, 9) for a and (5, 3) for b, (5, 9) < (7, 3) holds and a comes first; with (5, 9) and (5,
    // 3) it doesn't, and b wins by its smaller second key. Full ties keep the server's order.
    std::ranges::stable_sort(list, [&](const Ref<T>& a, const Ref<T>& b) {
        return std::pair(falling(*b), rising(*a)) < std::pair(falling(*a), rising(*b));
    });
}

}  // namespace

// A new list replaces the old one whole, so whoever is missing from it stops being famous.
void HOFManager::handlerHOFlist(const Ref<XMO_HoF_ID_List>& xmo) { _hofList = xmo; }

// Before the first list arrives, nobody is famous. The search is linear and runs again for each
// name shown.
bool HOFManager::isHOFPlayer(uint32_t role_id) const {
    return _hofList && std::ranges::any_of(_hofList->person_list,
                                           [&](const auto& one) { return one->PersonID == role_id; });
}

bool HOFManager::isHOFArmy(uint32_t army_id) const {
    return _hofList &&
           std::ranges::any_of(_hofList->army_list, [&](const auto& one) { return one->ArmyID == army_id; });
}

// --- Names ---

void HOFManager::setPlayerNickName(uint32_t show_type, UIText& text, uint32_t role_id,
                                   const std::string& nickName, std::string_view style, LTOptions custom,
                                   std::optional<Glow> outline) {
    const auto famous = current().isHOFPlayer(role_id) ? std::optional(playerLook(show_type)) : std::nullopt;
    showName(text, LTName(nickName), famous, style, std::move(custom), outline);
}

void HOFManager::setArmyName(uint32_t show_type, UIText& text, uint32_t army_id, const std::string& armyName,
                             std::string_view style, LTOptions custom, std::optional<Glow> outline) {
    const auto famous = current().isHOFArmy(army_id) ? std::optional(legionLook(show_type)) : std::nullopt;
    showName(text, armyName, famous, style, std::move(custom), outline);
}

// With 0 tickets the whole view is hidden and its "hof_1" and "text" are not touched. With more,
// the view must have both.
void HOFManager::setTicket(UIView& view, uint32_t ticket) {
    for (const char* name : {"hof_disable_1", "hof_disable_2", "hof_disable_3"}) {
        if (const auto empty = view.find<UIView>(name)) empty->setVisible(false);
    }
    view.setVisible(ticket > 0);
    if (ticket == 0) return;
    // The count is made of two texts because their sizes differ: for 3 tickets, a small "x" and
    // then a larger "3".
    LTPieces count = LT("x", "T22", {"COLOR_LIGHTYELLOW", "ALIGN_LEFT"});
    for (auto& piece : LT(ticket, "T26", {"COLOR_LIGHTYELLOW", "ALIGN_LEFT", "FONT_MIX"}))
        count.push_back(std::move(piece));
    view.find<UIView>("hof_1")->setVisible(true);
    const auto text = view.find<UIText>("text");
    text->setVisible(true);
    text->setText(count);
}

// --- Requests ---

void HOFManager::getPersonList(Callback<> callback) {
    const auto take = [this, callback](const XMO_MsgHoFPerson& reply) {
        _showPersonList = reply.person_list;
        // Tickets count before scores: 2 tickets with a score of 10 rank above 1 ticket with 900.
        // On equal terms the earlier CreateTime wins, then the lower id, so the order doesn't
        // depend on how the server sent the list.
        rank(
            _showPersonList,
            [](const auto& one) { return std::pair(one.hof_ticket_person, one.ScoresCount); },
            [](const auto& one) { return std::pair(one.CreateTime, one.PlayerID); });
        callback();
    };
    // The message has no fields set, so calls made while one is in flight share its reply.
    GameDataManager::requestData<ops::HOF_GET_PERSON_LIST>({}, {this, take});
}

void HOFManager::getArmyList(Callback<> callback) {
    const auto take = [this, callback](const XMO_MsgHoFArmy& reply) {
        _showArmyList = reply.army_list;
        rank(
            _showArmyList, [](const auto& one) { return std::pair(one.hof_ticket_army, one.ScoresCount); },
            [](const auto& one) { return std::pair(one.CreateTime, one.ArmyID); });
        callback();
    };
    GameDataManager::requestData<ops::HOF_GET_ARMY_LIST>({}, {this, take});
}

void HOFManager::getPersonDetail(uint32_t role_id, Callback<const Ref<XMO_SinglePersonInfo>&> callback) {
    const auto take = [callback](const XMO_HoFPersonDetailRsp& reply) {
        // A reply without a person means that the id is unknown; the user sees a dialog and the
        // callback is not called.
        reply.person_list.empty() ? GameDataManager::errorHandling("SERVER_ERROR_REFUSED")
                                  : callback(reply.person_list[0]);
    };
    GameDataManager::requestData<ops::HOF_GET_PERSON_DETAIL>({.PlayerID = role_id}, {this, take});
}

void HOFManager::getArmyDetail(uint32_t army_id, Callback<const Ref<XMO_ArmyInfo>&> callback) {
    const auto take = [callback](const XMO_HoFArmyDetailsRsp& reply) {
        if (reply.army_list.empty()) return GameDataManager::errorHandling("SERVER_ERROR_ARMY_NOT_EXIST");
        // This sorts the list inside the reply's own legion object, the one that the callback
        // receives. Higher exploit_score comes first, then higher access, then the lower role_id.
        rank(
            reply.army_list[0]->member_list,
            [](const auto& one) { return std::pair(one.exploit_score, one.access); },
            [](const auto& one) { return one.role_id; });
        callback(reply.army_list[0]);
    };
    GameDataManager::requestData<ops::HOF_GET_ARMY_DETAIL>({.ArmyID = army_id}, {this, take});
}

void HOFManager::changeAD(uint32_t type, const std::string& text,
                          Callback<const XMO_HoF_ChangeAD_Rsp&> callback) {
    const auto take = [this, type, callback](const XMO_HoF_ChangeAD_Rsp& reply) {
        // The caller is told before the signal's listeners. They get the text from the reply, not
        // the one that was sent, and nothing after a refusal.
        callback(reply);
        signalADChanged.execute(type, reply.NewAD);
    };
    GameDataManager::requestData<ops::HOF_CHANGEAD>({.ArmyFlag = static_cast<int32_t>(type), .ad_info = text},
                                                    {this, take});
}
