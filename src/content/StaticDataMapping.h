#pragma once
#include <set>
#include <string>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

// Fills the static tables (data/Tables.h) from the files in assets/db/.
class StaticDataMapping : public OnDemand<StaticDataMapping>, public Tracked {
public:
    void loadAll();  // what the game needs to start
    // `filed` is called once the rows are there, and never when they do not come.
    void loadMapping(const std::string& table, std::optional<Callback<>> filed = {});
    void syncLoadMapping(const std::string& table);
    bool isComplete() const { return _pending.empty(); }  // what failed has finished too
    void removeAll();

private:
    std::set<uint32_t> _pending;  // tasks of the file gate
};
