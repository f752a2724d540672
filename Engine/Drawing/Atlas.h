#pragma once

#include <cstdint>
#include <cstdlib>
#include <memory>
#include <span>
#include <unordered_map>
#include <vector>

namespace Engine {

// Shared textures of 2048 x 2048 in which letters and pictures are baked once, each with a transparent margin of a
// pixel. What is larger than half of that gets a page of its own. Needs no renderer: textures follow `Changes`, and
// are made anew from `Rgba` when a device loses them.
class Atlas {
public:
    static constexpr int PageSize = 2048;

    // A picture or glyph by its id, with whatever numbers it was baked for.
    struct Key {
        std::uint64_t Id = 0;
        int Width = 0;
        int Height = 0;
        int Kind = 0;
        bool operator==(const Key&) const = default;
    };
    struct Piece {
        int Page = 0;
        int X = 0, Y = 0, Width = 0, Height = 0;  // without the margin
        int Left = 0, Top = 0;                    // stored for the code that baked the piece
    };
    struct Area {
        int X = 0, Y = 0, Width = 0, Height = 0;
    };
    // Colours multiplied by alpha. Every page has white pixels around (2, 2).
    struct Page {
        Page(int width, int height);

        int Width = 0;
        int Height = 0;
        // Rows take memory when they are first written: to fill a whole page at once would hold up the frame.
        std::unique_ptr<std::uint32_t[], decltype(&std::free)> Rgba;
        std::vector<Area> Changes;
        int ShelfX = 0, ShelfY = 0, ShelfHeight = 0;
    };

    Atlas();

    const Piece* Find(const Key& key) const;
    // `pixels` holds width x height.
    const Piece& Add(const Key& key, std::span<const std::uint32_t> pixels, Piece piece);
    // Forgets all once it holds much more than a frame needs. Between frames only.
    void Trim();

    // Changes when Trim() has forgotten the pieces, so that the renderer uploads all pages anew.
    std::uint64_t Id() const { return _id; }
    std::span<const Page> Pages() const { return _pages; }

private:
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };

    void AddPage(int width, int height);

    std::uint64_t _id = 0;
    std::size_t _limit = 0;
    bool _isNew = true;  // no whole frame was drawn since the last trim
    std::vector<Page> _pages;
    int _shared = 0;  // the page that is being filled
    std::unordered_map<Key, Piece, Hash> _pieces;
};

}  // namespace Engine
