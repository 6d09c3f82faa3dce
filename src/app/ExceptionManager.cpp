/*
 * Reports uncaught errors to the server and returns to the splash screen, until the count of
 * reported errors reaches its limit and the program is made to exit.
 */
#include "app/ExceptionManager.h"

#include "game/player/GameManager.h"
#include "net/ServerLog.h"
#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"

void ExceptionManager::uncaughtErrorHandler(std::exception_ptr error) {
    constexpr int32_t MostErrors = 5;
    if (_failure) return;
    const std::string description = describe(error);
    logLines(description);
    // The count is raised after this test: if nothing else is counted, errors one to five find 0
    // to 4 here, and the sixth finds 5.
    if (_codeErrorCnt >= MostErrors) {
        _failure = error;
        rt().loop.after(5000, Callback<>(this, [] { rt().app.exit(1); }));
        return;
    }
    sendExceptionStat(ServerLog::TYPE_ERROR, "UncaughtError", description);
    // An error that arrives while back2Root() is running is reported, but must not start a second
    // return.
    if (std::exchange(_codeException, true)) return;
    guarded([] { GameManager::back2Root(); });
    _codeException = false;
}

void ExceptionManager::sendExceptionStat(const std::string& type, const std::string& module,
                                         const std::string& description, bool counted) {
    if (counted) ++_codeErrorCnt;
    ServerLog::ErrorLog(type, module, description, "CodeErrorCnt:" + std::to_string(_codeErrorCnt));
}
