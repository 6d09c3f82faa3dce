#pragma once
#include <string>
#include <vector>

#include "runtime/base/Callback.h"
#include "runtime/base/EventLoop.h"
#include "runtime/base/Json.h"
#include "shell/AssetFile.h"
#include "shell/Single.h"

// Updates the files in assets/ to the version on the resource server: downloads changed files into the cache
// folder and removes deleted ones. Unfinished tasks are stored in the file "update.inf", so that an
// interrupted update continues at the next start.
class SynchroRemoteData : public OnDemand<SynchroRemoteData>, public Tracked {
public:
    SynchroRemoteData();

    void startSynchronization();  // cancels a run in progress
    bool isCompleted() const { return _isCompleted; }
    bool isSucceed() const { return _isSucceed; }
    uint32_t totalTaskCount() const { return _totalTaskCount; }  // 0 until the changes are known
    uint32_t currentTaskCount() const { return static_cast<uint32_t>(_tasks.size()) - _failedTaskCount; }

    // The text shown during the update, before the texts of the player's language are loaded.
    const std::string& downloadLocalString() const { return _downloadLocalString; }
    const Json& downloadLocalStyle() const { return _downloadLocalStyle; }

private:
    struct VersionInfo {
        double currentVersion;
        Bytes source;
    };
    struct FileList {
        std::string root;
        std::vector<std::pair<std::string, std::string>> files;  // name and digest
        Bytes source;
    };
    struct UpdateTask {
        static constexpr const char *TYPE_REMOVE = "REMOVE", *TYPE_DOWNLOAD = "DOWNLOAD";
        std::string type, filename, url;
    };

    enum class Outcome { SAVED, DOWNLOAD_FAILED, SAVE_FAILED };

    void readProgressText();
    void preferInstalled();
    void download(const std::string& uri, uint32_t tries, std::function<void(const Bytes* file)> done,
                  AssetFile::Check check = {});
    void startAnswerTimeout();
    void cancelDownloads();
    void askVersion();
    void compareVersions(const Bytes& source);
    void askList();
    void compareLists(const Bytes& source);
    static std::optional<FileList> parseList(const Bytes& source);
    bool adopt(const FileList& list);
    static std::vector<UpdateTask> readTasks();
    static std::string taskText(const std::vector<UpdateTask>& tasks);
    bool saveTasks() const;
    void runTasks();
    void arrived(const UpdateTask& task, const Bytes* file);
    void settle(const UpdateTask& task, Outcome outcome);
    void tryAgain();
    void finish(bool succeeded);
    void fetchAgain(const std::string& name);

    bool _isCompleted, _isSucceed;
    uint32_t _totalTaskCount = 0, _failedTaskCount = 0, _retries = 0, _run = 0;
    bool _tableFailed = false;
    std::vector<UpdateTask> _tasks;     // not done yet
    std::vector<std::string> _damaged;  // damaged files found during a run
    std::vector<uint32_t> _loads;       // AssetFile tasks of this run
    TimerId _answerTimeout = 0;
    int64_t _lastArrival = 0;          // ms; when the last file arrived
    uint32_t _failedSinceArrival = 0;  // downloads that have failed since `_lastArrival`
    VersionInfo _remoteVersion;
    std::string _downloadLocalString = "DOWNLOADING";
    Json _downloadLocalStyle = Json::Object{{"size", 22}, {"align", "center"}, {"color", "D0CABD"}};
};
