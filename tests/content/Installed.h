#pragma once
#include <fstream>

#include "tests/TestRuntime.h"

// A test runtime in which the client's own files from the folders below are installed.
struct Installed : TestRuntime {
    Installed() {
        for (const char* folder :
             {"assets/db", "assets/ui/style", "assets/ui2d/drawn", "layouts", "images", "clips"}) {
            for (const auto& entry : std::filesystem::recursive_directory_iterator(appFolder() / folder)) {
                if (entry.is_regular_file())
                    install(std::filesystem::relative(entry.path(), appFolder()).generic_string());
            }
        }
    }
    void install(const std::string& name) {
        std::ifstream in(appFolder() / name, std::ios::binary);
        files.app[name] = Bytes(std::istreambuf_iterator<char>(in), {});
    }
};
