/*
 * Lays out a list of items as rows of text, one below the other. For each paragraph, compose()
 * calls sourceOf() to flatten it into pieces, layOut() to break these into rows, and place() to
 * stack the rows and find the words of links. Paragraphs whose Source is unchanged keep their
 * rows, which saves breaking the lines again.
 */
#include "runtime/text/Flow.h"

#include "runtime/base/Error.h"
#include "runtime/text/Fonts.h"

void FlowList::insert(size_t index, Ref<FlowItem> item) {
    // An index equal to the size is allowed and appends the item.
    if (index > _items.size()) throw Error("[FlowList] cannot insert at index " + std::to_string(index));
    _items.insert(_items.begin() + static_cast<std::ptrdiff_t>(index), std::move(item));
}

void FlowList::removeAt(size_t index) {
    if (index >= _items.size())
        throw Error("[FlowList] there is no item with index " + std::to_string(index));
    _items.erase(_items.begin() + static_cast<std::ptrdiff_t>(index));
}

// Receives the taps on a link's words. compose() reuses it, so that a tap still counts if the text is laid
// out again during the press.
class FlowView::LinkArea : public NodeGroup {
public:
    std::vector<Box> words;

    explicit LinkArea(const Ref<FlowLink>& link) {
        onClick = [link] {
            // Calls a copy, so that the handler may replace onTap while it runs.
            if (const auto tap = link->onTap) tap();
        };
    }
    Box contentBox() const override { return {}; }  // empty: the lines already give the view its size
    bool hit(glm::dvec2 own) const override {
        return std::ranges::any_of(words, [&](const Box& box) { return box.contains(own); });
    }
};

FlowView::Source FlowView::sourceOf(const FlowParagraph& paragraph) const {
    const double room = width - paragraph.indentLeft - paragraph.indentRight;
    // Whatever affects the rows must be part of the Source, since compose() compares it to decide
    // whether old rows still fit. A new width, for example, changes `room`.
    Source source{paragraph.align, paragraph.indentLeft, room, paragraph.lineHeight, {}, {}};
    for (const auto& child : paragraph.children) {
        const size_t begin = source.pieces.size();
        if (const auto* span = std::get_if<FlowSpan>(&child)) {
            source.pieces.push_back(*span);
        } else if (const auto* link = std::get_if<Ref<FlowLink>>(&child)) {
            source.pieces.insert(source.pieces.end(), (*link)->spans.begin(), (*link)->spans.end());
            // The range excludes its end: a link with two spans after one plain span has pieces 1
            // to 3.
            source.links.push_back({*link, begin, source.pieces.size()});
        } else {
            const FlowImage& image = *std::get<Ref<FlowImage>>(child);
            source.pieces.push_back(TextInline{image.node,
                                               image.node->width(),
                                               image.node->height(),
                                               {},
                                               image.spaceLeft,
                                               image.spaceRight});
        }
    }
    return source;
}

FlowView::Paragraph FlowView::layOut(Source source) {
    TextBlock block;
    block.setReading(true);
    block.setContent(source.pieces);
    Paragraph paragraph{std::move(source), {}};
    for (const auto& line : block.compose(paragraph.source.width)) {
        const double free = paragraph.source.width - line->width();
        using Align = FlowParagraph::Align;
        const Align align = paragraph.source.align;
        line->x = paragraph.source.left + (align == Align::Left    ? 0
                                           : align == Align::Right ? free
                                                                   : free / 2);
        // Letters are centred in their row; a picture stands on the baseline and may need more height.
        const double letters = 1.2 * line->fontSize,
                     below = letters / 2 - FontFamily::Middle * line->fontSize;
        const double above = std::max(letters - below, -line->contentBox().y);
        const double height = std::max(above + below, paragraph.source.lineHeight);
        // Splits spare height evenly. With 15 above the baseline, 5 below and a height of 30, the
        // baseline is at 20, which leaves 5 free on both sides.
        paragraph.rows.push_back({line, height, (height + above - below) / 2});
    }
    return paragraph;
}

void FlowView::place(const Paragraph& paragraph, const FlowItem& item, double& spaceBefore) {
    for (const auto& [line, height, baseline] : paragraph.rows) {
        // Only the first row gets the space. The caller's variable becomes 0, so the item's later
        // paragraphs get none either.
        const double space = std::exchange(spaceBefore, 0), top = contentHeight(), text = top + space;
        _lines.push_back({top, space + height, item.id});
        _contentWidth = std::max(_contentWidth, line->x + line->width());
        line->y = text + baseline;
        group->add(line);
        for (const auto& [link, begin, end] : paragraph.source.links) {
            Box words;
            // Each row gets its own box, so that a link which wraps doesn't cover the words
            // between its parts.
            for (size_t i = 0; i < line->atoms(); ++i) {
                if (line->pieceOf(i) < begin || line->pieceOf(i) >= end) continue;
                const Box atom = line->atomBounds(i);
                words = unite(words, {line->x + atom.x, text, atom.width, height});
            }
            if (!words.empty()) _links.at(link)->words.push_back(words);
        }
    }
}

void FlowView::compose() {
    auto before = std::exchange(_composed, {});
    auto areas = std::exchange(_links, {});
    group->clear();
    _lines.clear();
    _contentWidth = 0;
    if (!_list) return;
    for (const auto& item : _list->items()) {
        auto& kept = before[item];
        double space = item->spaceBefore;
        for (const FlowParagraph& child : item->paragraphs) {
            Source source = sourceOf(child);
            for (const auto& part : source.links) {
                const auto [found, fresh] = _links.try_emplace(part.link);
                // A link can occur in several paragraphs. Its area is cleared only at the first,
                // or the words placed since then would be lost.
                if (!fresh) continue;
                Ref<LinkArea>& area = found->second = areas[part.link];
                if (!area) area = make<LinkArea>(part.link);
                area->words.clear();
            }
            const auto same = std::ranges::find(kept, source, &Paragraph::source);
            Paragraph paragraph = same == kept.end() ? layOut(std::move(source)) : std::move(*same);
            // Old rows are used once only: of two equal paragraphs, each needs its own line nodes,
            // as a node has a single position.
            if (same != kept.end()) kept.erase(same);
            place(paragraph, *item, space);
            _composed[item].push_back(std::move(paragraph));
        }
    }
    // Added last, when place() has filled in the words of all links.
    for (const auto& [link, area] : _links) group->add(area);
}
