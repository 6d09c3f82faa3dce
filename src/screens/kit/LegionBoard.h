#pragma once
#include "data/LegionCodes.h"

class PopUI;
class UIView;
struct XMO_Army_Info;
struct XMO_Army_Info_members_info;

// Fills the pieces of pieces/people.xml. The type chooses which score is shown.

// A <legionboard>, all of it; may be said again. A screen with another score says "exp_title_text" and
// "exp_text" afterwards. Who may edit the announcement is invited to when there is none.
void showLegionBoard(UIView& board, const XMO_Army_Info& legion,
                     LEGION_INFO_TYPE type = LEGION_INFO_TYPE::SCORE, bool mayEdit = false);
const char* getLegionTypeString(uint32_t army_mode);  // the key of how it takes new members

// A <memberrow>. `place` counts from 1. The row's `param1` becomes the member's role id, a uint32_t.
void showMember(UIView& row, const XMO_Army_Info_members_info& member, size_t place,
                LEGION_INFO_TYPE type = LEGION_INFO_TYPE::SCORE);

// As long as that view exists: however the player comes into a legion, its page opens next, and only once.
void enterOwnLegionOnJoining(UIView& listener);

// Asks to join the legion that the dialog shows, and tells the answer. Once he is in, the dialog closes and
// the player's legion page opens.
void joinLegion(PopUI& dialog, uint32_t army_id);
