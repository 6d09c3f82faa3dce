/*
 * Has GLib compute the hash, copies the text and frees GLib's buffer.
 */
#include "runtime/base/Md5.h"

#include <glib.h>

std::string md5(Span bytes) {
    char* const digest = g_compute_checksum_for_data(G_CHECKSUM_MD5, bytes.data(), bytes.size());
    const std::string copy = digest;
    g_free(digest);
    return copy;
}
