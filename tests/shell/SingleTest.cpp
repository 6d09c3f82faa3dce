/*
 * Checks that a Single has at most one instance: create replaces the existing one, while
 * constructing a second one directly throws and leaves the first in place.
 */
#include "shell/Single.h"

#include <gtest/gtest.h>

namespace {

struct Hall : Single<Hall> {
    explicit Hall(int size) : size(size) {}
    int size;
};

TEST(Single, ExistsOnceAndIsReplacedByCreate) {
    EXPECT_EQ(Hall::instance(), nullptr);
    Hall::create(1);
    EXPECT_EQ(Hall::create(2).size, 2);
    EXPECT_EQ(Hall::instance()->size, 2);
    try {
        Hall second(3);
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "Hall is a singleton");
    }
    EXPECT_EQ(Hall::instance()->size, 2);
    // The instance is static and would otherwise outlast the test.
    dropSingles();
    EXPECT_EQ(Hall::instance(), nullptr);
}

}  // namespace
