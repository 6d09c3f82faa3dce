/*
 * Runs a text banner through its stages: the background widens, the content appears, a timer runs
 * down, and the background narrows again before the banner is removed. Each stage starts the next
 * one, by the end of a tween or by the timer in update(). The optional `showTime` marks the stage,
 * since it has a value only while the banner stands open. The legion banner is built empty, filled
 * and rearranged afterwards, and then opened in the same way.
 */
#include "battle/hud/BattleTipsUI.h"

#include "battle/hud/HudParts.h"
#include "data/rows/BattleRows.h"
#include "game/player/GameTables.h"
#include "game/rankings/HOFManager.h"
#include "net/ServerLog.h"
#include "net/messages/SeasonMessages.h"
#include "runtime/base/Strings.h"
#include "sound/SoundController.h"
#include "ui/animation/Juggler.h"
#include "ui/core/ScreenLayout.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/native/UILegionIcon.h"
#include "ui/widgets/text/UIText.h"

namespace {

// ClosedWidth is the width at which closing ends, and also the margin added to the content's width
// when the banner is open.
constexpr double ClosedWidth = 100, SlideSecs = 0.25;

}  // namespace

const ScreenLayout BattleTipsUI::Layout{LayoutName{"battle_tips"},
                                        {{"background", &BattleTipsUI::_background},
                                         {"content", &BattleTipsUI::_content},
                                         {"icon", &BattleTipsUI::_icon},
                                         {"text", &BattleTipsUI::_text}}};

// The callback is given to the constructor and kept until setRemove() takes it.
Ref<BattleTipsUI> BattleTipsUI::show(UIView& parent, const LTInput& text, Callback<> callback,
                                     const Style& style) {
    const auto banner = make<BattleTipsUI>(text, std::move(callback), style);
    banner->addToParent(&parent);
    banner->open();
    return banner;
}

// The timer doesn't start here but in complete(), so the time of the slide isn't taken from the
// time for reading.
void BattleTipsUI::open() {
    slide(_openWidth, {this, &BattleTipsUI::complete});
    SoundController::play("get_item");
}

// Changes the message it is given: a `match_army_icon` of 0 is replaced by 1 and reported to the
// server.
void BattleTipsUI::showFight(UIView& parent, XMO_Legion_Arena_Fight_Info& fight) {
    if (fight.match_army_icon == 0) {
        fight.match_army_icon = 1;
        ServerLog::pushLog(ServerLog::TYPE_ERROR, "XMO_Legion_Arena_Fight_Info", "match_army_icon is 0!");
    }
    std::string attack;                                                           // empty for an unknown map
    for (const auto& row : GameTables::MAP_INFO().all() | std::views::drop(1)) {  // the first is the hangar
        if (row->map_id != fight.map_id) continue;
        attack = replaceFirst(LTString("SKIRMISH_UNDERATTACK"), "#{map name}",
                              LTString("MAP_" + upperCase(row->name)));
    }
    // The big style makes the background opaque and sets `_openWidth` to the full width, which is
    // reduced below to fit the text.
    const auto banner = make<BattleTipsUI>("", Callback<>(), Style{.isBig = true});
    banner->addToParent(&parent);
    banner->_text->setText(LT(attack, "T20", {"COLOR_GREEN"}));

    // Places the text above the legion's emblem and name, and the whole banner higher on the screen than the
    // names of distant tanks.
    const auto emblem = hud::child<UILegionIcon>(*banner->_content, "legion_icon");
    const auto name = hud::child<UIText>(*banner->_content, "legion_name");
    emblem->loadLegionIcon(fight.match_new_army_icon.empty() ? nullptr : fight.match_new_army_icon[0].get(),
                           "30", fight.match_army_id);
    HOFManager::setArmyName(2, *name, fight.match_army_id, fight.match_army_name, "T22",
                            {"COLOR_WHITE", "FONT_MIX", "ALIGN_CENTER"});
    // Widths are measured only after the texts are set. Emblem and name are centred as one line:
    // with a banner of 800, an emblem of 40 and a name of 160, the emblem starts at 300 and the
    // name at 340.
    const double below = emblem->width() + name->width(), above = banner->_text->width();
    banner->_text->setAlignPointX((banner->width() - above) / 2);
    emblem->setAlignPointX((banner->width() - below) / 2);
    name->setAlignPointX(emblem->alignPointX() + emblem->width());
    for (const auto& [view, down] :
         {std::pair<UIView*, double>(banner->_text.get(), -33), {emblem.get(), -3}, {name.get(), -3}}) {
        view->setAlignPointY(view->alignPointY() + banner->getAdaptY(down));
        view->setVisible(true);
    }
    banner->_background->setXmlHeight(66);
    banner->_background->setAlignPointY(banner->getAdaptY(-15));
    // The wider of the two lines counts. Its width is converted back, because `_openWidth` ends up
    // in setXmlWidth(), which takes layout units.
    banner->_openWidth =
        std::min(banner->_openWidth, banner->getAntiAdaptX(std::max(above, below)) + ClosedWidth);
    banner->open();
}

// Icon and text are centred together. With a width of 400, an icon of 40 and a text of 160, the
// icon starts at 100 and the text at 140, and the banner opens to 40 + 160 + 100 = 300. Without an
// icon its width counts as 0, so that the text alone is centred.
BattleTipsUI::BattleTipsUI(const LTInput& text, Callback<> callback, const Style& style)
    : _callback(std::move(callback)), _staySecs(style.staySecs) {
    Layout.build(*this);
    _text->show(text);
    const double iconWidth = style.icon.empty() ? 0 : _icon->width();
    if (iconWidth) _icon->setFileName(style.icon);
    _icon->setVisible(iconWidth);
    _icon->setAlignPointX((width() - iconWidth - _text->width()) / 2);
    _text->setAlignPointX(_icon->alignPointX() + iconWidth);
    _openWidth = style.isBig ? width() : std::min(width(), iconWidth + _text->width() + ClosedWidth);
    _background->setAlpha(style.isBig ? 1 : 0.5);
}

// Offers "opening" as a number that tweens can read and write. Other names go to the base class.
TweenTarget::Number BattleTipsUI::number(std::string_view name) {
    if (name != "opening") return UISprite::number(name);
    return {[this] { return _background->xmlWidth(); },
            [this](double units) {
                _background->setXmlWidth(units);
                // Sets the offset again after each change of width, so that the background keeps
                // its place while it grows or shrinks.
                _background->setAlignPointX(0);
            }};
}

// Starts from the present width, so the same call opens and closes the banner. `then` runs when
// the tween has ended.
void BattleTipsUI::slide(double width, Callback<> then) {
    juggler().tween(this, SlideSecs, {{"opening", width}})->onComplete = std::move(then);
}

void BattleTipsUI::complete() {
    showTime = _staySecs;
    _content->setVisible(true);
}

void BattleTipsUI::update(double dt) {
    UISprite::update(dt);
    // Without a value the banner is still opening or already closing, and the tweens do the work.
    if (!showTime) return;
    if (*showTime > 0) {
        // While other texts hide the banner, its time doesn't run, since the player must still read it.
        if (alpha() > 0) *showTime -= dt;
        return;
    }
    // Clearing the time first makes sure that closing starts only once. The fade and the slide
    // take equally long, and the end of the slide removes the banner.
    showTime.reset();
    _content->setVisible(false);
    juggler().tween(_background.get(), SlideSecs, {{"alpha", 0}});
    slide(ClosedWidth, {this, &BattleTipsUI::setRemove});
}

void BattleTipsUI::setRemove() {
    // The owner may have removed the banner before the closing slide ends, so a second call must
    // do nothing.
    if (disposed()) return;
    // The callback is moved to a local variable, because the removal disposes of the banner. It
    // runs last, when the banner has already left its parent.
    const Callback<> callback = std::exchange(_callback, {});
    removeFromParent(true);
    callback();
}
