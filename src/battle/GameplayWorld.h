#pragma once
#include <map>
#include <vector>

#include "battle/BattleDisplay.h"
#include "battle/BattleHud.h"
#include "battle/BattleLesson.h"
#include "battle/NetworkFrameSync.h"
#include "data/BattleKind.h"
#include "field/Aiming.h"
#include "field/GameplayWorldStatisticObject.h"
#include "game/player/RunningBattle.h"
#include "net/DelaySyncAgent.h"
#include "net/messages/BattleInfoMessages.h"
#include "net/messages/BattleSkillMessages.h"
#include "world/World.h"

class ContactListener;
class GameplayWorldNetworkObject;
struct XMO_BC_EntityEvent;
struct XMO_BC_MineInfo;
struct XMO_BC_PropInfo;
struct XMO_BC_RookieGuide_ArrowInfo_Notice;
struct XMO_BC_RookieGuide_LightBow_Info;
struct XMO_BC_RookieGuide_LightBow_Remove;
namespace battle {
struct PlayerIdentity;
}

// The parameters that the server sends before a battle begins.
struct BattleParameters {
    uint32_t battleType = 0;     // BATTLE_TYPE
    int32_t rebornPayMoney = 0;  // diamonds
    uint32_t killTarget = 0, battleScoreTarget = 0;
    uint32_t dominationWinPointTarget = 0, dominationRebornRoundSec = 0, dominationDistance = 0;
    uint32_t is_activity = 0, bonus_type = 0, bonus_rate = 0, fall_rate = 0;
    uint32_t blueFlagTeam = 0;  // the local player's team
    std::vector<XMO_BC_PlayerSkillInfo_skills_skill> localPlayerSkills;

    BattleKind kind() const { return BattleKind::of(battleType); }
    bool hasTeams() const { return kind().teams; }
    bool isFindAndKeep() const { return kind().isFindAndKeep(); }
    bool isLandWar() const { return kind().goal == BattleKind::LAND; }
    uint32_t target() const;  // team points that end the battle, 0 for no limit
};

// One battle, from loading to leaving. It is built by the server's messages, and updated by GameplayState.
class GameplayWorld : public World, public BattleParameters, public RunningBattle {
public:
    using Player = battle::Player;
    using Team = GameplayWorldStatisticObject::Team;
    static constexpr double BULLET_SPEED = 500;  // units per second

    explicit GameplayWorld(Ref<Scene> scene);
    ~GameplayWorld() override;
    void addToScene() override;
    void dispose() override;
    void disposeWithHud();  // also releases the display pools

    NetworkFrameSync frameSync;
    GameplayWorldStatisticObject statisticObject;
    GameplayWorldNetworkObject& networkObject() const { return *_networkObject; }
    BattleCamera& cameraController() const { return *_cameraController; }
    SkillShow& skillShow() const { return *_skillShow; }
    BattleHud& hud() const { return *_hud; }                // shows nothing before initHUD()
    BattleLesson* lesson() const { return _lesson.get(); }  // null except in tutorial battles

    // --- Loading ---
    bool isLoading = true, isStaticInfoRecved = false;
    void initHUD();  // creates the HUD for the battle type, the minimap and the lesson
    bool hasHud() const { return _hasHud; }
    int64_t roleDiamond = 0;                                // diamonds that the player has left for rebirths
    void start(uint32_t localFrame, uint32_t remoteFrame);  // called on the first dynamic game information
    bool isDynimicInfoRecved() const { return _dynimicInfoRecvedTick.has_value(); }

    // --- A tick: these three, in this order ---
    void updateInput(double dt);
    void update(double dt) override;
    void clearInput();
    int32_t needPauseFrames = 0;           // ticks left to ignore input, after a position correction
    int32_t localNeedQuickPlayFrames = 0;  // frames to catch up on; negative: frames to wait

    // --- Tanks and teams ---
    const std::vector<std::unique_ptr<Player>>& players() const { return _players; }
    Player* localPlayer() const { return _localPlayer; }  // never null after the battle has begun
    Player* getPlayer(int32_t id) const;
    bool isLocalPlayer(int32_t id) const;
    // Creates a tank, and sets its flag and displayed name.
    Player& createPlayer(int32_t id, uint32_t team, battle::PlayerIdentity identity);
    // Called when the tank has left; if it is the local one, this ends the battle.
    void removePlayer(Player& tank);
    uint32_t getTeamPlayerCount(uint32_t team) const;
    Team* getTeam(uint32_t team) const;  // valid until the server next reports the teams
    void createTeam(uint32_t team);
    const std::vector<Player*>& updatePlayersRank();  // best first; ties keep their order
    const std::vector<Ref<Team>>& updateTeamRank();   // sorted by serial

    // --- Props, mines and parachutes ---
    const std::map<uint32_t, Ref<AbstractEntity>>& entitiyTable() const { return _entitiyTable; }
    AbstractEntity* getEntity(uint32_t id) const;
    void addEntity(Ref<AbstractEntity> entity);
    void removeEntity(uint32_t id);
    void handleEntityEvent(const XMO_BC_EntityEvent& event, bool preDispatch);
    void handleAddMine(const XMO_BC_MineInfo& mine);
    void handleAddProp(const XMO_BC_PropInfo& prop);
    void handleLightBow(const XMO_BC_RookieGuide_LightBow_Info& target);
    void handleLightBowRemove(const XMO_BC_RookieGuide_LightBow_Remove& target);
    void handleArrowEvent(const XMO_BC_RookieGuide_ArrowInfo_Notice& notice);

    // --- Display ---
    void updateDisplay(double dt);  // called once a frame
    Aiming aiming() const { return {*physicalObject(), _fieldTanks, FIRE_CORRECTION_RADIAN}; }
    const std::optional<Aiming::Target>& aim() const { return _aim; }  // the player's target in this frame
    const Player* aimedPlayer() const;         // the targeted tank, or null if it is in a bush
    vec3 getScreenPosition(vec3 point) const;  // x and y in pixels, z is the distance
    bool isInView(glm::dvec2 centre, double radius) const;
    bool detectTargetVisible(glm::dvec2 point) const;  // whether no wall hides the point from the camera

    // --- The end ---
    bool isFinishGame = false;  // ended by the player or by a lesson
    bool isNoEnemy = false, isReceiveGameOver = false;
    bool gameOver() const { return frameSync.isOver; }
    void setFinishGame() override { isFinishGame = true; }
    bool isOver() const override { return gameOver() || isFinishGame; }
    void finishGame(bool isUnLink, bool isNetError) override;
    void enterLessonStep() override;
    void clearLesson() override;

private:
    bool haveInput() const;
    void firstTimeUpdate(double dt);
    void replayPause(double dt);
    void planQuickStep(bool idle);
    void doUpdate(double dt, bool quickPlay);
    void updatePhysics(double dt, bool quickPlay);
    void updateEntities(double dt);
    void listFieldTanks();
    void removeTeam(uint32_t team);
    void updateInBrushwoods();
    bool isOffline() const;
    bool isTargetReached() const;
    void checkGameEnd();

    const double FIRE_CORRECTION_RADIAN;
    std::unique_ptr<ContactListener> _contactListener;
    std::unique_ptr<GameplayWorldNetworkObject> _networkObject;
    Ref<BattleCamera> _cameraController;
    Ref<SkillShow> _skillShow;
    Ref<BattleHud> _hud;
    std::unique_ptr<BattleLesson> _lesson;

    std::vector<std::unique_ptr<Player>> _players;
    std::vector<FieldTank*> _fieldTanks;  // the same tanks as _players
    std::vector<Player*> _ranking;
    Player* _localPlayer = nullptr;
    std::optional<Aiming::Target> _aim;
    std::map<uint32_t, Ref<AbstractEntity>> _entitiyTable;
    // By entity id: "+" for each time it was added, "-" for each removal; shown in error reports.
    std::map<uint32_t, std::string> _entityHistory;
    std::vector<Ref<AbstractEntity>> _entitiesNow;  // a member only to reuse its memory

    DelaySyncAgent remoteDelaySyncAgent;
    std::optional<int64_t> _dynimicInfoRecvedTick;
    bool _hasHud = false, _isFirstTimeUpdate = true, _needQuickPlay = false;
    bool _isDropped = false;  // the server has reported the local player as gone
};
