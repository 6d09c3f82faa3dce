/*
 * Registers DialogTipUI among the lobby's pages, with enterDialogTipUI as its opener.
 */
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "screens/kit/DialogTipUI.h"
#include "screens/kit/RoomPages.h"

void addKitPages(Pages& pages) { pages.add<DialogTipUI>(enterDialogTipUI); }
