#include "shell/AssetFile.h"

#include <gtest/gtest.h>

#include "runtime/Codecs.h"
#include "tests/TestRuntime.h"

namespace {

using Names = std::vector<std::string>;

struct Loads : Tracked {
    TestRuntime runtime;
    AssetFile& files = *AssetFile::instance();
    Names log;

    void succeeded(uint32_t, const std::string& uri, Bytes bytes) {
        log.push_back(uri + "=" + std::string(view(bytes)));
    }
    void failed(uint32_t, const std::string& uri) { log.push_back(uri + " failed"); }
    uint32_t load(const std::string& uri, uint32_t tries = 0) {
        return files.loadFile(uri, {{this, &Loads::succeeded}}, {{this, &Loads::failed}}, tries);
    }
    void ship(const std::string& name, std::string_view text) { runtime.files.app[name] = lzma(span(text)); }
    void cache(const std::string& name, std::string_view text) {
        runtime.files.write(Root::Cache, name, span(text));
    }
    HttpAnswer page(Bytes body) { return {std::move(body), 200}; }
    Names end() {
        runtime.loop.runFor(0);
        return std::exchange(log, {});
    }
};

}  // namespace
