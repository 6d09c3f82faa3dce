#pragma once
#include "ui/core/UIViewContainer.h"
#include "ui/widgets/text/UIText.h"

class UIImage;

// Messages in a column, newest last. Each fades after a while. A message with a key stays until it is
// removed, but is visible only while there is no temporary one.
class UITextContainer : public UIViewContainer {
public:
    void addText(const LTPieces& value, const std::string& key = {});
    void removeText(const std::string& key);
    // Sets a picture that is shown behind the messages with a key.
    void setBackGround(const std::string& filename);

    void setFromXml(const XmlElement& element) override;
    void update(double dt) override;

private:
    Ref<UIText> takeLine();
    void showPinned(bool show);
    void restack();

    std::vector<Ref<UIText>> _lines;  // the oldest first; `info` is the key
    Ref<UIImage> _backGround;
    std::string _align;
    uint32_t _maxLines = 0;
    double _showTime = 0.8;  // seconds
};
