#pragma once
#include <string_view>

// The reports that the client sends to the game's operators.
class ServerLog {
public:
    static void pushLog(std::string_view type, std::string_view module, std::string_view description,
                        std::string_view remark);
};
