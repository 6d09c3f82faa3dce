#pragma once
#include "runtime/base/JsonView.h"
#include "shell/Record.h"

namespace field {

// Set a field of a record to a number or a text, converted to the field's type. `place` points to the field's
// value in the record. Lists are not changed.
void set(const Field& field, void* place, double number);
void set(const Field& field, void* place, std::string_view text);
void set(const Field& field, void* place, JsonView value);  // ignores all but numbers and texts

}  // namespace field
