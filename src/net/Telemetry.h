#pragma once

class Connection;

// Sends the log and the player's touches to the game's operators whenever nothing has been received from the
// game hall for some seconds, and starts the speed tests that the game hall asks for.
void sendTelemetry(Connection& gamehall);
