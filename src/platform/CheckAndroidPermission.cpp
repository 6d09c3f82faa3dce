#include "platform/CheckAndroidPermission.h"

#include "runtime/system/Runtime.h"

CheckAndroidPermission::CheckAndroidPermission()
    : _permission(rt().extensions.find<StoragePermission>(StoragePermission::Name)) {
    if (!_permission) return;
    const Callback<> requestPermissionEnd(this, [this] { onCheck = false; });
    _permission->onStatus = [=](const std::string&, const std::string&) { requestPermissionEnd(); };
}

void CheckAndroidPermission::requestPermission() {
    if (!_permission) return;
    onCheck = true;
    ++_requestCount;
    _permission->request();
}
