# Read by ctest once it knows all tests.
foreach(test IN LISTS brakmoor-tests_TESTS)
    if(test MATCHES "^Tour\\..*/1024x640$")
        set_tests_properties("${test}" PROPERTIES FIXTURES_SETUP tour)
    elseif(test MATCHES "^(PressedTwice|SeenAnew|Start)\\.")
        set_tests_properties("${test}" PROPERTIES COST 100)  # long, so they begin first
    endif()
endforeach()
# The last word on the tour is said after all of its tests.
set_tests_properties(TourStops.ShowEveryScreen PROPERTIES FIXTURES_REQUIRED tour)
