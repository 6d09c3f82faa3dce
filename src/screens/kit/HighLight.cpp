/*
 * Presents one reward in front of the page. The bonus type selects a row of a table, and that row
 * decides the light, sound, picture size, background and kind of text. Once the picture is loaded,
 * the view is built and put into views().hl_cache, where it waits for showHL to display it and
 * start the countdown in GameManager. From then on update animates the picture and enlarges the
 * drawing, until removeHL runs the callback and disposes of the view. Input doesn't close the view
 * directly; it sets the shared countdown to 0.
 */
#include "screens/kit/HighLight.h"

#include "game/goods/GoodKind.h"
#include "game/player/GameManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/Rewards.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "shell/Configuration.h"
#include "sound/SoundController.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UIKeyBoardEvent.h"
#include "ui/input/UITouchEvent.h"
#include "ui/widgets/native/Lights.h"

// One row of the reward table. Some fields also choose the layout: a card together with the text
// None means paint, and the text Shard means shards. A row without a light is shown without one.
struct HighLight::Type {
    enum Text { None, Amount, Name, Skill, EliteTime, Item, Shard };
    std::string_view bonusType;  // may end in "_": "number.tank_piece_" matches "number.tank_piece_3"
    REWARD_TYPE reward;
    Text text = Amount;
    Ref<Node> (*light)();
    const char* sound = "get_item";
    glm::dvec2 size{196};
    const char* card = nullptr;     // the background behind the picture
    const char* picture = nullptr;  // replaces the reward's own picture; "#" stands for the model's id
};

namespace {

template <class Clip>
Ref<Node> light() {
    return make<Clip>();
}

// Adds all other rewards that have a number style. They show their picture and amount.
std::vector<HighLight::Type> withOthers(std::vector<HighLight::Type> types) {
    // The name is cut at "#", so "number.tank_piece_#" becomes the prefix "number.tank_piece_".
    // Without "#", find returns npos and substr keeps the whole name. The rows hold views, so the
    // style names must outlive the table.
    for (const GoodKind& kind : GoodKind::all()) {
        const std::string_view numberStyle = kind.numberStyle;
        if (!numberStyle.empty())
            types.push_back({numberStyle.substr(0, numberStyle.find('#')), kind.type, HighLight::Type::Amount,
                             light<FundLight>});
    }
    return types;
}

// Returns a reference that each HighLight keeps for its whole life. This works because the table
// and the fallback row are static and don't change after they are built.
const HighLight::Type& typeOf(const std::string& bonusType) {
    using Type = HighLight::Type;
    using enum REWARD_TYPE;
    constexpr auto fund = light<FundLight>, rank = light<RankLight>;
    constexpr const char *item = "get_item", *sample = "reward/Paint_Card";
    static const glm::dvec2 swatch{96.6, 69}, photo{223.44, 126}, cup{200};
    // The search takes the first match. The rows written here come before those that withOthers
    // appends, so they win when a kind's number style has the same name.
    static const std::vector<Type> types = withOthers({
        {HighLight::Rank_HL_Mode, SCORE, Type::Amount, rank, "score"},
        {HighLight::Xp_HL_Mode, EXP, Type::Amount, light<XpLight>, "exp"},
        {HighLight::Fund_HL_Mode, FUND, Type::Amount, fund, "fund"},
        {HighLight::Diamond_HL_Mode, DIAMOND, Type::Amount, light<DiamondLight>, "diamond"},
        {HighLight::Energy_HL_Mode, FUEL, Type::Amount, light<EnergyLight>},
        {HighLight::Legion_HL_Mode, LEGION_CUP, Type::None, fund, "score", cup},
        {HighLight::Person_HL_Mode, PERSON_CUP, Type::None, rank, "score", cup},
        {HighLight::DiamondCup_HL_Mode, DIAMOND_CUP, Type::None, rank, "score", cup},
        {HighLight::LandWarSeasonCup_HL_Mode, LAND_WAR_CUP, Type::None, rank, "score", cup},
        {HighLight::TankSeasonCup_HL_Mode, TANK_SEASON_CUP, Type::None, rank, "score", cup},
        {HighLight::VIP_TIME_MODE, VIP_TIME, Type::EliteTime, fund},
        {HighLight::Pattern_HL_Mode, PATTERN, Type::None, fund, item, swatch, sample},
        {HighLight::Decal_HL_Mode, DECAL, Type::None, fund, item, swatch, sample},
        {HighLight::COMPOSED_PATTERN_HL_MODE, COMPOSED_PATTERN, Type::None, fund, item, swatch, sample},
        {HighLight::Tank_HL_Mode, TANK, Type::Name, light<TankHL>, item, {372.4, 210}},
        {HighLight::TECH_HL_Mode,
         TECH_PART,
         Type::Skill,
         fund,
         item,
         {230, 170},
         nullptr,
         "/ui/icon/technology/Technology_#"},
        {HighLight::LEGION_ICON_HL_Mode, LEGION_ICON, Type::None, fund},
        {HighLight::TANK_ELEMENT_HL_MODE, TANK_ELEMENT, Type::Shard, nullptr, item, photo,
         "market/buy_voucher/Tank_Element_BackGround"},
        {HighLight::GC_VOTE_HL_Mode, GLOBAL_CLASH_VOTE, Type::Amount, fund},
        {HighLight::GC_SCORE_HL_Mode,
         BATTLE_SCORE,
         Type::Amount,
         fund,
         item,
         {196, 196},
         nullptr,
         "reward/Clash_Score"},
        {HighLight::TANK_SKIN_HL_MODE, TANK_SKIN, Type::Name, fund, item, photo},
        {HighLight::TANK_SKIN_PIECE_HL_MODE, TANK_SKIN_PIECE, Type::Shard, nullptr, item, photo,
         "tank_skin/TankSkin_Piece_BackGround"},
        {HighLight::ITEM_MODE, ITEM, Type::Item, fund},
    });
    // The fallback for a bonus type without a row: a box with its name but no amount.
    static const Type unknown{"", BOX, Type::None, fund};
    const auto found = std::ranges::find_if(types, [&](const Type& type) {
        return type.bonusType.ends_with('_') ? bonusType.starts_with(type.bonusType)
                                             : bonusType == type.bonusType;
    });
    return found != types.end() ? *found : unknown;
}

}  // namespace

const ScreenLayout HighLight::Layout{LayoutName{"high_light"},
                                     {{"light", &HighLight::_highLight},
                                      {"background", &HighLight::_backGround},
                                      {"hall", &HighLight::_hall},
                                      {"icon", &HighLight::_highLightIcon},
                                      {"high_light_text", &HighLight::_highLightText}}};

// Members are initialised in the order of their declaration: the row is looked up with _bonusType,
// and _gain needs the row's reward type. Keep that order in the class.
HighLight::HighLight(std::string bonusType, uint32_t number, uint32_t model_id, Callback<> callback)
    : _bonusType(std::move(bonusType)),
      _type(typeOf(_bonusType)),
      _gain(_type.reward, model_id, number, Good::MINUTES),
      _highLightCallback(std::move(callback)) {
    setName("highlight");
    setLayer(UIViewManager::WAITING_LAYER);
    addEventListener(UITouchEvent::TOUCH, this, &HighLight::onTouch);
    addEventListener(UIKeyBoardEvent::KEYBOARD, this, &HighLight::onBack);
    // Amounts are shown without waiting for their picture, so they come before the other rewards of the same
    // reply.
    const bool isAmount = !isShard() && (_bonusType.starts_with("number.") || _bonusType == ITEM_MODE);
    std::vector<UIViewResource> wanted;
    if (!isAmount) wanted.push_back({picture(), pictureUrl(picture())});
    loadResources(wanted);
}

// Shards have a card too, so the card alone doesn't identify paint.
bool HighLight::isPaint() const { return _type.card && _type.text == Type::None; }
bool HighLight::isShard() const { return _type.text == Type::Shard; }

std::string HighLight::picture() const {
    // For model 12, "Technology_#" becomes "Technology_12". Rows without a picture of their own
    // use the one of the reward.
    return _type.picture ? replaceFirst(_type.picture, "#", std::to_string(_gain.model)) : _gain.picture();
}

void HighLight::onloadResourcesCompleted() {
    Layout.build(*this);
    // Unknown models are shown as a crate, whose square picture must not be stretched.
    const bool square = !_type.picture && _gain.aspect() == 1;
    // A tank's box is 372.4 by 210, so a square crate gets 210 by 210.
    _highLightIcon->setXmlWidth(square ? _type.size.y : _type.size.x);
    _highLightIcon->setXmlHeight(_type.size.y);
    _highLightIcon->setWidth(_highLightIcon->xmlWidth());
    _highLightIcon->setHeight(_highLightIcon->xmlHeight());
    _highLightIcon->setFileName(picture());
    if (_type.card) _backGround->setFileName(_type.card);
    // Must follow the sizes set above, which it replaces when it can measure the tank, and which
    // remain otherwise.
    if (isTank()) fitTank();
    setStage();
    showText();
    RewardDisplay::onloadResourcesCompleted();

    const auto self = std::static_pointer_cast<RewardDisplay>(shared_from_this());
    auto& queue = views().hl_cache;
    // Only the first highlight in an empty queue adds a notification; later ones just join the
    // queue. The test must come before the push_back, after which the queue is never empty.
    if (queue.empty()) {
        notifications().unshiftNotification(
            {Notification::SHOW_HIGHTLIGHT, Notification::PRIORITY_TOP, self});
    }
    queue.push_back(self);
}

// Returns the layout for this type of reward. It places the background picture ("hall") so that the stage in
// that picture is below the reward.
HighLight::View HighLight::view() const {
    // The values are the scale, the width and height position of the hall, and the text height.
    // Paint has a text height of 0 because setStage returns before using it.
    if (isTank()) return {1.75, 930, -16, 196};
    if (isPaint()) return {2.6, 626, 8, 0};
    if (isShard()) return {2.05, 800, -50, 132};
    return {1.5, 1066, -24, 242};
}

void HighLight::setStage() {
    const View seen = view();
    _hall->setXmlWidth(seen.hallWidth);
    // Keeps the hall's ratio of 1480 to 800: a width of 1066 gives a height of about 576.
    _hall->setXmlHeight(seen.hallWidth * 800 / 1480);
    _hall->setAlignPointY(getAdaptY(seen.hallY));
    find("shadow")->setVisible(!_type.card && !isTank());
    if (isPaint()) return;
    _highLightText->setComposeHeight(seen.textHeight);
    find("line")->setVisible(_type.text != Type::None);
}

// Scales the photo so that the tank itself, without the margins and the antennas, has the icon's size.
void HighLight::fitTank() {
    const auto photo = getResourceOwner(picture());
    if (!photo || photo->empty()) return;
    constexpr int Solid = 12;  // rows and columns with fewer opaque pixels contain only antennas
    // Each counter holds the number of nearly opaque pixels in one row or column of the photo.
    std::vector<int> rows(size_t(photo->height()));
    std::vector<int> columns(size_t(photo->width()));
    for (int y = 0; y < photo->height(); ++y) {
        for (int x = 0; x < photo->width(); ++x) {
            // The top byte is the alpha. Values up to 0xE0 don't count, so soft edges and shadows
            // don't widen the tank.
            if (photo->at(x, y) >> 24 > 0xE0) ++rows[size_t(y)], ++columns[size_t(x)];
        }
    }
    // Returns the first solid index and the one after the last: the counts 0, 20, 30, 5 give 1 and
    // 3. If none is solid, it returns the size and 0, which the check below rejects.
    const auto extent = [](const std::vector<int>& counts) {
        const auto isSolid = [](int count) { return count >= Solid; };
        return glm::dvec2(std::ranges::find_if(counts, isSolid) - counts.begin(),
                          counts.rend() - std::find_if(counts.rbegin(), counts.rend(), isSolid));
    };
    const glm::dvec2 across = extent(columns), down = extent(rows);
    if (across.x >= across.y || down.x >= down.y) return;
    // The smaller ratio makes the tank fit in both directions. A tank of 200 by 100 pixels gives
    // min(1.862, 2.1) = 1.862. The whole photo is scaled by this, so the icon can be larger than
    // the box.
    const double scale = std::min(_type.size.x / (across.y - across.x), _type.size.y / (down.y - down.x));
    _highLightIcon->setXmlWidth(scale * photo->width());
    _highLightIcon->setXmlHeight(scale * photo->height());
    // The distance from the photo's centre to the tank's. If the tank covers columns 100 to 340 of
    // 400, its centre is (440 - 400) / 2 = 20 pixels to the right, times the scale. placeIcon
    // moves the icon back by this.
    _objectOffset =
        scale / 2 * glm::dvec2(across.x + across.y - photo->width(), down.x + down.y - photo->height());
}

void HighLight::showText() {
    const auto outlined = [&](const std::string& text, const char* size, const char* color) {
        _highLightText->setText(LT(text, size, {color, "ALIGN_CENTER"}));
        _highLightText->setOutline(LTOption::GLOW_BROWNGREEN);
    };
    // A picture or a number alone does not tell what the reward is, so its name is added.
    if (_type.text != Type::Name && _type.text != Type::Skill && !isShard()) {
        const auto name = find<UIText>("name");
        name->show(_gain.name());
        name->setOutline(LTOption::GLOW_BROWNGREEN);
        // The name's height depends on what shares the space: paint has its own position, and a
        // reward without an amount has its name lower than one with an amount.
        name->setAlignPointY(getAdaptY(isPaint() ? 105 : _type.text == Type::None ? 163 : 133));
    }
    const auto number = static_cast<uint32_t>(_gain.amount);
    switch (_type.text) {
        case Type::None:
            return;
        case Type::Amount:
            return _highLightText->setText(
                LT(number, _bonusType, {"NUMBER_MODE_BIG", "NUMBER_ICON_NONE", "ALIGN_CENTER"}));
        case Type::Name:
            return outlined(_gain.name(), "T26", "COLOR_GREEN");
        case Type::Skill:
            return outlined(LTString("SKILL_NAME_" + std::to_string(_gain.model)), "T50", "COLOR_WHITE");
        case Type::EliteTime:
            return outlined(Rewards::getVipText(number), "T50", "COLOR_WHITE");
        case Type::Item:
            return _highLightText->setText(
                _gain.text({"NUMBER_MODE_BIG", "NUMBER_ICON_NONE", "ALIGN_CENTER"}));
        case Type::Shard:
            return _highLightText->setText(joined(
                {LT(_gain.name() + "\n", "T22", {"#d0cabd", "ALIGN_CENTER"}), _gain.text("ALIGN_CENTER")}));
    }
}

// Puts the waiting view on the screen. The picture, text and line are placed relative to the
// view's centre, and the countdown starts last, when everything is in place.
void HighLight::showHL() {
    if (_type.light) _highLight->group2D()->add(_type.light());
    display();
    uiWindow().updateState();  // disables touches on the page behind
    placeIcon(1, isShard() ? -50 : -30);
    const double below = isTank() ? 80 : getAdaptY(isShard() ? 75 : 70);
    _highLightText->setCenterY(height() / 2 + below);
    // The line lies 8 units below the text's lower edge: a text height of 242 puts it 121 + 8 =
    // 129 units below the text's centre.
    find("line")->setAlignPointY(below + getAdaptY(view().textHeight / 2 + 8));
    // Applies the enlargement before the first frame. It also makes a tank transparent, since its
    // drop hasn't begun.
    update(0);
    setRemoveHLCountStart();
}

// Centres the object in the picture rather than the picture itself. `y` is the distance from the
// view's centre, negative above it. The offset is multiplied by the scale because it grows with
// the icon.
void HighLight::placeIcon(double scale, double y) {
    _highLightIcon->setScaleX(scale);
    _highLightIcon->setScaleY(scale);
    _highLightIcon->setCenterPos({width() / 2 - getAdaptX(scale * _objectOffset.x),
                                  height() / 2 + getAdaptY(y - scale * _objectOffset.y)});
}

void HighLight::setRemoveHLCountStart() {
    // Replaces whatever is left of an earlier countdown, so this reward gets its full 2500 ms.
    GameManager::instance()->closeCountdown = ShownMs;
    SoundController::play(_type.sound);
}

// A tap or the back key ends the countdown, so that this view closes.
void HighLight::onTouch(UITouchEvent& event) {
    const auto touch = event.getTouch(this, UITouchPhase::ENDED);
    if (touch && touch->counts) GameManager::instance()->closeCountdown = 0;
}

void HighLight::onBack(UIKeyBoardEvent& event) {
    if (event.isBack(this)) GameManager::instance()->closeCountdown = 0;
}

// For a tank, the light is shown alone for 15 frames. Then the tank drops into it within 6 frames.
void HighLight::update(double dt) {
    _seconds += dt;
    if (isTank() && isDisplayed()) {
        // At 60 frames per second this is 0 until 0.25 s, 0.5 at 0.3 s and 1 from 0.35 s on. The
        // clamp keeps the tank at rest afterwards.
        const double fallen = std::clamp((_seconds * Configuration::CLIENT_FRAME_RATE() - 15) / 6, 0.0, 1.0);
        _highLightIcon->setAlpha(fallen);
        // The tank starts about 2.3 times as large and 80 units above the centre, and ends at its
        // normal size 40 units above. This replaces the position set by showHL.
        placeIcon(std::lerp(486.0 / 210, 1.0, fallen), std::lerp(-80.0, -40.0, fallen));
    }
    RewardDisplay::update(dt);
    // Comes after the base class's update, so that the enlargement is applied last in each frame.
    applyScale();
}

// Enlarges the whole drawing around its centre. All other code uses the positions and sizes before this
// scaling.
void HighLight::applyScale() {
    const double scale = view().scale;
    NodeGroup& drawn = *group2D();
    drawn.scaleX = drawn.scaleY = scale;
    // Half of the added width goes to each side: a width of 1000 at scale 1.5 moves the left edge
    // by 250. The result is computed from x() and width() each time, so repeated calls don't add
    // up.
    drawn.x = getAntiAdaptX(x() - (scale - 1) / 2 * width());
    drawn.y = getAntiAdaptY(y() - (scale - 1) / 2 * height());
}

void HighLight::removeHL(bool isClear) {
    // The rest of this countdown must not close the next highlight early.
    if (auto* game = GameManager::instance(); game && isClear && isOnScreen()) game->closeCountdown.reset();
    // The member is emptied before the call, so the callback can't run a second time, even if it
    // leads back here.
    std::exchange(_highLightCallback, {})();
    dispose();
    uiWindow().updateState();
}
