#pragma once
#include <exception>
#include <string>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

// What becomes of an error that nobody has caught: the first five are reported and answered by a return to
// the splash screen, the sixth ends the program.
class ExceptionManager : public OnDemand<ExceptionManager>, public Tracked {
public:
    void uncaughtErrorHandler(std::exception_ptr error);
    std::exception_ptr failure() const { return _failure; }  // the error that ends the program, if one does
    void sendExceptionStat(const std::string& type, const std::string& module, const std::string& description,
                           bool counted = true);

private:
    int32_t _codeErrorCnt = 0;
    bool _codeException = false;  // a return is being asked for
    std::exception_ptr _failure;
};
