#pragma once
#include <map>

#include "data/Rows.h"
#include "shell/Single.h"

// Static tables by name. A returned list stays valid, even after its table has been removed.
class TableSet {
public:
    // Returns the rows of a table. The list is empty until the table's file is loaded, which fills it.
    Ref<RowList> getDataMapping(std::string_view name);
    template <class T>
    Ref<Rows<T>> getDataMapping(std::string_view name) {
        auto typed = std::dynamic_pointer_cast<Rows<T>>(getDataMapping(name));
        if (!typed) throw Error("[Tables] other rows than those asked for in " + std::string(name));
        return typed;
    }

    // Fills a table from its file: {"name", "version", "update", "field": [column...], "data":
    // [[value...]...]}. Columns that the row type lacks are skipped; a damaged file or an unknown name is an
    // error.
    void addMapping(std::string_view file);
    // Version and date from the table's file; empty until it has been loaded.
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

// The tables of the client.
class Tables : public OnDemand<Tables>, public TableSet {};

inline Tables& tables() { return *Tables::instance(); }
template <class T>
Ref<Rows<T>> table(std::string_view name) {
    return tables().getDataMapping<T>(name);
}
template <class T>
Ref<Rows<T>> table() {
    static const std::string name = tableName(T::describe());
    return table<T>(name);
}

struct RowType {
    std::string table;
    bool loadedAtStart;
    Ref<RowList> (*makeList)();
};
const std::vector<RowType>& rowTypes();          // first the tables loaded at the start, in loading order
const RowType& rowType(std::string_view table);  // throws if there is none
