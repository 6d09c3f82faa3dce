#pragma once
#include "runtime/system/Runtime.h"

// Ends the program, and adds a pair of listeners: one is called when the program becomes active, the other
// when it becomes inactive or ends. Code that needs only one of them uses rt().app.
struct Native {
    static void ExitGame() { rt().app.exit(0); }

    static void addActivesListeners(const Callback<>& activated, const Callback<>& deactivated) {
        Application& app = rt().app;
        for (Listeners<>* event : {&app.activate, &app.invoke}) event->add(activated);
        for (Listeners<>* event : {&app.deactivate, &app.exiting}) event->add(deactivated);
    }
    static void removeActivesListeners(const Callback<>& activated, const Callback<>& deactivated) {
        Application& app = rt().app;
        for (Listeners<>* event : {&app.activate, &app.invoke}) event->remove(activated);
        for (Listeners<>* event : {&app.deactivate, &app.exiting}) event->remove(deactivated);
    }
};
