/*
 * Works through a loader's steps in order and moves the loading bar with them. A step that returns
 * false is run again in a later update, and one that succeeds hands on to the next.
 */
#include "app/LoaderState.h"

#include "engine/resource/ResourceLibrary.h"
#include "shell/QXUtility.h"
#include "shell/StateController.h"

void LoaderState::update(double dt) {
    if (mustPause()) return;
    if (_restFrames > 0) return void(--_restFrames);
    // A step that has nothing to wait for is followed by the next one in the same frame.
    while (_restFrames == 0 && !_over && !views().haveDialog()) {
        const Step& step = _steps[_step];
        // From 10 to 25 percent the bar plays 15; `exchange` returns the old value while storing
        // the new one.
        if (_percent < step.percent)
            views().playLoadingBar(step.percent - std::exchange(_percent, step.percent));
        const bool filesLoad = !ResourceLibrary::instance()->isCompleted();
        if (step.needsFiles && filesLoad) return;
        if (!step.run()) {
            // Time spent loading files doesn't count towards the timeout.
            if (!_over && !filesLoad && (_waited += dt) >= step.timeoutSeconds) timeOut();
            return;
        }
        ++_step;
        _waited = 0;
    }
}

bool LoaderState::tidyUp() {
    QXUtility::gc();
    _restFrames = Configuration::LOADER_WAIT_FRAMES;
    return true;
}

void LoaderState::handOver(StateType type, const StateArguments& args) {
    // Ends the loop in `update`, which would otherwise go on to the next step.
    _over = _handedOver = true;
    StateController::instance()->replaceState(type, args);
}
