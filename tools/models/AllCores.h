#pragma once
#include <functional>

// Calls it for each number below `count`, several at a time, and returns when all are done. JOBS=3 in the
// environment leaves the other cores to somebody else.
void onAllCores(int count, const std::function<void(int)>& work);
