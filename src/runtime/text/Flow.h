#pragma once
#include <functional>
#include <string>
#include <unordered_map>
#include <variant>
#include <vector>

#include "runtime/text/Text.h"

// Rich text that fills a page from top to bottom: chat, news, terms. A FlowList is built and edited without a
// view, and may outlive its view. Layout happens only in compose().
using FlowSpan = TextRun;
struct FlowLink {
    std::vector<FlowSpan> spans;
    std::function<void()> onTap;  // may remove the item that contains the link
};
struct FlowImage {
    Ref<Node> node;  // stands on the baseline and handles its own clicks; don't assign another node later
    double spaceLeft = 0, spaceRight = 0;
};
struct FlowParagraph {
    enum class Align { Left, Center, Right } align = Align::Left;
    double indentLeft = 0, indentRight = 0;
    double lineHeight = 0;  // the minimum height of a line
    std::vector<std::variant<FlowSpan, Ref<FlowLink>, Ref<FlowImage>>> children;
};
struct FlowItem {
    std::string id;
    double spaceBefore = 0;
    std::vector<FlowParagraph> paragraphs;
};

class FlowList {
public:
    const std::vector<Ref<FlowItem>>& items() const { return _items; }
    void insert(size_t index, Ref<FlowItem> item);
    void add(Ref<FlowItem> item) { _items.push_back(std::move(item)); }
    void removeAt(size_t index);
    void clear() { _items.clear(); }

private:
    std::vector<Ref<FlowItem>> _items;
};

class FlowView {
public:
    struct Line {
        double top, height;  // an item's first line includes the space before the item
        std::string itemId;
    };
    const Ref<NodeGroup> group = make<NodeGroup>();
    double width = 0;

    void setList(Ref<FlowList> list) { _list = std::move(list); }
    void compose();
    double contentWidth() const { return _contentWidth; }
    double contentHeight() const { return _lines.empty() ? 0 : _lines.back().top + _lines.back().height; }
    const std::vector<Line>& lines() const { return _lines; }

private:
    class LinkArea;
    // Everything that a paragraph's lines depend on. The lines are reused as long as this stays equal.
    struct Source {
        struct Link {
            Ref<FlowLink> link;
            size_t begin, end;  // the range of the link's pieces in `pieces`
            friend bool operator==(const Link&, const Link&) = default;
        };
        FlowParagraph::Align align;
        double left, width, lineHeight;
        std::vector<TextPiece> pieces;
        std::vector<Link> links;
        friend bool operator==(const Source&, const Source&) = default;
    };
    struct Row {
        Ref<TextLine> line;
        double height, baseline;
    };
    struct Paragraph {
        Source source;
        std::vector<Row> rows;
    };
    Source sourceOf(const FlowParagraph& paragraph) const;
    static Paragraph layOut(Source source);
    void place(const Paragraph& paragraph, const FlowItem& item, double& spaceBefore);

    Ref<FlowList> _list;
    std::vector<Line> _lines;
    double _contentWidth = 0;
    std::unordered_map<Ref<FlowItem>, std::vector<Paragraph>> _composed;
    std::unordered_map<Ref<FlowLink>, Ref<LinkArea>> _links;
};
