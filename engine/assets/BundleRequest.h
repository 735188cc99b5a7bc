#pragma once

#include "engine/assets/Bundle.h"
#include "engine/assets/BundleHash.h"
#include "engine/device/WebRequest.h"

#include <filesystem>
#include <optional>
#include <string>

namespace engine {

// Brings a bundle; a routine can await it. The address is a web address or "file://" and a path. A local folder is read
// where it lies. Anything else is a pack (BundlePack.h), which is cached under its hash unless that is all zero.
class BundleRequest {
public:
    // A CRC of 0 is not checked.
    BundleRequest(std::string address, BundleHash, uint32_t crc);

    static bool IsCached(BundleHash);
    static void RemoveCached(BundleHash);

    bool KeepWaiting() const;
    // Of a network or HTTP error; otherwise empty.
    std::string ErrorText() const;
    // Throws while it is waiting, after such an error, and when the content is no bundle or has another CRC. The cache
    // only ever keeps what has passed.
    Ref<Bundle> TakeBundle();

private:
    std::shared_ptr<AssetCollection> OpenFolder() const;
    std::shared_ptr<AssetCollection> OpenPack() const;
    void CheckCrc(ByteView pack) const;

    std::string m_address;
    BundleHash m_hash;
    uint32_t m_crc;
    // One of these two is set.
    std::filesystem::path m_folder;
    std::optional<WebRequest> m_download;
    bool m_fromCache = false;
    int64_t m_startFrame;
    Ref<Bundle> m_bundle;
};

} // namespace engine
