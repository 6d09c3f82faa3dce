#include "peers/hall/HallTables.h"

#include "data/Tables.h"
#include "runtime/base/Codecs.h"
#include "runtime/system/Files.h"

const RowList& hall::rowsOf(std::string_view table) {
    static TableSet shipped;  // never shrinks, so all halls of the process can share it
    const Ref<RowList> rows = shipped.getDataMapping(table);
    if (rows->size() == 0) {
        const std::string name = "assets/db/" + std::string(table) + ".db";
        auto file = DiskFiles(appFolder(), {}, {}).read(Root::App, name);
        if (!file) throw Error("[Hall] the client has no " + name);
        shipped.addMapping(view(unlzma(std::move(*file)).bytes));
    }
    return *rows;
}
