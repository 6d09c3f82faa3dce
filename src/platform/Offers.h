#pragma once

// The publisher's offer wall (a list of advertised offers), shown on the result page. Does nothing
// if the OffersWall extension is missing, or in an app store company's edition.
struct Offers {
    static void show();
    static void hide();
};
