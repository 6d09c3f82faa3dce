#pragma once
#include "data/LegionCodes.h"

class PopUI;
class UIView;
struct XMO_Army_Info;
struct XMO_Army_Info_members_info;

// showLegionBoard() and showMember() fill views of pieces/people.xml. `type` selects the score to show.

// Fills a whole <legionboard>; may be called again. To show another score, set "exp_title_text" and
// "exp_text" afterwards. With `mayEdit`, an empty announcement is replaced by an invitation to write one.
void showLegionBoard(UIView& board, const XMO_Army_Info& legion,
                     LEGION_INFO_TYPE type = LEGION_INFO_TYPE::SCORE, bool mayEdit = false);
const char* getLegionTypeString(uint32_t army_mode);  // text key for the way the legion accepts members

// Fills a <memberrow>. `place` starts at 1. Sets the row's `param1` to the member's role id, a uint32_t.
void showMember(UIView& row, const XMO_Army_Info_members_info& member, size_t place,
                LEGION_INFO_TYPE type = LEGION_INFO_TYPE::SCORE);

// While `listener` exists, opens the legion's page when the player joins a legion in any way.
void enterOwnLegionOnJoining(UIView& listener);

// Asks to join the legion that the dialog shows, and displays the answer. Once the player has joined, closes
// the dialog and opens the player's legion page.
void joinLegion(PopUI& dialog, uint32_t army_id);
