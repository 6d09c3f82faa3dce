#pragma once
#include "content/packages/PackageLists.h"

// Runs the tasks from Local::comparePackages. Saves the local list after each task, so that finished files
// are not downloaded again after an interruption.
class Updater : public Tracked {
public:
    using Finished = Callback<bool>;  // true when every selected task has succeeded

    // With a selection, works only on the packages named there. Names may be added at any time.
    Updater(uint32_t maxWorkingTask, bool canDownLoad, const std::vector<std::string>* selection);
    void downLoadRequired(bool allowed) { _canDownLoad = allowed; }  // takes effect within 5 seconds
    // Starts `tasks`. Without them, continues the tasks of the previous call.
    void begin(const Ref<Local>& local, Finished finished, std::optional<std::vector<ITask>> tasks = {});
    void hold();  // stops at once; begin() then downloads unfinished files from the beginning

    // --- Selected tasks ---
    std::vector<std::string> getDownloadingPackageList() const;
    uint32_t getCurrentUnfinishSize() const;                               // bytes
    double getCurrentProgressRate(const std::string& package = "") const;  // 0 to 100
    uint32_t getCurrentTaskCount() const;                                  // not completed
    uint32_t getCurrentTaskPackageCount() const;
    uint32_t getCurrentTaskTotalPackageCount() const;
    uint32_t getCompletedCount() const;
    uint32_t getFailedCount(const std::string& package = "") const;
    // --- All tasks ---
    const ITask* findTask(const std::string& package, const std::string& file_name) const;
    uint32_t getTaskCountInPackage(const std::string& package) const;
    uint32_t getUnfinishTaskCountInPackage(const std::string& package, bool includeFailedTask = false) const;

private:
    bool isSelected(const ITask& task) const;
    template <class Test>
    uint32_t count(const Test& test) const;  // counts the selected tasks that pass the test
    // Returns the names of the packages with a selected task that passes the test.
    template <class Test>
    std::vector<std::string> packages(const Test& test) const;

    void schedule(int64_t ms, void (Updater::*step)());
    void start();
    void download(ITask& task);
    void remove(ITask& task);
    void complete(ITask& task, bool succeeded);
    void report();

    AssetFile _loader;
    bool _canDownLoad;
    const std::vector<std::string>* const _needDownLoadPackages;  // null: all packages are downloaded
    std::vector<ITask> _taskList;
    Ref<Local> _localInfo;
    std::optional<Finished> _finished;
    Subscription _next;  // the timer of the next step
};
