// brakmoor-hands [OPTION...]: the desktop game, controlled by lines from the standard input.
#include "app/Launch.h"
#include "peers/hands/RemoteHands.h"

int main(int argc, char** argv) { return Launch{.play = &RemoteHands::take}.run({argv + 1, argv + argc}); }
