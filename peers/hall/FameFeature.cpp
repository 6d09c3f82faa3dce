// The hall of fame. Its members are the bots and legions with the highest scores, all veterans, and the
// veterans' legion.
#include "net/messages/RankingMessages.h"
#include "peers/hall/Standings.h"
#include "runtime/base/Unicode.h"

namespace hall {

namespace {

// At most 12 bots can be famous: the ticket formula below gives the 13th a 0, which means no
// member.
constexpr uint32_t FamousBots = 11, FamousLegions = 6, Day = 86'400;

const char* const Mottos[] = {"Aim low, drive fast.", "The bush is my home.", "One shell is enough.",
                              "Never the same road twice.", "Rust is a color too."};

// Chooses the members once, when the population is created, so that no ranking has to search all roles.
void chooseMembers(Hall& hall) {
    const Standings<Role> bots(hall.roles(), [](const Role& role) { return role.profile.exploit; });
    // Places count from 0 here, so the tickets fall by one every two places: 6, 6, 5, 5 and so on,
    // down to 1 for the eleventh.
    for (uint32_t place = 0; place < std::min<size_t>(FamousBots, bots.places.size()); ++place)
        bots.places[place].who->savedNumber("fame tickets") = 6 - place / 2;

    const Standings<Legion> legions(hall.part<Legions>().all(),
                                    [](const Legion& legion) { return legion.total_exploit.value(); });
    // Places count from 1 here. The loop goes on after the sixth place, because the veterans'
    // legion gets in wherever it stands.
    for (uint32_t place = 1; const auto& [legion, score] : legions.places) {
        if (place <= FamousLegions || legion->army_id == Legions::VeteransLegion) {
            XMO_ArmyInfo& entry =
                *hall.savedRecord<XMO_MsgHoFArmy>().army_list.emplace_back(make<XMO_ArmyInfo>());
            // Only the id, tickets, motto and date are saved. cardOf() adds the name, icon, scores
            // and members from the legion itself, so that they are current.
            entry.ArmyID = legion->army_id;
            // The first six places get 5, 4, 4, 3, 3 and 2 tickets; the veterans' legion gets 1 if
            // it is further down.
            entry.hof_ticket_army = place <= FamousLegions ? 5 - place / 2 : 1;
            entry.HoFAD = Mottos[legion->army_id % std::size(Mottos)];
            // Spreads the entry dates by id: legion 3 joined 10 + 21 = 31 days ago.
            entry.GetInTimeStamp = hall.now() - (10 + 7 * legion->army_id) * Day;
        }
        ++place;
    }
}

// Returns null also if the entry is still saved but its legion no longer exists, so a result that
// is not null means that the legion can be looked up.
XMO_ArmyInfo* entryOf(Hall& hall, uint32_t army_id) {
    const auto& entries = hall.savedRecord<XMO_MsgHoFArmy>().army_list;
    const auto found = std::ranges::find(entries, army_id, &XMO_ArmyInfo::ArmyID);
    return found == entries.end() || !hall.part<Legions>().find(army_id) ? nullptr : found->get();
}

// Returns a date that is set at the first call and then kept.
uint32_t dateOf(Role& role, const char* event, uint32_t daysAgo) {
    int64_t& date = role.savedNumber(event);
    // 0 stands for a date not set yet. Later calls ignore `daysAgo`, so the date stays put while
    // `exist_day` changes.
    if (date == 0) date = role.hall.now() - daysAgo * Day;
    return static_cast<uint32_t>(date);
}

// Builds a player's card from the current statistics. The first call also fixes the two dates on
// it, so merely viewing a card can change saved data.
Ref<XMO_SinglePersonInfo> cardOf(Role& role) {
    const XMO_State_Data data = statisticsOf(role);
    const auto card = make<XMO_SinglePersonInfo>();
    card->PlayerID = role.id();
    card->NickName = data.nickname;
    card->Nation = data.nationality;
    card->HoFAD = role.savedRecord<XMO_HoF_ChangeAD>().ad_info;
    // Bots have no motto of their own; their id picks one, the same each time.
    if (role.kind == Role::Bot) card->HoFAD = Mottos[role.id() % std::size(Mottos)];
    // All cups follow from the tickets, rounded down: 6 tickets give 6 gold, 3 silver and 2
    // diamond cups, 1 ticket only a gold one.
    card->hof_ticket_person = card->GoldenCupCount = fameTickets(role);
    card->SilverCupCount = card->hof_ticket_person / 2;
    card->DiamondCupCount = card->hof_ticket_person / 3;
    card->tank_toplist_cup = data.tank_toplist_cup;
    card->CreateTime = dateOf(role, "begins", role.profile.exist_day);
    // A third of the age used for "begins", and set in the same call, so nobody is famous before
    // they began: with 90 days, 30 days ago.
    card->GetInTimeStamp = dateOf(role, "is famous", role.profile.exist_day / 3);
    card->AchieveCount = data.achievement_point;
    card->ScoresCount = data.exploit;
    card->WinWarCount = role.profile.total_win_count;
    card->MaxBlood = role.profile.total_armor;
    card->AllKillCount = data.total_killed;
    card->KilledCount = data.total_dead;
    // In thousandths: a score_count of 3 with a fire_count of 8 gives 375. The product is 64 bits
    // wide, as 32 bits would overflow from about 4.3 million, and 0 shots must not be divided by.
    card->ShotRate =
        data.fire_count ? static_cast<uint32_t>(uint64_t{data.score_count} * 1000 / data.fire_count) : 0;
    card->default_tank_model = data.tank_model;
    return card;
}

// `entry` must have passed entryOf(), since the legion is used without a null check.
Ref<XMO_ArmyInfo> cardOf(Hall& hall, const XMO_ArmyInfo& entry) {
    const Legion& legion = *hall.part<Legions>().find(entry.ArmyID);
    // A copy, so that the members and figures added below go into the reply and not into the saved
    // entry.
    const auto card = make<XMO_ArmyInfo>(entry);
    card->ArmyName = legion.army_name;
    card->new_army_icon = legion.new_army_icon;
    card->ScoresCount = legion.total_exploit;
    card->SilverCupCount = entry.hof_ticket_army;
    card->CreateTime = entry.GetInTimeStamp - 90 * Day;
    card->CurSeasonFlag = legion.lvl_cup;
    uint32_t levels = 0, ranks = 0;
    for (const auto& member : legion.members) {
        // Relies on each member of a legion being a role that the hall can find.
        Role& role = *hall.find(member->role_id);
        XMO_HoF_ArmyMember& row = *card->member_list.emplace_back(make<XMO_HoF_ArmyMember>());
        describe(row, role);
        row.exploit_score = member->exploit_score;
        row.access = member->access;
        levels += role.profile.level;
        ranks += role.profile.rank_level;
        // The three counts overlap: a member of level 28 is in all of them.
        card->Tier_53_Count += role.profile.level >= 15;
        card->Tire_63_Count += role.profile.level >= 22;
        card->Tire_65_Count += role.profile.level >= 28;
        card->HoFCount += fameTickets(role) > 0;
    }
    // At least 1, so that a legion without members gets averages of 0 instead of a division by
    // zero.
    const auto members = std::max<uint32_t>(static_cast<uint32_t>(legion.members.size()), 1);
    card->AviLevel = levels / members;
    card->AviRank = ranks / members;
    return card;
}

void tellMembers(Role& role) {
    XMO_HoF_ID_List list;
    for (Role* one : role.hall.roles()) {
        // There is no separate list of famous players; having any tickets is what makes a role a
        // member.
        if (fameTickets(*one)) append(list.person_list, one->id());
    }
    for (const auto& entry : role.hall.savedRecord<XMO_MsgHoFArmy>().army_list)
        append(list.army_list, entry->ArmyID);
    role.send(list);
}

// Changes the motto of the player, or with `ArmyFlag` that of their legion. A refusal is answered
// in the same reply type, with an error code.
void changeMotto(Role& role, const XMO_HoF_ChangeAD& request) {
    XMO_HoF_ChangeAD_Rsp reply;
    const Legion* legion = role.hall.part<Legions>().of(role);
    XMO_ArmyInfo* entry = legion ? entryOf(role.hall, legion->army_id) : nullptr;
    // A legion's motto needs a legion in the hall of fame and at least a manager's access. `entry`
    // is set only if there is a legion, so testing it first also protects the use of `legion`.
    const bool allowed =
        request.ArmyFlag ? entry && Legions::memberOf(*legion, role.id())->access >= num(ARMY_ACCESS::MANAGER)
                         : fameTickets(role) > 0;
    // The limit counts UTF-16 units, so a character outside the basic plane, such as most emoji,
    // counts as two.
    if (allowed && toUtf16(request.ad_info).size() <= 70) {
        // Saves the text and copies it to the reply in one step. For a legion, `entry` cannot be
        // null here, because `allowed` has tested it.
        reply.NewAD = (request.ArmyFlag ? entry->HoFAD : role.savedRecord<XMO_HoF_ChangeAD>().ad_info) =
            request.ad_info;
    } else {
        reply.ErrCode = 1;
        reply.ErrInfo = Refusal().key;
    }
    role.send(reply);
}

const Feature fame(50, [](Hall& hall) {
    hall.onPopulated.add([&hall] { chooseMembers(hall); });
    hall.onCreated.add([](Role& role) {
        if (role.kind != Role::Veteran) return;
        // Enough for membership from the start: two gold cups, one silver and no diamond.
        role.savedNumber("fame tickets") = 2;
        role.savedRecord<XMO_HoF_ChangeAD>().ad_info = Mottos[0];
    });
    hall.onSignedIn.add(tellMembers);

    hall.on<XMO_HoF_GetPersonList>([](Role& role, const auto&) {
        XMO_MsgHoFPerson reply;
        for (Role* one : role.hall.roles()) {
            if (fameTickets(*one)) reply.person_list.push_back(cardOf(*one));
        }
        role.send(reply);
    });
    hall.on<XMO_HoFPersonDetailReq>([](Role& role, const auto& request) {
        XMO_HoFPersonDetailRsp reply;
        // The reply stays empty for an unknown player and for one who is no member.
        if (Role* one = role.hall.find(request.PlayerID); one && fameTickets(*one))
            reply.person_list = {cardOf(*one)};
        role.send(reply);
    });
    hall.on<XMO_HoF_GetArmyList>([](Role& role, const auto&) {
        XMO_MsgHoFArmy reply;
        for (const auto& entry : role.hall.savedRecord<XMO_MsgHoFArmy>().army_list) {
            // The list goes out without the legions' members, which cardOf() has already counted
            // for the averages; the request for details returns them.
            if (entryOf(role.hall, entry->ArmyID))
                reply.army_list.emplace_back(cardOf(role.hall, *entry))->member_list.clear();
        }
        role.send(reply);
    });
    hall.on<XMO_HoFArmyDetailsReq>([](Role& role, const auto& request) {
        XMO_HoFArmyDetailsRsp reply;
        if (const XMO_ArmyInfo* entry = entryOf(role.hall, request.ArmyID))
            reply.army_list = {cardOf(role.hall, *entry)};
        role.send(reply);
    });
    hall.on<XMO_HoF_ChangeAD, XMO_HoF_ChangeAD_Rsp>(changeMotto);
});

}  // namespace

uint32_t fameTickets(Role& role) { return static_cast<uint32_t>(role.savedNumber("fame tickets")); }

// Looks the legion up through entryOf(), so a legion outside the hall of fame has 0 tickets.
uint32_t fameTickets(Hall& hall, const Legion& legion) {
    const XMO_ArmyInfo* entry = entryOf(hall, legion.army_id);
    return entry ? entry->hof_ticket_army : 0;
}

}  // namespace hall
