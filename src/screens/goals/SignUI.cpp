/*
 * Shows the sign-in calendar: a scrolling grid with one cell per reward, two timed notes in front
 * of it, and a button that signs in for today. onBuilt creates the cells from signCalendar() and
 * scrolls to the asked day or to today, while refresh switches between the button and the waiting
 * time. A touched cell is passed to showSignDialog, which reads the cell's index and reward to
 * fill the note. The two notes run on their own countdowns, which update advances and onHitOut can
 * cut short.
 */
#include "screens/goals/SignUI.h"

#include "data/rows/PlayerRows.h"
#include "game/goals/AchievementManager.h"
#include "game/player/SignCalendar.h"
#include "net/messages/QuestMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LookBonus.h"
#include "screens/kit/Reward.h"
#include "screens/kit/ScrollTo.h"
#include "screens/kit/TimeLeft.h"
#include "ui/widgets/native/Lights.h"

namespace {

using enum REWARD_TYPE;
using Day = XMO_MonthSignIn_Checkout_month_signs_month_sign_info;

// Cells fill the grid row by row. The cell with index 7 stands in column 7 % 5 = 2 and row 7 / 5 =
// 1, so at x = 2 * 159 = 318 and y = 157 + 10 = 167.
constexpr size_t Columns = 5;
constexpr double ColumnPitch = 159, RowPitch = 157, Margin = 10;

struct SignInTankEffect : LightClip {
    SignInTankEffect() : LightClip("SignInTankEffect") {}
};

// The calendar has names of its own for some rewards.
std::string nameOf(const Good& reward) {
    // Several types may share a text, as BOX and CHEST do. A type without an entry falls back to
    // the reward's own name.
    static constexpr std::pair<REWARD_TYPE, const char*> Names[] = {{DIAMOND, "STORE_DIAMOND"},
                                                                    {FUND, "STORE_FUND"},
                                                                    {SCORE, "SCORE_EXPLOIT"},
                                                                    {FUEL, "SALES_ENERGY"},
                                                                    {EXP, "GAMERESULT_EXP"},
                                                                    {TANK, "SALES_TANK"},
                                                                    {PATTERN, "BOTTOM_PATTERN"},
                                                                    {DECAL, "BOTTOM_DECAL"},
                                                                    {COMPOSED_PATTERN, "CP_FUNCTION_NAME"},
                                                                    {BOX, "DAYSIGN_MYSTERY_PRIZE"},
                                                                    {CHEST, "DAYSIGN_MYSTERY_PRIZE"}};
    const auto* found = std::ranges::find(Names, reward.type, &std::pair<REWARD_TYPE, const char*>::first);
    return found == std::end(Names) ? reward.name() : LTString(found->second);
}
// Returns the number style of counted rewards, else an empty text.
std::string numberStyleOf(const Good& reward) { return reward.isCounted() ? reward.numberStyle() : ""; }
// These types are measured by a duration, not by an amount. The cell's constructor, textStr and
// the note all rely on this test, so a new type of look has to be added here.
bool isLook(REWARD_TYPE type) { return type == PATTERN || type == DECAL || type == COMPOSED_PATTERN; }

}  // namespace

// One day in the calendar's grid.
class SignListUIBase : public UIViewContainer2D {
public:
    // For a look, useful_life takes the place of the number, so `reward` then holds a duration,
    // given in minutes. The index counts from 0, while the name and the number on the cell count
    // from 1: index 4 becomes "day_5".
    SignListUIBase(size_t index, const Day& day, bool isToday, bool hasSign)
        : index(index),
          reward(day.reward_type, day.model_id,
                 isLook(REWARD_TYPE{day.reward_type}) ? day.useful_life : day.reward_number, Good::MINUTES) {
        Layout.build(*this);
        setName("day_" + std::to_string(index + 1));
        find("day_button")->enableSound = false;
        find<UIText>("day")->showIn(isToday ? "COLOR_BROWNGREEN" : "COLOR_LIGHTKHAKI", index + 1);
        find("today")->setVisible(isToday);
        find("signed")->setVisible(hasSign);
        showReward();
        // The light marks a tank that can still be won, so a cell that is already signed gets
        // none.
        if (reward.type == TANK && !hasSign)
            find<UIImage2D>("tank_light")->sprite()->add(make<SignInTankEffect>());
    }
    static const ScreenLayout Layout;

    // The name of a tank, the duration of a look, or the amount.
    std::string textStr() const {
        // showSignDialog uses this text too, as the value of "time" in the description of the
        // reward.
        return reward.type == TANK || isLook(reward.type) ? reward.caption() : LTNumber(reward.amount);
    }

    // Both are public because SignUI reads them when the cell is touched. `index` counts from 0.
    const size_t index;
    const Good reward;

private:
    // Picks one of four ways to write the reward. The order matters: counted rewards with a number
    // style come first, and COMPOSED_PATTERN must be tested before isLook, which is true for it as
    // well and would send it to "text" instead of "text_2".
    void showReward() {
        find<UIImage2D>("stand")->setFileName(reward.stand());
        const auto icon = find<RewardView>(reward.type == COMPOSED_PATTERN ? "look" : "icon");
        icon->setVisible(true);
        icon->show(reward);

        const auto text = find<UIText>("text");
        if (const std::string digits = numberStyleOf(reward); !digits.empty())
            text->setText(
                LT(reward.amount, digits, {"NUMBER_ICON_NONE", "NUMBER_MODE_SMALL", "ALIGN_CENTER"}));
        else if (reward.type == COMPOSED_PATTERN)
            find<UIText>("text_2")->show(bonusOrName(reward) + "(" + textStr() + ")");
        else if (isLook(reward.type))
            text->setText(LT(bonusOrName(reward) + " (" + textStr() + ")", "T16", "COLOR_WHITE"));
        else
            text->show(reward.type == TANK || !reward.amountText().empty() ? reward.caption()
                                                                           : nameOf(reward));
    }
};

// The cell binds no members or handlers. It finds its views by name, and the handler for a touched
// day is listed in SignUI's layout.
const ScreenLayout SignListUIBase::Layout{LayoutName{"sign_list_item"}, {}};

const ScreenLayout SignUI::Layout{LayoutName{"sign"},
                                  {{"list", &SignUI::_scrollbar},
                                   {"tips", &SignUI::_tips},
                                   {"time_text", &SignUI::_time},
                                   {"confirm", &SignUI::_confirm},
                                   {"achievement_tips", &SignUI::_achievement},
                                   {"onDayButtonClicked", &SignUI::showSignDialog},
                                   {"onHelpButtonClicked", &SignUI::showHelpBoard},
                                   {"onConfirmClicked", &SignUI::onConfirmClicked},
                                   {"onCloseButtonClicked", &SignUI::closeUI}}};

SignUI::SignUI(std::optional<uint32_t> reward_id, std::optional<uint32_t> model_id)
    : _RewardId(reward_id), _ModelId(model_id) {
    setLayer(UIViewManager::DIALOG_LAYER);
    Layout.load(*this);
}

// Fills the window once its views exist. The notes must get their views here before update runs,
// because Note::update uses `view` without a check.
void SignUI::onBuilt() {
    _dialog.view = find("dialog");
    _helpBoard.view = find("help_board");
    const SignCalendar& calendar = signCalendar();
    _tips->show(LTString("DAYSIGN_TIPS"), {{"day", {calendar.expiredDayCount.value_or(0)}}});

    // The grid counts the days on which the player signed in, not the days of the month. So a player who
    // skips a day loses no reward.
    const size_t signedDays = calendar.dayCount.value_or(0);
    const auto& days = calendar.monthSigns;
    // With 3 signed days and isSignUp false, cells 0 to 2 are marked as signed and cell 3 as
    // today. Once isSignUp is true, no cell is marked as today.
    for (size_t i = 0; i < days.size(); ++i) {
        const auto cell =
            make<SignListUIBase>(i, *days[i], i == signedDays && !calendar.isSignUp, i < signedDays);
        cell->setAlignPointPosition(
            {double(i % Columns) * ColumnPitch, double(i / Columns) * RowPitch + Margin});
        _scrollbar->addList(cell);
    }
    // The achievement line needs room in the list, so the content grows by its height before the
    // list's rectangle is set up again.
    if (showAchievementLine()) {
        UIView& content = *_scrollbar->content();
        content.setHeight(content.height() + _achievement->height());
        _scrollbar->initListRect();
    }

    // An empty _RewardId equals no reward type, so the search then ends at days.end() and today is
    // used.
    const auto asked = std::ranges::find_if(
        days, [&](const auto& day) { return day->reward_type == _RewardId && day->model_id == _ModelId; });
    // After signing in, today is the last signed cell: 4 signed days give index 3. Before that it
    // is the next cell, index 4. The test for zero keeps the unsigned subtraction from wrapping
    // round.
    const size_t today = signedDays - (calendar.isSignUp && signedDays > 0);
    initScrollbarPosition(asked == days.end() ? today : static_cast<size_t>(asked - days.begin()));
}

// Fills the line and returns true only if the calendar names an achievement whose level and type
// are both found in the tables. On each earlier return the line is left untouched, and onBuilt
// adds no height for it.
bool SignUI::showAchievementLine() {
    const auto& calendar = signCalendar().signIn;
    if (!achievements().hasUnlockedAchievement() || !calendar || calendar->achievement_id == 0) return false;
    const auto level =
        achievements().NEW_ACHIEVEMENT->find(&DB_NEW_ACHIEVEMENT::id, calendar->achievement_id);
    const auto type =
        level ? achievements().NEW_ACHIEVEMENT_TYPE->find(&DB_NEW_ACHIEVEMENT_TYPE::type, level->type)
              : nullptr;
    if (!type) return false;
    _achievement->setVisible(true);
    _achievement->find<UIText>("text")->show(
        LTString("SIGN_ACHIEVEMENT_TIPS"),
        {{"achievement", {LTString(type->type_name)}}, {"level", {level->level}}, {"day", {calendar->day}}});
    return true;
}

// The integer division gives the row, so all days of a row scroll to the same place: day 12 is in
// row 2, at 2 * 157 = 314 before getAdaptY.
void SignUI::initScrollbarPosition(size_t day) {
    scrollListTo(*_scrollbar, _scrollbar->getAdaptY(double(day / Columns) * RowPitch));
}

void SignUI::update(double dt) {
    PopUI::update(dt);
    // The window may be disposed during PopUI::update, and the notes must not touch their views
    // after that.
    if (disposed()) return;
    _dialog.update(dt);
    _helpBoard.update(dt);
}

// While a note covers the calendar, the first touch closes only the note.
void SignUI::onHitOut() {
    // Comparing with exactly 0 works because Note::update clamps the time at 0.0.
    if (_dialog.secondsLeft == 0 && _helpBoard.secondsLeft == 0) return PopUI::onHitOut();
    _dialog.show(0);
    _helpBoard.show(0);
}

// Note::show calls this with 0, so a note appears or disappears at once. The view stays opaque
// until 0.6 seconds are left and then fades evenly: 0.3 seconds give an alpha of 0.5.
void SignUI::Note::update(double dt) {
    constexpr double Fade = 0.6;
    secondsLeft = std::max(0.0, secondsLeft - dt);
    view->setAlpha(std::min(1.0, secondsLeft / Fade));
    view->setVisible(secondsLeft > 0);
}

// The button and the waiting time exclude each other. If no time is known, the text keeps its last
// content.
void SignUI::refresh() {
    _confirm->setVisible(!signCalendar().isSignUp);
    _time->setVisible(signCalendar().isSignUp);
    const auto left = signCalendar().expiredDayTime();
    if (signCalendar().isSignUp && left)
        showTimeLeft(*_time, LTString("SIGN_REFRESH_TIME") + LTString("COLON"), *left);
}

// Closes the help note first, so that the two notes never overlap.
void SignUI::showSignDialog(SignListUIBase& day) {
    _helpBoard.show(0);
    _dialog.show(2.5);
    const UIView& note = *_dialog.view;
    const Good& reward = day.reward;

    const auto icon = note.find<RewardView>("icon");
    const auto type = note.find<UIText>("type_text"), amount = note.find<UIText>("num_text");
    // Vouchers and tanks have a picture here as well as looks. The visibility set here also
    // decides below whether an amount is drawn in digits and whether the line reserves room for
    // the picture.
    icon->setVisible(reward.type == TANK || reward.type == VOUCHER || isLook(reward.type));
    if (icon->visible()) icon->show(reward);
    type->show(nameOf(reward));
    if (const std::string digits = numberStyleOf(reward); !digits.empty() && !icon->visible())
        amount->setText(LT(reward.amount, digits));
    else
        amount->show(isLook(reward.type) ? bonusOrName(reward) : reward.type == BOX ? "" : day.textStr());

    // Centres `icon`, `type` and `amount` as one line. The picture is centred in `icon`, and may be narrower.
    const double gap = note.getAdaptX(8),
                 pictured = icon->visible() ? icon->find("picture")->width() + gap : 0;
    // With a note 600 wide, a picture of 80, a gap of 8, a type of 100 and an amount of 60,
    // `pictured` is 88 and `left` is (600 - 88 - 100 - 8 - 60) / 2 = 172. The type then starts at
    // 260 and the amount at 368, which leaves 172 on the right too. The texts must be set before
    // this, since their widths are used.
    const double left = (note.width() - pictured - type->width() - gap - amount->width()) / 2;
    icon->setAlignPointX(left + (pictured - gap - icon->width()) / 2);
    type->setAlignPointX(left + pictured);
    amount->setAlignPointX(left + pictured + type->width() + gap);

    // A result equal to the key counts as a missing text, and the description then stays empty.
    const std::string about = "SIGN_TIPS_" + std::to_string(num(reward.type));
    note.find<UIText>("about")->show(LTString(about) == about ? "" : LTString(about),
                                     {{"time", {day.textStr()}}});
    note.find<UIText>("bottom_text")->show(LTString("SIGN_CAN_RECEIVE"), {{"day", {day.index + 1}}});
}

void SignUI::showHelpBoard() {
    _dialog.show(0);
    _helpBoard.show(5);
}

// The window is not closed here: closeUI is handed to signToday as its callback.
void SignUI::onConfirmClicked() { SignCalendar::signToday({this, &SignUI::closeUI}); }
