/*
 * Keeps a pointer it doesn't own; without one, the defaults answer.
 */
#include "shell/Player.h"

namespace {
Player nobody;
Player* present = nullptr;
}  // namespace

Player& Player::current() { return present ? *present : nobody; }
void Player::setCurrent(Player* player) { present = player; }
