/*
 * Draws the battle controls and turns clicks into key presses on the shared Joystick, so that
 * buttons and keys take the same path. The common class binds the buttons and, in each update,
 * compares mines, boosts and skills with what is shown. Two subclasses add what differs between
 * keyboard and touch, through virtual methods such as refresh() and onMinesChanged(). Their
 * constructors must build the layout before init(), which looks up children by name. Remembered
 * values keep unchanged parts from being set again in each frame.
 */
#include "battle/hud/ControlsOverlay.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/hud/HUD.h"
#include "battle/hud/HudParts.h"
#include "battle/hud/ScoreUI.h"
#include "engine/resource/ByteArrayLoader.h"
#include "game/player/BattleResults.h"
#include "game/player/GameStepManager.h"
#include "shell/FrameClock.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIMask2D.h"
#include "ui/widgets/quads/UIJoystick.h"

namespace {

constexpr const char *HUD_JSON = "assets/ui/HUD/HUD.json", *HUD_ATF = "assets/ui/HUD/HUD.png";

// The text is left as it is while the badge is hidden, so a caller must pass the count again when
// showing it.
void showCount(const UIView& button, int32_t count, bool visible) {
    hud::child(button, "subscript")->setVisible(visible);
    if (visible) hud::child<UIText>(button, "subscript_text")->show(count);
}

// The controls on desktops. They show which keys to press, and stay visible while the tank is dead or the
// scoreboard is open.
class KeyboardUI : public ControlsOverlay {
public:
    KeyboardUI(HUD& hud, Joystick& joystick) : ControlsOverlay(hud, joystick, false) {
        Layout.build(*this);
        init();
    }

    // Removes the label of a key for good once the key has been used. Keys count from 1 in the
    // order of the array, so `key` must be at least 1. Keys after SCORE_KEY have no label.
    void prompt(int key) override {
        static constexpr const char* Prompts[] = {"move_prompt",  "fire_prompt",  "mine_prompt",
                                                  "speed_prompt", "scope_prompt", "score_prompt"};
        if (key > Joystick::SCORE_KEY) return;
        const Ref<UIView> shown = _prompts->find(Prompts[key - 1]);
        if (shown && shown->visible()) shown->removeFromParent(true);
        // The exit button also serves as a hint. After its first use it is gone, and later calls
        // of show("exit") find nothing.
        if (const auto exit = find("exit"); key == Joystick::SCOPE_KEY && exit && exit->visible())
            exit->removeFromParent(true);
    }
    // Opens and closes the board in turns, but an open board stays while the player is dead or the
    // game is over.
    void scoreButton() override {
        const ScoreUI& board = _hud.scoreView();
        if (!board.visible()) return _hud.displayScoreDialog();
        if (!board.isdead() && !_hud.world().gameOver()) _hud.dismissScoreDialog();
    }
    void refresh() override {
        ControlsOverlay::refresh();
        const bool inScope = tank().scopeMode();
        // `_hasExit` is empty at first, so the first call sets the button in either case.
        if (const bool exits = inScope && mayUse(Joystick::SCOPE_KEY); hud::updateIfChanged(_hasExit, exits))
            show("exit", exits);
        // Moves the mine button, whose usual place is within the scope's lens.
        if (hud::updateIfChanged(_inScope, inScope)) {
            const glm::dvec2 place = inScope ? glm::dvec2(18, 121) : glm::dvec2(312, 33);
            _mine->setAlignPointPosition({getAdaptX(place.x), getAdaptY(place.y)});
        }
        // The prompts are hidden while the scoreboard or the scope is open.
        _prompts->setVisible(!_hud.scoreView().visible() && !inScope);
    }

    static const ScreenLayout Layout;

private:
    void onMinesChanged(int32_t, int32_t) override {
        // Finds nothing once prompt() has removed the label.
        if (const auto mine = _prompts->find("mine_prompt")) mine->setVisible(true);
    }
    Ref<UIView> _prompts;
    std::optional<bool> _hasExit, _inScope;
};
const ScreenLayout KeyboardUI::Layout{
    ControlsOverlay::Layout, LayoutName{"keyboard"}, {{"prompts", &KeyboardUI::_prompts}}};

// The controls on phones. Their labels are shown only in the tutorial.
class JoystickUI : public ControlsOverlay {
public:
    // The atlas is registered before the layout that is built next. fitDevice() comes last,
    // because it moves the finished controls.
    JoystickUI(HUD& hud, Joystick& joystick) : ControlsOverlay(hud, joystick, true) {
        addAtlasTextureRes(HUD_JSON, HUD_ATF, 0, 60);
        Layout.build(*this);
        init();
        fitDevice();
        // The scope is taught only around the third battle, and only if it is unlocked. Otherwise
        // refresh() leaves both labels alone.
        _teachesScope = (GameStepManager::isThirdBattle() || GameStepManager::isThirdBattleFinish()) &&
                        battleResults().isScopeUnlock();
    }

    // A thumb that stays on the stick doesn't drive while the scoreboard hides it, but continues afterwards.
    glm::dvec2 stick() const override {
        return visible() ? glm::dvec2(_stick->joystickX(), _stick->joystickY()) : glm::dvec2(0);
    }
    void scoreButton() override { _hud.displayScoreDialog(); }
    void refresh() override {
        ControlsOverlay::refresh();
        // The controls disappear when the tank is dead, the scoreboard is open or the game is
        // over.
        const bool inScope = tank().scopeMode(),
                   fights = tank().isAlive() && !_hud.scoreView().visible() && !_hud.world().gameOver();
        setVisible(fights);
        _scopeStick->setVisible(_stick->visible() && inScope);
        if (_teachesScope && hud::updateIfChanged(_hasExit, inScope))
            show("scope", !inScope), show("exit", inScope);
    }
    // Thumbs often miss the fire button, so every touch in the lower right corner that hits no other control
    // fires. In the scope, such a touch aims instead.
    UIView* hitTest(glm::dvec2 position) override {
        // The hidden controls still pass touches to the stick, so that a thumb resting on it isn't
        // lost. The position is made relative to this view first.
        if (!visible()) return _stick->visible() ? _stick->hitTest(position - this->position()) : nullptr;
        UIView* hit = ControlsOverlay::hitTest(position);
        if (tank().scopeMode()) return hit;
        // On a screen of 800 by 480 the corner begins at x = 500 and y = 300.
        const bool inCorner = position.x - x() >= width() * 5 / 8 && position.y - y() >= height() * 5 / 8;
        // A hit on the view itself means that no control was touched. A hidden or locked fire
        // button doesn't take the touch.
        return hit == this && inCorner && _fire->visible() && _fire->touchable() ? _fire.get() : hit;
    }

    static const ScreenLayout Layout;

private:
    void onMinesChanged(int32_t before, int32_t count) override {
        const bool isNew = count > before;
        // The label appears with a new mine and disappears with the last one. A fall from 3 to 2
        // changes nothing. Outside the tutorial the label is left alone.
        if ((isNew || count == 0) && !GameStepManager::isOutOfGamestep()) show("mine", isNew);
    }
    void showN2OLabel(bool visible) override {
        if (!GameStepManager::isOutOfGamestep()) show("speed", visible);
    }
    void fitDevice();
    Ref<UIJoystick> _stick;
    Ref<UIView> _fire;
    Ref<UIView> _scopeStick;
    bool _teachesScope = false;
    std::optional<bool> _hasExit;
};
const ScreenLayout JoystickUI::Layout{ControlsOverlay::Layout,
                                      LayoutName{"joystick"},
                                      {{"joystick", &JoystickUI::_stick},
                                       {"fire_button", &JoystickUI::_fire},
                                       {"scope_stick", &JoystickUI::_scopeStick}}};

// Adapts the places of the controls to the device. Must be called before the view is added to the screen,
// since the places are then still in layout units.
void JoystickUI::fitDevice() {
    const UIWindow& window = uiWindow();
    const auto shift = [&](const char* name, double by) {
        const Ref<UIView> control = hud::child(*this, name);
        control->setAlignPointX(control->alignPointX() + by);
    };
    // Small screens push these buttons 15 units further from their border, and big ones bring them
    // 15 closer. The bonus button moves twice as far.
    const double spread = window.getScreenSize() == UIWindow::BIG_SCREEN     ? -15
                          : window.getScreenSize() == UIWindow::SMALL_SCREEN ? 15
                                                                             : 0;
    shift("n2o_button", spread), shift("bonus_button", 2 * spread);
    if (window.isIPADPRO()) {  // keeps the controls in reach of the thumbs on a large tablet
        for (const auto& [name, scale, place] :
             std::initializer_list<std::tuple<const char*, double, glm::dvec2>>{
                 {"joystick", 0.7, {30, 35}},
                 {"fire_button", 0.8, {5, 20}},
                 {"optical_sight", 0.8, {10, 180}},
                 {"n2o_button", 1, {150, 30}},
                 {"bonus_button", 1, {105, 130}},
                 {"score_button", 1, {10, 290}},
                 {"skill1_button", 1, {190, 230}}}) {
            const Ref<UIView> control = hud::child(*this, name);
            control->setScaleX(scale), control->setScaleY(scale);
            // The faces of the buttons get the same factor as the buttons, while the stick is
            // scaled only as a whole.
            if (control != _stick) {
                for (const auto& face : control->children()) face->setScaleX(scale), face->setScaleY(scale);
            }
            // Replaces the place entirely, including the shift made above for the screen's size.
            control->setAlignPointPosition(place);
        }
    }
    // Makes room for the cut-out by moving the controls 30 units away from their border.
    if (window.isIPHONEX() || window.isNotch()) {
        for (const char* name : {"joystick", "bonus_button", "fire_button", "n2o_button", "optical_sight",
                                 "skill1_button", "skill2_button", "skill3_button"})
            shift(name, 30);
    }
    // Must stay last, since pictures and labels take their places from the final places of the
    // controls. Pictures are centred on their control. Labels sit directly on its upper edge: for
    // a control at y = 200 and a label 20 high, the label's centre is at 190.
    for (const auto& [name, control, above] : {std::tuple("joystick_image", "joystick", false),
                                               {"scope_stick", "joystick", false},
                                               {"fire_image", "fire_button", false},
                                               {"scope_image", "optical_sight", false},
                                               {"scope", "optical_sight", true},
                                               {"exit", "optical_sight", true},
                                               {"speed", "n2o_button", true},
                                               {"mine", "bonus_button", true}}) {
        const Ref<UIView> view = hud::child(*this, name), on = hud::child(*this, control);
        // The border comes first, so that the centre is then set relative to the same border as
        // the control's.
        view->setLayoutBorder(on->layoutBorder());
        view->setCenterPos({on->centerX(), above ? on->y() - view->height() / 2 : on->centerY()});
    }
}

}  // namespace

// Holds the bindings that both kinds of controls share, and has no layout name of its own. The
// subclasses' layouts start from it and add their name and views. A path such as "n2o_button/mask"
// leads to a child of a button, and the names beginning with "on" connect clicks to methods.
const ScreenLayout ControlsOverlay::Layout{
    LayoutName{},
    {{"n2o_button", &ControlsOverlay::_n2o},
     {"n2o_button/sweep", &ControlsOverlay::_boostSweep},
     {"n2o_button/mask", &ControlsOverlay::_boostMask},
     {"bonus_button", &ControlsOverlay::_mine},
     {"optical_sight", &ControlsOverlay::_scope},
     {"onFireButtonClicked", &ControlsOverlay::onFireButtonClicked},
     {"onN2OButtonClicked", &ControlsOverlay::onN2OButtonClicked},
     {"onBonusButtonClicked", &ControlsOverlay::onBonusButtonClicked},
     {"onScopeButtonClicked", &ControlsOverlay::onScopeButtonClicked},
     {"onScoreButtonClicked", &ControlsOverlay::onScoreButtonClicked},
     {"onSkill_1_ButtonClicked", &ControlsOverlay::onSkillButtonClicked<1>},
     {"onSkill_2_ButtonClicked", &ControlsOverlay::onSkillButtonClicked<2>},
     {"onSkill_3_ButtonClicked", &ControlsOverlay::onSkillButtonClicked<3>}}};

Ref<ControlsOverlay> ControlsOverlay::create(HUD& hud, Joystick& joystick, bool touch) {
    if (touch) return make<JoystickUI>(hud, joystick);
    return make<KeyboardUI>(hud, joystick);
}

// `touch` must be the same as in the later call of create(), or the wrong layout is loaded.
void ControlsOverlay::preloadResource(bool touch) {
    if (touch) ByteArrayLoader::load(HUD_JSON);
    (touch ? JoystickUI::Layout : KeyboardUI::Layout).preload();
}

// The views are numbered from 1 and the array from 0, so `_skills[0]` belongs to "skill1_button".
// The parts are looked up once here, and showSkill() then uses them in each frame.
void ControlsOverlay::init() {
    for (size_t i = 0; i < _skills.size(); ++i) {
        const Ref<UIView> button = hud::child(*this, "skill" + std::to_string(i + 1) + "_button");
        _skills[i] = {.button = button,
                      .sweep = hud::child(*button, "sweep"),
                      .icon = hud::child<UIImage2D>(*button, "icon"),
                      .mask = hud::child<UIMask2D>(*button, "mask"),
                      .text = hud::child<UIText>(*button, "cd_text")};
    }
}

// May be called again after the overlay is gone.
void ControlsOverlay::removeOverlay() {
    if (!disposed()) removeFromParent(true);
}

// A missing child is skipped. This matters because the two layouts have different labels, and
// prompt() removes some of them.
void ControlsOverlay::show(std::string_view child, bool visible) const {
    if (const Ref<UIView> view = find(child)) view->setVisible(visible);
}

// --- The buttons ---

void ControlsOverlay::onFireButtonClicked() { _joystick.press(Joystick::FIRE_KEY); }
void ControlsOverlay::onScoreButtonClicked() { _joystick.press(Joystick::SCORE_KEY); }

// The label has done its work once the button is used, so it is hidden until onMinesChanged()
// shows it again.
void ControlsOverlay::onBonusButtonClicked() {
    _joystick.press(Joystick::MINE_KEY);
    show("mine", false);
}

// A locked boost explains itself with a tip, while an unlocked one without any boosts left ignores
// the click.
void ControlsOverlay::onN2OButtonClicked() {
    if (!battleResults().isN2oUnlock())
        return _hud.showTip(_touch ? "HUD_N2O_EXP_LEVEL_LOCK" : "HUD_N2O_LOCK", "COLOR_RED");
    if (tank().numericalObject.haveN2O()) _joystick.press(Joystick::N2O_KEY);
}

void ControlsOverlay::onScopeButtonClicked() {
    if (!battleResults().isScopeUnlock())
        return _hud.showTip(_touch ? "HUD_SCOPE_EXP_LEVEL_LOCK" : "HUD_SCOPE_LOCK", "COLOR_RED");
    _joystick.press(Joystick::SCOPE_KEY);
}

// One method serves all three buttons, which requires the skill keys to follow each other: button
// 3 presses SKILL_1_KEY + 2.
template <int Number>
void ControlsOverlay::onSkillButtonClicked() {
    _joystick.press(Joystick::SKILL_1_KEY + Number - 1);
}

// --- Display ---

void ControlsOverlay::refresh() {
    const PlayerNumericalObject& numbers = tank().numericalObject;
    // On desktops, the exit button replaces the scope button while the scope is open.
    _scope->setVisible(battleResults().isScopeUnlock() && mayUse(Joystick::SCOPE_KEY) &&
                       (_touch || !tank().scopeMode()));
    showMines(numbers.mineCnt());
    showBoosts(numbers);
    for (size_t i = 0; i < _skills.size(); ++i) showSkill(_skills[i], _joystick.skills()[i]);
}

void ControlsOverlay::showMines(int32_t count) {
    const int32_t before = std::exchange(_mines, count);
    // The views and the subclass are told only about changes. The old count is passed on, so that
    // they can tell a gain from a loss.
    if (before == count) return;
    _mine->setVisible(count > 0);
    // A single mine needs no number, since the button itself shows that there is one.
    showCount(*_mine, count, count > 1);
    onMinesChanged(before, count);
}

// Shows the boost button while the tank has boosts or uses one. The number of boosts is shown if there are
// several, or if one is left while another one is active.
void ControlsOverlay::showBoosts(const PlayerNumericalObject& numbers) {
    const int32_t count = numbers.N2OCnt(), before = std::exchange(_boosts, count);
    // The share of the boost that is left, from 1 at its start down to 0.
    const double left = double(numbers.boostFrames()) / TankNumbers::N2O_EFFECT_LAST_FRAMES;
    const bool isBoosting = left > 0;
    // Using one of two boosts changes the count from 2 to 1 while boosting, so "1" is shown. When
    // that boost ends, `_isBoosting` flips and the number is hidden again.
    if (std::exchange(_isBoosting, isBoosting) != isBoosting || before != count)
        showCount(*_n2o, count, count > 1 || (count == 1 && isBoosting && before != count));
    _boostSweep->setVisible(isBoosting);
    // The mask runs in opposite directions in the two layouts: with a quarter left, it gets 0.75
    // on phones and 0.25 on desktops.
    if (isBoosting) _boostMask->setValue(_touch ? 1 - left : left);
    const bool hasBoost = mayUse(Joystick::N2O_KEY) && (count > 0 || isBoosting);
    // Button and label change only when the availability flips, so a label that was hidden in the
    // meantime isn't shown again in each frame.
    if (!hud::updateIfChanged(_hasBoost, hasBoost)) return;
    _n2o->setVisible(hasBoost);
    showN2OLabel(hasBoost);
}

// An id of 0 means an empty slot, whose button is hidden. The picture is loaded only when the
// skill changes.
void ControlsOverlay::showSkill(SkillButton& slot, const Joystick::Skill& skill) {
    if (std::exchange(slot.skill, skill.id) != skill.id)
        slot.icon->setFileName("icon/technology/skill_middle_" + std::to_string(skill.id));
    slot.button->setVisible(skill.id != 0);
    slot.button->setTouchable(skill.isReady());
    // When the time is over, the next tick unlocks the skill. Until then, no countdown is shown.
    const int64_t left = skill.untilMs - frameClock(), seconds = (left + 999) / 1000;
    // Checking `lockedMs` here also protects the division below from a zero.
    const bool isCooling = skill.lockedMs != 0 && left > 0;
    slot.sweep->setVisible(isCooling);
    slot.text->setVisible(isCooling);
    slot.icon->setAlpha(isCooling ? 0.25 : 1);  // the seconds are shown on top of it
    if (!isCooling) return;
    // The mask shows the share of the lock that is left: 4000 ms of 10000 give 0.4.
    slot.mask->setValue(double(left) / skill.lockedMs);
    // The text changes once a second, although this runs in each frame.
    if (std::exchange(slot.shownSecs, seconds) != seconds) slot.text->show(seconds);
}

void ControlsOverlay::update(double dt) {
    // Comes before the base class's update, so that the children are updated in their new state.
    refresh();
    UISprite::update(dt);
}
