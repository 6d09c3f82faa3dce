/*
 * Shows progress by redrawing a mask rectangle over the bar picture, so the picture is cut off and
 * not squeezed.
 */
#include "ui/widgets/native/UISimpleProgressBar2D.h"

#include "content/LT.h"

void UISimpleProgressBar2D::creat(const Ref<Node>& background, const Ref<Node>& bar) {
    _bar->add(bar);
    _bar->setMask(_mask);
    add(background);
    add(_bar);
    setProgress(1, 1);
}

void UISimpleProgressBar2D::setProgress(double current, uint32_t total) {
    // A total of 0 gives an empty bar instead of a division by zero; 30 of 120 gives 0.25.
    const double share = total ? std::clamp(current / total, 0.0, 1.0) : 0;
    _mask->clear();
    _mask->beginFill(0);
    _mask->rect(0, 0, _bar->width() * share, _bar->height());
}

void UISimpleProgressBar2D::setText(const std::string& key, uint32_t colour, uint32_t size) {
    _text->set(LTString(key), {.size = double(size), .rgb = colour});
    // Measured from the bar, so creat() has to come first.
    _text->x = _bar->width() + 5;
    _text->y = (_bar->height() - _text->height()) / 2;
}
