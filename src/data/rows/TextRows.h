#pragma once
#include "shell/Record.h"

// The tables of languages and texts.

RECORD(DB_LANGUAGE_LIST,
    (text, code),
    (text, local_name),  // the language's name in the language itself
    (text, en_name),
    (text, cn_name),
    (i32, is_support));  // 1: offered in the settings

// One text. Each language has its own table. In "string_pt_br", for example, the column `text` is called
// "pt_br".
RECORD(DB_STRING, (text, keyword), (text, text));
