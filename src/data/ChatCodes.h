#pragma once
#include <cstdint>

// The chat's channels. The last two replace the others in the edition without player chat.
struct ChatChannel {
    enum Mode : uint32_t {
        GLOBLE_MODE = 2,
        LEGION_MODE = 3,
        LEGION_EVENT_MODE = 4,
        KOREA_LEGION_MODE = 5,
        KOREA_LEGION_EVENT_MODE = 6
    };
};
