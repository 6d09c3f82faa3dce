#include <map>
#include <set>
#include <sstream>

#include <muParser.h>

#include "Pictures.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Xml.h"

// Layout documents are written with pieces. These are expanded here, so the client gets only plain <view>s:
//
//     <button name="buy" x="16" y="8" text="STORE_BUY" callback="onBuy"/>
//
// The pieces for all documents are in layouts/pieces/; a document may define pieces of its own:
//
//     <piece name="button" width="212" text="">
//         <view type="button2d" width="{width}"><label if="{text}" width="{width-8}" text="{text}"/></view>
//     </piece>
//
// - The attributes of a <piece> are its parameters, with their defaults. Any other attribute of a use is set
//   on the piece's only element. The children of a use replace <slot/>, or are appended to that element.
// - {width} is a parameter, {width-8} a formula, and {kind|Main=dark|Quiet=sand|white} a choice with a
//   default. {name} is always defined.
// - Attributes whose value is empty are omitted; so are elements whose `if` is empty, "0" or "false".
// - <repeat count="5"> repeats its children five times, with {i} from 0; <repeat each="a b"> also defines
//   {it}.
// - A <picture> in a view is drawn as described in pictures.cpp, and becomes the view's picture.

namespace {

using Values = std::map<std::string, std::string, std::less<>>;

bool is(const XmlElement& element, std::string_view name) { return name == element.name(); }

std::string printed(const XmlElement& element, unsigned format = pugi::format_raw) {
    std::ostringstream text;
    element.print(text, " ", format);
    return text.str();
}

std::string evaluate(const std::string& formula, const Values& values) {
    if (const auto value = values.find(formula); value != values.end()) return value->second;
    if (const size_t bar = formula.find('|'); bar != formula.npos && formula[bar + 1] != '|') {
        const std::string chosen = evaluate(formula.substr(0, bar), values) + '=';
        std::istringstream choices(formula.substr(bar + 1));
        for (std::string choice; std::getline(choices, choice, '|');) {
            if (choice.starts_with(chosen)) return choice.substr(chosen.size());
            if (choice.find('=') == choice.npos) return choice;
        }
        throw Error("no choice " + chosen + " in {" + formula + "}");
    }
    try {
        mu::Parser parser;
        for (const auto& [name, value] : values) {
            if (formula.find(name) != formula.npos) parser.DefineConst(name, toNumber(value));
        }
        parser.SetExpr(formula);
        return numberText(parser.Eval());
    } catch (const mu::Parser::exception_type& error) {
        throw Error("{" + formula + "}: " + error.GetMsg());
    }
}

std::string fill(std::string text, const Values& values) {
    for (size_t open = 0; (open = text.find('{', open)) != text.npos;) {
        const size_t close = text.find('}', open);
        if (close == text.npos || (open > 0 && text[open - 1] == '#')) {  // a text's placeholder, "#{name}"
            ++open;
            continue;
        }
        const std::string value = evaluate(text.substr(open + 1, close - open - 1), values);
        text.replace(open, close + 1 - open, value);
        open += value.size();
    }
    return text;
}

void set(XmlElement element, const char* name, const std::string& value) {
    element.remove_attribute(name);
    if (!value.empty()) element.append_attribute(name).set_value(value.c_str());
}

class Expander {
public:
    explicit Expander(Output& out) : _out(out) {}

    void addPieces(const XmlElement& parent) {
        for (const XmlElement& piece : parent.children("piece")) {
            if (!_pieces.emplace(piece.attribute("name").value(), piece).second)
                throw Error(std::string("two pieces are named ") + piece.attribute("name").value());
        }
    }

    std::string document(const XmlDocument& source) {
        const auto common = _pieces;
        addPieces(source.document_element());
        XmlDocument made;
        expand(source.document_element(), made, {});
        _pieces = common;
        return printed(made, pugi::format_indent);
    }

private:
    // A use of a piece: the values of its parameters, the element that uses it, and the scope of that
    // element.
    struct Scope {
        Values values;
        XmlElement use{};
        const Scope* outer = nullptr;
    };

    void expandChildren(const XmlElement& parent, XmlElement into, const Scope& scope) {
        for (const XmlElement& child : parent.children()) {
            if (child.type() == pugi::node_element && !is(child, "piece")) expand(child, into, scope);
        }
    }

    void expand(const XmlElement& element, XmlElement into, const Scope& scope) {
        if (const auto condition = element.attribute("if")) {
            const std::string value = fill(condition.value(), scope.values);
            if (value.empty() || value == "0" || value == "false") return;
        }
        if (is(element, "slot")) {
            if (scope.outer) expandChildren(scope.use, into, *scope.outer);
        } else if (is(element, "repeat")) {
            repeat(element, into, scope);
        } else if (is(element, "picture")) {
            draw(element, into, scope);
        } else if (is(element, "view") || is(element, "template") || is(element, "ltstring") ||
                   is(element, "preload") || is(element, "version") || _drawing) {
            copy(element, into, scope);
        } else {
            usePiece(element, into, scope);
        }
    }

    void copy(const XmlElement& element, XmlElement into, const Scope& scope) {
        const XmlElement made = into.append_child(element.name());
        for (const auto& attribute : element.attributes()) {
            if (attribute.name() != std::string_view("if"))
                set(made, attribute.name(), fill(attribute.value(), scope.values));
        }
        expandChildren(element, made, scope);
    }

    void repeat(const XmlElement& element, XmlElement into, Scope scope) {
        std::istringstream each(fill(element.attribute("each").value(), scope.values));
        const double count = toNumber(fill(element.attribute("count").as_string("0"), scope.values));
        for (int i = 0; each >> scope.values["it"] || i < count; ++i) {
            scope.values["i"] = std::to_string(i);
            expandChildren(element, into, scope);
        }
    }

    // Replaces `use`, an element with the name of a piece, by the content of that piece. If `use` is itself
    // the content of another piece, `given` has the attributes with which that other piece was used.
    void usePiece(const XmlElement& use, XmlElement into, const Scope& outer, Values given = {}) {
        const auto found = _pieces.find(use.name());
        if (found == _pieces.end()) throw Error(std::string("there is no piece <") + use.name() + ">");
        const XmlElement piece = found->second;
        for (const auto& attribute : use.attributes())
            given.emplace(attribute.name(), fill(attribute.value(), outer.values));
        given.emplace("name", use.name());
        given.erase("if");
        Scope scope{{{"name", given["name"]}}, use, &outer};
        for (const auto& parameter : piece.attributes()) {
            if (parameter.name() == std::string_view("name")) continue;
            const auto value = given.extract(parameter.name());
            scope.values[parameter.name()] = value ? value.mapped() : fill(parameter.value(), scope.values);
        }
        const XmlElement first = piece.first_child(), before = into.last_child();
        if (!use.attribute("name") && first.attribute("name") && given["name"] == use.name())
            given.erase("name");
        const bool isNested = _pieces.contains(first.name());
        isNested ? usePiece(first, into, scope, given) : expand(first, into, scope);
        const XmlElement made = before ? before.next_sibling() : into.first_child();
        for (const auto& [name, value] : isNested ? Values() : given) set(made, name.c_str(), value);
        if (!piece.select_node(".//slot")) expandChildren(use, made, outer);
    }

    // Draws the picture of a view. The picture's name is a hash of its description, so views with equal
    // descriptions share one picture.
    void draw(const XmlElement& picture, XmlElement view, const Scope& scope) {
        XmlDocument description;
        XmlElement root = description.append_child("pictures");
        set(root, "density", "2");
        _drawing = true;
        copy(picture, root, scope);
        _drawing = false;
        const std::string text = printed(root),
                          name = "drawn/" + std::to_string(std::hash<std::string>()(text));
        set(view, "filename", name);
        if (!_drawn.insert(name).second) return;
        drawPictures({name, text}, [&](const std::string&, const Bytes& png) {
            _out.ship("assets/ui2d/" + name + ".png", png);
        });
    }

    Output& _out;
    std::map<std::string, XmlElement, std::less<>> _pieces;
    std::set<std::string> _drawn;
    bool _drawing = false;
};

}  // namespace

ASSETS_TOGETHER(layouts, "layouts", ".xml") {
    Expander expander(out);
    std::vector<XmlDocument> pieces;
    pieces.reserve(sources.size());  // the expander points into them
    for (const bool piecesFirst : {true, false}) {
        for (const Source& source : sources) {
            if (source.name.starts_with("pieces/") != piecesFirst) continue;
            try {
                if (piecesFirst)
                    expander.addPieces(pieces.emplace_back(parseXml(source.text)).child("pieces"));
                else
                    out.shipPlain("layouts/" + source.name + ".xml",
                                  span(expander.document(parseXml(source.text))));
            } catch (const std::exception& error) {
                throw Error("in layouts/" + source.name + ".xml: " + error.what());
            }
        }
    }
}
