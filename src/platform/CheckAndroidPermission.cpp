/*
 * Asks the platform extension for the storage status and turns an empty answer into UNKNOWN, so
 * hasPermission() is false then.
 */
#include "platform/CheckAndroidPermission.h"

#include "runtime/system/PhoneExtensions.h"
#include "runtime/system/Runtime.h"

std::string CheckAndroidPermission::getPermission() const {
    const std::string status = rt().extensions.ask<StoragePermission>(&StoragePermission::status);
    return status.empty() ? UNKNOWN : status;
}
