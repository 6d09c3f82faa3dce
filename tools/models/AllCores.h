#pragma once
#include <functional>

// Calls it for each number below `count`, several at a time, and returns when all are done.
void onAllCores(int count, const std::function<void(int)>& work);
