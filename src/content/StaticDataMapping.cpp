/*
 * Fills the shared tables from database files, either in the background or at once. Both ways
 * check a file with fill(), and both delete a damaged one and try again.
 */
#include "content/StaticDataMapping.h"

#include "content/FileCheck.h"
#include "data/Tables.h"
#include "net/ServerLog.h"
#include "shell/AssetFile.h"
#include "shell/Configuration.h"

namespace {

// Tables for all editions except the global one. The last two add rows to "nationality" and "zone".
constexpr const char* EditionTables[]{"lumbrake_first_name", "cn_pay_code", "nationality_trellan",
                                      "zone_trellan"};

std::string fileOf(const std::string& table) { return "assets/db/" + table + ".db"; }

// Returns false if the file is damaged or contains another table.
bool fill(const std::string& name, const Bytes& file) {
    try {
        // Thrown here so that a wrong table and an unreadable one are logged and reported alike.
        if (!fitsName(name, file)) throw Error("it holds something else");
        tables().addMapping(view(file));
        return true;
    } catch (const Error& error) {
        ServerLog::pushLog("WRONG", "StaticDataMapping", name + ": " + error.what(), "");
        return false;
    }
}

}  // namespace

// Only starts the loads; the tables fill later, as the files arrive.
void StaticDataMapping::loadAll() {
    for (const RowType& type : rowTypes()) {
        if (type.loadedAtStart) loadMapping(type.table);
    }
    if (Configuration::PACKAGE_PLATFORM() == 0) return;
    for (const char* table : EditionTables) loadMapping(table);
}

void StaticDataMapping::loadMapping(const std::string& table, std::optional<Callback<>> filed) {
    // Copies `table` and `filed`, which must outlive this call. `filed` runs only once the rows
    // are in.
    const auto read = [=, this](uint32_t task, const std::string& name, const Bytes& file) {
        _pending.erase(task);
        if (!fill(name, file)) {
            // Retries only if the damaged file could be deleted; otherwise the same file would
            // fail forever.
            if (assetFiles().syncDeleteDamagedFile(name)) loadMapping(table, filed);
        } else if (filed) {
            (*filed)();
        }
    };
    const auto failed = [this](uint32_t task, const std::string&) { _pending.erase(task); };
    _pending.insert(assetFiles().loadFile(fileOf(table), {{this, read}}, {{this, failed}}));
}

// A file that can't be loaded ends the call quietly and leaves the table as it was.
void StaticDataMapping::syncLoadMapping(const std::string& table) {
    const std::string name = fileOf(table);
    const auto file = assetFiles().syncLoadFile(name);
    if (file && !fill(name, *file) && assetFiles().syncDeleteDamagedFile(name)) syncLoadMapping(table);
}

void StaticDataMapping::removeAll() {
    tables().removeAll();
    _pending.clear();
}
