# Run as a script at every build, with CONTENT and STREAMING set: writes the shipped bundle and its two lists.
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
