#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"
#include "engine/device/WebRequest.h"

#include <filesystem>
#include <functional>
#include <list>
#include <map>
#include <set>

namespace engine {
class Sprite;
class Texture;
} // namespace engine

// Other players' pictures, by their ids in the social network. It keeps each on disk for a week, and fetches the others
// a few at a time, what was asked for last first. Without an instance nothing happens.
class TextureCachingSystem : public PersistentSingleton<TextureCachingSystem> {
public:
    using TextureRequestResult = Callback<bool /*success*/, const std::string& /*key*/, Ref<Sprite>>;

    // A picture on disk comes inside the call. The callback replaces one that is waiting for the same key.
    static void Prioritize(const std::string& key, const TextureRequestResult&);
    // Without its callback the picture is still fetched, for the next who asks.
    static void Deprioritize(const std::string& key, bool removeCallback);
    // Stands for a picture that is known not to load.
    static Ref<Texture> KnownToFailTexture() { return Instance() ? Instance()->m_KnownToFailTexture : nullptr; }
    static std::filesystem::path GetFilePath(const std::string& key);

    // A test leads the addresses to files.
    std::function<WebRequest(const std::string& url)> UrlToRequest = [](const auto& url) { return WebRequest(url); };

private:
    struct Request {
        std::string key;
        TextureRequestResult callback;
    };

    void OnAwake() override;
    void OnUpdate() override;

    std::list<Request>::iterator Find(const std::string& key);
    Routine Download(std::string key);
    // Empty for what is no picture.
    Ref<Sprite> ByteToTexture(ByteView);
    void Finish(const std::string& key, Ref<Sprite> picture);

    Ref<Texture> m_KnownToFailTexture;
    // The most urgent first. A request stays here until it is answered.
    std::list<Request> m_downloadQueue;
    std::set<std::string> m_pendingTasks;
    // The engine keeps a picture for the whole run, and a list asks again whenever a row scrolls into view.
    std::map<std::string, Ref<Sprite>> m_picturesByDigest;

    BOOST_DESCRIBE_CLASS(TextureCachingSystem, (PersistentSingleton<TextureCachingSystem>), (), (), ())
};
