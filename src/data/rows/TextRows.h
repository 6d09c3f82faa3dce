#pragma once
#include "shell/Record.h"

// The tables of languages and of the texts in them.

RECORD(DB_LANGUAGE_LIST,
    (text, code),
    (text, local_name),  // the language's name in itself
    (text, en_name),
    (text, cn_name),
    (i32, is_support));  // 1: offered in the settings

// One text. Each language has a table of its own, whose own column alone is read.
RECORD(DB_STRING,
    (text, keyword),
    (text, en),
    (text, fr),
    (text, de),
    (text, it),
    (text, ja),
    (text, ko),
    (text, ru),
    (text, es),
    (text, tr),
    (text, pt_br),
    (text, zh_cn),
    (text, zh_tw),
    (text, remark));
using DB_STRING_DE = DB_STRING;
using DB_STRING_EN = DB_STRING;
using DB_STRING_ES = DB_STRING;
using DB_STRING_FR = DB_STRING;
using DB_STRING_IT = DB_STRING;
using DB_STRING_JA = DB_STRING;
using DB_STRING_KO = DB_STRING;
using DB_STRING_PT_BR = DB_STRING;
using DB_STRING_RU = DB_STRING;
using DB_STRING_TR = DB_STRING;
using DB_STRING_ZH_CN = DB_STRING;
using DB_STRING_ZH_TW = DB_STRING;
