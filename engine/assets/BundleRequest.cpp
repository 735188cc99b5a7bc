/*
 * Brings a bundle from a local folder, the cache or the network. The constructor picks the source;
 * a cached pack goes through the same download as a remote one, only by a file address. Once the
 * waiting is over, TakeBundle makes the collection, either from the folder where it lies or from
 * unpacked bytes held in memory.
 */
#include "engine/assets/BundleRequest.h"

#include "engine/assets/AssetLibrary.h"
#include "engine/assets/BundlePack.h"
#include "engine/base/Crypto.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/device/Folders.h"

namespace engine {

namespace {

std::filesystem::path CacheFile(BundleHash hash)
{
    return Folders::Cache() / "bundles" / hash.ToText();
}

} // namespace

BundleRequest::BundleRequest(std::string address, BundleHash hash, uint32_t crc)
    : m_address(std::move(address))
    , m_hash(hash)
    , m_crc(crc)
    , m_startFrame(Clock::FrameCount())
{
    if (m_address.starts_with(kFileScheme) && Files::FolderExists(m_address.substr(kFileScheme.size()))) {
        m_folder = m_address.substr(kFileScheme.size());
        return;
    }
    m_fromCache = IsCached(hash);
    m_download.emplace(m_fromCache ? std::string(kFileScheme) + CacheFile(hash).string() : m_address);
}

bool BundleRequest::IsCached(BundleHash hash)
{
    return Files::Exists(CacheFile(hash));
}

void BundleRequest::RemoveCached(BundleHash hash)
{
    Files::Delete(CacheFile(hash));
}

bool BundleRequest::KeepWaiting() const
{
    // A folder needs no download; it counts as waiting until the frame changes.
    return m_download ? m_download->KeepWaiting() : Clock::FrameCount() == m_startFrame;
}

std::string BundleRequest::ErrorText() const
{
    return m_download ? m_download->ErrorText() : "";
}

Ref<Bundle> BundleRequest::TakeBundle()
{
    if (KeepWaiting() || (m_download && !m_download->Succeeded()))
        throw Error(Trim(Format("The bundle {0} has not arrived. {1}", m_address, ErrorText())));
    // Later calls give the same bundle. Once that has been unloaded, the reference is empty and a
    // new one is made.
    if (!m_bundle) {
        m_bundle = CreateAsset<Bundle>(m_download ? OpenPack() : OpenFolder());
        m_bundle->SetName(m_address);
    }
    return m_bundle;
}

std::shared_ptr<AssetCollection> BundleRequest::OpenFolder() const
{
    // The CRC is that of the pack, so the folder is packed just for this check.
    if (m_crc != 0)
        CheckCrc(BundlePack::Pack(m_folder));
    return Service<AssetLibrary>().OpenFolder(m_address, m_folder);
}

std::shared_ptr<AssetCollection> BundleRequest::OpenPack() const
{
    const Bytes& pack = m_download->Body();
    OrderedMap<std::string, Bytes> files;
    try {
        if (m_crc != 0)
            CheckCrc(pack);
        files = BundlePack::Unpack(pack);
    } catch (const FormatError&) {
        // A faulty cached pack must go, or the next request for this hash would read it again.
        if (m_fromCache)
            RemoveCached(m_hash);
        throw;
    }

    // A full disk costs only the next download.
    if (!m_fromCache && m_hash != BundleHash())
        Guard([&] { Files::WriteBytes(CacheFile(m_hash), pack); });

    // Made before the return, because the lambda moves the files out and arguments are evaluated
    // in no fixed order.
    FileIndex index(files.Keys());
    return std::make_shared<AssetCollection>(
        m_address, std::move(index), [files = std::move(files)](const std::string& path) { return files.At(path); });
}

void BundleRequest::CheckCrc(ByteView pack) const
{
    if (const uint32_t crc = Crypto::Crc32(pack); crc != m_crc)
        throw FormatError(Format("The bundle {0} has the CRC {1}, not {2}", m_address, crc, m_crc));
}

} // namespace engine
