#pragma once
#include "content/LT.h"

enum class LAND_WAR_INFO_TYPE : uint32_t;

// An element of the land war's rules. A page shows its elements from top to bottom.
struct RulesBlock {
    enum Kind { Card, PageTitle, Section, SceneSection, Subtitle, Lead, Bullet, Step } kind;
    std::string title;  // a text key
    LTPieces text;
    std::string icon, scene;  // paths of pictures
};

// Returns the page with the numbers that the game server sent last. Before it has sent any, they are 0 and
// the schedules are empty.
std::vector<RulesBlock> rulesPage(LAND_WAR_INFO_TYPE page);
