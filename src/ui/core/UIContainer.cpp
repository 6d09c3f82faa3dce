/*
 * Keeps the children of a view and hands updates, sizes, scaling and input down to them. Adding
 * and removing start at the child, while enter() and leave() maintain the list here together with
 * the key under which each child was entered. Input takes its own path: the children are sorted
 * from top to bottom, and the first suitable hit wins. Loops that call into children run over the
 * result of children(), so that the list may change meanwhile.
 */
#include "ui/core/UIContainer.h"

#include "runtime/base/Numbers.h"
#include "ui/core/UISprite.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"

void UIContainer::addChild(const Ref<UIView>& view) {
    if (view) view->addToParent(this);
}
void UIContainer::removeChild(const Ref<UIView>& view, bool needDispose) {
    if (view) view->removeFromParent(needDispose);
}
void UIContainer::removeChildByName(std::string_view name, bool needDispose) {
    removeChild(_children[name], needDispose);
}

// Names that are taken get the lowest free number: "icon", "icon1", "icon2".
void UIContainer::enter(const Ref<UIView>& view) {
    const std::string& name = view->name();
    bool taken = false;
    // With n children, the places 1 to n + 1 can't all be taken, so the search below finds a free
    // one. Place 0 is not used for names.
    std::vector<bool> numbers(_children.size() + 2);
    for (const auto& other : _children) {
        const std::string_view key = other->_key;
        if (!key.starts_with(name)) continue;
        const std::string rest(key.substr(name.size()));
        const uint32_t number = toU32(toNumber(rest));
        // Comparing the text again rejects endings that are not plain numbers: "icon01" gives 1,
        // but "1" is not "01", so number 1 stays free.
        if (rest.empty())
            taken = true;
        else if (number < numbers.size() && std::to_string(number) == rest)
            numbers[number] = true;
    }
    // A number is added only if the exact name is taken. Beside "icon" and "icon1", a new "icon"
    // becomes "icon2", but a new "icon1" becomes "icon11". If only "icon1" exists, "icon" stays as
    // it is.
    if (taken) {
        const auto free = std::find(numbers.begin() + 1, numbers.end(), false);
        view->setName(name + std::to_string(free - numbers.begin()));
    }
    view->_key = view->name();
    _children.edit().push_back(view);
}

void UIContainer::leave(UIView& view) {
    view._key.clear();
    // edit() comes before the search, so that `place` points into the same list from which it is
    // erased.
    auto& list = _children.edit();
    const auto place = std::ranges::find(list, &view, &Ref<UIView>::get);
    if (place == list.end()) return;
    // The reference is handed over before the entry is erased, since the view may be removed by
    // its own code, which must be able to finish.
    views().keepUntilNextFrame(std::move(*place));
    list.erase(place);
}

void UIContainer::dispose() {
    stopLoading();
    endLife();  // called first, so that this view gets no callback from a child that is disposed
    removeAllChildren(true);
    _children = {};
    group2D()->removeFromParent();
    group2D()->clear();
    UIView::dispose();
}

std::vector<UIView*> UIContainer::inputReceivers(bool touchableOnly) const {
    std::vector<UIView*> views;
    for (const auto& child : _children) {
        if (child->visible() && (child->touchable() || !touchableOnly)) views.push_back(child.get());
    }
    std::ranges::reverse(views);
    // The sort must be stable to keep the reversed order within a layer. Children a, b, c with
    // layers 0, 1, 0 become c, b, a and then b, c, a.
    std::ranges::stable_sort(views, std::greater{}, &UIView::layer);
    return views;
}

UIView* UIContainer::inputReceiverAt(glm::dvec2 position, bool touchableOnly,
                                     UIView* (UIView::*test)(glm::dvec2)) {
    for (UIView* child : inputReceivers(touchableOnly)) {
        // This ends the search instead of skipping one child, so the children after it, which are
        // in the same or lower layers, get no input either.
        if (!child->isEffectiveLayer()) break;
        // Children are tested in the coordinates of this view: with this view at (100, 50), the
        // point (120, 60) becomes (20, 10).
        UIView* hit = (child->*test)(position - this->position());
        // A hit on a UISprite doesn't count, and the search goes on below it. If nothing else is
        // hit, this view itself is the receiver, so the result is never null.
        if (hit && !dynamic_cast<UISprite*>(hit)) return hit;
    }
    return this;
}

UIView* UIContainer::hitTest(glm::dvec2 position) {
    return UIView::hitTest(position) ? inputReceiverAt(position, true, &UIView::hitTest) : nullptr;
}

void UIContainer::update(double dt) {
    UIView::update(dt);
    for (const auto& child : children()) {
        // A child may have been removed during this loop.
        if (child->parent() == this && !child->_awaitsLayout) child->update(dt);
    }
}

void UIContainer::updatePrimitive() {
    UIView::updatePrimitive();
    for (const auto& child : children()) child->updatePrimitive();
    placeGroups();
}

void UIContainer::placeGroups() {
    group2D()->x = getAntiAdaptX(x());
    group2D()->y = getAntiAdaptY(y());
    group2D()->visible = visible();
}

void UIContainer::setNeedUpdatePrimitive(bool need) {
    if (need == needUpdatePrimitive()) return;  // if this view is marked, its children are marked, too
    UIView::setNeedUpdatePrimitive(need);
    if (!need) return;
    // Only marking is passed down. Clearing concerns this view alone, so each child clears its own
    // mark.
    for (const auto& child : _children) child->setNeedUpdatePrimitive(true);
}

void UIContainer::process() {
    UIView::process();
    for (const auto& child : children()) child->process();
}

void UIContainer::resized(double width, double height) {
    for (const auto& child : children()) child->resized(width, height);
}

void UIContainer::screenAdapt(double ws, double hs) {
    UIView::screenAdapt(ws, hs);
    for (const auto& child : children()) child->screenAdapt(ws, hs);
}

void UIContainer::joinWindow() {
    // Display and loading may finish in either order. This can be called after both, and only a
    // call that finds both done and no parent goes on.
    if (!isDisplayed() || !isLoadResourcesCompleted() || parent()) return;
    addToParent(UIWindow::instance());
    displayComplete.execute();
}

void UIContainer::leaveWindow() {
    if (parent()) removeFromParent();
    updatePrimitive();
}
