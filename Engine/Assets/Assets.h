#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "Base/Clock.h"
#include "Base/Handle.h"
#include "Base/Json.h"

namespace Engine {

using namespace Base;

class SceneObject;

// An unknown key, a broken file, or an asset of another type. The message names the file and the place in it.
class AssetError : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "AssetException"; }
};

// How assets of a type are read. Described structs are JSON files in the stored dialect; for all else specialise it
// beside the type:
//
//     template <>
//     struct AssetLoader<Sound> {
//         static Ref<const Sound> Load(const std::string& key) { return Sound::Read(Assets::ReadText(key)); }
//     };
template <class T>
struct AssetLoader;

// An asset that was loaded by key. Copies of Result stay good after Release().
template <class T>
struct AssetHandle {
    Ref<const T> Result;
    void Release() { Result.reset(); }
};

// An object made from a template by key. Releasing destroys it; twice is harmless.
struct InstanceHandle {
    Handle<SceneObject> Result;
    Ref<const void> Original;
    void Release();
};

// What is authored reaches the game by key: the path below Assets/ without its last extension. Keys compare exactly; a
// leading "Assets/" is dropped. An asset is read once as long as somebody holds it: the catalogue itself keeps nothing.
// Main thread only, but what workers read ahead.
namespace Assets {

// Lists the folder; two files with one key throw. Without a call, the first use opens the folder Assets in or above the
// working directory, else in or above the program's.
void Open(const std::filesystem::path& folder);
// Forgets the folder and all that was loaded or added; the next use begins anew.
void Close();
const std::filesystem::path& Folder();

bool Contains(std::string_view key);
// Sorted.
std::vector<std::string> KeysWithPrefix(std::string_view prefix);
// The JSON file of that name, wherever it lies: "CardView" finds "Round/Card/CardView.prefab". Empty if there is none;
// two throw an AssetError.
std::string FindNamed(std::string_view name);
// The whole file; throws an AssetError for an unknown key.
std::string ReadText(std::string_view key);
// The file of an asset, for code that reads it itself. Empty for an unknown key and for an asset that Add brought.
std::filesystem::path FileOf(std::string_view key);
// An asset without a file; hides one with the same key. For tests and generated settings.
void Add(std::string key, std::string text);

namespace Detail {
using LoadFunction = Ref<const void> (*)(const std::string& key);
Ref<const void> Load(std::string_view key, std::type_index type, LoadFunction load);
[[noreturn]] void ThrowBroken(std::string_view key, const JsonError& error);

// While this lives, it collects the errors of assets that Substitute had to replace, for a caller that knows where they
// are named. Without it, each error is reported at once.
class Substitutions {
public:
    Substitutions();
    ~Substitutions();
    Substitutions(const Substitutions&) = delete;
    static void Add(const AssetError& error);

    std::vector<std::string> Reasons;

private:
    Substitutions* _outer;
};
}  // namespace Detail

// Loads an asset at once, for loaders and start-up; the game awaits LoadAsync.
template <class T>
Ref<const T> Load(std::string_view key) {
    return std::static_pointer_cast<const T>(Detail::Load(
        key, typeid(T), [](const std::string& name) -> Ref<const void> { return AssetLoader<T>::Load(name); }));
}

// For assets that templates and settings name: if one can't be loaded, this reports it and returns a stand-in, so that
// everything around the asset still works. The stand-in is that of the loader, else an empty asset, or null for a type
// that can't be empty.
template <class T>
Ref<const T> LoadOrSubstitute(std::string_view key) {
    try {
        return Load<T>(key);
    } catch (const AssetError& error) {
        Detail::Substitutions::Add(error);
    }
    if constexpr (requires { AssetLoader<T>::StandIn(); }) {
        return AssetLoader<T>::StandIn();
    } else if constexpr (std::default_initializable<T>) {
        return std::make_shared<const T>();
    } else {
        return nullptr;
    }
}

// Workers read the file of a key and what it names, and decode the pictures and sounds. Load is quick while the result
// is held. Takes at least one frame, and comes back on the main thread; what can't be read is left to Load.
Task<Ref<const void>> ReadAheadAsync(std::string key, CancellationToken token = {});

// Takes at least one frame, also when the asset is at hand.
template <class T>
Task<AssetHandle<T>> LoadAsync(std::string key, CancellationToken token = {}) {
    [[maybe_unused]] auto read = co_await ReadAheadAsync(key, std::move(token));
    co_return AssetHandle<T>{Load<T>(key)};
}

// Below `parent`, or at the root of the scene. A parent that is destroyed meanwhile ends the task as cancelled.
Task<InstanceHandle> InstantiateAsync(std::string key, Handle<SceneObject> parent = {}, CancellationToken token = {});

// A file of Assets/Streaming/ by its path there, extension included. Takes at least one frame. A missing one fails
// with an IoError, as files do elsewhere: who has a default goes on without it.
Task<std::string> ReadShippedText(std::string path, CancellationToken token = {});

}  // namespace Assets

// A document without a type of its own.
template <>
struct AssetLoader<JsonValue> {
    static Ref<const JsonValue> Load(const std::string& key);
};

template <class T>
struct AssetLoader {
    static_assert(Described::Class<T>, "Describe the struct, or specialise AssetLoader beside the type.");
    static Ref<const T> Load(const std::string& key) {
        try {
            return std::make_shared<const T>(Json::FromValue<T>(*Assets::Load<JsonValue>(key)));
        } catch (const JsonError& error) {
            Assets::Detail::ThrowBroken(key, error);
        }
    }
};

// What lies in Assets/Resources/ and is there at once.
namespace Resources {

template <class T>
Ref<const T> Load(std::string_view key) {
    return Assets::Load<T>("Resources/" + std::string(key));
}

}  // namespace Resources

}  // namespace Engine

// A member that holds an asset takes its key, or a described struct in place.
template <class T>
    requires std::is_class_v<T>
struct Base::Json::Codec<Base::Ref<const T>> {
    static JsonValue Write(const Ref<const T>& asset) {
        if constexpr (Described::Class<T>) {
            return ToValue(*asset);
        } else {
            return nullptr;
        }
    }
    static Ref<const T> Read(const JsonValue& json) {
        if (const auto* key = json.if_string()) {
            return Engine::Assets::LoadOrSubstitute<T>(*key);
        }
        if constexpr (Described::Class<T>) {
            return std::make_shared<const T>(FromValue<T>(json));
        } else {
            throw JsonError("", "is no key of an asset");
        }
    }
};
