/*
 * Works through a list of tasks, downloading or deleting files, and records each success in the
 * shared local list. begin() schedules start(), which launches the selected tasks; each ends in
 * complete(), and when no selected task is open, report() calls the owner back. The steps run from
 * the event loop through schedule(), so hold() can cancel a pending one. Running downloads refer
 * to elements of _taskList, so it must not change before hold() has ended them.
 */
#include "content/packages/Updater.h"

#include "content/FileCheck.h"
#include "runtime/system/Runtime.h"

Updater::Updater(uint32_t maxWorkingTask, bool canDownLoad, const std::vector<std::string>* selection)
    : _canDownLoad(canDownLoad), _needDownLoadPackages(selection) {
    _loader.MAX_URL_TASK = maxWorkingTask;
}

// Without `tasks`, the old list continues. hold() must come first: it stops downloads that refer
// to the old tasks, and it clears _finished, which is set again below. An empty list is reported
// at once as a failure.
void Updater::begin(const Ref<Local>& local, Finished finished, std::optional<std::vector<ITask>> tasks) {
    hold();
    if (tasks) _taskList = std::move(*tasks);
    if (_taskList.empty()) return finished(false);
    _localInfo = local;
    _finished = std::move(finished);
    schedule(0, &Updater::start);
}

// Interrupted tasks go back to the start, while succeeded and failed ones keep their state. A
// failed task is therefore not repeated by a later begin() without new tasks.
void Updater::hold() {
    _next.end();
    _loader.clearAllTask(false);
    _finished.reset();
    for (ITask& task : _taskList) {
        if (!task.isCompleted()) task.currentState = ITask::STATE_NOT_START;
    }
}

void Updater::schedule(int64_t ms, void (Updater::*step)()) {
    const TimerId timer = rt().loop.after(ms, Callback<>(this, step));
    _next = Subscription([timer] { rt().loop.cancel(timer); });
}

void Updater::start() {
    // Removals wait for the permission too. It is tested again every 5 seconds.
    if (!_canDownLoad) return schedule(5000, &Updater::start);
    for (ITask& task : _taskList) {
        if (task.currentState != ITask::STATE_NOT_START || !isSelected(task)) continue;
        // Set before the call, because remove() completes the task at once and its result would be
        // overwritten.
        task.currentState = ITask::STATE_EXECUTING;
        task.type == ITask::TYPE_REMOVE ? remove(task) : download(task);
    }
    // Reports now if all tasks are already complete. This happens if hold() was called between the end of the
    // last task and its report.
    if (getCompletedCount() > 0 && getCurrentTaskCount() == 0) schedule(0, &Updater::report);
}

// The file is saved before its entry, so a failed save leaves the list as it was. A change also
// fails if its entry has been forgotten in the meantime; the next comparison then makes it an ADD
// task.
void Updater::download(ITask& task) {
    const auto arrived = [this, &task](uint32_t, const std::string&, const Bytes& bytes) {
        if (!assetFiles().syncSaveFile(task.full_filename, bytes)) return complete(task, false);
        complete(task, task.type == ITask::TYPE_ADD
                           ? _localInfo->addFile(task.package_name, task.file)
                           : _localInfo->updateFileInfo(task.package_name, task.file));
    };
    const auto failed = [this, &task](uint32_t, const std::string&) { complete(task, false); };
    _loader.loadFile(task.url, {{this, arrived}}, {{this, failed}}, 2,
                     fileCheck(task.full_filename, task.file.md5));
}

// If the file can't be deleted, its entry stays, and a later comparison can create the removal
// again.
void Updater::remove(ITask& task) {
    complete(task, assetFiles().syncDeleteFile(task.full_filename) &&
                       _localInfo->removeFile(task.package_name, task.file.file_name));
}

void Updater::complete(ITask& task, bool succeeded) {
    task.currentState = succeeded ? ITask::STATE_SUCCEED : ITask::STATE_FAILED;
    // Failed tasks count as unfinished here: with two of three tasks succeeded and one failed, the
    // package isn't whole. The task's own state must be set before this count.
    _localInfo->setWhole(task.package_name, getUnfinishTaskCountInPackage(task.package_name, true) == 0);
    // Saved after each task, so that finished files needn't be downloaded again if the program
    // ends early.
    if (_localInfo->changed) _localInfo->saveCurrentToDisk();
    if (getCurrentTaskCount() == 0) return schedule(0, &Updater::report);
    // Starts the tasks of packages that were added to the selection in the meantime.
    if (getDownloadingPackageList().empty()) schedule(0, &Updater::start);
}

void Updater::report() {
    // Emptying _finished first ensures that a run is reported once, and lets the callback begin a
    // new run.
    if (const auto finished = std::exchange(_finished, std::nullopt)) (*finished)(getFailedCount() == 0);
}

// The selection is read at each call, so names added during a run count at once, and totals can
// grow.
bool Updater::isSelected(const ITask& task) const {
    return !_needDownLoadPackages || std::ranges::count(*_needDownLoadPackages, task.package_name) > 0;
}

template <class Test>
uint32_t Updater::count(const Test& test) const {
    return static_cast<uint32_t>(
        std::ranges::count_if(_taskList, [&](const ITask& task) { return isSelected(task) && test(task); }));
}

template <class Test>
std::vector<std::string> Updater::packages(const Test& test) const {
    std::vector<std::string> names;
    for (const ITask& task : _taskList) {
        if (isSelected(task) && test(task) && std::ranges::count(names, task.package_name) == 0)
            names.push_back(task.package_name);
    }
    return names;
}

std::vector<std::string> Updater::getDownloadingPackageList() const {
    return packages([](const ITask& task) { return task.currentState == ITask::STATE_EXECUTING; });
}

uint32_t Updater::getCurrentUnfinishSize() const {
    uint32_t size = 0;
    for (const ITask& task : _taskList) {
        if (isSelected(task) && !task.isCompleted()) size += task.file.file_size;
    }
    return size;
}

// Failed tasks count as completed, and removals count with their file's size. With tasks of 300
// and 100 bytes, finishing the first gives 75. Without matching tasks the result is 100, which
// avoids dividing by zero.
double Updater::getCurrentProgressRate(const std::string& package) const {
    double completed = 0, total = 0;
    for (const ITask& task : _taskList) {
        if (!isSelected(task) || (!package.empty() && task.package_name != package)) continue;
        total += task.file.file_size;
        if (task.isCompleted()) completed += task.file.file_size;
    }
    return total == 0 ? 100 : completed / total * 100;
}

uint32_t Updater::getCurrentTaskCount() const {
    return count([](const ITask& task) { return !task.isCompleted(); });
}
uint32_t Updater::getCurrentTaskPackageCount() const {
    return static_cast<uint32_t>(packages([](const ITask& task) { return !task.isCompleted(); }).size());
}
uint32_t Updater::getCurrentTaskTotalPackageCount() const {
    return static_cast<uint32_t>(packages([](const ITask&) { return true; }).size());
}
uint32_t Updater::getCompletedCount() const {
    return count([](const ITask& task) { return task.isCompleted(); });
}
uint32_t Updater::getFailedCount(const std::string& package) const {
    return count([&](const ITask& task) {
        return task.currentState == ITask::STATE_FAILED && (package.empty() || task.package_name == package);
    });
}

const ITask* Updater::findTask(const std::string& package, const std::string& file_name) const {
    const auto task = std::ranges::find_if(_taskList, [&](const ITask& t) {
        return t.package_name == package && t.file.file_name == file_name;
    });
    return task == _taskList.end() ? nullptr : &*task;
}
// Ignores the selection, unlike count(), because hasPackage() compares the result with all files
// of the package.
uint32_t Updater::getTaskCountInPackage(const std::string& package) const {
    return static_cast<uint32_t>(std::ranges::count(_taskList, package, &ITask::package_name));
}
uint32_t Updater::getUnfinishTaskCountInPackage(const std::string& package, bool includeFailedTask) const {
    return static_cast<uint32_t>(std::ranges::count_if(_taskList, [&](const ITask& task) {
        return task.package_name == package &&
               (includeFailedTask ? task.currentState != ITask::STATE_SUCCEED : !task.isCompleted());
    }));
}
