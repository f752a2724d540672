/*
 * Finds the Assets folder, lists its files by key and loads them through the loader of the wanted
 * type. One catalogue, opened at first use, holds the paths, the added texts and weak pointers to
 * what was loaded, all behind one mutex. A load looks there first, runs the loader without the
 * lock and then files the result. Reading ahead does this on workers and hands back strong
 * references, so that the load on the main thread finds the asset ready.
 */
#include "Engine/Assets/Assets.h"

#include <map>
#include <mutex>

#include "Base/Files.h"
#include "Engine/Assets/KnownNames.h"
#include "Engine/Assets/Template.h"
#include "Engine/Audio/Sound.h"
#include "Engine/Drawing/Picture.h"

namespace Engine::Assets {

namespace {

struct Catalogue {
    std::filesystem::path Folder;
    // Sorted, for prefixes. An empty path is a text that was added.
    std::map<std::string, std::filesystem::path, std::less<>> Files;
    // By path below Streaming, with the extension: Streaming/a/b.txt is "a/b.txt".
    std::map<std::string, std::filesystem::path, std::less<>> Shipped;
    // Each key here is in Files too, with an empty path.
    std::map<std::string, std::string, std::less<>> Added;
    // The type is part of the key, since one file can be loaded both as a JsonValue and as a
    // struct. The pointers are weak, so an asset goes when its last holder does.
    std::map<std::pair<std::type_index, std::string>, Weak<const void>> Loaded;
};

// Guards the catalogue, because workers read it too.
std::recursive_mutex& Mutex() {
    // Recursive, because functions that hold it call others that lock again: Open calls Close, and
    // ReadText can reach KeysWithPrefix through ThrowUnknown.
    static std::recursive_mutex mutex;
    return mutex;
}
using Lock = std::lock_guard<std::recursive_mutex>;

// Returns the folder Assets in a place or in one above it; empty if there is none.
std::filesystem::path FindAbove(std::filesystem::path place) {
    while (!std::filesystem::is_directory(place / "Assets")) {
        // The root is its own parent, so without this check the climb would not end there. An
        // empty path stops here too.
        if (!place.has_relative_path()) {
            return {};
        }
        place = place.parent_path();
    }
    return place / "Assets";
}

Catalogue List(const std::filesystem::path& folder) {
    Catalogue assets{.Folder = folder};
    if (!std::filesystem::is_directory(folder)) {
        throw AssetError("There is no folder " + folder.string() + ".");
    }
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file() || entry.path().filename().string().starts_with('.')) {
            continue;
        }
        auto name = entry.path().lexically_relative(folder);
        if (*name.begin() == "Streaming") {
            assets.Shipped.emplace(name.lexically_relative("Streaming").generic_string(), entry.path());
            continue;
        }
        // Drops the last extension only: CardView.prefab.json becomes "CardView.prefab". So a.png
        // and a.json share the key "a", and the second one throws, because emplace keeps the
        // first.
        auto [same, isNew] = assets.Files.emplace(name.replace_extension().generic_string(), entry.path());
        if (!isNew) {
            throw AssetError("Two files have the key \"" + same->first + "\": " + same->second.string() + " and " +
                             entry.path().string() + ".");
        }
    }
    return assets;
}

Catalogue FindAndList() {
    auto folder = FindAbove(std::filesystem::current_path());
    if (folder.empty()) {
        // With an error code a link that can't be read gives an empty path instead of an
        // exception, and the search then ends in the AssetError below.
        std::error_code unknown;
        folder = FindAbove(std::filesystem::read_symlink("/proc/self/exe", unknown).parent_path());
    }
    if (folder.empty()) {
        throw AssetError("There is no folder Assets in or above the working directory and the program's.");
    }
    return List(folder);
}

std::optional<Catalogue>& Opened() {
    static std::optional<Catalogue> assets;
    return assets;
}

// The reference is good until Close or Open, which destroy the catalogue it points into.
Catalogue& Current() {
    if (!Opened()) {
        Opened() = FindAndList();
    }
    return *Opened();
}

// The result points into the characters of the key, so it must not outlive them.
std::string_view WithoutRoot(std::string_view key) {
    constexpr std::string_view root = "Assets/";
    return key.starts_with(root) ? key.substr(root.size()) : key;
}

[[noreturn]] void ThrowUnknown(std::string_view key) {
    throw AssetError("There is no asset \"" + std::string(key) + "\". " + KnownNames(key, KeysWithPrefix("")));
}

}  // namespace

void Open(const std::filesystem::path& folder) {
    const Lock lock(Mutex());
    // Listed first, so that the previous folder stays open if this one can't be used.
    auto assets = List(folder);
    Close();
    Opened() = std::move(assets);
}

void Close() {
    const Lock lock(Mutex());
    // Assets that somebody still holds stay good, as the catalogue has weak pointers to them.
    Opened().reset();
}

const std::filesystem::path& Folder() {
    const Lock lock(Mutex());
    return Current().Folder;
}

bool Contains(std::string_view key) {
    const Lock lock(Mutex());
    return Current().Files.contains(WithoutRoot(key));
}

std::vector<std::string> KeysWithPrefix(std::string_view prefix) {
    const Lock lock(Mutex());
    prefix = WithoutRoot(prefix);
    std::vector<std::string> keys;
    const auto& files = Current().Files;
    // Keys with one prefix lie side by side in the sorted map, so the walk starts at the first
    // candidate and stops at the first key that differs. An empty prefix gives all keys.
    for (auto file = files.lower_bound(prefix); file != files.end() && file->first.starts_with(prefix); ++file) {
        keys.push_back(file->first);
    }
    return keys;
}

std::string FindNamed(std::string_view name) {
    const Lock lock(Mutex());
    std::string found;
    for (const auto& [key, file] : Current().Files) {
        // Without a slash rfind returns npos, and adding 1 wraps to 0, which takes the whole key.
        auto last = std::string_view(key).substr(key.rfind('/') + 1);
        // Compares up to the first dot, so "Round/Card/CardView.prefab" is named CardView. Added
        // texts have no file and count as JSON.
        if (last.substr(0, last.find('.')) != name || (!file.empty() && file.extension() != ".json")) {
            continue;
        }
        if (!found.empty()) {
            throw AssetError("Both \"" + found + "\" and \"" + key + "\" are named " + std::string(name) +
                             ": give the key of the one that is meant.");
        }
        found = key;
    }
    return found;
}

std::string ReadText(std::string_view key) {
    key = WithoutRoot(key);
    std::filesystem::path path;
    {
        const Lock lock(Mutex());
        const auto& assets = Current();
        // Must come before the search in Files, where an added key has an empty path that can't be
        // read.
        if (auto added = assets.Added.find(key); added != assets.Added.end()) {
            return added->second;
        }
        auto file = assets.Files.find(key);
        if (file == assets.Files.end()) {
            ThrowUnknown(key);
        }
        // Copied out, so that the file is read without holding the lock.
        path = file->second;
    }
    try {
        return Files::Read(path);
    } catch (const IoError& error) {
        // Callers such as LoadOrSubstitute catch AssetError alone. The original error is kept as
        // the cause.
        throw AssetError(error.Message(), std::current_exception());
    }
}

std::filesystem::path FileOf(std::string_view key) {
    const Lock lock(Mutex());
    const auto& files = Current().Files;
    auto file = files.find(WithoutRoot(key));
    return file == files.end() ? std::filesystem::path() : file->second;
}

void Add(std::string key, std::string text) {
    const Lock lock(Mutex());
    auto& assets = Current();
    // Makes the key known to Contains and KeysWithPrefix, and hides the path of a file that has
    // the same one. It has to come before the next line, which moves the key away.
    assets.Files[key].clear();
    assets.Added[std::move(key)] = std::move(text);
    // Assets that were read before may have used another text for this key.
    assets.Loaded.clear();
}

Ref<const void> Detail::Load(std::string_view key, std::type_index type, LoadFunction load) {
    std::pair place(type, std::string(WithoutRoot(key)));
    const auto find = [&] {
        const auto& loaded = Current().Loaded;
        const auto known = loaded.find(place);
        // An asset that nobody holds any more gives null here, just like one that was not loaded.
        return known == loaded.end() ? nullptr : known->second.lock();
    };
    {
        const Lock lock(Mutex());
        if (auto known = find()) {
            return known;
        }
    }
    // Not under the lock, so that workers can read side by side. The loader may load other assets.
    auto asset = load(place.second);
    const Lock lock(Mutex());
    // Another thread may have loaded the same asset meanwhile. The first one filed wins, so that
    // its holders share one object.
    if (auto same = find()) {
        return same;
    }
    // Entries of assets that are gone are swept out here, so the map doesn't grow with each key
    // that was ever used.
    std::erase_if(Current().Loaded, [](const auto& one) { return one.second.expired(); });
    Current().Loaded[std::move(place)] = asset;
    return asset;
}

// Must be called from within a catch block, because it takes the current exception as the cause.
void Detail::ThrowBroken(std::string_view key, const JsonError& error) {
    auto file = FileOf(key);
    throw AssetError((file.empty() ? std::string(key) : file.string()) + ": " + error.Message(),
                     std::current_exception());
}

namespace {

// Collects the assets that an asset names, as far as they lie in files.
class Ahead {
public:
    using Reader = Ref<const void> (*)(const std::string& name);
    // Pictures and sounds take long to decode, so each of them gets a worker.
    std::vector<std::pair<Reader, std::string>> Media;
    // These strong references keep the weak ones in the catalogue alive until the result is
    // dropped.
    std::vector<Ref<const void>> Read;

    void Add(std::string_view name) {
        // Also ends circles: if A names B and B names A, the second visit to A returns here.
        if (!_seen.emplace(name).second) {
            return;
        }
        // A name without a file has no extension and goes to the pictures below.
        const auto kind = FileOf(name).extension();
        if (kind == ".json") {
            try {
                const auto document = Load<JsonValue>(name);
                Read.push_back(document);
                AddNamedIn(*document);
            } catch (const AssetError&) {
                // Whoever loads this asset later gets the error.
            }
        } else if (kind == ".ogg" || kind == ".wav") {
            Media.emplace_back([](const std::string& key) -> Ref<const void> { return Load<Sound>(key); }, name);
        } else {
            // Pictures in Assets/Pictures/ can be named without that folder.
            Media.emplace_back(
                [](const std::string& key) -> Ref<const void> { return PictureStore::Shared().FindInFiles(key); },
                name);
        }
    }

private:
    // Walks through the whole document and follows the strings that are keys; other texts are
    // passed over. The names of members are not looked at.
    void AddNamedIn(const JsonValue& json) {
        if (const auto* text = json.if_string()) {
            if (Contains(*text) || Contains("Pictures/" + std::string(*text))) {
                Add(*text);
            }
        } else if (const auto* list = json.if_array()) {
            std::ranges::for_each(*list, [this](const JsonValue& item) { AddNamedIn(item); });
        } else if (const auto* object = json.if_object()) {
            for (const auto& [name, member] : *object) {
                AddNamedIn(member);
            }
        }
    }

    std::set<std::string, std::less<>> _seen;
};

Task<std::vector<Ref<const void>>> ReadAllAsync(std::string key) {
    // One worker walks through the JSON files, since each of them has to be read before the names
    // in it are known.
    auto ahead = co_await Workers::Run([key] {
        Ahead all;
        all.Add(key);
        return all;
    });
    std::vector<Task<Ref<const void>>> reading;
    for (const auto& [read, name] : ahead.Media) {
        // All are started before the first is awaited below, so they run side by side.
        reading.push_back(Workers::Run([read, name] { return read(name); }));
    }
    for (auto& one : reading) {
        // Settled turns a failure into an outcome, so one broken picture doesn't stop the rest.
        auto outcome = co_await Settled(std::move(one));
        if (outcome.IsCompleted()) {
            ahead.Read.push_back(outcome.Value());
        }
    }
    co_return std::move(ahead.Read);
}

}  // namespace

Task<Ref<const void>> ReadAheadAsync(std::string key, CancellationToken token) {
    // Begun before the frame is awaited, so the workers already have that time.
    auto reading = Settled(ReadAllAsync(std::move(key)));
    co_await NextFrame(token);
    auto read = co_await Attached(std::move(reading), token);
    co_await MainThread();
    // The token may have been cancelled while the task changed threads.
    token.ThrowIfCancelled();
    // The whole list is wrapped in one reference, and whoever holds it keeps all of these assets
    // loaded. If reading ahead failed, it is null and the later Load meets the error itself.
    co_return read.IsCompleted() ? std::make_shared<const std::vector<Ref<const void>>>(read.Value()) : nullptr;
}

// The innermost living collector. Each one remembers the one around it, which makes a stack.
static Detail::Substitutions* substitutions = nullptr;

Detail::Substitutions::Substitutions() : _outer(std::exchange(substitutions, this)) {}

Detail::Substitutions::~Substitutions() {
    // Correct only if collectors end in the reverse order of their making, as local variables do.
    substitutions = _outer;
}

void Detail::Substitutions::Add(const AssetError& error) {
    if (substitutions) {
        substitutions->Reasons.push_back(error.Message());
    } else {
        ReportUnhandled(std::make_exception_ptr(error));
    }
}

Task<InstanceHandle> InstantiateAsync(std::string key, Handle<SceneObject> parent, CancellationToken token) {
    auto original = co_await LoadAsync<Template<>>(std::move(key), std::move(token));
    // If there was a parent and it is gone, Get() ends this as cancelled.
    auto* above = parent.Life() ? parent.Get() : nullptr;
    // The handle keeps the template too, so further instances of the same key find it loaded as
    // long as this one is held.
    co_return InstanceHandle{Instantiate(original.Result, above), original.Result};
}

Task<std::string> ReadShippedText(std::string path, CancellationToken token) {
    co_await NextFrame(std::move(token));
    const auto& shipped = Current().Shipped;
    auto file = shipped.find(path);
    if (file == shipped.end()) {
        throw IoError("Failed to load file from StreamingAssets: " + path + ". Error: There is no such file in " +
                      (Folder() / "Streaming").string() + ".");
    }
    co_return Files::Read(file->second);
}

}  // namespace Engine::Assets

namespace Engine {

void InstanceHandle::Release() {
    Destroy(Result);
    // Lets go of the template as well, which is freed if nobody else holds it.
    Original.reset();
}

// Lets texts show pictures by their key. Those in Assets/Pictures/ can be named without that folder.
static const bool arePicturesFound = [] {
    // Runs during start-up, before main; the bool exists to give this assignment a place. The path
    // is looked up anew at each call, so another folder opened later is respected.
    PictureStore::Shared().FindFile = [](std::string_view name) -> std::optional<std::filesystem::path> {
        auto file = Assets::FileOf(name);
        if (file.empty()) {
            file = Assets::FileOf("Pictures/" + std::string(name));
        }
        auto kind = file.extension();
        // Other kinds count as not found, so that a sound or a JSON file with that key isn't taken
        // for a picture.
        return kind == ".svg" || kind == ".png" || kind == ".jpg" ? std::optional(file) : std::nullopt;
    };
    return true;
}();

Ref<const Picture> AssetLoader<Picture>::Load(const std::string& key) {
    Ref<const Picture> picture;
    try {
        picture = PictureStore::Shared().Find(key);
    } catch (const IoError& error) {
        throw AssetError(error.Message(), std::current_exception());
    }
    if (!picture) {
        throw AssetError("\"" + key + "\" is no picture and no emoji. " + KnownNames(key, Assets::KeysWithPrefix("")));
    }
    return picture;
}

// LoadOrSubstitute finds this function by its name and prefers it to an empty picture.
Ref<const Picture> AssetLoader<Picture>::StandIn() {
    return PictureStore::Shared().Find("🖼️");
}

Ref<const JsonValue> AssetLoader<JsonValue>::Load(const std::string& key) {
    try {
        return std::make_shared<const JsonValue>(Json::Parse(Assets::ReadText(key)));
    } catch (const JsonError& error) {
        // Does not return, so no value is needed after it. An unknown key leaves ReadText as an
        // AssetError and passes by this catch.
        Assets::Detail::ThrowBroken(key, error);
    }
}

}  // namespace Engine
