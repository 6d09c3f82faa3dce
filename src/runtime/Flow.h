#pragma once
#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "runtime/Text.h"

// A rich text that flows down a page: chat, news, terms. Lists are built and edited without a view and
// outlive it; layout happens in compose() alone.
struct FlowSpan {
    std::string text;
    TextFormat format;
};
struct FlowLink {
    std::vector<FlowSpan> spans;
    std::function<void()> onTap;  // may remove its own item
};
struct FlowImage {
    Ref<Node> node;  // the same object across composes, with its own clicks; its bottom on the baseline
    double spaceLeft = 0, spaceRight = 0;
};
struct FlowParagraph {
    enum class Align { Left, Center, Right } align = Align::Left;
    double indentLeft = 0, indentRight = 0;
    double lineHeight = 0;  // at least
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
    void add(Ref<FlowItem> item) { insert(_items.size(), std::move(item)); }
    void removeAt(size_t index);
    void clear() { _items.clear(); }

private:
    std::vector<Ref<FlowItem>> _items;
};

class FlowView {
public:
    struct Line {
        double top, height;  // the space before an item belongs to its first line, so that heights add up
        std::string itemId;
    };
    const Ref<NodeGroup> group = make<NodeGroup>();
    double width = 0;

    FlowView();
    ~FlowView();
    void setList(Ref<FlowList> list);
    void compose();
    double contentWidth() const;
    double contentHeight() const;
    const std::vector<Line>& lines() const;

private:
    struct Inside;
    std::unique_ptr<Inside> _inside;
};
