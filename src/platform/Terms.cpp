/*
 * Lets the player into the game once the panel reports a final status, can't be opened or doesn't
 * exist; each of these paths ends in complete().
 */
#include "platform/Terms.h"

#include "runtime/system/PhoneExtensions.h"
#include "runtime/system/Runtime.h"

Terms::Terms() : _isSupported(rt().extensions.has<TermsPanel>()) {
    const Callback<const std::string&> listener(this, &Terms::onStatus);
    rt().extensions.ask<TermsPanel>([&](TermsPanel& panel) {
        panel.onStatus = [listener](const std::string& code, const std::string&) { listener(code); };
    });
    if (!_isSupported) complete();
}

// If the panel can't be opened, the player may enter anyway.
void Terms::start() {
    if (!_allowEnterGame && !rt().extensions.ask<TermsPanel>(&TermsPanel::open)) complete();
}

void Terms::show() {
    // The delayed call from onResume may arrive after complete(), hence another look at the flag
    // here.
    if (!_allowEnterGame) rt().extensions.ask<TermsPanel>(&TermsPanel::show);
}

void Terms::onResume() {
    if (_displayTermsUIOnResume) rt().loop.after(100, Callback<>(this, &Terms::show));
}

void Terms::onStatus(const std::string& code) {
    if (code == "CriteriaMet" || code == "CriteriaNotMet") return complete();
    if (code != "Pending" || _allowEnterGame) return;
    _displayTermsUIOnResume = true;
    show();
}

void Terms::complete() {
    _displayTermsUIOnResume = false;
    // The flag is set before the panel closes, so a repeated status, even one reported during the
    // closing, doesn't close it again.
    if (!std::exchange(_allowEnterGame, true)) rt().extensions.ask<TermsPanel>(&TermsPanel::close);
}
