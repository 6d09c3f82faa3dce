#pragma once

class UIButton2D;
struct XMO_GameResult_200;

// The actions of the buttons "continue" and "share" on GameResultUI and GameResultTabUI.
struct ResultButtons {
    static void goContiune(const XMO_GameResult_200& result);  // may dispose the page that calls it
    static bool canShare();                 // false on desktops and in editions without the social network
    static void share(UIButton2D& button);  // disables the button once the message is posted
};
