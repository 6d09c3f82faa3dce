#pragma once
#include <algorithm>
#include <functional>
#include <numeric>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

#include "shell/Record.h"

// A shared reference to an immutable row of a table. The row stays valid even if the table changes.
template <class T>
using Row = Ref<const T>;

// The table of a row type: "tank_model" for DB_TANK_MODEL.
std::string tableName(const field::Type& row);

// The rows of a static table, whatever their type.
class RowList {
public:
    virtual ~RowList() = default;
    virtual const field::Type& type() const = 0;
    virtual size_t size() const = 0;
    virtual const void* at(size_t place) const = 0;

    // Replaces the first `count` rows by new ones and calls `fill` to set their values. Keeps all further
    // rows.
    virtual void replaceRows(size_t count, const std::function<void(size_t place, void* row)>& fill) = 0;
};

// The rows of a static table. All users share one list, so sorting it changes the order for everybody.
//
//     for (const Row<DB_TECH>& tech : techs) ...
//     const auto second = levels.find(&DB_SKILL_UPGRADE::skill_id, id, &DB_SKILL_UPGRADE::level, 2);
template <class T>
class Rows : public RowList {
public:
    const field::Type& type() const override { return T::describe(); }
    size_t size() const override { return _rows.size(); }
    const void* at(size_t place) const override { return _rows[place].get(); }
    void replaceRows(size_t count, const std::function<void(size_t, void*)>& fill) override {
        const auto fresh = make<std::vector<T>>(count);  // one allocation for all rows
        for (size_t i = 0; i < count; ++i) fill(i, &(*fresh)[i]);
        _rows.resize(std::max(_rows.size(), count));
        for (size_t i = 0; i < count; ++i) _rows[i] = Row<T>(fresh, &(*fresh)[i]);
        _indexes.clear();
    }

    bool empty() const { return _rows.empty(); }
    const Row<T>& operator[](size_t place) const { return _rows[place]; }
    auto begin() const { return _rows.begin(); }
    auto end() const { return _rows.end(); }
    const std::vector<Row<T>>& all() const { return _rows; }

    // The first row whose columns hold these values, or null.
    template <class Column, class Value, class... More>
    Row<T> find(Column T::* column, const Value& value, const More&... more) const {
        for (const uint32_t place : places(column, value)) {
            if (holds(*_rows[place], more...)) return _rows[place];
        }
        return nullptr;
    }
    // All rows whose column holds this value, in the order of the table.
    template <class Column, class Value>
    std::vector<Row<T>> where(Column T::* column, const Value& value) const {
        std::vector<Row<T>> found;
        for (const uint32_t place : places(column, value)) found.push_back(_rows[place]);
        return found;
    }
    template <class Column, class Value>
    size_t count(Column T::* column, const Value& value) const {
        return places(column, value).size();
    }

    // Sorts the rows, ascending by the first column, then by the next; equal rows keep their order.
    template <class... Columns>
    void sort(Columns T::*... columns) {
        std::stable_sort(_rows.begin(), _rows.end(), [&](const Row<T>& a, const Row<T>& b) {
            return std::tie((*a).*columns...) < std::tie((*b).*columns...);
        });
        _indexes.clear();
    }

private:
    // The positions of the rows, sorted by the values of one column.
    struct Index {
        size_t column;  // the column's offset in the row, bytes
        std::vector<uint32_t> places;
    };

    template <class Column>
    using Key = std::conditional_t<std::is_arithmetic_v<Column>, Column, std::string_view>;

    static bool holds(const T&) { return true; }
    template <class Column, class Value, class... More>
    static bool holds(const T& row, Column T::* column, const Value& value, const More&... more) {
        return row.*column == Key<Column>(value) && holds(row, more...);
    }

    template <class Column, class Value>
    std::span<const uint32_t> places(Column T::* column, const Value& value) const {
        static_assert(!std::is_floating_point_v<Column>,
                      "searching a floating-point column is not supported");
        const Key<Column> key(value);
        const auto& places = index(column);
        const auto first = std::partition_point(
            places.begin(), places.end(), [&](uint32_t place) { return (*_rows[place]).*column < key; });
        const auto last = std::partition_point(
            first, places.end(), [&](uint32_t place) { return !(key < (*_rows[place]).*column); });
        return {first, last};
    }

    template <class Column>
    const std::vector<uint32_t>& index(Column T::* column) const {
        static const std::vector<uint32_t> none;
        if (_rows.empty()) return none;
        const size_t offset = reinterpret_cast<const char*>(&((*_rows[0]).*column)) -
                              reinterpret_cast<const char*>(_rows[0].get());
        for (const Index& index : _indexes) {
            if (index.column == offset) return index.places;
        }
        Index& index = _indexes.emplace_back(Index{offset, std::vector<uint32_t>(_rows.size())});
        std::iota(index.places.begin(), index.places.end(), 0);
        std::stable_sort(index.places.begin(), index.places.end(),
                         [&](uint32_t a, uint32_t b) { return (*_rows[a]).*column < (*_rows[b]).*column; });
        return index.places;
    }

    std::vector<Row<T>> _rows;
    mutable std::vector<Index> _indexes;  // one for each column that has been searched since the last change
};
