#pragma once
#include <deque>
#include <string>

#include "shell/Configuration.h"

// The developers' log of files, textures and buffers.
class PushServerLog {
public:
    static inline bool enableNetLog = Configuration::ENABLE_NET_LOGING;
    static inline std::deque<std::string> report_array;  // one is posted per frame

    static void log(const std::string& text) {
        if (enableNetLog) report_array.push_back(text);
    }
};
