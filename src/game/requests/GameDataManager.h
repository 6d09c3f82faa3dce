#pragma once
#include "game/requests/Request.h"

// The front door for requests of which only one is in flight at a time: whoever asks meanwhile is answered by
// that one. A refusal goes to the failure callbacks and then into a dialog, unless the type calls it quiet.
class GameDataManager {
public:
    template <class T>
    static Ref<Request> requestData(typename T::Sent message = {}, typename T::Succeeded succeeded = {},
                                    typename T::Failed failed = {}) {
        if (T* op = ops::pending<T>()) {
            op->addCallbacks(std::move(succeeded), std::move(failed));
            return op->shared_from_this();
        }
        Ref<Request> op = ops::send<T>(std::move(message), std::move(succeeded), std::move(failed));
        op->_dispatched = true;
        return op;
    }

    // Asks nothing: `succeeded` comes with the request in flight, or at once if there is none.
    template <class T>
    static void whenAnswered(Callback<> succeeded, typename T::Failed failed = {}) {
        T* op = ops::pending<T>();
        op ? op->addCallbacks(typename T::Succeeded(std::move(succeeded)), std::move(failed)) : succeeded();
    }

    template <class T>
    static bool inFlight() {
        return ops::pending<T>() != nullptr;
    }

    static void cleanAllRequest();  // nobody who waits is ever called

    // The dialog for a refusal. That of a sign-in leads to another try.
    static void errorHandling(const std::string& key, bool signingIn = false);
    static void updateTheGame();  // opens the store's page
};
