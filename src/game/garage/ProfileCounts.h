#pragma once
#include "game/player/PlayerProfile.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Find.h"

// One of the profile's lists that contain a count for each id. An id without an entry has the count 0.
// Entries are never removed.
template <class Entry>
struct ProfileCounts {
    REWARD_TYPE type;
    std::vector<Ref<Entry>> XMO_Attribute_Info_200::* list;
    uint32_t Entry::* id;
    uint32_t Entry::* count;

    uint32_t get(uint32_t which) const {
        const auto entry = find(which);
        return entry ? (*entry).*count : 0;
    }

    // Ignores updates that are older than the last one. In messages, UINT32_MAX means no value.
    void set(uint32_t which, std::optional<uint32_t> number, std::optional<uint32_t> serial) const {
        const auto& profile = me().xAttributeInfo();
        if (serial == UINT32_MAX) serial.reset();
        if (!profile || !me().attributeSerialNumberInfo()->accept(type, which, serial)) return;
        if (!number || number == UINT32_MAX) return;
        Ref<Entry> entry = find(which);
        if (!entry) entry = ((*profile).*list).emplace_back(make<Entry>());
        (*entry).*id = which;
        (*entry).*count = *number;
    }

private:
    Ref<Entry> find(uint32_t which) const {
        const auto& profile = me().xAttributeInfo();
        return profile ? findBy((*profile).*list, id, which) : nullptr;
    }
};
