#pragma once
#include <functional>
#include <string>

#include "runtime/base/Ref.h"

class Loader;

// Waits for one file at a time: asking for another, or ending, forgets the one before.
class LoaderWait : public Tracked {
public:
    // One of them runs at once if the file is there or has failed already.
    void await(const Ref<Loader>& loader, std::function<void()> loaded, std::function<void()> failed = {});
    void cancel();

private:
    void onComplete(Loader&);
    void onError(Loader&, int task, const std::string& url);

    Ref<Loader> _loader;
    std::function<void()> _loaded, _failed;
};
