#pragma once
// The stored records of the land war.
#include "net/messages/LandWarMessages.h"

// clang-format off
RECORD(WarFighter, (u32, role_id), (u32, tank), (u32, points), (u32, battles));
// In WarLand::claims: a legion's bid for the land, and its results in the battles. In WarLand::defence: the
// results of the land's owner, if this legion has players.
RECORD(WarClaim, (u32, army_id), (u32, price), (u32, points), (u32, finals), (u32, won), (list<WarFighter>, fighters), (u32, active_part));
RECORD(WarLand, (u32, land_id), (u32, owner), (u32, since), (list<WarFighter>, garrison), (list<WarClaim>, claims), (u32, days_paid), (list<WarClaim>, defence), (u32, in_final));
RECORD(WarDiary, (u32, army_id), (u32, tab), (list<XMO_Land_War_Army_Log_logs_log_info>, logs));
RECORD(WarState, (u32, step), (u32, logs), (u32, vacancy), (list<WarLand>, lands), (list<WarDiary>, diaries), (u32, unpaid));
// clang-format on
