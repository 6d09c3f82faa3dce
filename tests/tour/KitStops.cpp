/*
 * Shows the start of the game and a notice from the hall. With toLobby false, a body runs early
 * enough to catch the splash or to stop the servers before the connection.
 */
#include "lobby/ExhibitionUI.h"
#include "net/messages/NoticeMessages.h"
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

STOP(long_notice) {
    lobby().enterBottomUI();  // opens the page that shows the hall's notices
    XMO_Server_Notice notice;
    notice.type_id = 1;
    notice.title = "The servers rest on Tuesday and Wednesday";
    // Nine times 48 characters make 432.
    for (int i = 0; i < 9; ++i) notice.description += "On Tuesday the servers rest from ten to twelve. ";
    game.role().send(notice);
    game.see("dialog");
}
