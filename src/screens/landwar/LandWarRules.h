#pragma once
#include "content/LT.h"

enum class LAND_WAR_INFO_TYPE : uint32_t;

// One of the things that a page of the land war's rules stacks from top to bottom.
struct RulesBlock {
    enum Kind { Card, PageTitle, Section, SceneSection, Subtitle, Lead, Bullet, Step } kind;
    std::string title;  // a text key
    LTPieces text;
    std::string icon, scene;  // the paths of pictures
};

// With the numbers that the game hall has last told. Before it has, they are 0 and the schedules are empty.
std::vector<RulesBlock> rulesPage(LAND_WAR_INFO_TYPE page);
