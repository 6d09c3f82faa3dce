/*
 * Checks the types that the RECORD macros generate: show prints the fields in the order of their
 * declaration, and an object known just by its base still leads to the description of its own
 * type.
 */
#include "shell/Record.h"

#include <gtest/gtest.h>

#include "shell/DescribeRecords.h"

namespace {

struct Base {
    virtual ~Base() = default;
    virtual const field::Type& recordType() const = 0;
};

RECORD(Part, (u32, id), (text, name));
// Elements of parts are made with make, those of list are given as plain values, yet both print
// alike.
RECORD_OF(Base, Whole, (i32, type_id), (real, ratio), (u64, fund), (list<Part>, parts), (list8<Part>, list));
RECORD(Nothing);

TEST(Record, TellsItsFieldsAndReachesThemByDescription) {
    Whole whole;
    whole.type_id = -3;
    whole.ratio = 0.5;
    whole.fund = 12;
    whole.parts.push_back(make<Part>(Part{7, "gun"}));
    whole.list.push_back({8, "plate"});
    const Base& base = whole;
    EXPECT_EQ(show(whole),
              "Whole {type_id: -3, ratio: 0.5, fund: 12, parts: [{id: 7, name: \"gun\"}], "
              "list: [{id: 8, name: \"plate\"}]}");
    // The addresses are compared, so a type must have one shared description.
    EXPECT_EQ(&base.recordType(), &Whole::describe());
    EXPECT_EQ(Nothing::describe().fields.size(), 0u);
}

}  // namespace
