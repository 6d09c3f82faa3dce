#pragma once
#include "shell/Record.h"

// The tables of languages and of the texts in them.

RECORD(DB_LANGUAGE_LIST,
    (text, code),
    (text, local_name),  // the language's name in itself
    (text, en_name),
    (text, cn_name),
    (i32, is_support));  // 1: offered in the settings

// One text. Every language has a table of them, "string_pt_br", whose column of texts has the language's name.
RECORD(DB_STRING, (text, keyword), (text, text));
