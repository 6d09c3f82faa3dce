#include "battle/display/PlayerIconDisplayObject.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/display/HeadBuff.h"
#include "engine/scene/Sprite2D.h"
#include "game/rankings/HOFManager.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "shell/ServerSetting.h"
#include "ui/animation/Juggler.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/quads/UIHeadImage.h"
#include "ui/widgets/quads/UIImage.h"
#include "ui/widgets/text/UIImageText.h"

using Plate = PlayerIconDisplayObject;

const ScreenLayout Plate::Layout{XMLResources::HEAD,
                                 {{"head_text", &Plate::_nameText},
                                  {"head_legion_text", &Plate::_legionText},
                                  {"head_gem_text", &Plate::_gemText},
                                  {"head_health", &Plate::_hpImage},
                                  {"head_health_change", &Plate::_targetHpImage},
                                  {"revenge", &Plate::_revengeImage},
                                  {"offlineflag", &Plate::_offlineImage},
                                  {"hunter_mark", &Plate::_hunterMark},
                                  {"flag", &Plate::_flagImage}}};

namespace {

constexpr Glow NameGlow{0x27250e, 0.7, 4, 4, 16}, GemGlow{0x3c381c, 1, 4, 4, 16},
    DamageGlow{0xFFF6E0, 1, 4, 4, 12};
constexpr uint32_t DamageLayer = 90;
constexpr double DamagePitch = 50;
const std::string DamageName = "text";

// Of the land war's two other teams, one is red and one blue, whichever is the player's own.
const char* barOf(const battle::Player& tank) {
    if (tank.flag == FLAG_TYPE::BLUE_FLAG) return "FollowBloodGreen.png";
    const uint32_t place = tank.team == 1 ? tank.world.blueFlagTeam : tank.team;
    return tank.world.isLandWar() && place == 3 ? "FollowBloodBlue.png" : "FollowBlood.png";
}

Juggler& juggler() { return UIWindow::instance()->juggler(); }

}  // namespace

Plate::PlayerIconDisplayObject(const battle::Player& player) : _player(player) {
    NotifyCenter::instance()->revengeEvent.add(this, &Plate::handleRevenge);
}

void Plate::build() {
    Layout.build(*this);
    setName(name() + std::to_string(_player.id));
    _hpImage->setFrame(barOf(_player));
    const char* color = _player.flag == FLAG_TYPE::BLUE_FLAG ? "COLOR_GREEN_1" : "COLOR_RED";
    HOFManager::setPlayerNickName(HOFManager::PERSONAL_NAME_TYPE_BROWN_LIGHT, *_nameText, _player.role_id,
                                  _player.nickname, "T26_2", {color, "FONT_MIX", "ALIGN_LEFT"}, NameGlow);
    if (_player.army_id) {
        HOFManager::setArmyName(HOFManager::ARMY_NAME_TYPE_PURPLE_BLACK, *_legionText, _player.army_id,
                                "[" + _player.army_name + "]", "T26_2",
                                {"COLOR_LIGHTYELLOW", "FONT_MIX", "ALIGN_LEFT"}, NameGlow);
        _hunterMark->setAlignPointY(_hunterMark->alignPointY() + getAdaptY(25));
    }
    _gemText->setOutline(GemGlow);
    _flagImage->loadHeadIcon(_player.countryCode, _player.role_id, _player.role_id == 0);
    applyLayer();
    redraw();
}

// Revenge, gems and the robot share one place, in this order of right.
void Plate::redraw() {
    if (!_hpImage) return;
    _hpImage->sprite2D()->setHorizontalPercent(_health);
    _targetHpImage->sprite2D()->setHorizontalPercent(_targetHealth);
    _targetHpImage->setVisible(_isRepairing);
    _hunterMark->setVisible(_isHunted);
    _revengeImage->setVisible(_isRevenge);
    _gemText->setVisible(!_isRevenge && _hasGem);
    _offlineImage->setVisible(!_isRevenge && !_hasGem && _isOffline);
    if (!_hasGem) return;
    const bool many = uint32_t(_hasGem) >= Configuration::serverSetting.show_gem_color_target;
    _gemText->setText(LT(_hasGem, "T40", {many ? "#c558ee" : "#9d1ae0", "FONT_MIX", "ALIGN_RIGHT"}));
}

void Plate::setPlateLayer(uint32_t layer) {
    if (std::exchange(_lastLayer, layer) != layer && _hpImage) applyLayer();
}

void Plate::applyLayer() {
    for (const auto& child : children()) {
        if (auto* image = dynamic_cast<UIImage*>(child.get())) image->sprite2D()->setLayer(_lastLayer);
    }
    for (const auto& text : {_nameText, _legionText, _gemText}) text->setRenderLayer(_lastLayer);
    _flagImage->setlayer(_lastLayer);
}

void Plate::handleRevenge(int32_t id) { show(_isRevenge, id == _player.id); }

void Plate::setRepairing(bool repairing) {
    _isRepairing = repairing;
    _targetHealth = 0;
    redraw();
}

void Plate::showDamage(uint32_t damage, Hit hit, bool reduced) {
    if (!_hpImage) return;
    const auto number = make<UIImageText>();
    number->setName(DamageName);
    number->rectContribute = false;
    number->setLayoutBorder(NORTH_BORDER);
    number->setRenderLayer(DamageLayer);
    number->createSprite2D();
    addChild(number);
    const std::string word = hit == Hit::Plain ? ""
                                               : LTString(hit == Hit::Critical ? "FIELD_CRITICAL_FINDER"
                                                                               : "FIELD_CRITICAL_NOFINDER");
    number->setOutline(DamageGlow);
    number->setText(LT(word + std::to_string(damage), hit == Hit::Plain ? "T45" : "T50",
                       reduced ? "#df6014" : "COLOR_RED"));
    number->setScaleX(scaleX());
    number->setScaleY(scaleY());
    // In the lowest row that is free again, so that quick hits stand above each other.
    auto row = std::ranges::find_if(_damages, [](const Weak<UIView>& shown) { return !shown; });
    if (row == _damages.end()) row = _damages.emplace(row);
    *row = number.get();
    const double y = -60. - DamagePitch * double(row - _damages.begin());
    number->setAlignPointY(getAdaptY(y) * scaleY());
    juggler()
        .tween(number.get(), 1, {{"alignPointY", getAdaptY(y - 30) * scaleY()}, {"alpha", 0}})
        ->onComplete = Callback<>(number.get(), [view = number.get()] { view->removeFromParent(true); });
}

void Plate::addBuff(uint32_t type, double leftSecs, double totalSecs, double value, int32_t fromID) {
    if (!_hpImage) return;
    delBuff(type, fromID);
    const auto& buff = bufflist.emplace_back(make<HeadBuff>(*this, type, fromID));
    addChild(buff);
    buff->setEffectType(value, leftSecs, totalSecs);
    sortBuff();
}

void Plate::delBuff(uint32_t type, int32_t fromID) {
    std::erase_if(bufflist, [&](const Ref<HeadBuff>& buff) {
        const bool ends = buff->effect_type == type && buff->fromID == fromID;
        if (ends) buff->removeFromParent(true);
        return ends;
    });
    sortBuff();
}

void Plate::sortBuff() {
    std::ranges::stable_sort(bufflist, std::greater(), &HeadBuff::time);
    for (size_t i = 0; i < bufflist.size(); ++i) {
        HeadBuff& buff = *bufflist[i];
        buff.setScaleX(scaleX());
        buff.setScaleY(scaleY());
        buff.setAlignPointPosition(
            {getAdaptX(4 + 48. * i), getAdaptY(_player.army_id ? -78 : -48) * scaleY()});
    }
}

void Plate::setDissolve() {
    juggler().removeTweens(this);
    juggler().tween(this, 1, {{"alpha", 0}});
}

void Plate::cancelDissolve() {
    juggler().removeTweens(this);
    setAlpha(1);
}
