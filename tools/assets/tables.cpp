#include <cmath>
#include <map>
#include <set>

#include <muParser.h>

#include "Assets.h"
#include "data/Tables.h"
#include "runtime/Json.h"
#include "runtime/Numbers.h"

// A static table, described so that people can keep it:
//
//     {"every": {"sale_in": 7, "name": "PART_{id}"},
//      "rows": [{"id": 1, "price": 300},
//               {"for": {"level": [2, 40]}, "id": "{level}", "price": "{neat(300 * level ^ 1.5)}"}]}
//
// `every` holds what is the same in all rows unless a row says otherwise. A formula in braces may use the
// row's other cells; names that are no columns are the row's own, for formulas alone. Rows that are plain
// lists give the cells of `columns`.

namespace {

using Cells = std::map<std::string, Json, std::less<>>;

double neat(double value) {  // two leading digits, as prices look
    if (value == 0) return 0;
    const double step = std::pow(10, std::floor(std::log10(std::abs(value))) - 1);
    return std::round(value / step) * step;
}
double pick(const double* values, int count) {  // pick(2, 10, 20, 30) is 20
    const int place = static_cast<int>(values[0]);
    if (place < 1 || place >= count) throw Error("pick() has no value number " + std::to_string(place));
    return values[place];
}

class Row {
public:
    Row(const Cells& cells, std::set<std::string, std::less<>>& read) : _cells(cells), _read(read) {}

    Json cell(const std::string& name) {
        const auto found = _cells.find(name);
        if (found == _cells.end()) throw Error("no cell named " + name);
        if (!found->second.isText()) return found->second;
        if (!_open.insert(name).second) throw Error(name + " depends on itself");
        Json value = expand(found->second.text());
        _open.erase(name);
        return value;
    }

private:
    Json expand(const std::string& text) {
        std::string out;
        for (size_t at = 0;;) {
            const size_t open = text.find('{', at);
            out += text.substr(at, open - at);
            if (open == std::string::npos) return out;
            const size_t close = text.find('}', open);
            if (close == std::string::npos) throw Error("a brace stays open in " + text);
            const Json value = evaluate(text.substr(open + 1, close - open - 1));
            if (open == 0 && close + 1 == text.size()) return value;
            out += value.isText() ? value.text() : numberText(value.number());
            at = close + 1;
        }
    }

    Json evaluate(const std::string& formula) {
        if (_cells.contains(formula)) return other(formula);
        try {
            mu::Parser parser;
            parser.DefineFun("neat", neat);
            parser.DefineFun("floor", [](double value) { return std::floor(value); });
            parser.DefineFun("pick", pick);
            parser.SetExpr(formula);
            const auto used = parser.GetUsedVar();
            for (const auto& [name, unused] : used) parser.DefineConst(name, other(name).number());
            return parser.Eval();
        } catch (const mu::Parser::exception_type& error) {
            throw Error(error.GetMsg() + " in " + formula);
        }
    }

    Json other(const std::string& name) {
        _read.insert(name);
        return cell(name);
    }

    const Cells& _cells;
    std::set<std::string, std::less<>>& _read;  // what formulas have asked for
    std::set<std::string> _open;
};

class Table {
public:
    explicit Table(const Source& source) : _type(rowType(source.name).makeList()->type()) {
        const auto table = Json::parse(source.text);
        if (!table || !table->isObject()) throw Error("no JSON object");
        for (const Json& column : (*table)["columns"].array()) _columns.push_back(column.text());
        Cells every;
        for (const auto& [name, value] : (*table)["every"].object()) every[name] = value;
        for (const Json& row : (*table)["rows"].array()) add(row, every);

        for (const std::string& name : _names) {
            if (!_type.find(name) && !_read.contains(name)) throw Error("no column is named " + name);
        }
        _text = Json(Json::Object{{"name", source.name},
                                  {"version", 1},
                                  {"update", ""},
                                  {"field", fields()},
                                  {"data", data()}})
                    .write();
    }
    const std::string& text() const { return _text; }

private:
    void add(const Json& row, Cells cells) {
        if (row.isArray()) {
            if (row.array().size() != _columns.size())
                throw Error("a row does not fit `columns`: " + row.write());
            for (size_t i = 0; i < _columns.size(); ++i) cells[_columns[i]] = row[i];
            return finish(cells);
        }
        for (const auto& [name, value] : row.object()) {
            if (name != "for") cells[name] = value;
        }
        loop(row["for"].object(), 0, cells);
    }
    void loop(const Json::Object& loops, size_t depth, Cells& cells) {
        if (depth == loops.size()) return finish(cells);
        const auto& [name, range] = loops[depth];
        for (int64_t i = int64_t(range[0].number()); i <= int64_t(range[1].number()); ++i) {
            cells[name] = i;
            loop(loops, depth + 1, cells);
        }
    }
    void finish(const Cells& cells) {
        Row row(cells, _read);
        Cells& values = _rows.emplace_back();
        for (const auto& [name, unused] : cells) {
            if (_type.find(name)) values[name] = row.cell(name);
            _names.insert(name);
        }
    }

    // The columns stand in the order of the row type: the country picker reads them by position.
    std::vector<const field::Field*> columns() const {
        std::vector<const field::Field*> columns;
        for (const field::Field& column : _type.fields) {
            if (_names.contains(column.name)) columns.push_back(&column);
        }
        return columns;
    }
    Json fields() const {
        Json::Array names;
        for (const field::Field* column : columns()) names.emplace_back(column->name);
        return names;
    }
    Json data() const {
        Json::Array rows;
        for (const Cells& values : _rows) {
            Json::Array row;
            for (const field::Field* column : columns()) {
                const auto value = values.find(column->name);
                const Json neutral = column->kind == field::Kind::text ? Json("") : Json(0);
                row.push_back(value == values.end() ? neutral : value->second);
            }
            rows.emplace_back(std::move(row));
        }
        return rows;
    }

    const field::Type& _type;
    std::vector<std::string> _columns;
    std::vector<Cells> _rows;
    std::set<std::string, std::less<>> _names, _read;
    std::string _text;
};

}  // namespace

ASSETS(tables, "tables", ".json") {
    out.ship("assets/db/" + sources[0].name + ".db", span(Table(sources[0]).text()));
}
