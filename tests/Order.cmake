# ctest reads this file after it has found all tests.
foreach(test IN LISTS brakmoor-tests_TESTS)
    if(test MATCHES "^Tour\\..*/1024x640$")
        set_tests_properties("${test}" PROPERTIES FIXTURES_SETUP tour)
    elseif(test MATCHES "^(PressedTwice|PageUpdates|Start)\\.")
        set_tests_properties("${test}" PROPERTIES COST 100)  # long, so they start first
    endif()
endforeach()
# This test checks the whole tour, so it runs after all of the tour's tests.
set_tests_properties(TourStops.ShowEveryScreen PROPERTIES FIXTURES_REQUIRED tour)
