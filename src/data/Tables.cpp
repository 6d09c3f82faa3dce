/*
 * Turns JSON table files into typed rows that the client looks up by name. addMapping() finds the
 * row type for the name in the file, matches the column titles to the row's fields and then writes
 * each value through its field description. It fills the same list that getDataMapping() hands
 * out, so a list fetched before loading gets its rows later, and the two may be called in either
 * order.
 */
#include "data/Tables.h"

#include "runtime/base/JsonView.h"
#include "shell/SetField.h"

namespace {

// Returns a value as text, even if the file contains a number.
std::string text(JsonView value) {
    static constexpr field::Field Text{"", field::Kind::text, 0, nullptr, nullptr};
    std::string text;
    field::set(Text, &text, value);
    return text;
}

std::optional<JsonView> member(JsonView object, std::string_view name) {
    // Keys and values are siblings here, so a value follows its key and two steps lead to the next
    // key. If a name occurs twice, the first one counts.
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

// The names of the text tables begin with this. There is one for each language, all with the same row type.
constexpr std::string_view TextTable = "string_";

}  // namespace

// Drops the first three characters and lowers the rest: DB_TANK_MODEL becomes tank_model.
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
    // rowType() runs before the insertion, so an unknown name throws without leaving an entry
    // behind.
    return _lists.emplace(name, rowType(name).makeList()).first->second;
}

void TableSet::addMapping(std::string_view file) {
    JsonReader reader;
    const std::optional<JsonView> table = reader.read(file);
    if (!table || table->kind() != JsonView::Kind::Object) throw Error("[Tables] a table file is damaged");
    const std::string name = memberText(*table, "name");
    const Ref<RowList> list = getDataMapping(name);

    // For string_en the language is "en", and the column with that title fills the field `text`.
    const std::string language = name.starts_with(TextTable) ? name.substr(TextTable.size()) : "";
    std::vector<const field::Field*> columns;
    for (const JsonView column : memberList(*table, "field")) {
        const std::string title = text(column);
        // An unknown column stays in the list as null, to keep the later columns in step with
        // their values.
        columns.push_back(list->type().find(title == language ? "text" : title));
        if (!columns.back() && language.empty())
            logLine("[Tables] " + name + " has an unknown column, " + title);
    }
    const std::vector<JsonView> data = memberList(*table, "data");
    list->replaceRows(data.size(), [&](size_t place, void* row) {
        if (data[place].kind() != JsonView::Kind::Array) return;
        JsonView value = data[place].first();
        for (const field::Field* column : columns) {
            // A row with too few values leaves its remaining fields as they are.
            if (value.over()) break;
            if (column) field::set(*column, field::at(*column, row), value);
            value = value.next();
        }
    });
    _info[name] = {memberText(*table, "version"), memberText(*table, "update")};
}

TableSet::Info TableSet::info(std::string_view name) const {
    const auto found = _info.find(name);
    return found == _info.end() ? Info() : found->second;
}

// Whoever still holds the removed list keeps its rows, but a later load fills a new list.
void TableSet::removeMapping(std::string_view name) {
    if (const auto list = _lists.find(name); list != _lists.end()) _lists.erase(list);
    if (const auto info = _info.find(name); info != _info.end()) _info.erase(info);
}

void TableSet::removeAll() {
    _lists.clear();
    _info.clear();
}
