/*
 * Shows the player's own record and lets them edit name and signature. onBuilt sizes the list and
 * asks for the record; the answer arrives in setNum, which fills the sheet, and update asks again
 * whenever the standings change. A pending rename tip makes update lock the screen except for the
 * edit button, until that button is clicked or the page is disposed of.
 */
#include "data/LegionCodes.h"
#include "game/player/PlayerProfile.h"
#include "game/player/PlayerRequests.h"
#include "game/player/RoleFlagsManager.h"
#include "game/player/RoleManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "platform/IAP.h"
#include "screens/kit/Adviser.h"
#include "screens/kit/AvatarUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/ProfileSheet.h"
#include "screens/kit/RenameTip.h"
#include "screens/kit/TutorialLock.h"
#include "screens/rankings/UserStatisticsUI.h"
#include "shell/FrameClock.h"

const ScreenLayout StatisticsUI::Layout{LayoutName{"statistics"},
                                        {{"list", &StatisticsUI::_list},
                                         {"sheet", &StatisticsUI::_sheet},
                                         {"edit_button", &StatisticsUI::_edit},
                                         {"onNameEditClicked", &StatisticsUI::onNameEditClicked},
                                         {"onEditSignatureClicked", &StatisticsUI::onEditSignatureClicked},
                                         {"onRankDetailClicked", &StatisticsUI::onRankDetailClicked},
                                         {"onLegionDetailClicked", &StatisticsUI::onLegionDetailClicked}}};

StatisticsUI::StatisticsUI() { Layout.load(*this); }

void StatisticsUI::onBuilt() {
    constexpr double Width = 943, Margins = 154 + 16;
    _list->init(Width, getAntiAdaptY(height()) - Margins);
    askForRecord();
}

void StatisticsUI::askForRecord() {
    GameDataManager::requestData<ops::STATE_REQUEST_TYPE>({.role_id = RoleManager::currentRoleID()},
                                                          {this, &StatisticsUI::setNum});
}

void StatisticsUI::setNum(const Ref<XMO_State_Data>& record) {
    // Kept for onRankDetailClicked, which opens the rank introduction at this level.
    _rank_level = record->rank_level;
    _sheet->setNum(record, ProfileSheet::Own, frameClock());
    _hasSetNum = true;
}

void StatisticsUI::refresh() {
    // Hides the edit button if the player can't pay: only the first change of the name is free, and desktops
    // have no purchases.
    if (_edit)
        _edit->setVisible(IAP::isSupported() ||
                          !RoleFlagsManager::hasFlag(RoleFlagsManager::FREE_CHANGE_NICKNAME));
    // Takes name and country from the profile, so a change shows without a new request. Until the
    // first record has arrived, setNum hasn't filled the sheet, and this is skipped.
    if (_hasSetNum)
        _sheet->showNameAndCountry(me().xAttributeInfo()->nickname, me().xAttributeInfo()->nationality);
}

// --- The tip about renaming ---

void StatisticsUI::update(double dt) {
    UISprite::update(dt);
    if (_standings.haveChanged(StandingsWatch::ALL)) askForRecord();
    // Reads and clears the request in one step. If the button is missing or the free change is
    // used up, the request is dropped and doesn't come back on the next update.
    const bool isTold = std::exchange(RenameTip::instance()->needLockEdit, false);
    if (!isTold || !_edit || RoleFlagsManager::hasFlag(RoleFlagsManager::FREE_CHANGE_NICKNAME)) return;
    _locked = true;
    // Scrolls to the top before locking, because the opening in the lock is placed around the edit
    // button.
    _list->moveToHead();
    TutorialLock::lockExceptBy(*_edit, {4, 4, -8, -8}, TutorialLock::EAST_SOUTH_MODE);
}

// Both a click and dispose end up here. The exchange lets the lock be released once, and only if
// this page has set it.
void StatisticsUI::unlock() {
    if (std::exchange(_locked, false)) TutorialLock::release();
}

void StatisticsUI::dispose() {
    // Leaving without a click on the edit button would otherwise keep the lock on after the page
    // is gone.
    unlock();
    UISprite::dispose();
}

// --- Buttons ---

void StatisticsUI::onNameEditClicked() {
    unlock();
    adviseByKey("AVATAR_CHANGE_NAME", "T28", AvatarUI::CHANGE_PLAYER_MODE);
}

void StatisticsUI::onEditSignatureClicked() {
    adviseByKey("AVATAR_EDIT_PERSON_SIGNATURE", "T28", AvatarUI::CHANGE_PLAYER_SIGNATURE_MODE,
                _sheet->signature());
}

void StatisticsUI::onRankDetailClicked() { enterRankIntroduceUI(_rank_level); }

// If the legion's page was open before this one, the lobby goes back to it instead of opening a new one.
void StatisticsUI::onLegionDetailClicked() {
    lobby().enterMyLegionUI(PrevLegionStatus{num(MY_LEGION_MAIN_UI_TYPE::LEGION_MYLEGION_MODE)});
}
