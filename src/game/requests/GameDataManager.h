#pragma once
#include "game/requests/Request.h"

// The front door for questions that need not be asked twice: whoever asks the same while it is in flight is
// answered by that one. A refusal goes to the failure callbacks and then into a dialog, unless the type calls
// it quiet.
class GameDataManager {
public:
    template <class T>
    static Ref<Request> requestData(typename T::Sent message = {}, typename T::Succeeded succeeded = {},
                                    typename T::Failed failed = {}) {
        if (T* op = asking<T>(message)) {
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

    static constexpr const char* OUTDATED = "SERVER_ERROR_INVALID_VERSION";  // its dialog leads to the store
    static void errorHandling(const std::string& key);                       // the dialog for a refusal
    static void updateTheGame();                                             // opens the store's page

private:
    // The request in flight that asks for exactly this.
    template <class T>
    static T* asking(const typename T::Sent& message) {
        MessageOpDispatch* list = Request::pendingOps();
        if (!list) return nullptr;
        for (const auto& op : list->waiting()) {
            auto* request = dynamic_cast<T*>(op.get());
            if (request && isSame(request->sent, message)) return request;
        }
        return nullptr;
    }
    static bool isSame(const XMO_Interface& a, const XMO_Interface& b);  // of one class
};
