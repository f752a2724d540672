/*
 * Turns SVG, PNG and JPEG bytes, ready pixels and emoji into unchanging pictures, scales them,
 * writes PNG and finds pictures by name. Picture::Read keeps a drawing as text, which Draw renders
 * anew at the wanted size, but decodes PNG and JPEG at once into RGBA rows. Sizes come from the
 * headers and are checked before a decoder runs. PictureStore looks among added pictures, then
 * files, then emoji. Its mutex guards the weak maps of files and names, but not the added
 * pictures, which therefore belong to one thread.
 */
#include "Engine/Drawing/Picture.h"

#include <SDL_image.h>
#include <zlib.h>

#include <atomic>
#include <charconv>

#include "Base/Files.h"
#include "Base/Text.h"
#include "Engine/Drawing/FontSet.h"

namespace Engine {

namespace {

using SurfacePointer = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

std::uint64_t NextId() {
    // Smaller ids stand for glyphs, which share the atlas with the pictures.
    static std::atomic<std::uint64_t> last = std::uint64_t{1} << 40;
    // Atomic, because FindInFiles may build pictures on several threads at once. The first id is
    // 2^40 + 1.
    return ++last;
}

// Takes over the surface and frees it. A null surface, as a failed decoder returns, gives empty
// pixels instead of an error.
Pixels Copy(SurfacePointer surface) {
    SurfacePointer rgba(surface ? SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr,
                        SDL_FreeSurface);
    if (!rgba) {
        return {};
    }
    Pixels pixels{rgba->w, rgba->h, {}};
    pixels.Rgba.reserve(static_cast<std::size_t>(rgba->w) * rgba->h * 4);
    // Copied row by row, since a surface's pitch may be longer than width * 4 and the padding must
    // not get into the pixels.
    for (int row = 0; row < rgba->h; ++row) {
        auto* start = static_cast<const std::uint8_t*>(rgba->pixels) + row * rgba->pitch;
        pixels.Rgba.insert(pixels.Rgba.end(), start, start + rgba->w * 4);
    }
    return pixels;
}

Pixels DrawSvg(const std::string& svg, int width, int height) {
    // The stream reads straight from `svg` without copying it, so the string has to outlive the
    // load. The loader leaves the stream open; it is closed here.
    SDL_RWops* source = SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size()));
    SurfacePointer surface(IMG_LoadSizedSVG_RW(source, width, height), SDL_FreeSurface);
    SDL_RWclose(source);
    return Copy(std::move(surface));
}

void CheckSize(double width, double height) {
    if (!(std::max(width, height) <= LargestPicture)) {
        throw IoError(Text::Format("{0} x {1} pixels are too many: no side may have more than {2}.", width, height,
                                   LargestPicture));
    }
}

// Reads the size from the first frame header of a JPEG, or from the header of a PNG; zero if there is none.
std::pair<int, int> SizeOf(std::string_view bytes) {
    // Big-endian. Bytes past the end count as 0, so a cut-off file cannot cause a read outside the
    // buffer. 0x01 0x2C gives 1 << 8 | 44 = 300. Four bytes with the top bit set turn negative,
    // which ReadPixels treats as no size.
    auto number = [&](std::size_t at, int length) {
        int value = 0;
        for (int i = 0; i < length; ++i, ++at) {
            value = value << 8 | (at < bytes.size() ? static_cast<std::uint8_t>(bytes[at]) : 0);
        }
        return value;
    };
    if (bytes.starts_with("\x89PNG")) {
        // IHDR must be the first chunk: 8 bytes of signature and 4 of length put its name at 12,
        // the width at 16 and the height at 20.
        return bytes.find("IHDR") == 12 ? std::pair(number(16, 4), number(20, 4)) : std::pair(0, 0);
    }
    // Starts behind the two-byte start marker. The 9 bytes are what a frame header needs up to its
    // width: marker 2, length 2, precision 1, height 2, width 2.
    for (std::size_t at = 2; at + 9 <= bytes.size();) {
        const int marker = number(at, 2);
        // The decoder, too, passes over whatever stands before a marker, and over any number of 0xFF.
        if (marker <= 0xFF00 || marker == 0xFFFF) {
            ++at;
            continue;
        }
        // 0xFFC4, 0xFFC8 and 0xFFCC lie within the range of frame markers but start no frame. In a
        // frame the height stands before the width, hence the swapped offsets below.
        const bool isFrame =
            marker >= 0xFFC0 && marker <= 0xFFCF && marker != 0xFFC4 && marker != 0xFFC8 && marker != 0xFFCC;
        if (isFrame) {
            return {number(at + 7, 2), number(at + 5, 2)};
        }
        // These markers stand alone. The length of the others includes its own two bytes: a
        // segment at 2 with length 16 leads on to 20. Even a length of 0 moves on by 2, so the
        // loop ends.
        const bool hasLength = marker != 0xFF01 && (marker < 0xFFD0 || marker > 0xFFD9);
        at += 2 + static_cast<std::size_t>(hasLength ? number(at + 2, 2) : 0);
    }
    return {};
}

// Reads the size from the attributes of the first tag, without drawing anything. Zero if the tag names no size.
Vector2 SvgSize(std::string_view svg) {
    // The caller must have made sure that "<svg" occurs, as substr throws for a start of npos.
    // Without a '>' the tag reaches to the end of the text.
    std::size_t start = svg.find("<svg");
    std::string_view tag = svg.substr(start, svg.find('>', start) - start);
    // Collects the numbers up to the closing quote and skips what is not one: "24px" gives 24, and
    // "0 0 24 24" gives four numbers. The space that starts each name keeps " width" from matching
    // inside "stroke-width".
    auto numbers = [&](std::string_view name) {
        std::vector<float> found;
        std::size_t at = tag.find(name);
        if (at != std::string_view::npos) {
            at += name.size();
            while (at < tag.size() && tag[at] != '"') {
                float number = 0;
                auto [end, error] = std::from_chars(tag.data() + at, tag.data() + tag.size(), number);
                if (error == std::errc{}) {
                    found.push_back(number);
                    at = end - tag.data();
                } else {
                    ++at;
                }
            }
        }
        return found;
    };
    auto width = numbers(" width=\"");
    auto height = numbers(" height=\"");
    auto box = numbers(" viewBox=\"");
    if (width.size() == 1 && height.size() == 1) {
        return {width[0], height[0]};
    }
    return box.size() == 4 ? Vector2{box[2], box[3]} : Vector2{};
}

}  // namespace

// Shares out a small cell among `count` larger ones, each as long as `step` small ones: calls `add` for every larger
// cell that it touches, with the share of that cell's length.
template <class TAdd>
static void ShareOut(int index, float step, int count, TAdd add) {
    // With 5 cells shrunk to 2, `step` is 2.5. Cell 2 lies half in each larger one, so both get
    // 0.5 / 2.5 = 0.2; cells 0 and 1 give 0.4 each to the first, whose shares add up to 1. `step`
    // must be at least 1, or a cell could touch more than two.
    const auto from = static_cast<float>(index);
    const int first = std::min(static_cast<int>(from / step), count - 1);
    const float inFirst = std::clamp(static_cast<float>(first + 1) * step - from, 0.0f, 1.0f);
    add(first, inFirst / step);
    if (inFirst < 1 && first + 1 < count) {
        add(first + 1, (1 - inFirst) / step);
    }
}

// Each new pixel is the mean of those it covers, weighted by their alpha. The old rows are added up one after the
// other.
Pixels Pixels::Reduced(int width, int height) const {
    // Both new sides must be at least 1 and no longer than the old ones, so that the steps suit
    // ShareOut.
    const float stepX = static_cast<float>(Width) / static_cast<float>(width);
    const float stepY = static_cast<float>(Height) / static_cast<float>(height);
    const auto length = static_cast<std::size_t>(width) * 4;
    std::vector<float> row(length);
    std::vector<float> sums(length * height);
    const auto* source = Rgba.data();
    for (int y = 0; y < Height; ++y) {
        std::ranges::fill(row, 0);
        for (int x = 0; x < Width; ++x, source += 4) {
            // Colours are summed multiplied by alpha, so the hidden colour of a clear pixel does
            // not bleed in. Opaque red beside a clear pixel, halved, gives alpha 127.5 and red 255
            // * 127.5, which the division below turns back into full red.
            const float alpha = source[3];
            if (alpha > 0) {
                ShareOut(x, stepX, width, [&](int target, float weight) {
                    float* to = &row[static_cast<std::size_t>(target) * 4];
                    weight *= alpha;
                    to[0] += source[0] * weight;
                    to[1] += source[1] * weight;
                    to[2] += source[2] * weight;
                    to[3] += weight;
                });
            }
        }
        ShareOut(y, stepY, height, [&](int target, float weight) {
            float* to = &sums[static_cast<std::size_t>(target) * length];
            for (std::size_t i = 0; i < length; ++i) {
                to[i] += row[i] * weight;
            }
        });
    }
    Pixels result{width, height, std::vector<std::uint8_t>(sums.size())};
    for (std::size_t i = 0; i < sums.size(); i += 4) {
        const float alpha = sums[i + 3];
        // Rounding errors may carry a sum slightly above 255; without the limit, 256 would wrap to
        // 0 in a byte.
        result.Rgba[i + 3] = static_cast<std::uint8_t>(std::lround(std::min(alpha, 255.0f)));
        for (std::size_t channel = 0; channel < 3 && alpha > 0; ++channel) {
            result.Rgba[i + channel] =
                static_cast<std::uint8_t>(std::lround(std::min(sums[i + channel] / alpha, 255.0f)));
        }
    }
    return result;
}

// Written by hand: the usual library looks for the best filter of each row, which takes ten times as long as the frame.
std::string ToPng(const Pixels& pixels) {
    std::string png = "\x89PNG\r\n\x1A\n";
    auto number = [](std::string& to, std::size_t value) {
        for (int shift = 24; shift >= 0; shift -= 8) {
            to += static_cast<char>(value >> shift & 0xFF);
        }
    };
    // Length, type, content, checksum. The checksum covers type and content but not the length, so
    // `start` is taken after the length is written.
    auto chunk = [&](std::string_view type, std::string_view content) {
        number(png, content.size());
        std::size_t start = png.size();
        png.append(type).append(content);
        number(png, crc32(0, reinterpret_cast<const Bytef*>(&png[start]), static_cast<uInt>(png.size() - start)));
    };
    std::string header;
    number(header, static_cast<std::size_t>(pixels.Width));
    number(header, static_cast<std::size_t>(pixels.Height));
    header.append({8, 6, 0, 0, 0});  // 8 bits of red, green, blue and alpha
    chunk("IHDR", header);

    std::size_t length = static_cast<std::size_t>(pixels.Width) * 4;
    std::vector<std::uint8_t> rows;
    rows.reserve(pixels.Rgba.size() + static_cast<std::size_t>(pixels.Height));
    for (std::size_t start = 0; start < pixels.Rgba.size(); start += length) {
        // The difference to the row above; in the first one, the colours as they are.
        rows.push_back(start == 0 ? 0 : 2);
        const std::uint8_t* row = &pixels.Rgba[start];
        for (std::size_t i = 0; i < length; ++i) {
            // Wraps modulo 256: 10 below 20 is stored as 246, and the reader's 20 + 246 wraps back
            // to 10.
            rows.push_back(static_cast<std::uint8_t>(start == 0 ? row[i] : row[i] - *(row + i - length)));
        }
    }
    // `size` goes in as the room available and comes out as the bytes used, so the tail of
    // `packed` is cut off below. Level 1 is zlib's fastest.
    uLongf size = compressBound(rows.size());
    std::string packed(size, '\0');
    if (compress2(reinterpret_cast<Bytef*>(packed.data()), &size, rows.data(), rows.size(), 1) != Z_OK) {
        throw IoError("The picture cannot be written.");
    }
    chunk("IDAT", std::string_view(packed).substr(0, size));
    chunk("IEND", "");
    return png;
}

Pixels ReadPixels(std::string_view bytes) {
    const auto [width, height] = SizeOf(bytes);
    CheckSize(width, height);
    // A picture without a readable size might take any amount of memory.
    const bool hasSize = width > 0 && height > 0;
    // The decoders have to be ready before several threads use them.
    [[maybe_unused]] static const int formats = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
    SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    SurfacePointer surface(nullptr, SDL_FreeSurface);
    // The IMG_is functions put the stream back where it was, so the next test and the loader start
    // at the first byte. An empty input yields no stream and ends in the exception below.
    if (hasSize && source && IMG_isPNG(source)) {
        surface.reset(IMG_LoadPNG_RW(source));
    } else if (hasSize && source && IMG_isJPG(source)) {
        surface.reset(IMG_LoadJPG_RW(source));
    }
    if (source) {
        SDL_RWclose(source);
    }
    if (!surface) {
        throw IoError("These bytes are no readable PNG or JPEG picture.");
    }
    return Copy(std::move(surface));
}

Ref<const Picture> Picture::Read(std::string bytes, std::string_view name) {
    try {
        // PNG and JPEG data that happens to contain "<svg" is kept apart by its zero bytes, which
        // text does not have.
        if (bytes.find("<svg") != std::string::npos && bytes.find('\0') == std::string::npos) {
            Vector2 size = SvgSize(bytes);
            // Negated comparisons also turn away NaN, which from_chars accepts as a number.
            if (!(size.X >= 1) || !(size.Y >= 1)) {
                throw IoError("The drawing names no size.");
            }
            CheckSize(size.X, size.Y);
            return std::make_shared<const Picture>(size, Pixels{}, std::move(bytes));
        }
        return FromPixels(ReadPixels(bytes));
    } catch (const IoError& error) {
        throw IoError("Picture " + std::string(name) + ": " + error.Message());
    }
}

Ref<const Picture> Picture::FromPixels(Pixels pixels) {
    Vector2 size{static_cast<float>(pixels.Width), static_cast<float>(pixels.Height)};
    return std::make_shared<const Picture>(size, std::move(pixels), "");
}

Ref<const Picture> Picture::FromEmoji(const ShapedGlyph& glyph) {
    // Weak, so an emoji is shared while somebody holds it and drawn again afterwards. The map has
    // no lock; PictureStore::Find calls this on the main thread.
    static std::unordered_map<std::uint32_t, Weak<const Picture>> known;
    auto picture = known[glyph.Index].lock();
    if (!picture) {
        Pixels pixels;
        pixels.Rgba = FontSet::Shared().DrawEmoji(glyph, pixels.Width, pixels.Height);
        known[glyph.Index] = picture = FromPixels(std::move(pixels));
    }
    return picture;
}

Picture::Picture(Vector2 size, Pixels pixels, std::string svg)
    : _id(NextId()), _size(size), _pixels(std::move(pixels)), _svg(std::move(svg)) {}

Pixels Picture::Draw(int width, int height) const {
    if (!_svg.empty()) {
        // The larger ratio makes the drawing cover the wanted size: 100 x 50 asked for 200 x 200
        // is scaled by 4 to 400 x 200. The second term keeps the longer side within
        // LargestPicture.
        float scale = std::min(std::max(static_cast<float>(width) / _size.X, static_cast<float>(height) / _size.Y),
                               static_cast<float>(LargestPicture) / std::max(_size.X, _size.Y));
        auto pixels = [&](float length) { return std::max(static_cast<int>(std::lround(length * scale)), 1); };
        return DrawSvg(_svg, pixels(_size.X), pixels(_size.Y));
    }
    if (width >= _pixels.Width && height >= _pixels.Height) {
        return _pixels;
    }
    // The sides are limited separately, so the proportions may change: 100 x 100 asked for 200 x
    // 50 gives 100 x 50.
    return _pixels.Reduced(std::min(width, _pixels.Width), std::min(height, _pixels.Height));
}

PictureStore& PictureStore::Shared() {
    static PictureStore store;
    return store;
}

Ref<const Picture> PictureStore::Find(std::string_view name) {
    // Read without the lock, which is why Find, Add and Remove must share a thread. FindInFiles
    // does not touch `_added`.
    if (auto added = _added.find(std::string(name)); added != _added.end()) {
        return added->second;
    }
    auto picture = FindInFiles(name);
    if (!picture && std::ranges::any_of(name, [](char c) { return static_cast<unsigned char>(c) >= 0x80; })) {
        auto glyphs = FontSet::Shared().Shape(name);
        if (glyphs.size() == 1 && FontSet::Shared().IsEmoji(glyphs[0])) {
            picture = Picture::FromEmoji(glyphs[0]);
            // Locked only now, because FindInFiles takes the same mutex, which is not recursive.
            const std::lock_guard lock(_mutex);
            Remember(picture, name);
        }
    }
    return picture;
}

Ref<const Picture> PictureStore::FindInFiles(std::string_view name) {
    const auto file = FindFile ? FindFile(name) : std::nullopt;
    if (!file) {
        return nullptr;
    }
    // Call this under the lock. Null if the file was not read yet or nobody holds its picture any
    // more.
    auto known = [&] {
        const auto found = _read.find(file->string());
        return found == _read.end() ? nullptr : found->second.lock();
    };
    {
        const std::lock_guard lock(_mutex);
        if (auto picture = known()) {
            return picture;
        }
    }
    // Read without the lock, so that slow decoding does not hold up other threads. Two threads may
    // thus read the same file; the later one drops its copy, so both get one picture and one id.
    // If this throws, nothing is stored and the next call tries again.
    auto picture = Picture::Read(Files::Read(*file), name);
    const std::lock_guard lock(_mutex);
    // Another thread may have been quicker.
    if (auto same = known()) {
        return same;
    }
    _read[file->string()] = picture;
    Remember(picture, name);
    return picture;
}

// The picture must not be null. The store itself keeps it alive until Remove or another Add under
// that name.
void PictureStore::Add(std::string name, Ref<const Picture> picture) {
    {
        const std::lock_guard lock(_mutex);
        Remember(picture, name);
    }
    _added.insert_or_assign(std::move(name), std::move(picture));
}

void PictureStore::Remove(std::string_view name) {
    // The name in `_names` stays, so NameOf still answers for whoever holds the picture.
    _added.erase(std::string(name));
}

void PictureStore::Remember(const Ref<const Picture>& picture, std::string_view name) {
    // Clears out pictures that are gone, or the map would grow without end. try_emplace then
    // leaves an existing entry alone: a picture added as "a" and later as "b" stays "a".
    std::erase_if(_names, [](const auto& known) { return known.second.Held.expired(); });
    _names.try_emplace(picture->Id(), picture, std::string(name));
}

std::string PictureStore::NameOf(const Picture& picture) {
    const std::lock_guard lock(_mutex);
    auto name = _names.find(picture.Id());
    return name == _names.end() ? "" : name->second.Name;
}

}  // namespace Engine
