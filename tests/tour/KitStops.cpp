#include "tests/fixture/Tour.h"

STOP(splash, .toLobby = false) {
    game.see("splash");
    game.wait(500);
}

STOP(hall_unreachable, .toLobby = false) {
    game.killServers();
    game.see("NETWORK_ERROR_CONNECT_FAILED");
    game.wait(500);
}
