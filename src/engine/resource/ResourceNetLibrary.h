#pragma once
#include <map>
#include <vector>

#include "engine/resource/ByteArrayLoader.h"
#include "shell/NetCacheFileList.h"
#include "shell/Single.h"

// Loads files from the web: pictures of players, sales and events, and XML pages that describe sales, events
// and mails. Pictures stay in the cache folder for three days. While a picture is downloading, a placeholder
// is shown; callers get a callback when the download has finished.
class ResourceNetLibrary : public OnDemand<ResourceNetLibrary>, public Tracked {
public:
    ResourceNetLibrary();

    // addItem() and addXMLItem() start loading. They throw an Error if the URL already has a loader.
    Ref<Loader> addItem(const std::string& url, const Ref<Loader>& loader, const std::string& rurl = {},
                        const Callback<Loader&>& callback = {});
    Ref<Loader> addXMLItem(const std::string& url, const Ref<Loader>& loader,
                           const Callback<Loader&>& callback = {});
    // Returns null if there is none. Increments the reference count; `callback` is called only if a download
    // is still running.
    Ref<Loader> getItem(const std::string& url, const Callback<Loader&>& callback = {});
    void removeItem(const std::string& url, bool bForce = false);
    void removeAllItems(const std::vector<std::string>& excludeList = {}, bool bForce = false);
    int remainXmlNetImage() const;  // number of queued callbacks, except those for players' pictures

private:
    struct UIBatRes {
        std::string url;
        Callback<Loader&> callback;
    };
    void enter(const std::string& url, const Ref<Loader>& loader);
    void download(const std::string& url, const Ref<Loader>& loader, const Callback<Loader&>& callback);
    void downloaded(Loader& loader);
    void failed(Loader& loader, int task, const std::string& url);
    void forget(Loader& loader);
    void popBatRes(Loader& loader);

    std::map<std::string, Ref<Loader>> _loaderTable;
    // `_netIconInfos` contains the first caller's callback for each running download, `batlist` the callbacks
    // of later callers.
    std::map<std::string, Callback<Loader&>> _netIconInfos;
    std::vector<UIBatRes> batlist;
    NetCacheFileList _netCacheFileList;
};
