#pragma once
#include "data/Rows.h"

namespace hall {

const RowList& rowsOf(std::string_view table);

// Returns a table as shipped with the client, in the order of its file. The servers don't use the client's
// table<T>(): a test runs both in one process, and the client clears and sorts its own tables.
template <class T>
const Rows<T>& table(std::string_view name) {
    return dynamic_cast<const Rows<T>&>(rowsOf(name));
}
template <class T>
const Rows<T>& table() {
    static const std::string name = tableName(T::describe());
    return table<T>(name);
}

}  // namespace hall
