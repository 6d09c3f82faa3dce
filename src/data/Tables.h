#pragma once
#include <map>

#include "data/Rows.h"
#include "runtime/Json.h"
#include "shell/Single.h"

// The static tables by name. Whoever has asked for a list keeps it, whatever becomes of the table.
class Tables : public Single<Tables> {
public:
    // What the file of a table says of itself.
    struct Info {
        std::string version, update;
    };

    // The rows of a table. Without that table it is an empty list, which is filled as soon as the table
    // comes.
    template <class T>
    Ref<Rows<T>> rows(std::string_view name) {
        Ref<RowList>& list = _lists[std::string(name)];
        if (!list) list = make<Rows<T>>();
        auto rows = std::dynamic_pointer_cast<Rows<T>>(list);
        if (!rows)
            throw Error("The table " + std::string(name) + " has no rows of " + std::string(typeName<T>()));
        return rows;
    }

    Ref<RowList> rows(std::string_view name) const;  // null when nobody has asked for the table and none came

    // Takes in a table file: {"name", "version", "update", "field": [column...], "data": [[value...]...]}. It
    // throws when that is no such thing or no row type bears its name; a column that the type lacks is
    // skipped.
    void add(const Json& file);
    const Info* info(std::string_view name) const;  // null until the table has come
    void remove(std::string_view name);
    void clear();

private:
    std::map<std::string, Ref<RowList>, std::less<>> _lists;
    std::map<std::string, Info, std::less<>> _info;
};

// Short for Tables, which are made when first asked for.
Tables& tables();
template <class T>
Ref<Rows<T>> table(std::string_view name) {
    return tables().rows<T>(name);
}

// Every row type, by the name it has for a table: DB_TANK_MODEL for "tank_model".
struct RowType {
    std::string_view name;
    Ref<RowList> (*makeList)();
};
std::span<const RowType> rowTypes();
