#pragma once

// The publisher's wall of offers, on a phone that has its extension. A store firm's edition never shows it.
struct Offers {
    static void show();
    static void hide();
};
