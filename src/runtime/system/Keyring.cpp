/*
 * Stores, loads and erases secrets by name in the desktop's keyring, using libsecret's blocking
 * calls. Each operation asks ready() first and reports failure if there is no default keyring or
 * it is locked.
 */
#include <libsecret/secret.h>

#include "runtime/system/Secrets.h"

namespace {

// Lookups match the schema's name and the "name" attribute, so changing either would leave secrets
// that are already stored unfound.
const SecretSchema schema = {
    "com.yarrowingames.brakmoor", SECRET_SCHEMA_NONE, {{"name", SECRET_SCHEMA_ATTRIBUTE_STRING}}};

template <class T>
struct Unref {
    void operator()(T* object) const { g_object_unref(object); }
};

// The desktop's keyring, through libsecret.
struct SystemKeyring : Keyring {
    // True if there is an unlocked keyring. Otherwise the calls below would ask the player to unlock or
    // create one.
    static bool ready() {
        const std::unique_ptr<SecretService, Unref<SecretService>> service(
            secret_service_get_sync(SECRET_SERVICE_OPEN_SESSION, nullptr, nullptr));
        if (!service) return false;
        const std::unique_ptr<SecretCollection, Unref<SecretCollection>> collection(
            secret_collection_for_alias_sync(service.get(), SECRET_COLLECTION_DEFAULT, SECRET_COLLECTION_NONE,
                                             nullptr, nullptr));
        return collection && !secret_collection_get_locked(collection.get());
    }

    bool save(const std::string& name, const Secret& secret) override {
        // The label is only for display. An item with the same attributes is replaced, so saving
        // twice keeps one secret. The last null ends the attribute list.
        return ready() && secret_password_store_sync(&schema, SECRET_COLLECTION_DEFAULT,
                                                     ("Brakmoor: " + name).c_str(), secret.reveal().c_str(),
                                                     nullptr, nullptr, "name", name.c_str(), nullptr);
    }
    std::optional<Secret> load(const std::string& name) override {
        if (!ready()) return {};
        char* text =
            secret_password_lookup_nonpageable_sync(&schema, nullptr, nullptr, "name", name.c_str(), nullptr);
        if (!text) return {};
        const Secret secret(text);
        // Unlike a plain free(), this wipes the text before releasing it.
        secret_password_free(text);
        return secret;
    }
    bool erase(const std::string& name) override {
        if (!ready()) return false;
        GError* error = nullptr;
        secret_password_clear_sync(&schema, nullptr, &error, "name", name.c_str(), nullptr);
        // The error decides, not the call's return value, which is also false when nothing
        // matched. A name that was never stored thus counts as erased.
        const bool erased = !error;
        g_clear_error(&error);
        return erased;
    }
};

}  // namespace

std::shared_ptr<Keyring> openKeyring() { return std::make_shared<SystemKeyring>(); }
