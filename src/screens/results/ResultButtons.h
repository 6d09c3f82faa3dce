#pragma once

class UIButton2D;
struct XMO_GameResult_200;

// What continue and share do, on the result page and on the legions' comparison alike.
struct ResultButtons {
    static void goContiune(const XMO_GameResult_200& result);  // it may end the page that calls it
    static void share(UIButton2D& button);                     // disabled once the message is posted
};
