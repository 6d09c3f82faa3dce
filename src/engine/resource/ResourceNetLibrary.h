#pragma once
#include <map>
#include <vector>

#include "engine/resource/ByteArrayLoader.h"
#include "shell/NetCacheFileList.h"
#include "shell/Single.h"

// What may come from the web: players' pictures, those of sales and events, and pages. A picture is kept in
// the cache folder for three days. While it is on its way, whoever asks for it shows another one and is
// called when it is there.
class ResourceNetLibrary : public OnDemand<ResourceNetLibrary>, public Tracked {
public:
    ResourceNetLibrary();

    // Both start to load; an Error where the URL has a loader.
    Ref<Loader> addItem(const std::string& url, const Ref<Loader>& loader, const std::string& rurl = {},
                        const Callback<Loader&>& callback = {});
    Ref<Loader> addXMLItem(const std::string& url, const Ref<Loader>& loader,
                           const Callback<Loader&>& callback = {});
    // Null for none. Counts a reference; the callback is for what is still on its way.
    Ref<Loader> getItem(const std::string& url, const Callback<Loader&>& callback = {});
    void removeItem(const std::string& url, bool bForce = false);
    void removeAllItems(const std::vector<std::string>& excludeList = {}, bool bForce = false);
    int remainXmlNetImage() const;  // who waits for anything but players' pictures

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
    // By the running downloads: of whoever asked first, and whoever asked later.
    std::map<std::string, Callback<Loader&>> _netIconInfos;
    std::vector<UIBatRes> batlist;
    NetCacheFileList _netCacheFileList;
};
