#pragma once
#include <deque>
#include <string>

#include "shell/Configuration.h"

// A log of loaded files, textures and buffers. ServerLog posts its lines to the game's operators.
class PushServerLog {
public:
    static inline bool enableNetLog = Configuration::ENABLE_NET_LOGING;
    static inline std::deque<std::string> report_array;  // waiting lines; one is posted per frame

    static void log(const std::string& text) {
        if (enableNetLog) report_array.push_back(text);
    }
};
