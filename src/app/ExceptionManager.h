#pragma once
#include <exception>
#include <string>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

// Handles uncaught errors: the first five are reported and lead back to the splash screen, the sixth ends the
// program.
class ExceptionManager : public OnDemand<ExceptionManager>, public Tracked {
public:
    void uncaughtErrorHandler(std::exception_ptr error);
    std::exception_ptr failure() const { return _failure; }  // the error that is ending the program, or null
    void sendExceptionStat(const std::string& type, const std::string& module, const std::string& description,
                           bool counted = true);

private:
    int32_t _codeErrorCnt = 0;
    bool _codeException = false;  // true while returning to the splash screen
    std::exception_ptr _failure;
};
