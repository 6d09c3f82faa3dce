#pragma once
#include <functional>
#include <string>

#include "runtime/base/Ref.h"

class Loader;

// Waits until a file is loaded. Waiting for another file, or destroying this object, cancels the first wait.
class LoaderWait : public Tracked {
public:
    // Calls back immediately if the file has already been loaded or has failed.
    void await(const Ref<Loader>& loader, std::function<void()> loaded, std::function<void()> failed = {});
    void cancel();

private:
    void onComplete(Loader&);
    void onError(Loader&, int task, const std::string& url);

    Ref<Loader> _loader;
    std::function<void()> _loaded, _failed;
};
