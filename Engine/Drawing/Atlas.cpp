/*
 * Packs baked pictures into pages shelf by shelf: pieces stand side by side, and when the width is
 * used up, a new shelf starts below the tallest of them. Add() copies the pixels, notes the
 * changed area for the renderer and remembers the piece for Find(). Trim() drops everything and
 * takes a new id once the pages outgrow the limit.
 */
#include "Engine/Drawing/Atlas.h"

#include <algorithm>

namespace Engine {

namespace {

constexpr int Margin = 1;
constexpr int WhiteSize = 4;
// Trimming starts beyond this many pixels: 64 MB.
constexpr std::size_t Plenty = std::size_t{4} * Atlas::PageSize * Atlas::PageSize;

std::uint64_t NextId() {
    static std::uint64_t last = 0;
    return ++last;
}

}  // namespace

std::size_t Atlas::Hash::operator()(const Key& key) const {
    std::uint64_t hash = key.Id * 0x9E3779B97F4A7C15u;
    for (int part : {key.Width, key.Height, key.Kind}) {
        hash = (hash ^ (hash >> 29) ^ static_cast<std::uint32_t>(part)) * 0xBF58476D1CE4E5B9u;
    }
    return hash ^ (hash >> 32);
}

// calloc gives zeros, so the margins, which Add() leaves unwritten, are transparent.
Atlas::Page::Page(int width, int height)
    : Width(width),
      Height(height),
      Rgba(static_cast<std::uint32_t*>(std::calloc(static_cast<std::size_t>(width) * height, sizeof(std::uint32_t))),
           &std::free) {
    if (!Rgba) {
        throw std::bad_alloc();
    }
}

Atlas::Atlas() : _id(NextId()) {
    AddPage(PageSize, PageSize);
}

const Atlas::Piece* Atlas::Find(const Key& key) const {
    auto found = _pieces.find(key);
    return found == _pieces.end() ? nullptr : &found->second;
}

void Atlas::AddPage(int width, int height) {
    Page& page = _pages.emplace_back(width, height);
    for (int y = 0; y < WhiteSize; ++y) {
        std::fill_n(page.Rgba.get() + y * width, WhiteSize, 0xFFFFFFFFu);
    }
    page.Changes.push_back({0, 0, WhiteSize, WhiteSize});
    // The white pixels need a margin too, or the first piece shows a speck of them.
    page.ShelfX = WhiteSize + Margin;
    page.ShelfHeight = WhiteSize + Margin;
}

const Atlas::Piece& Atlas::Add(const Key& key, std::span<const std::uint32_t> pixels, Piece piece) {
    int width = piece.Width + 2 * Margin;
    int height = piece.Height + 2 * Margin;
    // The margin counts: 1022 pixels make 1024 and still share a page, 1023 get their own.
    if (width > PageSize / 2 || height > PageSize / 2) {
        piece.Page = static_cast<int>(_pages.size());
        // AddPage() starts the shelf at 5, behind the white pixels, so the page has to be that
        // much wider.
        AddPage(width + WhiteSize + Margin, std::max(height, WhiteSize));
    } else {
        // The second attempt always ends the loop: a new page has room for 1024 x 1024 beside its
        // white pixels.
        for (int attempt = 0;; ++attempt) {
            if (attempt == 1) {
                _shared = static_cast<int>(_pages.size());
                AddPage(PageSize, PageSize);
            }
            Page& page = _pages[_shared];
            if (page.ShelfX + width > page.Width) {
                page.ShelfY += page.ShelfHeight;
                page.ShelfX = page.ShelfHeight = 0;
            }
            if (page.ShelfY + height <= page.Height) {
                break;
            }
        }
        piece.Page = _shared;
    }
    // Fetched only now, because AddPage() may move the pages in memory.
    Page& page = _pages[piece.Page];
    piece.X = page.ShelfX + Margin;
    piece.Y = page.ShelfY + Margin;
    page.ShelfX += width;
    page.ShelfHeight = std::max(page.ShelfHeight, height);
    for (int row = 0; row < piece.Height; ++row) {
        std::copy_n(pixels.begin() + row * piece.Width, piece.Width,
                    page.Rgba.get() + static_cast<std::ptrdiff_t>(piece.Y + row) * page.Width + piece.X);
    }
    page.Changes.push_back({piece.X - Margin, piece.Y - Margin, width, height});
    // The reference holds until Trim(), as a growing unordered_map doesn't move its elements.
    return _pieces.insert_or_assign(key, piece).first->second;
}

void Atlas::Trim() {
    std::size_t size = 0;
    for (const Page& page : _pages) {
        size += static_cast<std::size_t>(page.Width) * page.Height;
    }
    // Sizes are in pixels. A first frame with three shared pages sets the limit to six; one with a
    // single page sets it to Plenty, which is four.
    if (_isNew) {
        // The first frame after a trim shows how much a frame needs, so the limit lies above that.
        _limit = std::max(Plenty, 2 * size);
        _isNew = false;
    }
    if (size > _limit) {
        _pages.clear();
        _pieces.clear();
        _id = NextId();
        _shared = 0;
        _isNew = true;
        AddPage(PageSize, PageSize);
    }
}

}  // namespace Engine
