#pragma once
#include "ui/animation/DelayedCall.h"
#include "ui/animation/Tween.h"

// Advances tweens, delayed calls and similar objects in the order in which they were added. Objects added
// during advanceTime() start with the next call; removed objects are skipped at once.
class Juggler : public IAnimatable, public Tracked {
public:
    void add(const Ref<IAnimatable>& object);  // does nothing if the object was added before
    bool contains(const Ref<IAnimatable>& object) const;
    void remove(const Ref<IAnimatable>& object);
    void removeTweens(const TweenTarget* target);
    void purge();

    Ref<DelayedCall> delayCall(Callback<> call, double seconds);

    using Ends = std::initializer_list<std::pair<std::string_view, double>>;
    // juggler.tween(this, 0.5, {{"x", 0}, {"alpha", 1}})->onComplete = {this, &StoreUI::onShown};
    template <class T>
    Ref<Tween> tween(T* target, double seconds, Ends ends,
                     std::string_view transition = Transitions::LINEAR) {
        const auto tween = make<Tween>(target, seconds, transition);
        for (const auto& [property, end] : ends) tween->animate(property, end);
        add(tween);
        return tween;
    }

    void advanceTime(double seconds) override;

private:
    void drop(Ref<IAnimatable>& slot);
    void onRemove(UIEvent& event);

    std::vector<Ref<IAnimatable>> mObjects;  // removed objects are null until the next advanceTime()
};

Juggler& juggler();  // the juggler of the user interface
