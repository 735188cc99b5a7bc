# Run as a script at every build, with CONTENT, STREAMING and VERSION set: writes the shipped bundle, its two lists and
# the version that a player sees.
# The bundle is a link to the resources, so an edited file shows at the next start and only the hash waits for a build.
set(name content_vantorgames)

file(GLOB_RECURSE paths RELATIVE ${CONTENT}/resources ${CONTENT}/resources/*)
foreach(path IN LISTS paths)
    file(MD5 ${CONTENT}/resources/${path} file_hash)
    string(APPEND listing "${path} ${file_hash}\n")
endforeach()
string(MD5 hash "${listing}")

file(CONFIGURE OUTPUT ${STREAMING}/AssetBundles/AssetBundles CONTENT [[{"bundles": {"@name@": "@hash@"}}]])
file(CONFIGURE OUTPUT ${STREAMING}/AssetBundleWhiteListTuning.json
     CONTENT [[{"strings": {"array": [{"bundle_name": "@name@", "included_in_build": true}]}}]])
if(NOT EXISTS ${STREAMING}/AssetBundles/${name})
    file(CREATE_LINK ../../content/resources ${STREAMING}/AssetBundles/${name} SYMBOLIC)
endif()

# The number of commits tells builds apart. A downloaded archive has none, and keeps the project's version.
execute_process(COMMAND git --git-dir=${CONTENT}/../.git rev-list --count HEAD
                OUTPUT_VARIABLE commits OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
if(commits)
    set(VERSION ${commits})
endif()
file(CONFIGURE OUTPUT ${STREAMING}/version CONTENT ${VERSION})
