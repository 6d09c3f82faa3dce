#include "platform/Terms.h"

#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"

namespace {

// The publisher's faults keep nobody out.
template <class Call>
bool works(const Call& call) {
    try {
        call();
        return true;
    } catch (...) {
        logLines("[Terms] " + describe(std::current_exception()));
        return false;
    }
}

}  // namespace

Terms::Terms() : _panel(rt().extensions.find<TermsPanel>(TermsPanel::Name)), _isSupported(_panel) {
    if (!_panel) {
        complete();
        return;
    }
    const Callback<const std::string&> listener(this, &Terms::onStatus);
    _panel->onStatus = [listener](const std::string& code, const std::string&) { listener(code); };
}

void Terms::start() {
    if (!_panel || !works([&] { _panel->open(); })) complete();
}

void Terms::onResume() {
    if (!_displayTermsUIOnResume) return;
    rt().loop.after(100, Callback<>(this, [this] {
                        if (_panel) works([&] { _panel->show(); });
                    }));
}

void Terms::onStatus(const std::string& code) {
    if (code == "CriteriaMet" || code == "CriteriaNotMet") return complete();
    if (code != "Pending" || !_panel) return;
    _displayTermsUIOnResume = true;
    works([&] { _panel->show(); });
}

void Terms::complete() {
    _displayTermsUIOnResume = false;
    _allowEnterGame = true;
    if (TermsPanel* panel = std::exchange(_panel, nullptr)) works([&] { panel->close(); });
}
