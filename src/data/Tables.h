#pragma once
#include <map>

#include "data/Rows.h"
#include "shell/Single.h"

// Static tables by name. Whoever has asked for a list keeps it, whatever becomes of the table.
class TableSet {
public:
    // The rows of a table. Until it comes that is an empty list, which is then filled.
    Ref<RowList> getDataMapping(std::string_view name);
    template <class T>
    Ref<Rows<T>> getDataMapping(std::string_view name) {
        auto typed = std::dynamic_pointer_cast<Rows<T>>(getDataMapping(name));
        if (!typed) throw Error("[Tables] other rows than those asked for in " + std::string(name));
        return typed;
    }

    // Takes in a table file: {"name", "version", "update", "field": [column...], "data": [[value...]...]}.
    // Columns that the row type lacks are skipped; a damaged file or an unknown name is an error.
    void addMapping(std::string_view file);
    // What the file of a table said of itself; empty until it has come.
    std::string getDataVersion(std::string_view name) const { return info(name).version; }
    std::string getDataUpdateTime(std::string_view name) const { return info(name).update; }
    void removeMapping(std::string_view name);
    void removeAll();

private:
    struct Info {
        std::string version, update;
    };
    Info info(std::string_view name) const;

    std::map<std::string, Ref<RowList>, std::less<>> _lists;
    std::map<std::string, Info, std::less<>> _info;
};

// The client's own.
class Tables : public OnDemand<Tables>, public TableSet {};

inline Tables& tables() { return *Tables::instance(); }
template <class T>
Ref<Rows<T>> table(std::string_view name) {
    return tables().getDataMapping<T>(name);
}

// Every row type, by the name it has for a table: DB_TANK_MODEL for "tank_model".
struct RowType {
    std::string_view name;
    Ref<RowList> (*makeList)();
};
std::span<const RowType> rowTypes();
const RowType& rowType(std::string_view table);  // throws when there is none
