#pragma once
#include "content/LT.h"

// Texts of several styles as one: label->setText(joined({LT(name, "T22"), LT(count, "number.fund")})).
inline LTPieces joined(std::initializer_list<LTPieces> texts) {
    LTPieces all;
    for (const LTPieces& text : texts) all.insert(all.end(), text.begin(), text.end());
    return all;
}
