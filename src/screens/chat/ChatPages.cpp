/*
 * Registers the chat and mail views with the lobby's pages, each under its panel.
 */
#include "lobby/Pages.h"
#include "screens/chat/ChatUI.h"
#include "screens/chat/MailUI.h"
#include "screens/kit/RoomPages.h"

void addChatPages(Pages& pages) {
    pages.add<ChatUI>(ChatPanel);
    pages.add<MailUI>(MailPage);
}
