#pragma once
#include "content/packages/Updater.h"
#include "shell/Single.h"

// Downloads packages of one kind, such as the files of each map, and keeps them up to date. Only phones need
// this; on other devices everything is installed. A command that the current state doesn't allow only sets
// the last error.
class PackageController : public Tracked {
public:
    enum class STATE : uint32_t {
        UNSUPPORT = 0,
        STOPED = 1,
        NOT_START = STOPED,
        CHECKING = 2,
        DOWNLOADING = 3,
        PAUSED = 4,
        COMPLETED = 21,
        FAILED = 99
    };
    enum class ERROR : uint32_t {
        NO_ERROR = 0,
        UNSUPPORT = 1,
        STATE_ERROR_FOR_START = 2,
        STATE_ERROR_FOR_PAUSE = 3,
        STATE_ERROR_FOR_CONTINUE = 4,
        LOAD_REMOTE_INFO_FAILED = 5
    };

    void start();
    void pause();
    void Continue();
    void stop();
    // Retries after a failure that is at least `afterMs` old. During the retry, isChecked() stays true.
    void tryAgain(int64_t afterMs = 0);

    bool isSupport() const { return _currentState != STATE::UNSUPPORT; }
    STATE getCurrentStatus() const { return _currentState; }
    bool isChecked() const {
        return _currentState != STATE::STOPED && (_currentState != STATE::CHECKING || _triesAgain);
    }
    bool isFailed() const { return _currentState == STATE::FAILED; }
    ERROR getLastErrorCode() const { return _lastErrorCode; }
    std::string getLastErrorDescription() const;

    bool canDownLoad() const { return _canDownLoad; }
    void canDownLoad(bool allowed);  // whether the player has agreed to downloads

    bool hasPackage(const std::string& name) const;
    bool isPackageUseable(const std::string& name) const;

    // --- The present run, or one package in it ---
    double getProgressRate(const std::string& package = "") const;
    uint32_t getFailedTaskNumber(const std::string& package = "") const;
    std::vector<std::string> getDownloadingPackageList() const;
    uint32_t getTaskFileNumber() const;
    uint32_t getTaskPackageNumber() const;
    uint32_t getTaskPackageTotalNumber() const;
    uint32_t getTaskCompleteNumber() const;
    int32_t getUnfinishSize() const;  // bytes; -1 if no download has started

    // --- Files on the device ---
    uint32_t getPackageFileNumber(const std::string& name) const;

protected:
    struct Kind {
        const char *localPackageListFile, *localPackageRootFolder, *remoteVersion, *remoteFilelist;
        uint32_t maxUrlRequest;
        bool selective;  // downloads only _needDownLoadPackages
    };
    explicit PackageController(const Kind& kind);
    std::vector<std::string> _needDownLoadPackages;

private:
    bool isRunning() const { return _currentState == STATE::CHECKING || _currentState == STATE::DOWNLOADING; }
    bool accepts(bool fits, ERROR otherwise);
    void loadList();
    void check();
    void askVersion();
    void onVersion(bool loaded);
    void onList(bool loaded);
    void onFinished(bool succeeded);
    void onDamaged(const std::string& path);
    void fail();
    void release();

    const Kind _kind;
    STATE _currentState;
    ERROR _lastErrorCode;
    bool _canDownLoad = false;
    bool _triesAgain = false;
    int64_t _failedAt = 0;
    Ref<Local> _localPackages;
    std::unique_ptr<Remote> _remotePackages;
    std::unique_ptr<Updater> _updater;
};

// The packages of the battle maps. Each has its map's name.
class ControllerMaps : public PackageController, public OnDemand<ControllerMaps> {
public:
    ControllerMaps() : PackageController({"pkglist.inf", "packages", "pkgver.inf", "pkglist.inf", 3, true}) {}
    // Callers add the maps that they need.
    std::vector<std::string>& needDownLoadPackages() { return _needDownLoadPackages; }
};

// The packages with the tanks' textures. Each has the name of its tank's model.
class ControllerTanks : public PackageController, public OnDemand<ControllerTanks> {
public:
    ControllerTanks()
        : PackageController(
              {"pkgtanklist.inf", "assets/texture/tank", "pkgtankver.inf", "pkgtanklist.inf", 1, false}) {}
};
