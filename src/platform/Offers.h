#pragma once
#include "runtime/base/Error.h"

// The publisher's panel of offers, on a phone that has its extension.
struct Offers {
    static void show() { unbuilt("Offers.show"); }
    static void hide() { unbuilt("Offers.hide"); }
};
