#pragma once
#include "content/LT.h"
#include "runtime/display/Filters.h"
#include "ui/core/UIView.h"

class Shape;
class UITouchEvent;

// A text drawn over the 3D picture. It is as large as its content, unless the layout or its owner sets a
// width or a height:
//
//     title->setText(LT(LTString("GARAGE_TITLE"), "T24", "COLOR_WHITE"));
//
// The sizes of the text and its lines are in layout units, but width() and height() are in pixels.
class UIText : public UIView {
public:
    static constexpr double SPACE_RATIO = 0.25;  // left free on each side of a line, as a share of its height

    double showtime = 0.5, showtemp = 0;  // used by UITextFade: seconds to show the text, and seconds shown
    bool isPressed = false;
    std::string callbackFuncName;  // the name of the handler for a tap

    UIText();

    void setText(const std::string& text);  // uses the format set by setFormat()
    void setText(const LTPieces& pieces);
    // Uses the size, colour and alignment from its layout: show(LTString("KEY")), show(literal(name)).
    void show(const LTInput& input, const LTValues& values = {});
    void showIn(const std::string& color, const LTInput& input, const LTValues& values = {});
    // Shows all letters in this colour. An empty string restores the text's own colours.
    void setColorOverride(const std::string& color);
    void clear() { setText(std::string()); }
    const std::string& text() const { return _contentText; }
    // For UISimpleImageText: sets the characters that it can show. patternText() has spaces between them.
    void setPattern(const std::string& characters);
    const std::string& patternText() const { return _patternText; }

    // Sets the format of plain texts. Call it before the first one; `color` is like "#EAE8D6".
    void setFormat(const std::string& font, double size, const std::string& color,
                   std::string_view align = "left");
    void setOutline(std::optional<Glow> glow = {});
    void setShadow(std::optional<Shadow> shadow = {});
    void setDisable(bool gray) override;  // turns the text grey, but only if its layout says "colorfull"

    // Changes made by these functions take effect with the next text.
    void setTextHAlign(std::string_view word);  // "left", "center", "right", "justify"
    void setTextAlign(std::string_view name);   // the name of a border or a corner, for example "eastnorth"
    bool isTextAlign(uint32_t bits) const { return _textAlign & bits; }
    void setWordWrap(bool wrap);  // starts a new line at composeWidth()
    double composeWidth() const { return _composeWidth; }
    void setComposeWidth(double width);  // 0: as large as the text
    void setComposeHeight(double height);

    size_t numLines() const { return _lines.size(); }
    double textWidth() const { return _textWidth; }
    double textHeight() const { return _textHeight; }
    const Ref<NodeGroup>& container() const { return _container; }
    // Returns a text attribute of the layout ("ltSize", "ltColor", "ltSubSize"), to show new values in the
    // same style.
    std::string xml(std::string_view attribute) const;

    // The layer of the quads, for subclasses that draw the text as quads.
    uint32_t renderLayer() const { return _renderLayer; }
    virtual void setRenderLayer(uint32_t layer) { _renderLayer = layer; }

    void setTouchable(bool touchable) override;
    void addToParent(UIView* parent) override;
    void removeFromParent(bool needDispose = false) override;
    void updatePrimitive() override;
    void setFromXml(const XmlElement& element) override;
    const UIView* face() const override { return callbackFuncName.empty() ? nullptr : this; }
    void callback();  // handles a tap

protected:
    virtual void textSet() {}  // called by setText, also for the same text again
    virtual void setSimpleText(const std::string& text);
    virtual void updateTextPosition() {}  // called when the lines have changed

    double blurX() const { return _outline ? _outline->blurX / 2 : 0; }  // how far the outline reaches
    double blurY() const { return _outline ? _outline->blurY / 2 : 0; }
    void drawBorder();  // shows the area of a text if Configuration::USE_TEXT_BORDER is set
    const std::vector<Ref<TextLine>>& lines() const { return _lines; }
    const std::vector<Filter>& filters() const { return _filters; }
    const TextFormat& format() const { return _textElement ? _textElement->format : _format; }

    std::string _contentText;
    double _patternVSpace = 0;  // space above the last line, in layout units

private:
    void setFormatText(const LTPieces& pieces);
    void setTextFromXml(const XmlElement& element);
    void updateContent();
    void placeLines(double vSpaceRatio);
    void updateFilters();
    void onTouch(UITouchEvent& event);
    glm::dvec2 room() const {
        return {getAntiAdaptX(width()) / scaleX(), getAntiAdaptY(height()) / scaleY()};
    }
    bool laidOut() const;  // if true, setting the same text again changes nothing
    template <class T>
    void forNextText(T& member, T value) {
        _stale |= member != value;
        member = value;
    }

    const Ref<NodeGroup> _container = make<NodeGroup>();
    std::vector<Ref<TextLine>> _lines;
    TextBlock _textBlock;
    std::string _patternText;
    LTPieces _pieces;
    TextFormat _format;
    std::optional<TextRun> _textElement;  // the plain text; the next one keeps its format
    std::optional<uint32_t> _colorOverride;
    std::optional<Glow> _outline;
    std::optional<Shadow> _shadow;
    std::vector<Filter> _filters;
    std::map<std::string, std::string, std::less<>> _xml;
    Ref<Shape> _border;
    uint32_t _textAlign = WEST_BORDER | CENTER_BORDER, _renderLayer = 90;
    double _textWidth = 0, _textHeight = 0, _composeWidth = 0, _composeHeight = 0;
    double _vSpaceRatio = SPACE_RATIO;
    glm::dvec2 _room{0};  // room() at the last layout
    bool _wordWrap = false, _vStretch = false, _colorfull = false, _disable = false;
    bool _stale = true;
};
