/*
 * Drives a loading screen's bar, whose clip follows a target in percent. play() raises the target,
 * and update() moves the clip towards it, faster the larger the gap. A rookie's loading can span
 * two objects: dispose() stores the frame reached in the game steps, and the next constructor
 * resumes from it.
 */
#include "screens/kit/Loading.h"

#include <cmath>

#include "content/EmbedImageResources.h"
#include "content/SynchroRemoteData.h"
#include "game/player/GameStepManager.h"
#include "runtime/base/Numbers.h"
#include "screens/kit/LoadingAgeUI.h"
#include "shell/QXUtility.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/text/UIText.h"

const ScreenLayout Loading::Layout{{"loading"},
                                   {
                                       {"title", &Loading::_title},
                                       {"text", &Loading::_text},
                                       {"age", &Loading::_age},
                                       {"onAgeClicked", &Loading::onAgeClicked},
                                   }};

Loading::Loading(uint32_t uiMode, uint32_t loadMode) {
    const double height = uiMode == SPLASH_MODE ? 178 : 170;  // from the bar's top to the window's bottom
    const glm::dvec2 window = uiWindow().windowSize();
    _bar->stop();
    // Only the width is scaled: a window 1920 wide gives 1.5.
    _bar->scaleX = window.x / 1280;
    _bar->y = window.y - height;
    uiWindow().group2D()->add(_bar);
    // The flag is cleared as it is read, so a stored frame is resumed only once.
    if (std::exchange(gameSteps().isRookieOnLoading, false)) resumeProgress();

    Layout.build(*this);
    const auto& sync = *SynchroRemoteData::instance();
    _text->setText(loadMode == DOWNLOAD_MODE
                       ? LT(sync.downloadLocalString(), readStyle(sync.downloadLocalStyle()))
                       : LT(LTString("LOADING_LOADING"), "T22", "COLOR_LIGHTKHAKI"));
    _text->setAlignPointY(height + 5);
    _text->setVisible(uiMode != ROOKIE_MODE);
    _age->setVisible(uiMode == GAMEPLAY_MODE);
    _title->setVisible(uiMode != ROOKIE_MODE);
    showPicture(*_title, "Loading_Title");
    showPicture(*_age->find<UIImage2D>("default"), "Loading_Age");
}

void Loading::showPicture(UIImage2D& view, const std::string& name) {
    // The embedded image has to be registered under its name before the view refers to it.
    addResource(name, EmbedImageResources::image(name));
    view.setFileName(name);
}

// Starts at the stored frame and squeezes this loading into the rest of the bar. With frame 20 of
// 50, the target starts at 40 and the share is 0.6, so a further 100 percent adds 60 and ends at
// 100.
void Loading::resumeProgress() {
    const int last = gameSteps().isRookieOnLoadingFrame, frames = _bar->frames();
    _bar->goTo(last);
    _stoptime = 100.0 * last / frames;
    _share = double(frames - last) / frames;
}

void Loading::onAgeClicked() { views().createThisDialog(make<LoadingAgeUI>()); }

void Loading::reset() {
    _chasteCount = 0;
    _stoptime = 0;
    _bar->goTo(1);
}

// `percent` is an increment, not a position: with a full share, play(30) and then play(20) set the
// target to 50. Negative values fail the assertion.
void Loading::play(double percent) {
    QXUtility::ReleaseAssert(percent >= 0, "[Loading][player] playtime:" + numberText(percent) + " illegal.");
    _stoptime += percent * _share;
}

void Loading::display() {
    LoadingBar::display();
    step();
}

void Loading::update(double dt) {
    LoadingBar::update(dt);
    // With the bar at frame 10 of 50 and a target of 50, the gap is 50 - 20 = 30.
    const double gap = _stoptime - 100.0 * _bar->frame() / _bar->frames();
    const bool far = gap > 10;
    if (far || gap < 0) _chasteCount = 0;
    // The bar moves once in this number of frames. The number is infinite when the bar has reached its
    // target.
    const double period = far || gap < 0 ? 1 : std::floor(10 / gap + 0.5);
    if (++_chasteCount != period) return;
    _chasteCount = 0;
    // A gap of 30 moves 6 frames on each update. A gap of 4 has the period floor(2.5 + 0.5) = 3,
    // so 2 frames on every third update. A bar ahead of its target waits, as it never runs
    // backwards here.
    step(far ? 2 * int(gap / 10) : gap < 0 ? 0 : 2);
}

void Loading::dispose() {
    // The constructor cleared this flag, so if it is set now, another loading is to continue from
    // this frame.
    if (gameSteps().isRookieOnLoading) gameSteps().isRookieOnLoadingFrame = _bar->frame();
    // The bar was added to the window's own group, not to this view, so it must be removed
    // separately.
    _bar->removeFromParent();
    LoadingBar::dispose();
}
