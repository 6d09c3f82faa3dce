#include "data/Tables.h"

#include "runtime/base/JsonView.h"
#include "runtime/base/Numbers.h"

namespace {

double number(JsonView value) {
    switch (value.kind()) {
        case JsonView::Kind::Int:
            return static_cast<double>(value.integer());
        case JsonView::Kind::UInt:
            return static_cast<double>(value.unsignedInteger());
        case JsonView::Kind::Real:
            return value.real();
        case JsonView::Kind::Text:
            return toNumber(value.text());
        default:
            return 0;
    }
}

std::string text(JsonView value) {
    switch (value.kind()) {
        case JsonView::Kind::Int:
        case JsonView::Kind::UInt:
        case JsonView::Kind::Real:
            return numberText(number(value));
        case JsonView::Kind::Text:
            return std::string(value.text());
        default:
            return {};
    }
}

void set(const field::Field& column, void* row, JsonView value) {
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
            *static_cast<std::string*>(place) = text(value);
            break;
        default:
            throw Error("[Tables] no table has columns like " + std::string(column.name));
    }
}

std::optional<JsonView> member(JsonView object, std::string_view name) {
    for (JsonView key = object.first(); !key.over(); key = key.next().next()) {
        if (key.text() == name) return key.next();
    }
    return std::nullopt;
}
std::string memberText(JsonView object, std::string_view name) {
    const auto value = member(object, name);
    return value ? text(*value) : "";
}
std::vector<JsonView> memberList(JsonView object, std::string_view name) {
    std::vector<JsonView> items;
    const auto list = member(object, name);
    if (!list || list->kind() != JsonView::Kind::Array) return items;
    for (JsonView item = list->first(); !item.over(); item = item.next()) items.push_back(item);
    return items;
}

// Prefix of the tables of texts: there is one per language, all with the same row type.
constexpr std::string_view TextTable = "string_";

}  // namespace

std::string tableName(const field::Type& row) {
    std::string name(row.name.substr(std::string_view("DB_").size()));
    std::ranges::transform(name, name.begin(), [](char c) { return std::tolower(c); });
    return name;
}

const RowType& rowType(std::string_view table) {
    if (table.starts_with(TextTable)) table = "string";
    const auto type = std::ranges::find(rowTypes(), table, &RowType::table);
    if (type == rowTypes().end())
        throw Error("[Tables] RowTypes.cpp has no row type for the table " + std::string(table));
    return *type;
}

Ref<RowList> TableSet::getDataMapping(std::string_view name) {
    if (const auto found = _lists.find(name); found != _lists.end()) return found->second;
    return _lists.emplace(name, rowType(name).makeList()).first->second;
}

void TableSet::addMapping(std::string_view file) {
    JsonReader reader;
    const std::optional<JsonView> table = reader.read(file);
    if (!table || table->kind() != JsonView::Kind::Object) throw Error("[Tables] a table file is damaged");
    const std::string name = memberText(*table, "name");
    const Ref<RowList> list = getDataMapping(name);

    const std::string language = name.starts_with(TextTable) ? name.substr(TextTable.size()) : "";
    std::vector<const field::Field*> columns;
    for (const JsonView column : memberList(*table, "field")) {
        const std::string title = text(column);
        columns.push_back(list->type().find(title == language ? "text" : title));
        if (!columns.back() && language.empty())
            logLine("[Tables] " + name + " has an unknown column, " + title);
    }
    const std::vector<JsonView> data = memberList(*table, "data");
    list->replaceRows(data.size(), [&](size_t place, void* row) {
        if (data[place].kind() != JsonView::Kind::Array) return;
        JsonView value = data[place].first();
        for (const field::Field* column : columns) {
            if (value.over()) break;
            if (column) set(*column, row, value);
            value = value.next();
        }
    });
    _info[name] = {memberText(*table, "version"), memberText(*table, "update")};
}

TableSet::Info TableSet::info(std::string_view name) const {
    const auto found = _info.find(name);
    return found == _info.end() ? Info() : found->second;
}

void TableSet::removeMapping(std::string_view name) {
    if (const auto list = _lists.find(name); list != _lists.end()) _lists.erase(list);
    if (const auto info = _info.find(name); info != _info.end()) _info.erase(info);
}

void TableSet::removeAll() {
    _lists.clear();
    _info.clear();
}
