#include "app/ExhibitionLoaderState.h"

#include "ui/core/UIViewManager.h"

void ExhibitionLoaderState::enterStateHandler(const StateEvent& event) { State::enterStateHandler(event); }

void ExhibitionLoaderState::clear() { UIViewManager::instance()->clear(); }
