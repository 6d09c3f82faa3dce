#pragma once
#include <string>

#include "runtime/base/Bytes.h"

std::string md5(Span bytes);  // 32 hex digits in lower case
