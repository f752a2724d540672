#pragma once

#include "Base/Object.h"
#include "Engine/Math.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Engine {

using namespace Base;

struct ShapedGlyph;

// Rows from the top, four bytes a pixel: red, green, blue, alpha. The colours are not multiplied by alpha.
struct Pixels {
    int Width = 0;
    int Height = 0;
    std::vector<std::uint8_t> Rgba;

    // Made smaller by averaging.
    Pixels Reduced(int width, int height) const;
};

// PNG bytes; the way screenshots and saved profile pictures leave the game.
std::string ToPng(const Pixels& pixels);
// PNG or JPEG; throws IoError for anything else. A few bytes can claim any size, so the size is checked before all
// else: neither side may be longer than LargestPicture.
Pixels ReadPixels(std::string_view bytes);
inline constexpr int LargestPicture = 4096;

// What can be drawn at any size: an SVG drawing, pixels, or an emoji. Never changes; needs no renderer.
class Picture {
public:
    // SVG, PNG or JPEG, told apart by their content. Throws IoError, naming `name`, for anything else.
    static Ref<const Picture> Read(std::string bytes, std::string_view name = "");
    static Ref<const Picture> FromPixels(Pixels pixels);
    // An emoji is 136 pixels wide, so it looks soft when it is shown larger. PictureStore finds emoji by name.
    static Ref<const Picture> FromEmoji(const ShapedGlyph& glyph);

    Picture(Vector2 size, Pixels pixels, std::string svg);

    // In pixels of the file, which are canvas units at rest.
    Vector2 Size() const { return _size; }
    std::uint64_t Id() const { return _id; }
    // A drawing covers that size in its own proportions, as far as LargestPicture allows; pixels never grow beyond
    // their own size.
    Pixels Draw(int width, int height) const;

private:
    std::uint64_t _id;
    Vector2 _size;
    Pixels _pixels;
    std::string _svg;
};

template <class T>
struct AssetLoader;

// A picture's key is any name that PictureStore knows.
template <>
struct AssetLoader<Picture> {
    static Ref<const Picture> Load(const std::string& key);
    static Ref<const Picture> StandIn();
};

// Pictures by name: those added, then files that the finder knows, then emoji. A file is read once as long as somebody
// holds its picture.
class PictureStore {
public:
    static PictureStore& Shared();

    // Null for a name that means nothing; a broken file throws IoError. Main thread only.
    Ref<const Picture> Find(std::string_view name);
    // Finds only pictures that lie in files, on any thread.
    Ref<const Picture> FindInFiles(std::string_view name);
    void Add(std::string name, Ref<const Picture> picture);
    void Remove(std::string_view name);
    // Returns the name by which a picture was found; empty if it came from elsewhere.
    std::string NameOf(const Picture& picture);
    // Tells the file of a name. The asset catalogue sets it.
    std::function<std::optional<std::filesystem::path>(std::string_view name)> FindFile;

private:
    // Keeps the first name of each picture. Call this under the lock.
    void Remember(const Ref<const Picture>& picture, std::string_view name);

    std::unordered_map<std::string, Ref<const Picture>> _added;
    std::mutex _mutex;
    std::unordered_map<std::string, Weak<const Picture>> _read;  // by file
    struct Named {
        Weak<const Picture> Held;
        std::string Name;
    };
    std::unordered_map<std::uint64_t, Named> _names;  // by the picture's id
};

}  // namespace Engine
