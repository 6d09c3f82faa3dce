#pragma once
#include <functional>

// Calls `work` for each number below `count`, on several threads, and returns when all are done. The
// environment variable JOBS limits the number of threads, to leave some cores to other programs.
void onAllCores(int count, const std::function<void(int)>& work);
