/*
 * Owns the objects made by `create` in one list, ordered by creation.
 */
#include "shell/Single.h"

#include <algorithm>

namespace {
std::vector<std::unique_ptr<SingleBase>>& kept() {
    static std::vector<std::unique_ptr<SingleBase>> list;
    return list;
}
}  // namespace

void SingleBase::keep(std::unique_ptr<SingleBase> single) { kept().push_back(std::move(single)); }

void SingleBase::drop(const SingleBase* single) {
    auto& list = kept();
    const auto found =
        std::find_if(list.begin(), list.end(), [&](const auto& s) { return s.get() == single; });
    // Null, or an object with another owner, isn't in the list and is left alone.
    if (found == list.end()) return;
    // Removed from the list first, since its destructor may use the list.
    const auto ending = std::move(*found);
    list.erase(found);
}

void dropSingles() {
    // Checks the list anew each round, as a destructor may drop other singles too.
    while (!kept().empty()) {
        const auto ending = std::move(kept().back());
        kept().pop_back();
    }
}
