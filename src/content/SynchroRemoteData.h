#pragma once
#include <string>
#include <vector>

#include "runtime/base/Callback.h"
#include "runtime/base/EventLoop.h"
#include "runtime/base/Json.h"
#include "shell/AssetFile.h"
#include "shell/Single.h"

// Brings the files in assets/ up to the version that the resource server offers: downloads what has changed
// into the cache folder and removes what has gone. What is still to be done stands in "update.inf" there, so
// that whatever interrupts it, the next start goes on.
class SynchroRemoteData : public OnDemand<SynchroRemoteData>, public Tracked {
public:
    SynchroRemoteData();

    void startSynchronization();  // forgets the one that may still run
    bool isCompleted() const { return _isCompleted; }
    bool isSucceed() const { return _isSucceed; }
    uint32_t totalTaskCount() const { return _totalTaskCount; }  // 0 until it is known what has changed
    uint32_t currentTaskCount() const { return static_cast<uint32_t>(_tasks.size()) - _failedTaskCount; }

    // What the player reads meanwhile; the language has no texts yet.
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

    enum class Outcome { SAVED, LOST, NO_ROOM };

    void readProgressText();
    void preferInstalled();
    void download(const std::string& uri, uint32_t tries, std::function<void(const Bytes* file)> done,
                  AssetFile::Check check = {});
    void limitQuestion();
    void forgetLoads();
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
    std::vector<std::string> _damaged;  // found while a run is under way
    std::vector<uint32_t> _loads;       // of this run, at the file gate
    TimerId _questionLimit = 0;
    int64_t _lastArrival = 0;        // of a file
    uint32_t _lostSinceArrival = 0;  // files
    VersionInfo _remoteVersion;
    std::string _downloadLocalString = "DOWNLOADING";
    Json _downloadLocalStyle = Json::Object{{"size", 22}, {"align", "center"}, {"color", "D0CABD"}};
};
