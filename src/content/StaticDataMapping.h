#pragma once
#include <set>
#include <string>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

// Fills the static tables (data/Tables.h) from the files in assets/db/.
class StaticDataMapping : public OnDemand<StaticDataMapping>, public Tracked {
public:
    void loadAll();  // loads the tables that the game needs to start
    // Calls `filed` once the rows are loaded, and never if loading fails.
    void loadMapping(const std::string& table, std::optional<Callback<>> filed = {});
    void syncLoadMapping(const std::string& table);
    bool isComplete() const { return _pending.empty(); }  // failed tables count as finished
    void removeAll();

private:
    std::set<uint32_t> _pending;  // ids of the AssetFile tasks that are still running
};
