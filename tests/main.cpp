/*
 * Lets registerTour run between InitGoogleTest and RUN_ALL_TESTS, whose result is the exit code.
 */
#include <gtest/gtest.h>

void registerTour();

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    registerTour();
    return RUN_ALL_TESTS();
}
