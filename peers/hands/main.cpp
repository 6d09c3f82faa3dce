// brakmoor-hands [OPTION...]: the game as it is on a desktop, played by what comes on the standard input.
#include "app/Launch.h"
#include "peers/hands/RemoteHands.h"

int main(int argc, char** argv) { return Launch{.play = &RemoteHands::take}.run({argv + 1, argv + argc}); }
