#pragma once
#include "ui/widgets/native/UIButton2D.h"

class UIMask2D;
class UIText;

// The badge on a card whose map is on its way. It tells how far that is in a line of the card's, and a press
// asks for the permission where that is lacking.
class DownloadItem : public UIButton2D {
public:
    DownloadItem(Ref<UIText> line, uint32_t map_id);
    static const ScreenLayout Layout;

    bool isDownloadingComplete() const;

private:
    void refresh() override;
    void onClicked();

    const Ref<UIText> _line;
    const uint32_t _map_id;
    Ref<UIView> _arrow;
    Ref<UIMask2D> _progress;
};
