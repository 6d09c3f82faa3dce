#pragma once
#include "ui/widgets/native/UIButton2D.h"

class UIMask2D;
class UIText;

// The badge on a card whose map is being downloaded. It shows the progress in a text of the card. A press
// retries a failed download. If the player has not allowed downloads yet, it asks for permission.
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
