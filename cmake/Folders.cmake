# Sources are found by themselves: add a file or a folder and it is built.

# What nearly every source file includes. Compiled once, it takes three quarters off the time of each file. Files
# include what they need all the same.
set(common_headers <algorithm> <cmath> <fmt/format.h> <functional> <map> <stdexcept> <unordered_map> <variant>
                   <platform/objects/Component.h> <platform/tasks/Waits.h> <platform/data/Registry.h>
                   <platform/log/Log.h>)

# All folders of src/ that `game_folder` has built.
set(game_folders "" CACHE INTERNAL "")

# A folder of the game. Object libraries keep types that register themselves from being dropped by the linker.
function(game_folder name)
    cmake_parse_arguments(arg "" "" "EXCEPT" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.cpp)
    foreach(file IN LISTS arg_EXCEPT)
        list(REMOVE_ITEM sources ${CMAKE_SOURCE_DIR}/src/${name}/${file})
    endforeach()
    if(NOT sources)
        return()
    endif()
    add_library(${name} OBJECT ${sources})
    target_precompile_headers(${name} REUSE_FROM platform)
    target_link_libraries(${name} PUBLIC platform)
    set(game_folders ${game_folders} ${name} CACHE INTERNAL "")
endfunction()

# Tests need to be compiled quickly, not to run quickly. They run in the root folder, and name their files from there:
# ccache tells the compiler where these are from the build folder.
cmake_path(RELATIVE_PATH CMAKE_SOURCE_DIR BASE_DIRECTORY ${CMAKE_BINARY_DIR} OUTPUT_VARIABLE root)
set(test_options $<$<CONFIG:Game>:-O0> -fmacro-prefix-map=${root}/=)

# The precompiled header of all tests.
function(test_header)
    file(CONFIGURE OUTPUT header.cpp CONTENT "")
    add_library(test_header OBJECT ${CMAKE_CURRENT_BINARY_DIR}/header.cpp)
    target_precompile_headers(test_header PRIVATE <gtest/gtest.h> ${common_headers})
    target_compile_options(test_header PRIVATE ${test_options})
    target_link_libraries(test_header PRIVATE platform GTest::gtest)
endfunction()

# The tests of one folder of src/: one program, in which each test runs as a process of its own, in the root folder.
function(game_tests folder)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
    add_executable(${folder}_tests ${sources} ${CMAKE_SOURCE_DIR}/tests/main.cpp)
    target_include_directories(${folder}_tests PRIVATE ${CMAKE_SOURCE_DIR}/tests)
    target_precompile_headers(${folder}_tests REUSE_FROM test_header)
    target_compile_options(${folder}_tests PRIVATE ${test_options})
    target_link_libraries(${folder}_tests PRIVATE ${ARGN} GTest::gtest GTest::gmock)
    gtest_discover_tests(${folder}_tests DISCOVERY_MODE PRE_TEST TEST_PREFIX ${folder}.
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} PROPERTIES TIMEOUT 600)
endfunction()

# What one folder of bench/ measures: the program build/game/bench/<folder>.
function(game_benches folder)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
    add_executable(${folder}_benches ${sources})
    set_target_properties(${folder}_benches PROPERTIES OUTPUT_NAME ${folder})
    target_link_libraries(${folder}_benches PRIVATE ${ARGN} benchmark::benchmark_main)
endfunction()

# The folders that stand beside this file.
function(folders_here result)
    file(GLOB entries CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} *)
    foreach(entry IN LISTS entries)
        if(IS_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}/${entry})
            list(APPEND folders ${entry})
        endif()
    endforeach()
    set(${result} ${folders} PARENT_SCOPE)
endfunction()
