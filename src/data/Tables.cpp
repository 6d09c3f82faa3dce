#include "data/Tables.h"

#include "runtime/Numbers.h"

namespace {

const RowType& rowType(std::string_view table) {
    std::string name = "DB_";
    for (const char c : table) name += c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c;
    for (const RowType& type : rowTypes()) {
        if (type.name == name) return type;
    }
    throw Error("[Tables] no row type for the table " + std::string(table));
}

double number(const Json& value) { return value.isText() ? toNumber(value.text()) : value.number(); }

void set(const field::Field& column, void* row, const Json& value) {
    void* const place = field::at(column, row);
    switch (column.kind) {
        case field::Kind::u32:
            *static_cast<uint32_t*>(place) = toU32(number(value));
            break;
        case field::Kind::i32:
            *static_cast<int32_t*>(place) = toI32(number(value));
            break;
        case field::Kind::real:
            *static_cast<double*>(place) = number(value);
            break;
        case field::Kind::text:
            *static_cast<std::string*>(place) = value.isNumber() ? numberText(value.number()) : value.text();
            break;
        default:
            throw Error("[Tables] no table has columns like " + std::string(column.name));
    }
}

std::string asText(const Json& value) { return value.isNumber() ? numberText(value.number()) : value.text(); }

}  // namespace

void Tables::add(const Json& file) {
    const std::string& name = file["name"].text();
    const RowType& type = rowType(name);
    Ref<RowList>& list = _lists[name];
    if (!list) list = type.makeList();

    std::vector<const field::Field*> columns;
    for (const Json& column : file["field"].array()) {
        columns.push_back(list->type().find(column.text()));
        if (!columns.back()) logLine("[Tables] " + name + " has an unknown column, " + column.text());
    }
    const Json::Array& data = file["data"].array();
    list->renew(data.size(), [&](size_t place, void* row) {
        const Json::Array& values = data[place].array();
        for (size_t i = 0; i < std::min(values.size(), columns.size()); ++i) {
            if (columns[i]) set(*columns[i], row, values[i]);
        }
    });
    _info[name] = {asText(file["version"]), asText(file["update"])};
}

Ref<RowList> Tables::rows(std::string_view name) const {
    const auto found = _lists.find(name);
    return found == _lists.end() ? nullptr : found->second;
}

const Tables::Info* Tables::info(std::string_view name) const {
    const auto found = _info.find(name);
    return found == _info.end() ? nullptr : &found->second;
}

void Tables::remove(std::string_view name) {
    if (const auto list = _lists.find(name); list != _lists.end()) _lists.erase(list);
    if (const auto info = _info.find(name); info != _info.end()) _info.erase(info);
}

void Tables::clear() {
    _lists.clear();
    _info.clear();
}

Tables& tables() { return Tables::instance() ? *Tables::instance() : Tables::create(); }
