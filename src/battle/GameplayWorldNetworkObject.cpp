/*
 * Turns messages from the server into changes of the battle, and sends the local player's commands
 * and the sync packets back. receive() looks up a message's type in the Routes table, whose entry
 * either runs a handler at once or puts the message into _pending, which is sorted by frame.
 * preUpdate() and update() take messages out of it when the replay, counted by remoteGameFrame,
 * reaches their frame. Until the first dynamic info has started the world, nothing waits, so the
 * static info and the players must arrive in a usable order.
 */
#include "battle/GameplayWorldNetworkObject.h"

#include <cmath>
#include <typeindex>
#include <unordered_map>

#include "analytics/AnalyticsTools.h"
#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/Joystick.h"
#include "battle/PlayerNetworkObject.h"
#include "battle/Prop.h"
#include "data/TankCodes.h"
#include "field/NetPackager.h"
#include "game/matching/BattleManager.h"
#include "game/player/BattleResults.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "net/QXNetworkMonitor.h"
#include "net/SessionManager.h"
#include "net/messages/BattleGuideMessages.h"
#include "net/messages/BattleSessionMessages.h"
#include "net/messages/LoginMessages.h"
#include "runtime/base/Numbers.h"
#include "runtime/system/Runtime.h"
#include "shell/NotifyCenter.h"
#include "shell/QXUtility.h"
#include "shell/ServerSetting.h"
#include "shell/StateController.h"
#include "sound/SoundController.h"
#include "ui/core/UIViewManager.h"
#include "world/TankInfoManager.h"

namespace {

constexpr auto frameOf = NetworkFrameSync::fromWire;
// One round of testNetwork(): UNSTABLE_PERIOD seconds with an open network, then UNSTABLE_SEC
// seconds with a blocked one.
constexpr double TestCycleSecs = Configuration::UNSTABLE_SEC + Configuration::UNSTABLE_PERIOD;

// Replaces NaN and numbers that are too large for any battle by 0, before they reach physics or display.
void zeroWildNumbers(const field::Type& type, void* record) {
    constexpr double Wild = 1e6;
    for (const field::Field& field : type.fields) {
        void* value = field::at(field, record);
        if (field.kind == field::Kind::f32) {
            // The comparison is negated on purpose: every comparison with NaN is false, so NaN
            // ends up at 0 too. A value of 1000000 stays, 1000001 becomes 0. Fields of kind f32
            // are held as double in the record, hence the cast.
            if (double& number = *static_cast<double*>(value); !(std::abs(number) <= Wild)) number = 0;
        } else if (field.access) {
            // Goes down into the elements with their own type, so numbers in nested records are
            // covered as well. An empty container needs no special case.
            for (size_t i = 0, size = field.access->size(value); i < size; ++i)
                zeroWildNumbers(field.element(), field.access->at(value, i));
        }
    }
}

// --- Building the battle ---

void staticGameInfoHandler(GameplayWorld& world, const XMO_BC_StaticGameInfo_1_8_0& info) {
    if (world.hasHud()) return;  // a later message is ignored, since tanks and HUD depend on the first
    world.rebornPayMoney = info.rebornPayMoney;
    world.frameSync.gameTotalFrames = frameOf(info.gameTotalFrames);
    world.battleType = info.battle_type;
    // This limit and the next are stored only for the kind of battle that uses them. In other
    // kinds they keep the value they had.
    if (world.kind().goal == BattleKind::KILLS) world.killTarget = info.deathmatchtarget;
    if (world.isLandWar()) world.battleScoreTarget = info.battle_score_target;
    world.dominationWinPointTarget = info.domination_win_point_target;
    world.dominationRebornRoundSec = info.domination_reborn_round_sec;
    world.dominationDistance = info.domination_distance;
    world.is_activity = info.is_activity;
    world.bonus_type = info.bonus_type;
    world.bonus_rate = info.bonus_rate;
    world.fall_rate = info.fall_rate;
    world.setMap(info.mapid);
    // Players are accepted by staticPlayerInfoHandler() only when there is a HUD, so the settings
    // and the map above are in place before the first tank is created.
    world.initHUD();
    if (GameStepManager::isThirdBattle())
        gameSteps().setCurrentRookieStepName(GAMESTEP::NEW_THIRD_BATTLE_FINISH);
    AnalyticsTools::pushBattleInfo(battleResults().battleID, info.mapid);
}

TankInfo tankOf(const XMO_BC_StaticPlayerInfo& info) {
    // The model may be unknown to this client. Each use of it below therefore has a fallback, such
    // as 0 for the default skin.
    const TankModelInfo* model = tankInfos().getTankModelInfo(info.tankModelID);
    // A part counts as shown unless the list has an entry that hides it. Pattern 12 with an entry
    // {PATTERN, show = false} gives 0, and without such an entry it gives 12. A hidden skin gives
    // the model's default skin instead of 0.
    const auto shown = [&](TANK_SHOW_TYPE type, uint32_t id, uint32_t otherwise = 0) {
        const auto hides = [&](const XMO_BC_Show_Info& part) { return part.type == type && !part.show; };
        return std::ranges::any_of(info.show_infos, hides) ? otherwise : id;
    };
    return {.tankModelID = info.tankModelID,
            .tankPatternID = shown(TANK_SHOW_TYPE::PATTERN, info.tankPatternID),
            .tankDecalID = shown(TANK_SHOW_TYPE::DECAL, info.tankDecalID),
            .tankPatternDurability = info.tankPatternDurability,
            .tankDecalDurability = info.tankDecalDurability,
            .tankComposedPatternID = shown(TANK_SHOW_TYPE::COMPOSED_PATTERN, info.tankPatternComposedID),
            .tankSkinID = shown(TANK_SHOW_TYPE::SKIN, info.tankSkinID, model ? model->default_skin_id : 0),
            .tankAmmo = info.ammo,
            .tankGoldDurability = info.tankGoldDurability,
            .tankSilverDurability = info.tankSilverDurability,
            .tankBodyLength = info.bodyLength,
            .tankBodyWidth = info.bodyWidth,
            .explosion_injury_ratio = model ? model->explosion_injury_ratio : 0,
            .show_red_explosion = model && model->show_red_explosion};
}

void staticPlayerInfoHandler(GameplayWorld& world, const XMO_BC_StaticPlayerInfo& info) {
    // Without a HUD the static game info hasn't been handled yet, and a tank can't be built. The
    // message is dropped, not kept for later.
    if (!world.hasHud()) return;
    std::vector<uint32_t> techs;
    for (const auto& tech : info.techs) techs.push_back(tech.tech_type);
    // The owner's team decides which side is the blue flag team. It is stored before the tank is
    // created, and also if the tank already exists.
    if (info.isOwer) battles().battleTeam = world.blueFlagTeam = info.team;
    // A repeated message for a known id creates no second tank and leaves the numbers of the first
    // one alone.
    if (!world.getPlayer(info.id)) {
        battle::Player& tank = world.createPlayer(info.id, info.team,
                                                  {.role_id = info.role_id,
                                                   .nickname = info.nickname,
                                                   .rankLevel = info.rankLevel,
                                                   .countryCode = info.country_code,
                                                   .army_id = info.army_id,
                                                   .army_name = info.army_name,
                                                   .army_icon = info.army_icon,
                                                   .tankInfo = tankOf(info),
                                                   .techInfo = std::move(techs),
                                                   .isOwner = info.isOwer && !world.localPlayer()});
        TankNumbers& numbers = tank.numericalObject;
        numbers.defaultHP = info.defaultHP;
        numbers.defaultFireDamage = info.defaultFireDamage;
        numbers.defaultSkillDamageBase = info.defaultSkillDamageBase;
        numbers.defaultFireCoolDownFrames = info.defaultFireCoolDownFrames;
        // The acceleration factors are scaled up for the wire. A value of 3 * PACK_FACTOR arrives
        // here and becomes 3.
        numbers.defaultLineAccFactor = info.defaultLineAccFactor / QXUtility::PACK_FACTOR;
        numbers.defaultAngAccFactor = info.defaultAngAccFactor / QXUtility::PACK_FACTOR;
        numbers.defaultTurretAccFactor = info.defaultTurretAccFactor / QXUtility::PACK_FACTOR;
        // Has to follow the assignments above, since the reset works with the defaults that they
        // fill in.
        numbers.reset2DefaultValue();
    }
    if (!world.getTeam(info.team)) world.createTeam(info.team);
}

// Handles a player who left and came back, while the replay still shows the old tank. Replaces this tank by a
// new one, which gets the commands that are not replayed yet.
void rejoinHandler(GameplayWorld& world, const XMO_BC_StaticPlayerInfo& info) {
    UserCmds commands;
    // The commands are moved out before removePlayer(), because the former tank must not be used
    // after it.
    if (battle::Player* former = world.getPlayer(info.id)) {
        commands = std::move(former->checkUserCmds);
        world.removePlayer(*former);
    }
    staticPlayerInfoHandler(world, info);
    // The tank is looked up again, because the handler above creates none while there is no HUD.
    // In that case the saved commands are dropped.
    if (battle::Player* tank = world.getPlayer(info.id)) tank->checkUserCmds = std::move(commands);
}

void playerSkillInfoHandler(GameplayWorld& world, const XMO_BC_PlayerSkillInfo& info) {
    if (world.isLocalPlayer(info.id)) world.localPlayerSkills = info.skills;
}

void dynamicGameInfoHandler(GameplayWorld& world, const XMO_BC_DynamicGameInfo& info) {
    GameplayWorldStatisticObject& statistics = world.statisticObject;
    // The list is rebuilt from each message, so a team that the message leaves out disappears from
    // the statistics.
    statistics.team.clear();
    for (const auto& team : info.infos) statistics.team.push_back(make<GameplayWorld::Team>(team));
    statistics.FAKTotalCnt = info.FAKTotalCnt;
    // Only the first message of this type sets the clocks of the world. Later ones just refresh
    // the statistics, and corrections of the clock come from frameSyncHandler().
    if (!world.isDynimicInfoRecved()) world.start(info.localFrame, info.remoteFrame);
    world.updateTeamRank();
    statistics.domination_state = info.domination_state;

    // The local timeline must not be behind the replay: 120 local and 110 remote frames are fine,
    // the reverse is reported.
    if (info.localFrame < info.remoteFrame)
        QXUtility::ReleaseAssert(false, "[GameplayWorldNetworkObject][dynamicGameInfoHandler] frame error! " +
                                            world.frameSync.toString());
}

// --- Synchronisation ---

void playerUserCmdsHandler(GameplayWorld& world, const XMO_BC_PlayerUserCmds& batch) {
    // The frame of the batch is noted even if none of its entries belongs to a tank that exists
    // here.
    world.frameSync.expectedCmdFame = batch.frame;
    for (const auto& entry : batch.vector) {
        // The owner's tank is left out, since its commands originate on this client. For the
        // others, remoteGameFrame is the lower bound, as commands for frames that are already
        // replayed are of no use.
        if (battle::Player* tank = world.getPlayer(entry.id); tank && !tank->isOwner)
            tank->checkUserCmds.addUserCmdsAfterAndInclude(NetPackager::unpackUserCmds(entry, batch.frame),
                                                           world.frameSync.remoteGameFrame);
    }
}

// Keeps the local timeline half a ping ahead of the server. After a pause of the program, dueTicks()
// don't count as a delay, since the client catches up on them anyway.
void frameSyncHandler(GameplayWorld& world, const XMO_BC_FrameSync& answer) {
    QXNetworkMonitor& monitor = *QXNetworkMonitor::instance();
    // Before the world has started there is no timeline to compare, so the answer only serves to
    // measure the ping.
    if (!world.isDynimicInfoRecved()) return monitor.recvPing();
    monitor.recvPing(world.frameSync.lag());
    // For a server frame of 1000, half a ping of 3 frames, a local frame of 998 and no due ticks,
    // behind is 5: the local timeline has to catch up by 5 frames. A negative result means that it
    // is too far ahead.
    const int32_t behind = frameOf(answer.frame) + monitor.halfPingFrame() - world.frameSync.localGameFrame -
                           StateController::instance()->dueTicks();
    // Small differences are tolerated, so that jitter of the network doesn't change the speed all
    // the time. The two limits are not symmetric: with both at 5, a result of -5 is corrected but
    // 5 is not, only 6. The cast is applied before the minus, so the comparison stays signed even
    // for an unsigned limit.
    const bool isOff = behind <= -int64_t(monitor.localSlowFaultTolerantFrame()) ||
                       behind > monitor.localQuickFaultTolerantFrame();
    // Within the tolerance this writes 0, which also cancels what is left of an earlier
    // correction.
    world.localNeedQuickPlayFrames = isOff ? behind : 0;
}

void playerMoveCorrectHandler(GameplayWorld& world, const XMO_BC_PlayerMoveCorrect& correction) {
    if (!world.localPlayer()) return;
    // The server's move state replaces the one that the client had predicted. Then the world
    // pauses for some frames, and the acknowledgement goes out with the local frame at which the
    // state was restored.
    world.localPlayer()->restoreMoveState(NetPackager::unpackMoveState(correction));
    world.needPauseFrames = Configuration::MOVE_CORRECT_PAUSE_FRAME;
    ++QXNetworkMonitor::instance()->correctTimes;
    world.networkObject().sendMsg(*NetPackager::packPlayerMoveCorrectAck(world.frameSync.localGameFrame));
}

// --- Events ---

void gettingShotHandler(GameplayWorld& world, const XMO_BC_PlayerGettingShot& hit) {
    // Shooter and victim are looked up independently. If the shooter has already left the battle,
    // the victim still takes the hit.
    if (auto* shooter = world.getPlayer(hit.byWhoId))
        PlayerNetworkObject::gettingShotHitRedPoint(*shooter, hit);
    if (auto* victim = world.getPlayer(hit.id)) PlayerNetworkObject::gettingShotHandler(*victim, hit);
}

void playerStatusHandler(battle::Player& tank, const XMO_BC_PlayerStatus& news) {
    tank.setStatus(news.status);
    if (news.status != PLAYER_STATUS_TYPE::OFFLINE_PLAYER) return;
    // Must stay last, since the tank may not be used after its removal. If the player comes back
    // before the replay gets here, dispatchStaticPlayerPkg() swaps this queued message for the
    // rejoin.
    tank.world.removePlayer(tank);
}

void specialEffectHandler(GameplayWorld& world, const XMO_BC_SpecialEffect& effect) {
    constexpr int32_t OnTheGround = -1;
    const auto type = SKILL_SPECIAL_EFFECT_TYPE(effect.special_effect_type);
    const glm::dvec2 place(effect.pos_x, effect.pos_y);
    if (effect.player_id != OnTheGround) {
        battle::Player* tank = world.getPlayer(effect.player_id);
        // A dead tank can't start an effect, but the end of one still goes through, so that an
        // effect which began before its death is cleared.
        if (!tank || !tank->isActive() || (effect.is_start && !tank->isAlive())) return;
        tank->setSpecialEffect(type, effect.is_start);
    } else if (effect.is_start) {
        world.skillShow().applyEffect(type, place);
    }
    // A bomber's warning is on the ground, and must be removed there even if the message names a tank.
    if (!effect.is_start) world.skillShow().unapplyEffect(type, place);
}

void castSkillResponseHandler(GameplayWorld& world, const XMO_BC_CastSkillResponse& answer) {
    constexpr uint32_t RepairPackage = 8;
    if (!world.localPlayer()) return;
    // Tells the joystick about the answer in both cases, success or not. A result of 0 means that
    // there is no skill to report, and then no tip is shown.
    const uint32_t skill =
        world.localPlayer()->joystick()->onSkillAnswered(answer.skill_number, answer.cast_succeed);
    if (skill && !answer.cast_succeed)
        world.hud().showTip(skill == RepairPackage ? "SKILL_REPAIR_PACKAGE_FAILED_TEXT" : "SKILL_FAILED_TEXT",
                            "COLOR_RED");
}

// Makes the local tank's shell explode about one flight time after the player saw it leave the gun, but not
// later than on the server, and not in frames that are already replayed.
void retime(const GameplayWorld& world, XMO_BC_Explosion& explosion) {
    // Only the local tank is shown ahead of the replay. Explosions of the others keep the server's
    // frame.
    if (!world.isLocalPlayer(explosion.id)) return;
    const NetworkFrameSync& frames = world.frameSync;
    const int32_t sent = frameOf(explosion.frame);
    // Distance divided by speed gives seconds, and the frame rate turns them into frames.
    const int32_t flight = toI32(explosion.distance / GameplayWorld::BULLET_SPEED * FRAMES_PER_SECOND);
    // The lead of the local timeline is subtracted, because the player saw the shot that much
    // earlier than the replay does. Take sent = 1000, local = 1010 and remote = 990, a lead of 20.
    // A flight of 12 frames gives 992, which is used. A flight of 5 gives 985, which is already
    // replayed, so 990 is used. A flight of 30 gives 1010, which is later than on the server, so
    // 1000 is used.
    const int32_t landing = sent + flight - (frames.localGameFrame - frames.remoteGameFrame);
    explosion.frame = landing < frames.remoteGameFrame ? frames.remoteGameFrame : std::min(landing, sent);
}

void leaveForLobby() { StateController::instance()->back(LobbyEntry()); }

template <class Message>
void refusalHandler(GameplayWorld&, const Message& refusal) {
    // The way to the lobby is handed over as the alert's callback, while the sounds stop right
    // away.
    alertOnTop(refusal.failed_description, &leaveForLobby);
    SoundController::stopAll();
}

}  // namespace

// Lists the handler for each type of message, and whether it runs at once or in the message's frame.
struct GameplayWorldNetworkObject::Routes {
    using Arrive = void (*)(GameplayWorldNetworkObject&, const Ref<XMO_Interface>&);
    // The key is the dynamic type of the message, the same that receive() looks up. A later entry
    // for the same type would replace the earlier one.
    std::unordered_map<std::type_index, Arrive> table;

    // std::invoke accepts free functions as well as members of GameplayWorld, such as
    // &World::handleAddProp. The static cast is valid because an entry is only reached through
    // typeid(Message).
    template <class Message, auto handler>
    static void apply(GameplayWorld& world, XMO_Interface& message) {
        std::invoke(handler, world, static_cast<Message&>(message));
    }
    // The id is a pointer to a member, since the messages name this field differently. The tank is
    // looked up when the message is applied, not when it arrives, so a tank that an earlier
    // message in the queue creates is found. If there is no such tank, the message is dropped.
    template <class Message, auto id, auto handler>
    static void toTank(GameplayWorld& world, const Message& message) {
        if (battle::Player* tank = world.getPlayer(message.*id)) handler(*tank, message);
    }
    // Works only for messages with a frame field. The frame is read here, on arrival, and then
    // decides the place in the queue.
    template <class Message, auto handler>
    static void queue(GameplayWorldNetworkObject& network, const Ref<XMO_Interface>& message) {
        network.queue({frameOf(static_cast<Message&>(*message).frame), message, apply<Message, handler>});
    }

    template <class Message, auto handler>
    void atOnce() {
        // The lambda captures nothing, which is what lets it convert to the plain function pointer
        // Arrive.
        table[typeid(Message)] = [](GameplayWorldNetworkObject& network, const Ref<XMO_Interface>& message) {
            apply<Message, handler>(network._world, *message);
        };
    }
    template <class Message, auto handler>
    void atItsFrame() {
        table[typeid(Message)] = queue<Message, handler>;
    }
    template <class Message, auto id, auto handler>
    void tankAtItsFrame() {
        // toTank() is itself a handler that takes the world, so a handler for tanks can be queued
        // like any other.
        atItsFrame<Message, toTank<Message, id, handler>>();
    }

    static void staticGameInfoOverHandler(GameplayWorld& world, const XMO_Interface&) {
        world.isStaticInfoRecved = true;
    }
    static void gameOverHandler(GameplayWorld& world, const XMO_Interface&) {
        world.isReceiveGameOver = true;
    }
    // Only sets a flag. The battle ends when checkGameEnd() next reads it.
    static void finishGlobalClash(GameplayWorld& world, const XMO_Interface&) { world.isNoEnemy = true; }
    static void joinWarFailed(GameplayWorld&, const XMO_BC_Battlefield_JoinWar_Failed& refusal) {
        GameManager::instance()->onGamePalyJoinBattleFailed(refusal.error_code);
    }
    static void eventhandler(GameplayWorld& world, const XMO_BC_Event& event) {
        world.hud().showEvent(event);
    }
    // The false only appears in the error text of handleEntityEvent(), to tell a replayed event
    // from one that was applied on arrival.
    static void entityEventHandler(GameplayWorld& world, const XMO_BC_EntityEvent& event) {
        world.handleEntityEvent(event, false);
    }

    static void dispatchExplosionPkg(GameplayWorldNetworkObject& network, const Ref<XMO_Interface>& message) {
        using M = XMO_BC_Explosion;
        // Has to come before queue(), which reads the frame that is changed here.
        retime(network._world, static_cast<M&>(*message));
        queue<M, toTank<M, &M::id, PlayerNetworkObject::explosionHandler>>(network, message);
    }
    static void dispatchStaticPlayerPkg(GameplayWorldNetworkObject& network,
                                        const Ref<XMO_Interface>& message) {
        const auto& info = static_cast<XMO_BC_StaticPlayerInfo&>(*message);
        // Searches the queue for the departure of the same player. If it is still waiting, the
        // player has returned before the replay showed the leaving.
        const auto leaving = std::ranges::find_if(network._pending, [&](const Pending& pending) {
            const auto* news = dynamic_cast<XMO_BC_PlayerStatus*>(pending.message.get());
            return news && news->id == info.id && news->status == PLAYER_STATUS_TYPE::OFFLINE_PLAYER;
        });
        // Without a waiting departure there is no old tank to replace, so the info is handled at
        // once. The local player is never handled as a rejoin.
        if (leaving == network._pending.end() || network._world.isLocalPlayer(info.id))
            return staticPlayerInfoHandler(network._world, info);
        // The entry keeps its frame, so the queue stays sorted, and the offline status that it
        // held is never applied. If the departure waits for frame 500 while the replay is at 480,
        // the old tank stays until 500 and is then replaced. preUpdate() does this before the
        // step, as the entry now holds a static player info.
        leaving->message = message;
        leaving->apply = apply<XMO_BC_StaticPlayerInfo, rejoinHandler>;
    }
    // The local tank is ahead of the replay, so an item that it picks up disappears at once.
    static void dispatchEntityEventPkg(GameplayWorldNetworkObject& network,
                                       const Ref<XMO_Interface>& message) {
        GameplayWorld& world = network._world;
        const auto& event = static_cast<XMO_BC_EntityEvent&>(*message);
        // All three conditions are needed. Deaths, mines and items taken by others wait for their
        // frame, and so does an event for a prop that isn't in the world yet, because the message
        // that adds it may still be in the queue.
        if (event.eventType == ENTITY_EVENT::ENTITY_ACTION_EVENT && world.isLocalPlayer(event.playerID) &&
            dynamic_cast<Prop*>(world.getEntity(event.id)))
            return world.handleEntityEvent(event, true);
        queue<XMO_BC_EntityEvent, entityEventHandler>(network, message);
    }

    Routes() {
        using World = GameplayWorld;
        using Tank = PlayerNetworkObject;
        // These three types have to look at the message or the queue on arrival before it is clear
        // what to do, so they get functions of their own.
        table[typeid(XMO_BC_Explosion)] = dispatchExplosionPkg;
        table[typeid(XMO_BC_EntityEvent)] = dispatchEntityEventPkg;
        table[typeid(XMO_BC_StaticPlayerInfo)] = dispatchStaticPlayerPkg;

        atOnce<XMO_BC_StaticGameInfo_1_8_0, staticGameInfoHandler>();
        atOnce<XMO_BC_PlayerSkillInfo, playerSkillInfoHandler>();
        atOnce<XMO_BC_StaticGameInfoOver, staticGameInfoOverHandler>();
        atOnce<XMO_BC_DynamicGameInfo, dynamicGameInfoHandler>();
        // Commands must be handed to the tanks ahead of time, since the replay needs them when it
        // reaches their frames.
        atOnce<XMO_BC_PlayerUserCmds, playerUserCmdsHandler>();
        atOnce<XMO_BC_FrameSync, frameSyncHandler>();
        atOnce<XMO_BC_PlayerMoveCorrect, playerMoveCorrectHandler>();
        // toTank() also works without the queue: the event reaches the tank on arrival.
        atOnce<XMO_BC_BattleSpecialEvent, toTank<XMO_BC_BattleSpecialEvent, &XMO_BC_BattleSpecialEvent::id,
                                                 Tank::specialEventHandler>>();
        atOnce<XMO_BC_CastSkillResponse, castSkillResponseHandler>();
        // This and the next entry only set flags, so they may run at any moment between two steps.
        atOnce<XMO_BC_GameOver, gameOverHandler>();
        atOnce<XMO_BC_Battlefield_Clash_Finish, finishGlobalClash>();
        atOnce<XMO_BC_Battlefield_JoinWar_Failed, joinWarFailed>();
        atOnce<XMO_BC_Disconnected, refusalHandler<XMO_BC_Disconnected>>();
        atOnce<XMO_Login_Failed, refusalHandler<XMO_Login_Failed>>();

        // From here on the messages wait for the replay, so that hits, props and effects fit the
        // positions of the tanks that are shown.
        atItsFrame<XMO_BC_PlayerGettingShot, gettingShotHandler>();
        atItsFrame<XMO_BC_PropInfo, &World::handleAddProp>();
        atItsFrame<XMO_BC_MineInfo, &World::handleAddMine>();
        atItsFrame<XMO_BC_SpecialEffect, specialEffectHandler>();
        atItsFrame<XMO_BC_Event, eventhandler>();
        atItsFrame<XMO_BC_RookieGuide_ArrowInfo_Notice, &World::handleArrowEvent>();
        atItsFrame<XMO_BC_RookieGuide_LightBow_Info, &World::handleLightBow>();
        atItsFrame<XMO_BC_RookieGuide_LightBow_Remove, &World::handleLightBowRemove>();

        // The entry of a tank is special among these, as preUpdate() applies it before the step
        // and not after.
        tankAtItsFrame<XMO_BC_DynamicPlayerInfo, &XMO_BC_DynamicPlayerInfo::id, Tank::enter>();
        tankAtItsFrame<XMO_BC_PlayerStatus, &XMO_BC_PlayerStatus::id, playerStatusHandler>();
        tankAtItsFrame<XMO_BC_PlayerReborn, &XMO_BC_PlayerReborn::id, Tank::rebornHandler>();
        tankAtItsFrame<XMO_BC_PlayerEffect, &XMO_BC_PlayerEffect::id, Tank::effectHandler>();
        // The second argument is needed to find the tank: some types keep its id in playerID or
        // player_id.
        tankAtItsFrame<XMO_BC_PlayerReward, &XMO_BC_PlayerReward::playerID, Tank::rewardHandler>();
        tankAtItsFrame<XMO_BC_PlayerResourceInfo, &XMO_BC_PlayerResourceInfo::playerID,
                       Tank::resourceHandler>();
        tankAtItsFrame<XMO_BC_BattleResourceEvent, &XMO_BC_BattleResourceEvent::playerID,
                       Tank::battleResourceHandler>();
        tankAtItsFrame<XMO_BC_PlayerItem, &XMO_BC_PlayerItem::id, Tank::itemHandler>();
        tankAtItsFrame<XMO_BC_PlayerDismiss, &XMO_BC_PlayerDismiss::id, Tank::dismissHandler>();
        tankAtItsFrame<XMO_BC_SkillTrigged, &XMO_BC_SkillTrigged::player_id, Tank::skillTriggedHandler>();
        tankAtItsFrame<XMO_BC_Skill_Over, &XMO_BC_Skill_Over::player_id, Tank::skillOverHandler>();
    }
};

GameplayWorldNetworkObject::GameplayWorldNetworkObject(GameplayWorld& world)
    : _world(world), _testCountdown(TestCycleSecs) {
    // Listens to both sessions with the same function, so it makes no difference to the handlers
    // which of them delivered a message.
    for (Connection* connection : {&sessions().gameplaySession, &sessions().gamehallSession})
        connection->signalMessageArrival.add(this, &GameplayWorldNetworkObject::onMessage);
}

// The flag is static and outlives this object. If the battle ends while testNetwork() is blocking
// the network, it would otherwise stay blocked.
GameplayWorldNetworkObject::~GameplayWorldNetworkObject() { Connection::networkBlocking = false; }

void GameplayWorldNetworkObject::onMessage(Connection&, const Ref<XMO_Interface>& message) {
    if (Configuration::NetDebugMode != Configuration::UNSTABLE) return receive(message);
    // Simulates lag by delivering the message LAG_MSEC later. The lambda holds its own reference,
    // so the message still exists then.
    rt().loop.after(Configuration::LAG_MSEC, Callback<>(this, [this, message] { receive(message); }));
}

void GameplayWorldNetworkObject::receive(const Ref<XMO_Interface>& message) {
    // Built once, at the first message, and shared by later battles. That works because the
    // entries get the network object as an argument and hold no state.
    static const Routes routes;
    XMO_Interface& record = *message;
    // typeid needs the dereferenced object to give its dynamic type; for the reference-counted
    // handle it would give the type of the handle. Types without an entry are ignored.
    const auto route = routes.table.find(typeid(record));
    if (route == routes.table.end()) return;
    // Has to happen before the route runs, since retime() and the handlers that run at once
    // calculate with these numbers.
    zeroWildNumbers(record.recordType(), &record);
    route->second(*this, message);
}

void GameplayWorldNetworkObject::queue(Pending pending) {
    // As long as the world hasn't started, there is no replay that could reach the frame, so the
    // message is applied immediately.
    if (!_world.isDynimicInfoRecved()) return pending.apply(_world, *pending.message);
    // upper_bound keeps messages of the same frame in their order of arrival: in a queue with the
    // frames 5, 7, 7 and 9, a new 7 goes right before the 9.
    const auto place = std::ranges::upper_bound(_pending, pending.frame, {}, &Pending::frame);
    _pending.insert(place, std::move(pending));
}

void GameplayWorldNetworkObject::sendMsg(const XMO_Interface& message) {
    sessions().gameplaySession.sendMessage(message);
}

void GameplayWorldNetworkObject::sendFrameSyncPkg() {
    // The ping is started just before the packet leaves. frameSyncHandler() reports the answer to
    // the same monitor, which gives the time between them.
    QXNetworkMonitor::instance()->sendPing();
    sendMsg(*NetPackager::packFrameSync(_world.frameSync.localGameFrame, _world.frameSync.lag()));
}

// Applies the messages that must come before the step. Here and in update(), a message leaves the queue
// before it is applied. So if its handler throws, it isn't applied again.
void GameplayWorldNetworkObject::preUpdate() {
    if (!_world.frameSync.needUpdateRemote) return;
    const int32_t now = _world.frameSync.remoteGameFrame;
    // Tanks that enter in this frame must exist before the step, since they already take part in it.
    const auto enters = [](const Pending& pending) {
        const XMO_Interface* news = pending.message.get();
        return dynamic_cast<const XMO_BC_StaticPlayerInfo*>(news) ||
               dynamic_cast<const XMO_BC_DynamicPlayerInfo*>(news);
    };
    // Starts at the first message of this very frame. Older ones are left to update(). With now =
    // 8 and the queue 7, 8 (effect), 8 (enter), 9, the loop passes the effect, applies the entry,
    // and leaves 7, 8 (effect), 9.
    size_t i = std::ranges::lower_bound(_pending, now, {}, &Pending::frame) - _pending.begin();
    while (i < _pending.size() && _pending[i].frame == now) {
        if (!enters(_pending[i])) {
            ++i;
            continue;
        }
        const Pending due = std::move(_pending[i]);
        // The index isn't increased after this, since the next message has moved into the gap.
        _pending.erase(_pending.begin() + i);
        due.apply(_world, *due.message);
    }
}

void GameplayWorldNetworkObject::update(double dt) {
    _frameSyncCountdown -= dt;
    if (_frameSyncCountdown <= 0) {
        // Starts a full interval again instead of adding one, so a long pause leads to one packet
        // and not to a burst of them.
        _frameSyncCountdown = NetworkFrameSync::FRAME_SYNC_INTERVAL_SECS;
        sendFrameSyncPkg();
    }
    if (const NetworkFrameSync& frames = _world.frameSync; _world.isDynimicInfoRecved()) {
        // Moves are collected per local frame, so there is nothing new to send unless the local
        // timeline advances. The tank may be missing, for example before its static info has come.
        if (frames.needUpdateLocal && _world.localPlayer()) sendPendingMoves();
        // The comparison includes earlier frames, so a message that arrives too late is still
        // applied: one for frame 95 that comes at remote frame 100 is taken in the next replayed
        // frame. The front is read anew in each round, because a handler may change the queue.
        while (frames.needUpdateRemote && !_pending.empty() &&
               _pending.front().frame <= frames.remoteGameFrame) {
            const Pending due = std::move(_pending.front());
            _pending.erase(_pending.begin());
            due.apply(_world, *due.message);
        }
    }
    if (Configuration::NetDebugMode == Configuration::UNSTABLE) testNetwork(dt);
}

void GameplayWorldNetworkObject::sendPendingMoves() {
    battle::Player& tank = *_world.localPlayer();
    UserCmds& commands = tank.pendingUserCmds;
    // Limits the size of a batch: it can contain only one move state, and every USER_SYNC_FRAME_INTERVAL-th
    // command has one.
    const uint32_t size = std::clamp<uint32_t>(Configuration::serverSetting.CLIENT_USER_CMD_BATCH_CNT, 1,
                                               NetPackager::USER_SYNC_FRAME_INTERVAL);
    // Batches end at fixed frames, not after a number of commands. With a size of 4, they are sent
    // after the frames 3, 7 and 11. The emptiness is tested first, as there is no last command
    // otherwise, and the lower limit of 1 for the size prevents a division by 0 here.
    if (commands.isEmpty() || (commands.lastUserCmd()->frame + 1) % size != 0) return;
    // More commands than this mean that the end of a batch was passed without sending it.
    if (commands.length() > size)
        QXUtility::ReleaseAssert(false,
                                 "[PlayerNetworkObject][sendPendingMoves] player.pendingUserCmds.length = " +
                                     std::to_string(commands.length()));
    NetPackager::packPlayerUserCmds(_batch, tank.id, commands);
    sendMsg(_batch);
    // Comes after the packing, which still reads the commands. Without it the next batch would
    // contain them again and exceed the limit.
    commands.clear();
}

void GameplayWorldNetworkObject::testNetwork(double dt) {
    _testCountdown -= dt;
    // With UNSTABLE_SEC = 5 and UNSTABLE_PERIOD = 20, the countdown starts at 25. The network is
    // open for 20 seconds, until the countdown falls below 5, and is then blocked until it reaches
    // 0. After that the round starts again.
    Connection::networkBlocking = _testCountdown > 0 && _testCountdown < Configuration::UNSTABLE_SEC;
    if (_testCountdown < 0) _testCountdown = TestCycleSecs;
}
