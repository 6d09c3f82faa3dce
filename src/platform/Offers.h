#pragma once

// The publisher's offer wall, on phones with its extension. Never shown in a store firm's edition.
struct Offers {
    static void show();
    static void hide();
};
