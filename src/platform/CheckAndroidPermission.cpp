#include "platform/CheckAndroidPermission.h"

#include "runtime/system/Runtime.h"

CheckAndroidPermission::CheckAndroidPermission()
    : _permission(rt().extensions.find<StoragePermission>(StoragePermission::Name)) {}
