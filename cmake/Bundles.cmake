# Run as a script at every build, with PROJECT, STREAMING and VERSION set: writes the version that a player sees, the
# shipped bundle with its two lists, and the edition that two friends' games must have in common.
# The bundle is a link to the resources, so an edited file shows at the next start. Only its hash and the edition wait for
# a build.
set(name content_vantorgames)

# The number of commits tells builds apart. A downloaded archive has none, and keeps the project's version.
execute_process(COMMAND git --git-dir=${PROJECT}/.git rev-list --count HEAD
                OUTPUT_VARIABLE commits OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
if(commits)
    set(VERSION ${commits})
endif()
file(CONFIGURE OUTPUT ${STREAMING}/version CONTENT ${VERSION})

# The rest takes half a second, and most builds change nothing. It goes by when a file came here (-cnewer), because those
# of an unpacked archive keep the date of their writing.
execute_process(COMMAND find client cmake content engine kit platform -cnewer ${STREAMING}/edition -print -quit
                WORKING_DIRECTORY ${PROJECT} OUTPUT_VARIABLE changed ERROR_QUIET)
if(EXISTS ${STREAMING}/edition AND NOT changed)
    return()
endif()

# digest(<variable> <endings> <folder>...)
#
# Of the names and contents of all files with one of these endings. Hidden ones are an editor's, and may be unreadable.
function(digest variable endings)
    list(TRANSFORM ARGN REPLACE ".+" "${PROJECT}/\\0/*")
    file(GLOB_RECURSE paths RELATIVE ${PROJECT} ${ARGN})
    list(FILTER paths INCLUDE REGEX "/[^./][^/]*(${endings})$")
    foreach(path IN LISTS paths)
        file(MD5 ${PROJECT}/${path} hash)
        string(APPEND listing "${path} ${hash}\n")
    endforeach()
    string(MD5 hash "${listing}")
    set(${variable} ${hash} PARENT_SCOPE)
endfunction()

digest(hash "" content/resources)
file(CONFIGURE OUTPUT ${STREAMING}/AssetBundles/AssetBundles CONTENT [[{"bundles": {"@name@": "@hash@"}}]])
file(CONFIGURE OUTPUT ${STREAMING}/AssetBundleWhiteListTuning.json
     CONTENT [[{"strings": {"array": [{"bundle_name": "@name@", "included_in_build": true}]}}]])
if(NOT EXISTS ${STREAMING}/AssetBundles/${name})
    file(CREATE_LINK ../../content/resources ${STREAMING}/AssetBundles/${name} SYMBOLIC)
endif()

# Each game works out a match for itself, so two see the same one only if code and values are the same. Texts, pictures
# and the history may differ.
digest(edition "\\.(asset|cpp|h|json|mesh|scene|template)" client content engine kit platform)
file(WRITE ${STREAMING}/edition ${edition})
