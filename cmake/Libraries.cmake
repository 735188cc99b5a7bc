# Every outside library. Their Debian packages are listed in tools/packages.txt.
find_package(Boost 1.81 CONFIG REQUIRED COMPONENTS json)
find_package(OpenSSL REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
find_package(meshoptimizer REQUIRED)
find_package(PkgConfig REQUIRED)

# Makes the target lib::<name>. The package's own definitions and options are left out: a source file compiled with
# other ones than the precompiled header cannot use it.
function(find_packaged_library name package)
    pkg_check_modules(${name} REQUIRED ${package})
    add_library(lib::${name} INTERFACE IMPORTED GLOBAL)
    target_include_directories(lib::${name} INTERFACE ${${name}_INCLUDE_DIRS})
    target_link_libraries(lib::${name} INTERFACE ${${name}_LINK_LIBRARIES})
endfunction()

add_library(lib::json INTERFACE IMPORTED GLOBAL)
target_link_libraries(lib::json INTERFACE $<LINK_ONLY:Boost::json>)
add_library(lib::meshoptimizer INTERFACE IMPORTED GLOBAL)
target_link_libraries(lib::meshoptimizer INTERFACE $<LINK_ONLY:meshoptimizer::meshoptimizer>)
