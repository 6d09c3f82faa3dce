#pragma once
#include <cstdint>

// The channels of the chat. Players of the Korean edition can't chat: it only has the KOREA_ channels, with
// news of the legion.
struct ChatChannel {
    enum Mode : uint32_t {
        GLOBLE_MODE = 2,
        LEGION_MODE = 3,
        LEGION_EVENT_MODE = 4,
        KOREA_LEGION_MODE = 5,
        KOREA_LEGION_EVENT_MODE = 6
    };
};
