#include <cmath>
#include <map>
#include <set>

#include <muParser.h>

#include "Assets.h"
#include "data/Tables.h"
#include "runtime/base/Numbers.h"

// Static tables, in a format that is easy to maintain:
//
//     {"every": {"sale_in": 7, "name": "PART_{id}"},
//      "rows": [{"id": 1, "price": 300},
//               {"for": {"level": "2..40"}, "id": "{level}", "price": "{neat(300 * level ^ 1.5)}"}]}
//
// `every` has the default values of all rows. `for` makes a row for each number of a range or each item of a
// list; if it has several names, the last one changes fastest. A formula in braces may use the row's other
// cells; names that aren't columns exist only for formulas. A row may also be a plain list with the cells of
// `columns`. `name` is the name of the table if it differs from that of the file.

namespace {

using Cells = std::map<std::string, Json, std::less<>>;

double neat(double value) {  // rounds to two significant digits, like prices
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
            const size_t close = closing(text, open);
            const Json formula =
                expand(text.substr(open + 1, close - open - 1));  // a formula may contain other formulas
            const Json value = formula.isText() ? evaluate(formula.text()) : formula;
            if (open == 0 && close + 1 == text.size()) return value;
            out += value.isText() ? value.text() : numberText(value.number());
            at = close + 1;
        }
    }
    static size_t closing(const std::string& text, size_t open) {
        int depth = 0;
        for (size_t at = open; at < text.size(); ++at) {
            depth += text[at] == '{' ? 1 : text[at] == '}' ? -1 : 0;
            if (!depth) return at;
        }
        throw Error("a closing brace is missing in " + text);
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
            for (const auto& [name, unused] : used) {
                const Json value = other(name);
                if (value.isText()) throw Error(name + " is a text, in " + formula);
                parser.DefineConst(name, value.number());
            }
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
    std::set<std::string, std::less<>>& _read;  // the names used by formulas
    std::set<std::string> _open;
};

class Table {
public:
    Table(const std::string& name, const Json& table) : _type(rowType(name).makeList()->type()) {
        for (const Json& column : table["columns"].array()) _columns.push_back(column.text());
        Cells every;
        for (const auto& [name, value] : table["every"].object()) every[name] = value;
        for (const Json& row : table["rows"].array()) add(row, every);

        for (const std::string& name : _names) {
            if (!_type.find(name) && !_read.contains(name)) throw Error("no column is named " + name);
        }
        _text =
            Json(Json::Object{
                     {"name", name}, {"version", 1}, {"update", ""}, {"field", fields()}, {"data", data()}})
                .write();
    }
    const std::string& text() const { return _text; }

private:
    void add(const Json& row, Cells cells) {
        if (row.isArray() && row.array().size() != _columns.size())
            throw Error("a row has more or fewer cells than `columns`: " + row.write());
        for (size_t i = 0; i < row.array().size(); ++i) cells[_columns[i]] = row[i];
        for (const auto& [name, value] : row.object()) cells[name] = value;
        const auto loops = cells.extract("for");
        loop(loops.empty() ? Json() : loops.mapped(), 0, cells);
    }
    void loop(const Json& loops, size_t depth, Cells& cells) {
        if (depth == loops.object().size()) return finish(cells);
        const auto& [name, items] = loops.object()[depth];
        for (const Json& item : items.isText() ? range(items.text()) : items.array()) {
            cells[name] = item;
            loop(loops, depth + 1, cells);
        }
    }
    static Json::Array range(const std::string& text) {  // "1..5"
        const size_t dots = text.find("..");
        if (dots == std::string::npos) throw Error(text + " is not a range like 1..5");
        Json::Array numbers;
        for (int i = std::stoi(text); i <= std::stoi(text.substr(dots + 2)); ++i) numbers.emplace_back(i);
        return numbers;
    }
    void finish(const Cells& cells) {
        Row row(cells, _read);
        Cells& values = _rows.emplace_back();
        for (const auto& [name, unused] : cells) {
            if (_type.find(name)) values[name] = row.cell(name);
            _names.insert(name);
        }
    }

    // Returns the columns in the order of the row type, since the country picker reads them by position.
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
    const Json table = readJson(sources[0]);
    const std::string& named = table["name"].text();
    out.ship("assets/db/" + sources[0].name + ".db",
             span(Table(named.empty() ? sources[0].name : named, table).text()));
}
