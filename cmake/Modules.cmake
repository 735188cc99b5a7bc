enable_testing()

# Makes the target <name>, whose precompiled <header> other targets reuse.
function(add_precompiled_header name header)
    file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/empty.cpp CONTENT "")
    add_library(${name} OBJECT ${PROJECT_BINARY_DIR}/empty.cpp)
    target_precompile_headers(${name} PRIVATE <${header}>)
endfunction()

add_precompiled_header(precompiled engine/Precompiled.h)
add_precompiled_header(precompiled_for_tests tests/support/Precompiled.h)
target_link_libraries(precompiled_for_tests PRIVATE GTest::gmock)

function(sources_below folder result)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${folder}/*.cpp)
    set(${result} ${sources} PARENT_SCOPE)
endfunction()

# Makes the test program <folder>_tests, such as engine_core_tests, of all sources below tests/<folder>.
function(add_tests_of folder)
    sources_below(tests/${folder} sources)
    if(NOT sources OR NOT CMAKE_BUILD_TYPE STREQUAL "Test")
        return()
    endif()
    string(REPLACE "/" "_" name ${folder}_tests)
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE ${ARGN} GTest::gmock GTest::gtest_main)
    if(EXISTS ${PROJECT_SOURCE_DIR}/tests/${folder}/Precompiled.h)
        target_precompile_headers(${name} PRIVATE <tests/${folder}/Precompiled.h>)
    else()
        target_precompile_headers(${name} REUSE_FROM precompiled_for_tests)
    endif()
    add_test(NAME ${name} COMMAND ${name} --gtest_brief=1)
    set_tests_properties(${name} PROPERTIES TIMEOUT 600)
endfunction()

# add_module(<folder> [USES <targets>] [TESTS_USE <targets>])
#
# Makes the target named after the folder (engine/core: engine_core) of all sources below it, and its test program.
# Modules are linked as objects, not as archives, because an archive would drop the classes that only content names.
function(add_module folder)
    cmake_parse_arguments(PARSE_ARGV 1 module "" "" "USES;TESTS_USE")
    string(REPLACE "/" "_" name ${folder})
    sources_below(${folder} sources)
    add_library(${name}_objects OBJECT ${sources})
    target_link_libraries(${name}_objects PRIVATE ${module_USES})
    target_precompile_headers(${name}_objects REUSE_FROM precompiled)

    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE $<TARGET_OBJECTS:${name}_objects> ${module_USES})
    add_tests_of(${folder} ${name} ${module_TESTS_USE})
endfunction()
