#pragma once

class Connection;

// Sends the log and the player's touches to the game's operators whenever the game hall's connection is
// quiet, and starts the speed tests that the hall asks for.
void sendTelemetry(Connection& gamehall);
