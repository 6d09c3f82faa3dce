/*
 * Reads a shipped table from its LZMA-compressed file under assets/db when it is first asked for,
 * and keeps the rows for the life of the process.
 */
#include "peers/hall/HallTables.h"

#include "data/Tables.h"
#include "runtime/base/Codecs.h"
#include "runtime/system/Files.h"

const RowList& hall::rowsOf(std::string_view table) {
    static TableSet shipped;  // tables are never removed, so references to them stay valid
    const Ref<RowList> rows = shipped.getDataMapping(table);
    if (rows->size() == 0) {
        const std::string name = "assets/db/" + std::string(table) + ".db";
        auto file = DiskFiles(appFolder(), {}, {}).read(Root::App, name);
        if (!file) throw Error("[Hall] file not found: " + name);
        shipped.addMapping(view(unlzma(std::move(*file)).bytes));
    }
    // Relies on addMapping() filling the same list that getDataMapping() returned above.
    return *rows;
}
