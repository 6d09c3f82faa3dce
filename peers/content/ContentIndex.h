#pragma once
#include <filesystem>
#include <functional>
#include <string>

// The index that a resource server publishes, generated from its files: a version that grows with every
// change, and a list of the files with their digests. Both are JSON.
struct ContentIndex {
    std::string version, list;
};

// Returns the index of the folder that clients synchronise when they start. They download the files from
// below the address `root`. Files for which `renewed` returns true look as if they had changed.
using Renewed = std::function<bool(const std::string& name)>;
ContentIndex contentIndex(const std::filesystem::path& assets, const std::string& root,
                          const Renewed& renewed = {});
// Returns the index of packages, one for each subfolder of `packages`.
ContentIndex packageIndex(const std::filesystem::path& packages, const std::string& root);
