/*
 * Runs the form for a legion's type, badge and colour, in one version for founding a legion and
 * one for editing it. Both load the same layout, and each removes the part meant for the other.
 * The editors for badge and colour replace this page, so the constructor first looks for choices
 * kept by the host and otherwise takes the defaults it is given. Nothing reaches the server until
 * the player confirms, which sends either the request to found a legion or the one to change its
 * settings.
 */
#include "screens/legion/LegionSettingsUI.h"

#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionColorManager.h"
#include "game/legion/LegionIconManager.h"
#include "game/legion/LegionRequests.h"
#include "game/player/InputChecks.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/PlayerMessages.h"
#include "platform/IAP.h"
#include "screens/kit/AvatarUI.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LegionBoard.h"
#include "screens/legion/LegionPageHelpers.h"
#include "screens/legion/MyLegionMainUI.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "ui/widgets/native/UILegionIcon.h"
#include "ui/widgets/text/UIInputText.h"

// The last three handlers are virtual, so these pointers to members of the base class still reach
// the subclass's version.
const ScreenLayout LegionSettingsUI::Layout{
    LayoutName{"legion_create"},
    {{"onTypeLeftClicked", &LegionSettingsUI::onTypeLeftClicked},
     {"onTypeRightClicked", &LegionSettingsUI::onTypeRightClicked},
     {"onBrowseClicked", &LegionSettingsUI::onBrowseClicked},
     {"onEditLandIconClicked", &LegionSettingsUI::onEditLandIconClicked},
     {"onCreateLegionClicked", &LegionSettingsUI::onCreateLegionClicked},
     {"onConfirmLegionClicked", &LegionSettingsUI::onConfirmLegionClicked},
     {"onLegionNameEditClicked", &LegionSettingsUI::onLegionNameEditClicked}}};

// `_badge` is a copy, so it is never null and doesn't change when the host's badge or the legion's
// data is replaced. The colour follows the same precedence: with 3 kept by the host and 1 owned by
// the legion, the page shows 3.
LegionSettingsUI::LegionSettingsUI(MyLegionMainUI& host, const XMO_Army_Icon& ownBadge, uint32_t type)
    : _host(host),
      _badge(make<XMO_Army_Icon>(host.currentCreateLegionIcon ? *host.currentCreateLegionIcon : ownBadge)),
      _color(host.currentCreateLegionColor.value_or(ownLandColor())),
      _type(type) {
    Layout.load(*this);
}

// `army_id` is passed along for the badge; the founding page gives 0, since its legion has no id
// yet.
void LegionSettingsUI::showSettings(uint32_t army_id) {
    find<UILegionIcon>("symbol")->loadLegionIcon(_badge.get(), "150", army_id);
    find<UIImage2D>("land_icon")->setFileName("legion/landicon/Icon_" + std::to_string(_color));
    find<UIImage2D>("land_map")->setFileName("legion/landicon/Map_" + std::to_string(_color));
    showType();
}

void LegionSettingsUI::showType() { find<UIText>("type_text")->show(LTString(getLegionTypeString(_type))); }

// The two arrows step through the types in a circle, which relies on `MODE_CLOSE` being the lowest
// value and `MODE_PUBLIC` the highest. Testing the limit before subtracting also keeps the
// unsigned value from wrapping below zero.
void LegionSettingsUI::onTypeLeftClicked() {
    _type = _type <= Army::MODE_CLOSE ? Army::MODE_PUBLIC : _type - 1;
    showType();
}

void LegionSettingsUI::onTypeRightClicked() {
    _type = _type >= Army::MODE_PUBLIC ? Army::MODE_CLOSE : _type + 1;
    showType();
}

// Makes the badge shown here the host's current choice, even if the player hasn't changed it. The
// host then replaces this page with the editor.
void LegionSettingsUI::onBrowseClicked() { _host.enterLegionIconEditMode(_badge); }
// Unlike the badge, the colour is only handed over as the editor's starting selection; the host's
// stored choice stays as it was.
void LegionSettingsUI::onEditLandIconClicked() { _host.enterLegionLandColorEditMode(_color); }

// --- Founding ---

LegionCreateUI::LegionCreateUI(MyLegionMainUI& host)
    : LegionSettingsUI(host, LegionIconManager::defaultBadge(), Army::MODE_PUBLIC) {}

void LegionCreateUI::onBuilt() {
    showSettings(0);
    find("editing")->removeFromParent(true);
    if (Configuration::isAndroidCN()) {  // without the land panel, `area` must move to stay centred
        find("land")->setVisible(false);
        find("area")->setAlignPointX(getAdaptX(136));
    }
    _name = find<UIInputText>("name_text");
    _name->setDefaultTextFormat({.size = 24, .rgb = 0x000000});
    _name->textField()->setRestrict(InputChecks::INPUT_LIMIT);
    _name->textField()->setText(_host.currentCreateLegionName);
    // Copies each edit to the host at once, because this page is gone as soon as an editor opens.
    // The line above restores the name when the player returns.
    _name->textField()->onChange.add(this,
                                     [this] { _host.currentCreateLegionName = _name->textField()->text(); });
    showRankGate();
    enterOwnLegionOnJoining(*this);
    showFirstJoinArmyAvatar("AVATAR_FIRST_ARMY_4");
}

// Disables the founding button while the player's rank is too low and shows the needed rank on it.
// If founding is set to `Never`, no rank would help, so the button keeps its usual text.
void LegionCreateUI::showRankGate() {
    const uint32_t needed = Configuration::serverSetting.create_army_rank_level;
    if (needed <= me().xAttributeInfo()->rank_level) return;
    const auto button = find<UIButton2D>("comfirm");
    button->setEnabled(false);
    if (needed == ServerSetting::Never) return;

    const auto badge = button->find<UIImage2D>("rank");
    const auto name = button->find<UIText>("rank_text");
    button->find("text")->setVisible(false);
    badge->setFileName("/ui/rank/Rank_" + std::to_string(needed));
    badge->setVisible(true);
    name->setOutline(LTOption::GLOW_BROWNGREEN);
    name->show(LTString("RANK_" + std::to_string(needed)));
    // Centres badge and name as one group: on a button 200 wide, a badge of 30 and a name of 90
    // leave 80, so the badge starts at 40 and the name follows where it ends. The name must have
    // its text by now, as its width counts.
    badge->setAlignPointX((button->width() - badge->width() - name->width()) / 2);
    name->setAlignPointX(badge->x() + badge->width());
}

void LegionCreateUI::onCreateLegionClicked() {
    const std::string name = _name->textField()->text();
    // Every verdict other than legal or too short is reported as too long. The request is sent
    // only for a name that passes.
    if (const uint32_t verdict = InputChecks::checkNameLegal(name); verdict != InputChecks::NAME_LEGAL)
        return alert(verdict == InputChecks::NAME_LLLEGAL_SHORT ? "ARMY_CREAT_NAME_SHORT"
                                                                : "ARMY_CREAT_NAME_LONG");
    GameDataManager::requestData<ops::ARMY_CREAT_TYPE>(
        ops::ARMY_CREAT_TYPE::of(name, *_badge, _type, _color));
}

// --- Editing ---

LegionEditUI::LegionEditUI(MyLegionMainUI& host)
    : LegionSettingsUI(host, corps().info->icon_info, corps().info->army_mode) {}

// The constructor has already read `corps().info`, so the legion exists at this point; `refresh`
// can't rely on that later.
void LegionEditUI::onBuilt() {
    showSettings(Corps::id());
    find("founding")->removeFromParent(true);
    // The marker appears for new badges or for a pending tip; the colour button next to it depends
    // on tips alone.
    find("browse/new_icon")
        ->setVisible(LegionIconManager::instance()->checkIconNew() || LegionIconManager::hasTips());
    find("change_color/new_icon")->setVisible(LegionColorManager::hasTips());
    if (IAP::isSupported()) return;
    find("edit_button")->setVisible(false);  // renaming costs real money, so it needs the store
    // Extends the name's plate to the place of the hidden button.
    find<UIImage2D>("name_plate")->setXmlWidth(358);
    const auto& name = find("name_text_show");
    name->setAlignPointX(name->alignPointX() + getAdaptX(32));  // centres the name
}

void LegionEditUI::refresh() {
    const auto& info = corps().info;
    // The player may lose the legion while the page is open; the label then keeps its last text.
    if (!info) return;
    UIText& label = *find<UIText>("name_text_show");
    showFitted(label, info->army_name, [&](const std::string& name) {
        label.setText(LT(literal(name), "T30", {"COLOR_LIGHTKHAKI", "FONT_MIX", "ALIGN_CENTER"}));
    });
}

void LegionEditUI::onLegionNameEditClicked() {
    advise("AVATAR_CHANGE_NAME", LT(LTString("AVATAR_CHANGE_LEGION_NAME"), "T30_4", "COLOR_LIGHTKHAKI"),
           AvatarUI::CHANGE_LEGION_MODE);
}

// Asks for confirmation only when a legion whose badge has shape 0 is about to get another shape.
// Going from 0 to 4 asks, while 4 to 5 or 0 to 0 is saved at once.
void LegionEditUI::onConfirmLegionClicked() {
    const auto& info = corps().info;
    if (!info || info->icon_info.shape != 0 || _badge->shape == 0) return setLegionInfo();
    advise("WARNING_UNLOCKFLAG_CONFIRM", advice("WARNING_FLAG_CONFIRM"), AvatarUI::CHECK_MODE,
           {this, &LegionEditUI::setLegionInfo});
}

void LegionEditUI::setLegionInfo() {
    GameDataManager::requestData<ops::SET_ARMY_MODE_TYPE>(ops::SET_ARMY_MODE_TYPE::of(_type, *_badge, _color),
                                                          {this, [this] {
                                                               // The choices are dropped only when the answer
                                                               // arrives, and before the page changes. The next
                                                               // settings page then starts from the legion's own
                                                               // badge and colour instead of these leftovers.
                                                               _host.currentCreateLegionIcon = nullptr;
                                                               _host.currentCreateLegionColor.reset();
                                                               _host.enterMyLegionMode();
                                                           }});
}
