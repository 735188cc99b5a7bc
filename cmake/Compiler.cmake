set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

if(NOT CMAKE_BUILD_TYPE MATCHES "^(Play|Test)$")
    message(FATAL_ERROR "Configure with 'cmake --preset play' or 'cmake --preset test'.")
endif()
set(DEBUG_LEVEL 1 CACHE STRING "How much a debugger learns: 1 functions and lines, 2 variables, too")
set(CMAKE_CXX_FLAGS_PLAY "-O2 -g${DEBUG_LEVEL}")
# The checks of every pointer are left to the address sanitizer: they double the size of the code and find little more.
set(CMAKE_CXX_FLAGS_TEST "-Og -g${DEBUG_LEVEL} -fPIC -fno-semantic-interposition -fno-omit-frame-pointer -D_GLIBCXX_ASSERTIONS \
-fsanitize=address,undefined,float-cast-overflow -fno-sanitize-recover=all \
-fno-sanitize=null,alignment,vptr,object-size,pointer-overflow")

# Two peers must compute the same match, so no operation on floats may be fused or reordered.
add_compile_options(-ffp-contract=off)

# GCC 12 reports -Wrestrict and -Wmaybe-uninitialized inside the standard library's own strings and optionals, and GCC 14
# -Wstringop-overflow inside its vectors. GCC 13 takes every reference that a temporary facade hands on for one into the
# facade.
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -Wno-restrict -Wno-maybe-uninitialized
                    -Wno-stringop-overflow -Wno-dangling-reference)
# The optimiser has more such false alarms, and none of them may keep a player from playing.
add_compile_options($<$<CONFIG:Test>:-Werror>)
add_compile_options(-fmacro-prefix-map=${PROJECT_SOURCE_DIR}/=)

# Newer compilers choose these by the level of optimisation, and then refuse the precompiled header at another level.
include(CheckCXXCompilerFlag)
check_cxx_compiler_flag(-munroll-only-small-loops CHOOSES_BY_LEVEL)
if(CHOOSES_BY_LEVEL)
    add_compile_options(-munroll-only-small-loops -mvzeroupper)
endif()

add_link_options(-fuse-ld=mold)
set(CMAKE_LINK_DEPENDS_NO_SHARED ON)
include_directories(${PROJECT_SOURCE_DIR})

# With these settings build folders and clones share one cache, precompiled headers included. Without the inode
# cache every compilation would first read and hash the 100 MB of its precompiled header.
find_program(CCACHE ccache REQUIRED)
set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
    CCACHE_INODECACHE=1 CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})

# Programs find the kit library and the content folder beside themselves.
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)
set(CMAKE_LIBRARY_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)
file(MAKE_DIRECTORY ${PROJECT_BINARY_DIR}/bin)
file(CREATE_LINK ${PROJECT_SOURCE_DIR}/content ${PROJECT_BINARY_DIR}/bin/content SYMBOLIC)
