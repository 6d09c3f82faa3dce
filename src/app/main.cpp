/*
 * Hands the arguments after the program's name to Launch and returns its result.
 */
#include "app/Launch.h"

int main(int argc, char** argv) { return Launch().run({argv + 1, argv + argc}); }
