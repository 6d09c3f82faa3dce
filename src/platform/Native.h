#pragma once
#include "runtime/system/Runtime.h"

// Functions of the running program. For single events, use rt().app.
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
