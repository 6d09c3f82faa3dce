// Props, mines, parachutes and the tutorial's targets.
#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/Mine.h"
#include "battle/Parachute.h"
#include "battle/Prop.h"
#include "net/messages/BattleEventMessages.h"
#include "net/messages/BattleGuideMessages.h"
#include "shell/QXUtility.h"

// Returns null for an id that isn't in the table, and callers have to test for that. The table
// holds the entity, so don't keep the pointer beyond removeEntity().
AbstractEntity* GameplayWorld::getEntity(uint32_t id) const {
    const auto found = _entitiyTable.find(id);
    return found == _entitiyTable.end() ? nullptr : found->second.get();
}

void GameplayWorld::addEntity(Ref<AbstractEntity> entity) {
    // The id is copied first, because the entity is moved into the table by the next statement and
    // is still needed for the history.
    const uint32_t id = entity->id;
    QXUtility::ReleaseAssert(_entitiyTable.emplace(id, std::move(entity)).second,
                             "[GameplayWorld] [addEntity] id conflict.");
    // The history gets one character per change: an id that was added, removed and added again
    // reads "+-+". handleEntityEvent() prints it when an event doesn't fit.
    _entityHistory[id] += '+';
}

void GameplayWorld::removeEntity(uint32_t id) {
    if (!_entitiyTable.erase(id))
        QXUtility::Assert(false, "[GameplayWorld] [removeEntity] id:" + std::to_string(id) + ", conflict.");
    _entityHistory[id] += '-';
}

// Iterates over a copy, since a landing parachute replaces itself with a prop.
void GameplayWorld::updateEntities(double dt) {
    for (const auto& [id, entity] : _entitiyTable) _entitiesNow.push_back(entity);
    // An entity that is added during this loop isn't in the copy, so it gets its first update in
    // the next call.
    for (const auto& entity : _entitiesNow) entity->updateAI(dt);
    _entitiesNow.clear();
}

void GameplayWorld::handleEntityEvent(const XMO_BC_EntityEvent& event, bool preDispatch) {
    using enum ENTITY_EVENT;
    using std::to_string;
    // Only actions and deaths are handled here. Other types are reported with all that is known
    // about the id, and the table stays untouched.
    if (event.eventType != ENTITY_ACTION_EVENT && event.eventType != ENTITY_DEAD_EVENT) {
        const auto history = _entityHistory.find(event.id);
        return QXUtility::Assert(
            false, std::string("[GameplayWorld] [handleEntityEvent] ") +
                       (event.eventType == ENTITY_BORN_EVENT ? "ENTITY_BORN_EVENT" : "Unknown Event") +
                       ", id:" + to_string(event.id) + ", playerID:" + to_string(event.playerID) +
                       ", localPlayer.id:" + (_localPlayer ? to_string(_localPlayer->id) : "NULL") +
                       ", eventType:" + to_string(event.eventType) +
                       ", entityType:" + to_string(event.entityType) +
                       ", history:" + (history == _entityHistory.end() ? "NULL" : history->second) +
                       ", preDispatch:" + (preDispatch ? "true" : "false"));
    }
    AbstractEntity* entity = getEntity(event.id);
    // The entity may already be gone, for instance after an earlier event for the same id. So a
    // missing id ends quietly here, while removeEntity() would report it.
    if (!entity) return;
    if (event.eventType == ENTITY_ACTION_EVENT) {
        if (auto* mine = dynamic_cast<Mine*>(entity)) mine->action();
        // A mine acts whoever set it off, but a prop acts only if the local player took it.
        if (auto* prop = dynamic_cast<Prop*>(entity); prop && isLocalPlayer(event.playerID)) prop->action();
    }
    // Both types of event end in the removal. It has to follow action(), since the pointer may be
    // invalid afterwards.
    removeEntity(event.id);
}

void GameplayWorld::handleAddMine(const XMO_BC_MineInfo& mine) {
    addEntity(make<Mine>(*this, mine.id, glm::dvec2(mine.pos_x, mine.pos_y)));
}

void GameplayWorld::handleAddProp(const XMO_BC_PropInfo& prop) {
    const glm::dvec2 position(prop.pos_x, prop.pos_y);
    // With flysec 0 the prop is there at once. With any other value, such as 3, a parachute takes
    // the id first.
    if (prop.flysec != 0) {
        addEntity(make<Parachute>(*this, prop.id, prop.type, position, prop.flysec));
    } else {
        addEntity(make<Prop>(*this, prop.id, prop.type, position));
    }
}

void GameplayWorld::handleLightBow(const XMO_BC_RookieGuide_LightBow_Info& target) {
    const glm::dvec2 position(target.pos_x, target.pos_y);
    // The target is an ordinary prop in the same table, so it is found and removed by its id like
    // the others.
    addEntity(make<Prop>(*this, target.id, Prop::TYPE_UINT_TARGET, position));
    if (_lesson) _lesson->showArrow(position);
}

void GameplayWorld::handleLightBowRemove(const XMO_BC_RookieGuide_LightBow_Remove& target) {
    removeEntity(target.id);
    if (_lesson) _lesson->handleLightBowRemove();
}

void GameplayWorld::handleArrowEvent(const XMO_BC_RookieGuide_ArrowInfo_Notice& notice) {
    std::optional<glm::dvec2> marked;
    // Both the id and the type must fit. If a tank has this id but the notice is of type PROP, the
    // search goes on among the entities. If nothing fits, marked stays empty and no arrow appears.
    if (Player* tank = getPlayer(notice.id); tank && notice.type == ARROW_TYPE::PLAYER) {
        tank->isMarked = notice.value;
        marked = tank->position();
    } else if (auto* prop = dynamic_cast<Prop*>(getEntity(notice.id));
               prop && notice.type == ARROW_TYPE::PROP) {
        prop->handle3DHeadIconChanged(notice.value, HEAD_ICON_TYPE::ARROW);
        marked = prop->position;
    }
    if (marked && notice.value && _lesson) _lesson->showArrow(*marked);
}
