#pragma once
#include "runtime/base/Error.h"
#include "runtime/base/Unbuilt.h"

// The publisher's panel of offers, on a phone that has its extension.
struct Offers {
    static void show() { unbuilt("Offers.show"); }
    static void hide() { unbuilt("Offers.hide"); }
};
