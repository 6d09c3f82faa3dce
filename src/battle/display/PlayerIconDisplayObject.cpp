#include "battle/display/PlayerIconDisplayObject.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/display/HeadBuff.h"
#include "battle/display/PlayerDisplayObject.h"
#include "battle/hud/HudParts.h"
#include "engine/scene/Sprite2D.h"
#include "game/rankings/HOFManager.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "shell/ServerSetting.h"
#include "ui/animation/Juggler.h"
#include "ui/core/ScreenLayout.h"
#include "ui/widgets/quads/UIHeadImage.h"
#include "ui/widgets/quads/UIImage.h"
#include "ui/widgets/text/UIImageText.h"

using Plate = PlayerIconDisplayObject;

const ScreenLayout Plate::Layout{LayoutName{"head"},
                                 {{"head_text", &Plate::_nameText},
                                  {"head_legion_text", &Plate::_legionText},
                                  {"head_gem_text", &Plate::_gemText},
                                  {"head_name", &Plate::_nameImage},
                                  {"head_frame", &Plate::_frameImage},
                                  {"head_legion", &Plate::_legionImage},
                                  {"head_stem", &Plate::_stem},
                                  {"head_health", &Plate::_hpImage},
                                  {"head_health_change", &Plate::_targetHpImage},
                                  {"head_health_lost", &Plate::_lostHpImage},
                                  {"revenge", &Plate::_revengeImage},
                                  {"offlineflag", &Plate::_offlineImage},
                                  {"hunter_mark", &Plate::_hunterMark},
                                  {"flag", &Plate::_flagImage},
                                  {"flag_ground", &Plate::_flagGround}}};

namespace {

constexpr Glow NameGlow{0x14120a, 1, 2.5, 2.5, 12}, GemGlow{0x3c381c, 1, 4, 4, 16},
    PlateGlow{0x14120a, 0.25, 2, 2, 8}, DamageGlow{0x14120a, 0.85, 2, 2, 6},
    DamageRim{0xFFF0DC, 1, 1.8, 1.8, 10};
constexpr uint32_t FarthestLayer = 50, DamageLayer = 90;
constexpr double DamagePitch = 50;
// How much opacity names and their dark backing lose while the player aims at another tank.
constexpr double NameFades = 0.25, BackingFades = 0.5;
const std::string DamageName = "text";

// Indexed by hud::Colour.
constexpr const char* Bars[] = {"FollowBloodGreen.png", "FollowBlood.png", "FollowBloodBlue.png"};

}  // namespace

Plate::PlayerIconDisplayObject(const battle::Player& player) : _player(player) {
    NotifyCenter::instance()->revengeEvent.add(this, [this](int32_t id) { _isRevenge = id == _player.id; });
}

void Plate::build() {
    Layout.build(*this);
    setName(name() + std::to_string(_player.id));
    for (UIImage* part : {_hpImage.get(), _stem.get()}) part->setFrame(Bars[hud::colourOf(_player)]);
    const bool isFriend = _player.flag == FLAG_TYPE::BLUE_FLAG;
    if (isFriend) _nameImage->setFrame("FollowBloodFriend.png");
    HOFManager::setPlayerNickName(
        HOFManager::PERSONAL_NAME_TYPE_BROWN_LIGHT, *_nameText, _player.role_id, _player.nickname, "T26_2",
        {isFriend ? "COLOR_GREEN_1" : "COLOR_RED", "FONT_MIX", "ALIGN_LEFT"}, NameGlow);
    _isRed = !isFriend && !HOFManager::current().isHOFPlayer(_player.role_id);
    if (_isRed) _nameText->setOutline(PlateGlow);
    _nameImage->setWidth(std::max(_nameImage->width(), _nameText->width()));
    _legionImage->setVisible(_player.army_id);
    if (_player.army_id) {
        HOFManager::setArmyName(HOFManager::ARMY_NAME_TYPE_PURPLE_BLACK, *_legionText, _player.army_id,
                                "[" + _player.army_name + "]", "T26_2",
                                {"COLOR_LIGHTYELLOW", "FONT_MIX", "ALIGN_LEFT"}, NameGlow);
        _legionImage->setWidth(std::max(_legionImage->width(), _legionText->width()));
        _hunterMark->setAlignPointY(_hunterMark->alignPointY() + getAdaptY(25));
    }
    _gemText->setOutline(GemGlow);
    _flagImage->loadHeadIcon(_player.countryCode, _player.role_id, _player.role_id == 0);
    // The image may be a player's picture, which is higher than a flag, so the background is fitted to it.
    _flagGround->setAlignPointY(_flagImage->alignPointY() - getAdaptY(1));
    _flagGround->setHeight(_flagImage->height() + getAdaptY(2));
    applyLayer();
    refresh();
}

// --- Placement ---

void Plate::placeAll(const GameplayWorld& world, double dt, std::vector<Plate*>& shown) {
    shown.clear();
    for (const auto& tank : world.players()) {
        Plate* plate = PlayerDisplayObject::of(*tank).plate();
        if (plate && tank->isActive() && plate->locate()) shown.push_back(plate);
    }
    std::ranges::sort(shown, std::greater(),
                      [](const Plate* plate) { return std::pair(plate->_depth, plate->_player.id); });
    const auto& aim = world.aim();
    uint32_t layer = FarthestLayer;
    for (Plate* plate : shown) {
        // A tank remains the target for a moment. Otherwise its plate would jump whenever the aim slips off.
        constexpr double Moment = 1;
        plate->_targetSecs = aim && aim->hitPlayer == &plate->_player ? Moment : plate->_targetSecs - dt;
        plate->setLayer(layer++);
        plate->makeRoom(shown);
    }
    const bool isAiming = std::ranges::any_of(shown, &Plate::isTarget);
    for (Plate* plate : shown) plate->place(dt, isAiming);
}

bool Plate::locate() {
    if (_player.isDissmissed() || _player.isHidden || !_player.inFrustum()) return setVisible(false), false;
    const PlayerDisplayObject& show = PlayerDisplayObject::of(_player);
    const Transform3D& body = show.displayTransform();
    const vec3 at = _player.world.getScreenPosition(vec3(body.x(), show.gunPosition.y + 1, body.z()));
    _depth = at.z;
    // A tank beside the camera can be partly in view while its centre is behind the camera.
    if (at.z <= 0) return setVisible(false), false;
    _at = glm::floor(glm::dvec2(at.x, at.y - getAdaptY(20)) + 0.5);
    refresh();
    _ground = {};
    // A plate that shows nothing takes no area, so that other plates don't avoid it.
    if (!_hpImage || !_player.isAlive() || alpha() == 0) return true;
    _ground = unite(_nameImage->rect(), _frameImage->rect());
    if (isTarget()) _ground = unite(_ground, _flagImage->rect());
    if (_legionImage->visible()) _ground = unite(_ground, _legionImage->rect());
    if (_shown->gems || _revengeImage->visible() || _offlineImage->visible())
        // Revenge, gems and the offline mark are shown at the same place.
        _ground = unite(_ground, _revengeImage->rect());
    if (_hunterMark->visible()) _ground = unite(_ground, _hunterMark->rect());
    for (const auto& buff : bufflist) _ground = unite(_ground, buff->rect());
    _ground.x += _at.x - width() / 2 - (isTarget() ? 0 : flagShare());
    _ground.y += _at.y - height() / 2;
    return true;
}

// Moves the plate up as far as necessary if it would cover a lower one.
void Plate::makeRoom(std::span<Plate* const> shown) {
    if (!_player.isAlive()) {  // a wreck's plate shows only its last damage, above the explosion
        constexpr double OverBlast = 120, Highest = 165;
        const bool isTold =
            std::ranges::any_of(_damages, [](const Weak<UIView>& number) { return !!number; });
        _riseTo = isTold ? std::clamp(_at.y - getAdaptY(Highest), 0., getAdaptY(OverBlast)) : 0;
        return;
    }
    // To avoid flickering, plates change their order only when their tanks have clearly passed each other,
    // and move down only if there is enough space. The plate of the player's target stays, and the others
    // avoid it.
    const auto line = [](const Plate& plate) {
        return std::tuple(plate.isTarget(), plate._at.y - 0.3 * plate._riseTo, plate._player.id);
    };
    const double spare = _riseTo > 0 ? getAdaptX(12) : 0;
    Box place{_ground.x - spare, _ground.y, _ground.width + 2 * spare, _ground.height};
    // The target's plate lies above the rings of the sight.
    constexpr double AboveRings = 11;
    if (isTarget() && !_player.world.localPlayer()->scopeMode())
        place.y = std::min(place.y, _at.y - getAdaptY(AboveRings) - place.height);
    constexpr double Between = 9;  // gap between two plates; without it, their names would look like one
    const auto inTheWay = [&](const Plate* other) {
        return line(*other) > line(*this) && !intersect(place, other->taken()).empty();
    };
    while (_ground.y - place.y < 4 * _ground.height) {
        const auto other = std::ranges::find_if(shown, inTheWay);
        if (other == shown.end()) break;
        place.y = (*other)->taken().y - place.height - getAdaptY(Between);
    }
    // The plate stays below the bar at the top of the screen.
    constexpr double Bar = 56;
    _riseTo = std::max(0.0, _ground.y - std::max(place.y, std::min(_ground.y, getAdaptY(Bar))));
}

Box Plate::taken() const { return {_ground.x, _ground.y - _riseTo, _ground.width, _ground.height}; }

bool Plate::isTarget() const { return _targetSecs > 0; }

void Plate::place(double dt, bool isAiming) {
    const bool isWreck = !_player.isAlive();
    const double step = visible() ? getAdaptY(isWreck ? 800 : 250) * dt : INFINITY;
    _rise += std::clamp(_riseTo - _rise, -step, step);
    const double near = 1 - (std::clamp<double>(_depth, 40, 80) - 40) / 40;
    // Emphasises the target, so that it is found quickly in a crowd.
    const double change = visible() ? 5 * dt : 1;
    _open += std::clamp((isTarget() ? 1 : 0) - _open, -change, change);
    _faded += std::clamp((isAiming && !isTarget() ? 1 : 0) - _faded, -change, change);
    const double whole = isWreck                            ? 0
                         : _player.world.hud().showsBoard() ? 0.25
                                                            : 1,
                 name = whole * (1 - NameFades * _faded);
    setAlphas({name, name * _open, whole * (1 - BackingFades * _faded)});
    const battle::Player* local = _player.world.localPlayer();
    const double aside = std::round((1 - _open) * flagShare());
    showLoss(visible() ? dt : INFINITY);  // no animation for hits while the plate was hidden
    showIcon({_at.x - aside, _at.y - std::round(_rise)},
             local && local->scopeMode() ? 1 + 0.5 * near : 0.6 + 0.4 * near);
    if (_stem) placeStem(width() / 2 + aside, 0.6 * name * (1 - _open));
    for (const auto& number : _damages) {
        if (number) number->setVisible(!_player.world.hud().showsBoard());
    }
}

void Plate::showLoss(double dt) {
    if (!_shown) return;
    _lost = hud::shrinkLostHealth(_lost, _shown->health, dt);
    _lostHpImage->setVisible(_lost > _shown->health);
    _lostHpImage->sprite2D()->setHorizontalPercent(_lost);
}

// If a plate was moved up, draws a line from it down to its tank.
void Plate::placeStem(double x, double strength) {
    _stem->setVisible(strength > 0 && _rise > getAdaptY(24));
    if (!_stem->visible()) return;
    constexpr double ToItsRoof = 16;  // distance from the plate's usual place down to the tank's roof
    _stem->setPosition({x - _stem->width() / 2, _frameImage->y() + _frameImage->height()});
    _stem->setHeight(_rise + getAdaptY(ToItsRoof));
    _stem->setAlpha(strength);
}

// Returns the offset that centres a plate without its flag over the tank.
double Plate::flagShare() const { return _hpImage ? getAdaptX(30.75) * scaleX() : 0; }

// The damage numbers are not affected, so that a wreck still shows its last damage.
void Plate::setAlphas(const PartAlphas& alphas) {
    if (!_hpImage || std::exchange(_alphas, alphas) == alphas) return;
    using Views = std::initializer_list<UIView*>;
    for (UIView* view : Views{_nameText.get(), _legionText.get(), _legionImage.get(), _frameImage.get(),
                              _hpImage.get(), _targetHpImage.get(), _lostHpImage.get()})
        view->setAlpha(alphas.name);
    for (UIView* view : Views{_flagImage.get(), _flagGround.get()}) view->setAlpha(alphas.flag);
    // Names get a dark backing, since dark red text is hard to read on any background, and green text on
    // leaves.
    constexpr double BehindRed = 0.75;
    const double behind = _isRed                                 ? BehindRed * alphas.name
                          : _player.flag == FLAG_TYPE::BLUE_FLAG ? alphas.backing
                                                                 : 0;
    _nameImage->setAlpha(std::max(behind, alphas.flag));
    for (UIView* view : Views{_revengeImage.get(), _gemText.get(), _offlineImage.get(), _hunterMark.get()})
        view->setAlpha(alphas.name);
    for (const auto& buff : bufflist) buff->setAlpha(alphas.name);
}

void Plate::setLayer(uint32_t layer) {
    if (std::exchange(_lastLayer, layer) != layer && _hpImage) applyLayer();
}

void Plate::applyLayer() {
    for (const auto& child : children()) {
        if (auto* image = dynamic_cast<UIImage*>(child.get())) image->sprite2D()->setLayer(_lastLayer);
    }
    for (const auto& text : {_nameText, _legionText, _gemText}) text->setRenderLayer(_lastLayer);
    _flagImage->setlayer(_lastLayer);
}

// --- Content ---

void Plate::refresh() {
    if (!_hpImage) return;
    using enum SKILL_SPECIAL_EFFECT_TYPE;
    const PlayerNumericalObject& numbers = _player.numericalObject;
    const double whole = std::max(numbers.defaultHP, 1u);
    const State state{.health = numbers.HP() / whole,
                      .repairTarget = numbers.repairTarget / whole,
                      .gems = _player.world.isLandWar() ? _player.statisticObject.picked_battle_score : 0,
                      .isRepairing = _player.haveSpecialEffect(REPAIR_PACKAGE),
                      .isRevenge = _isRevenge,
                      .isHunted = _player.haveSpecialEffect(HUNTER_MARK),
                      .isOffline = _player.isRobotManagedPlayer(),
                      .isWreck = !_player.isAlive()};
    if (_shown != state) redraw(state);
    showSeeds();
}

// Revenge, gems and the offline mark share one place, with this priority.
void Plate::redraw(const State& state) {
    _shown = state;
    _hpImage->sprite2D()->setHorizontalPercent(state.health);
    _targetHpImage->sprite2D()->setHorizontalPercent(state.repairTarget);
    _targetHpImage->setVisible(state.isRepairing);
    _hunterMark->setVisible(state.isHunted);
    _revengeImage->setVisible(state.isRevenge);
    _gemText->setVisible(!state.isRevenge && state.gems);
    _offlineImage->setVisible(!state.isRevenge && !state.gems && state.isOffline);
    if (!state.gems) return;
    const bool many = uint32_t(state.gems) >= Configuration::serverSetting.show_gem_color_target;
    _gemText->setText(LT(state.gems, "T40", {many ? "#c558ee" : "#9d1ae0", "FONT_MIX", "ALIGN_RIGHT"}));
}

void Plate::showDamage(uint32_t damage, TankShow::Hit hit, bool reduced) {
    using enum TankShow::Hit;
    if (!_hpImage) return;
    const auto number = make<UIImageText>();
    number->setName(DamageName);
    number->rectContribute = false;
    number->setLayoutBorder(NORTH_BORDER);
    number->setRenderLayer(DamageLayer);
    number->createSprite2D();
    addChild(number);
    const std::string word =
        hit == Plain ? "" : LTString(hit == Critical ? "FIELD_CRITICAL_FINDER" : "FIELD_CRITICAL_NOFINDER");
    number->setInnerFilters({DamageRim});
    number->setOutline(DamageGlow);
    number->setText(
        LT(word + std::to_string(damage), hit == Plain ? "T45" : "T50", reduced ? "#df6014" : "COLOR_RED"));
    number->setScaleX(scaleX());
    number->setScaleY(scaleY());
    // Uses the lowest free row, so that quick hits appear above each other.
    auto row = std::ranges::find_if(_damages, [](const Weak<UIView>& shown) { return !shown; });
    if (row == _damages.end()) row = _damages.emplace(row);
    *row = number.get();
    const double y = -60. - DamagePitch * double(row - _damages.begin());
    number->setAlignPointY(getAdaptY(y) * scaleY());
    juggler()
        .tween(number.get(), 1, {{"alignPointY", getAdaptY(y - 30) * scaleY()}, {"alpha", 0}})
        ->onComplete = Callback<>(number.get(), [view = number.get()] { view->removeFromParent(true); });
}

// Shows one icon for each tank that has put explosion seeds on this one.
void Plate::showSeeds() {
    const auto& seeds = _player.numericalObject.effects(EFFECT_TYPE::EXPLOSION_SEED);
    const size_t ended = std::erase_if(bufflist, [&](const Ref<HeadBuff>& buff) {
        const auto seed = seeds.find(buff->fromID);
        const bool ends = seed == seeds.end() || !seed->second.isOn() || seed->second.value != buff->value;
        if (ends) buff->removeFromParent(true);
        return ends;
    });
    bool isNew = ended > 0;
    for (const auto& [fromID, seed] : seeds) {
        if (!seed.isOn()) continue;
        auto buff = std::ranges::find(bufflist, fromID, &HeadBuff::fromID);
        if (buff == bufflist.end()) {
            buff = bufflist.insert(buff, make<HeadBuff>(*this, fromID, seed.value));
            addChild(*buff);
            isNew = true;
        }
        (*buff)->showTime(seed);
    }
    if (!isNew) return;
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
