#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "runtime/base/Bytes.h"

class EventLoop;

struct HttpAnswer {
    Bytes body;
    int status = 0;     // 0 when no server answered
    std::string error;  // empty on success; any status but 2xx is an error
    bool ok() const { return error.empty(); }
};

using HttpId = uint64_t;

// Each request is answered once, on a later turn of the event loop. Certificates are checked. At most five
// redirects are followed, and none from https to http. Limits: 15 s to connect, 30 s without progress, 256
// MiB of body. Failed requests are not repeated.
struct Http {
    using Done = std::function<void(HttpAnswer)>;
    using Fields = std::vector<std::pair<std::string, std::string>>;

    virtual ~Http() = default;
    virtual HttpId get(const std::string& url, Done done) = 0;
    virtual HttpId post(const std::string& url, const Fields& fields, Done done) = 0;
    // Sends the body as it is.
    virtual HttpId postBody(const std::string& url, const std::string& body, Done done) = 0;
    virtual void cancel(HttpId request) = 0;  // no answer comes after this
};

std::unique_ptr<Http> openHttp(EventLoop& loop);
