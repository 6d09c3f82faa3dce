#pragma once

class Connection;

// What the game's operators learn by way of the game hall: the log and the player's touches, in the line's
// quiet moments, and how far other servers are.
void sendTelemetry(Connection& gamehall);
