#pragma once
#include "runtime/base/JsonView.h"
#include "shell/Record.h"

namespace field {

// Set a field of a record to a number or a text, converted to the field's type. `place` is where the record
// has the field. A field that is a list stays as it is.
void set(const Field& field, void* place, double number);
void set(const Field& field, void* place, std::string_view text);
void set(const Field& field, void* place, JsonView value);  // ignores all but numbers and texts

}  // namespace field
