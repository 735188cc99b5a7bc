/*
 * Fetches other players' pictures and hands them to callbacks as sprites. Prioritize answers from
 * the disk when it can and otherwise puts the request at the front of a queue. OnUpdate starts at
 * most one download a frame, which asks the social network for an address, loads the picture from
 * there, saves it and ends in Finish. The queue holds a request until its answer, while the set of
 * pending keys limits how many run at once and keeps a key from being fetched twice at the same
 * time.
 */
#include "client/ui/social/profile/TextureCachingSystem.h"

#include "client/services/TimeLimit.h"
#include "engine/base/Crypto.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/data/Json.h"
#include "engine/device/Folders.h"
#include "engine/render/Pictures.h"
#include "engine/render/Sprite.h"
#include "platform/social_network/SocialNetwork.h"

#include <algorithm>

REGISTER_CLASS(TextureCachingSystem);

namespace {

using platform::SocialNetwork;

// Compared with the pending keys: with five under way, a sixth waits in the queue until one
// finishes.
constexpr size_t kMostDownloads = 5;
constexpr double kDaysToKeep = 7;
// Other players choose what comes, and a small file can unpack to gigabytes. What is asked for measures 128 by 128.
constexpr size_t kMostBytes = 128 * 1024;
constexpr int kLongestSide = 512;

// A key comes from another player's record, and goes into the path of a request.
bool IsAccountId(std::string_view key)
{
    return !key.empty() && std::ranges::all_of(key, [](char c) { return c >= '0' && c <= '9'; });
}

// Empty for a file that is missing or out of date.
Bytes ReadCacheFile(const Files::Path& path)
{
    try {
        // A file written on the 1st at noon serves until the 8th at noon, and after that counts as
        // missing.
        if (Files::Exists(path) && Files::LastWriteTime(path) + TimeSpan::FromDays(kDaysToKeep) >= Clock::UtcNow())
            return Files::ReadBytes(path);
    } catch (const FileError& error) {
        Log::Warning(error.what());
    }
    return {};
}

void SaveCacheFile(const Files::Path& path, ByteView bytes)
{
    // A failed write costs only a later download, since the picture itself still reaches its
    // callback.
    try {
        Files::WriteBytes(path, bytes);
    } catch (const FileError& error) {
        Log::Warning(error.what());
    }
}

// Empty unless the answer names a secure one.
std::string PictureAddress(const std::string& answer)
{
    if (answer.empty())
        return {};
    try {
        const std::string address = Json::Parse(answer).At("data").At("url").AsText();
        return address.starts_with("https://") ? address : "";
    } catch (const Error& error) {
        Log::Warning(Format("The address of a picture cannot be read: {0}", error.what()));
        return {};
    }
}

} // namespace

void TextureCachingSystem::OnAwake()
{
    m_KnownToFailTexture = CreateAsset<Texture>();
}

std::filesystem::path TextureCachingSystem::GetFilePath(const std::string& key)
{
    // The digest gives a name of 40 hex digits whatever the key holds, so no character of the key
    // gets into the path.
    return Folders::Cache() / "CachingTextures" / Crypto::ToHex(Crypto::Sha1(AsBytes(key)));
}

void TextureCachingSystem::Prioritize(const std::string& key, const TextureRequestResult& callback)
{
    const Ref<TextureCachingSystem> cache = Instance();
    if (!cache)
        return;
    if (!IsAccountId(key))
        return callback(false, key, nullptr);
    // A missing or outdated file reads as no bytes, which make no picture, and the request goes on
    // to the queue.
    if (const Ref<Sprite> picture = cache->ByteToTexture(ReadCacheFile(GetFilePath(key))))
        return callback(true, key, picture);

    // If the key is already being fetched, that download goes on, and Finish finds this new
    // request by the key and answers its callback.
    cache->m_downloadQueue.remove_if([&](const Request& request) { return request.key == key; });
    cache->m_downloadQueue.push_front({key, callback});
}

void TextureCachingSystem::Deprioritize(const std::string& key, bool removeCallback)
{
    if (!Instance())
        return;
    std::list<Request>& queue = Instance()->m_downloadQueue;
    const auto request = Instance()->Find(key);
    if (request == queue.end())
        return;
    if (removeCallback)
        request->callback = {};
    queue.splice(queue.end(), queue, request);
}

std::list<TextureCachingSystem::Request>::iterator TextureCachingSystem::Find(const std::string& key)
{
    return std::ranges::find(m_downloadQueue, key, &Request::key);
}

void TextureCachingSystem::OnUpdate()
{
    if (m_downloadQueue.empty() || m_pendingTasks.size() >= kMostDownloads)
        return;
    const std::string key = m_downloadQueue.front().key;
    // Once everything that waits has been started, the front of the queue is a key under way. The
    // insert then fails, and it is not started again.
    if (!m_pendingTasks.insert(key).second)
        return;
    // Moved to the back with its callback kept, so that the next frame finds another key in front.
    Deprioritize(key, false);
    StartRoutine(Download(key));
}

Routine TextureCachingSystem::Download(std::string key)
{
    // Shared with the callback, which may still run after this routine has been stopped. The
    // optional tells an answer that is empty from one that has not come.
    const auto answer = std::make_shared<std::optional<std::string>>();
    const Callback<const SocialNetwork::GraphResult&> keep = [answer](const SocialNetwork::GraphResult& result) {
        *answer = result.rawResult;
    };
    SocialNetwork::Current().Get(key + "/picture?type=square&height=128&width=128&redirect=0",
                                 WithTimeLimit(TimeLimit::kForService, keep));
    co_await Until([&] { return answer->has_value(); });

    Ref<Sprite> picture;
    if (const std::string address = PictureAddress(**answer); !address.empty()) {
        const WebRequest request = UrlToRequest(address);
        co_await Until([&] { return request.IsDone(); });
        if (request.Succeeded())
            picture = ByteToTexture(request.Body());
        // Saved after decoding, so bytes that are no picture do not reach the disk.
        if (picture)
            SaveCacheFile(GetFilePath(key), request.Body());
    }
    // Reached after a failure as well, because the request must leave the queue and free its place
    // among the pending ones.
    Finish(key, picture);
}

Ref<Sprite> TextureCachingSystem::ByteToTexture(ByteView bytes)
{
    if (bytes.size() > kMostBytes)
        return {};
    // Equal bytes share one sprite, even under different keys. A failed decoding leaves an empty
    // entry, so the same bytes are tried again next time.
    Ref<Sprite>& picture = m_picturesByDigest[Crypto::ToHex(Crypto::Sha1(bytes))];
    if (picture)
        return picture;
    if (const Ref<Texture> texture = Pictures::Decode(bytes, kLongestSide))
        picture = CreateAsset<Sprite>(texture);
    return picture;
}

void TextureCachingSystem::Finish(const std::string& key, Ref<Sprite> picture)
{
    // Needs a request with this key in the queue. Prioritize may replace it but puts a new one in
    // at once, and nothing else removes it.
    const auto request = Find(key);
    // Copied, and called after both removals, so that a callback can ask for the same key again
    // without meeting its old request.
    const TextureRequestResult callback = request->callback;
    m_downloadQueue.erase(request);
    m_pendingTasks.erase(key);
    callback(static_cast<bool>(picture), key, picture);
}
