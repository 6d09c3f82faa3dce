// Adds new messages to the protocol's two tables: a number for each message, and a short name for each of its
// members. Existing numbers and names never change, since client and server must agree on them.
#include <fstream>
#include <iostream>
#include <set>

#include "net/DataType.h"

namespace {

constexpr uint32_t FirstLobbyNumber = 2000;

void collectMembers(const field::Type& type, std::vector<std::string_view>& names) {
    for (const field::Field& field : type.fields) {
        if (std::find(names.begin(), names.end(), field.name) == names.end()) names.push_back(field.name);
        if (field.element) collectMembers(field.element(), names);
    }
}

// Returns a, b, ... z, aa, ab, ... for the numbers from 0.
std::string shortName(size_t number) {
    std::string name;
    for (++number; number; number = (number - 1) / 26) {
        name.insert(0, 1, static_cast<char>('a' + (number - 1) % 26));
    }
    return name;
}

// Returns all numbers that were ever used; those of removed messages stay reserved.
std::set<uint32_t> takenNumbers(const std::string& file) {
    std::set<uint32_t> numbers;
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);) {
        const size_t equals = line.rfind('=');
        if (!line.starts_with('#') && equals != line.npos) {
            numbers.insert(static_cast<uint32_t>(std::stoul(line.substr(equals + 1))));
        }
    }
    return numbers;
}

void add(std::ofstream& table, const std::string& line) {
    table << line << "\r\n";
    std::cout << line << "\n";
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 2) {
        std::cerr << "protocol-tables FOLDER\n";
        return 1;
    }
    const std::string folder = argv[1];
    std::ofstream types(folder + "/MSG_PROP.txt", std::ios::app | std::ios::binary);
    std::ofstream members(folder + "/MSG_MEMBER_PROP.txt", std::ios::app | std::ios::binary);

    std::set<uint32_t> numbers = takenNumbers(folder + "/MSG_PROP.txt");
    uint32_t free = FirstLobbyNumber;
    for (const auto* message : DataType::declared()) {
        const std::string_view type = message->type.name;
        auto id = DataType::classTypeByName(type);
        if (!id) {
            while (!numbers.insert(free).second) ++free;
            id = free;
            add(types, std::string(type) + '=' + std::to_string(*id));
        }
        const DataType::Names none, *known = DataType::classMemberToAlias(*id);
        const DataType::Names* taken = DataType::classAliasToMember(*id);
        if (!known) known = taken = &none;
        std::vector<std::string_view> names;
        collectMembers(message->type, names);
        size_t number = 0;
        for (const auto name : names) {
            if (known->contains(name)) continue;
            while (taken->contains(shortName(number))) ++number;
            add(members, std::string(type) + '.' + std::string(name) + '=' + shortName(number++));
        }
    }
    return types.flush() && members.flush() ? 0 : 1;
}
