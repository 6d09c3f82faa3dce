/*
 * Lays out one message of a feed and sizes it to its contents. say() sets the text, measures the
 * bubble and leaves its height in _bodyHeight. shape() stacks title, bubble and time from that
 * height, so it has to run after say(), and again if say() changes the text. The player's own
 * messages are mirrored to the right side. Taps on the title, the text or the bubble lead to
 * openMenu(), and GlobleNews supplies the data from a chat record.
 */
#include "screens/chat/News.h"

#include "data/LegionCodes.h"
#include "game/matching/BattleManager.h"
#include "game/player/Labels.h"
#include "game/player/RoleManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "screens/chat/ChatDialogs.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "ui/widgets/native/UIHeadImage2D.h"

namespace {

constexpr double Width = 488, Indent = 55, BodyWidth = Width - Indent;
constexpr double TitleSpace = 15, TitleHeight = 40, TimeHeight = 26, Padding = 6, Gap = 4;

}  // namespace

const ScreenLayout News::Layout{LayoutName{},
                                {{"chat", &News::_chat},
                                 {"title", &News::_title},
                                 {"body", &News::_body},
                                 {"body/statsButton", &News::_tap},
                                 {"words", &News::_text},
                                 {"time", &News::_time},
                                 {"controls?", &News::_controls},
                                 {"statsButtonClicked", &News::openMenu},
                                 {"onTextButtonClicked", &News::openMenu}}};
// Builds on News::Layout and so must stay below it: static objects of one file are initialized in
// the order of their definitions.
const ScreenLayout GlobleNews::Layout{News::Layout, LayoutName{"chat"}.row("line"), {}};

// isMy reads the member `sender`, not the moved-from parameter. This relies on `sender` being
// declared before isMy in the class.
News::News(const ScreenLayout& layout, std::string listID, int32_t id, Sender from)
    : listID(std::move(listID)),
      newsMsgID(id),
      sender(std::move(from)),
      isMy(sender.id == RoleManager::currentRoleID()) {
    layout.build(*this);
    rectContribute = false;
    _chat->isMolecule = true;
}

LTInput News::written(const std::string& text) { return literal(shortened(text, 500)); }

void News::say(const LTInput& text, const LTValues& values, bool badNews, const char* font) {
    LTOptions look{badNews ? "COLOR_RED" : "COLOR_APRICOT", isMy ? "ALIGN_RIGHT" : "ALIGN_LEFT"};
    if (font) look.emplace_back(font);
    _text->setTextAlign(isMy ? "eastnorth" : "westnorth");
    _text->setText(LT(text, "T26", look, values));
    // Puts the right edge of the text Padding inside the body: a text 100 wide starts at 433 - 6 -
    // 100 = 327.
    if (isMy) _text->setX(getAdaptX(BodyWidth - Padding - _text->composeWidth()));

    // A text up to 30 high gives 30 + 12 + 2 = 44.
    _bodyHeight = std::max(30.0, _text->textHeight()) + 2 * Padding + 2;
    // A text 20 wide gets the minimum of 48, one 300 wide gets 312, and one 430 wide is held at
    // 433. Several lines take the full width in any case.
    double width = std::clamp(_text->textWidth() + 2 * Padding, 48.0, BodyWidth);
    if (_text->numLines() > 1) width = BodyWidth;
    // The controls have to be made visible before say() is called, or they get no room. Their
    // height is in screen units and is converted back, since _bodyHeight is in layout units.
    if (_controls && _controls->visible()) {
        _controls->setY(getAdaptY(_bodyHeight));
        _bodyHeight += getAntiAdaptY(_controls->height());
        width = BodyWidth;
    }
    _body->setX(getAdaptX(isMy ? 0 : Indent));
    _body->setHeight(getAdaptY(_bodyHeight));
    // Bad news takes precedence over the player's own bubble.
    const auto bubble = _body->find<UIImage2D>(badNews ? "bad_bubble" : isMy ? "own_bubble" : "bubble");
    bubble->setVisible(true);
    bubble->setXmlWidth(width);
    bubble->setXmlHeight(_bodyHeight);
    bubble->setX(getAdaptX(isMy ? BodyWidth - width : 0));
    // The tap area follows the bubble, so the empty space beside a short message does not react.
    _tap->initRect({bubble->x(), 0, getAdaptX(width), getAdaptY(_bodyHeight)}, true);
}

void News::takeTapsOnText(bool takes) { _tap->setVisible(takes); }

// Most messages never show their title, so it is filled only when it is first shown.
void News::showTitle() {
    // shape() checks this flag, so the title is filled once per item.
    _titled = true;
    const auto flag = _title->find<UIHeadImage2D>("flag");
    const auto name = _title->find<UIText>("name");
    const char* align = isMy ? "ALIGN_RIGHT" : "ALIGN_LEFT";
    if (isMy) {
        _title->find("head")->setX(getAdaptX(Width - 48));
        name->setX(0);
    }
    flag->loadHeadIcon(sender.country, sender.id);

    // Stays empty for the player's own messages and for senders without an army name; the nickname
    // then stands alone. Otherwise the lambda leaves its text here for the nickname pass below,
    // which fits the name together with this prefix.
    LTPieces legion;
    if (!isMy && !sender.army_name.empty()) {
        showFitted(*name, shortened(sender.army_name, 18), [&](const std::string& text) {
            legion = LT(literal("[" + text + "] "), "T26", {"COLOR_LIGHTYELLOW", "FONT_MIX", align});
            // "MMMMMM" leaves room for the beginning of the player's name.
            name->setText(joined({legion, LT("MMMMMM", "T26")}));
        });
    }
    showFitted(*name, LTName(sender.nickname), [&](const std::string& text) {
        name->setText(joined({legion, LT(literal(text), "T26", {"COLOR_LIGHTKHAKI", "FONT_MIX", align})}));
    });
    // Covers the head and the name: a name 100 wide gives 155, which for an own message starts at
    // 488 - 155 = 333.
    const double width = getAdaptX(Indent + name->textWidth());
    _title->find("statsButton")
        ->initRect({isMy ? getAdaptX(Width) - width : 0, 0, width, _title->height()}, true);
}

void News::shape(bool title, bool timeLine) {
    if (title && !_titled) showTitle();
    // Has to come before setVisible(), because the hidden state tells that the text may not be
    // filled yet.
    if (timeLine && !_time->visible()) _time->show(Labels::getTimeStringByUint(sender.time));
    _title->setVisible(title);
    _time->setVisible(timeLine);
    // With title, time line and a body of 44, the body is at 55, the time at 55 + 44 + 4 = 103,
    // and the total is 129. With neither, the total is 48.
    double y = title ? TitleSpace + TitleHeight : 0;
    _body->setY(getAdaptY(y));
    y += _bodyHeight + Gap;
    _time->setY(getAdaptY(y));
    if (timeLine) y += TimeHeight;
    _chat->setHeight(getAdaptY(y));
    setHeight(getAdaptY(y));
}

void News::openMenu() { openDialog<ChatInfoUI>(shared_from_this()); }

void News::jumpToArmy(uint32_t army_id) {
    // The callback repeats the whole jump, check included. It captures army_id by value so that it
    // does not depend on this call's parameter.
    if (battles().checkInTeamAndOnMatch({&lobby(), [=] { jumpToArmy(army_id); }})) return;
    enterLegionInfoUI(army_id, LEGION_INFO_TYPE::SCORE);
}

// The base class is initialized before `message`, so `line` is still valid for all the arguments
// and is moved from only afterwards. The constructor body must therefore use `message`.
GlobleNews::GlobleNews(Ref<const ChatMessage> line)
    : News(Layout, listIDOf(*line), line->msg_id,
           {line->sender_id, line->sender_nickname, line->sender_nationality, line->msg_time,
            line->sender_army_id, line->sender_army_name}),
      message(std::move(line)) {
    say(written(message->msg_matter));
}
