#pragma once
#include "data/Rows.h"

namespace hall {

const RowList& rowsOf(std::string_view table);

// A table as the client is shipped with it, in the order of its file. The servers read these and not the
// client's table<T>(): in a test both live in one process, and the client empties and sorts its own.
template <class T>
const Rows<T>& table(std::string_view name) {
    return dynamic_cast<const Rows<T>&>(rowsOf(name));
}

}  // namespace hall
