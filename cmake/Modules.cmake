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

# Tells ctest of a test program. One whose tests boot the whole game runs as several shards, "tour_tests/3", so that no
# core waits for it.
function(add_runs_of name folder)
    if(NOT folder MATCHES "^(monkey|peers|tour|client/(cheats|match|ui))")
        add_test(NAME ${name} COMMAND ${name} --gtest_brief=1)
        set_tests_properties(${name} PROPERTIES TIMEOUT 900)
        return()
    endif()
    foreach(shard RANGE 3)
        add_test(NAME ${name}/${shard} COMMAND ${name} --gtest_brief=1)
        set_tests_properties(${name}/${shard} PROPERTIES TIMEOUT 1800
                             ENVIRONMENT "GTEST_TOTAL_SHARDS=4;GTEST_SHARD_INDEX=${shard}")
    endforeach()
endfunction()

# Makes the test program <folder>_tests, such as engine_core_tests, of all sources below tests/<folder>. The optimised
# build makes it only when asked to, for tools/soak.
function(add_tests_of folder)
    sources_below(tests/${folder} sources)
    if(NOT sources)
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
    if(CMAKE_BUILD_TYPE STREQUAL "Play")
        set_target_properties(${name} PROPERTIES EXCLUDE_FROM_ALL ON)
    endif()
    add_runs_of(${name} ${folder})
endfunction()

# Makes the target <folder>_objects of all sources below the folder.
function(compile_folder folder)
    string(REPLACE "/" "_" name ${folder}_objects)
    sources_below(${folder} sources)
    add_library(${name} OBJECT ${sources})
    target_link_libraries(${name} PRIVATE ${ARGN})
    target_precompile_headers(${name} REUSE_FROM precompiled)
    # Compiling needs only the headers of what is used, so it does not wait for those libraries to be linked.
    set_target_properties(${name} PROPERTIES OPTIMIZE_DEPENDENCIES ON)

    # A small file spends most of its time on headers, so the game compiles eight as one. The tests compile each alone, so
    # that one change reaches its test in seconds.
    if(CMAKE_BUILD_TYPE STREQUAL "Play")
        set_target_properties(${name} PROPERTIES UNITY_BUILD ON UNITY_BUILD_UNIQUE_ID SOURCE
                              UNITY_BUILD_CODE_BEFORE_INCLUDE "#include \"cmake/Together.h\"")
        # It warns of anonymous namespaces in included files, which these sources now are.
        target_compile_options(${name} PRIVATE -Wno-subobject-linkage)
    endif()
endfunction()

# add_linked(<name> OBJECTS <object targets> [USES <targets>])
#
# Makes the target that programs link. In the test build it is a shared library, so that twenty test programs do not
# hold twenty copies of the game and a changed source relinks none of them. The optimised game is linked from the
# objects themselves. Never an archive: it would drop the classes that only content names.
function(add_linked name)
    cmake_parse_arguments(PARSE_ARGV 1 linked "" "" "OBJECTS;USES")
    list(TRANSFORM linked_OBJECTS REPLACE ".+" "$<TARGET_OBJECTS:\\0>")
    if(CMAKE_BUILD_TYPE STREQUAL "Play")
        add_library(${name} INTERFACE)
        target_link_libraries(${name} INTERFACE ${linked_OBJECTS} ${linked_USES})
        return()
    endif()
    add_library(${name} SHARED ${linked_OBJECTS})
    target_link_libraries(${name} PUBLIC ${linked_USES})
    target_link_options(${name} PRIVATE -Wl,--no-undefined INTERFACE -Wl,--no-as-needed)
endfunction()

# add_module(<folder> [USES <targets>] [TESTS_USE <targets>])
#
# Makes the target named after the folder (engine/core: engine_core) of all sources below it, and its test program.
function(add_module folder)
    cmake_parse_arguments(PARSE_ARGV 1 module "" "" "USES;TESTS_USE")
    string(REPLACE "/" "_" name ${folder})
    compile_folder(${folder} ${module_USES})
    add_linked(${name} OBJECTS ${name}_objects USES ${module_USES})
    add_tests_of(${folder} ${name} ${module_TESTS_USE})
endfunction()
