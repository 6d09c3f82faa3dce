#pragma once

// Says once in the log that something has no body yet, and lets the caller go on with the neutral value.
void unbuilt(const char* what);
