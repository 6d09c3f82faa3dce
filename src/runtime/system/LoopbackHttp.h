#pragma once
#include "runtime/system/Http.h"

// Passes on only requests to a port of this machine. Any other request fails without a DNS lookup, and its
// callback receives an error as usual.
class LoopbackHttp : public Http {
public:
    // Replaces a refused URL; no Http supports this scheme.
    static constexpr const char* Nowhere = "refused://outside-this-machine";

    explicit LoopbackHttp(Http& web) : _web(web) {}

    HttpId get(const std::string& url, Done done) override { return _web.get(allowed(url), std::move(done)); }
    HttpId post(const std::string& url, const Fields& fields, Done done) override {
        return _web.post(allowed(url), fields, std::move(done));
    }
    HttpId postBody(const std::string& url, const std::string& body, Done done) override {
        return _web.postBody(allowed(url), body, std::move(done));
    }
    void cancel(HttpId request) override { _web.cancel(request); }

private:
    static std::string allowed(const std::string& url) {
        constexpr std::string_view Here = "http://127.0.0.1:";
        if (!url.starts_with(Here)) return Nowhere;
        const size_t afterPort = url.find_first_not_of("0123456789", Here.size());
        return afterPort == url.npos || url[afterPort] == '/' ? url : Nowhere;
    }

    Http& _web;
};
