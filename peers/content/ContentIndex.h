#pragma once
#include <filesystem>
#include <functional>
#include <string>

// What a resource server says of its files, made from the files themselves: a version that grows with every
// change, and each file with its digest. Both are JSON.
struct ContentIndex {
    std::string version, list;
};

// Of the folder whose files the start-up sync keeps up to date. They are downloaded below the address `root`.
// Those that are `renewed` seem to have changed after everybody else's list was made.
using Renewed = std::function<bool(const std::string& name)>;
ContentIndex contentIndex(const std::filesystem::path& assets, const std::string& root,
                          const Renewed& renewed = {});
// Of packages, each a folder of its own in this one.
ContentIndex packageIndex(const std::filesystem::path& packages, const std::string& root);
