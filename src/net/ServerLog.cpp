#include "net/ServerLog.h"

#include <string>

#include "runtime/Error.h"

void ServerLog::pushLog(std::string_view type, std::string_view module, std::string_view description,
                        std::string_view remark) {
    unbuilt("ServerLog.pushLog");
    logLine(std::string(type)
                .append(" ")
                .append(module)
                .append(": ")
                .append(description)
                .append(" ")
                .append(remark));
}
