#pragma once
#include <string>

#include "runtime/base/Bytes.h"

std::string md5(Span bytes);  // in 32 digits, the letters small
