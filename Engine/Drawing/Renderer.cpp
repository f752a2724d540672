/*
 * Draws a painter's frames with SDL, for a window or as pixels in memory. Show uploads new atlas
 * rows, compares the painter's marks with those of the frame before, redraws the differing
 * rectangles in a texture it keeps, and copies that texture to the window. Capture shares the
 * upload and the drawing, but paints the whole frame into a texture of its own and reads it back.
 * Upload has to run before Draw, because batches name their textures by page index. Colours stay
 * multiplied by their alpha all the way, until Capture divides them again.
 */
#include "Engine/Drawing/Renderer.h"

#include <SDL.h>

#if __has_feature(address_sanitizer)
// Mesa's driver is unloaded at the end, and what it still holds would then be reported as leaks without a name.
extern "C" int dlclose(void*) {
    return 0;
}
#endif

namespace Engine {

namespace {

// SDL keeps one error text per thread, which a later failing call replaces, so the text belongs to
// the latest failure.
[[noreturn]] void Fail(const char* what) {
    throw IoError(std::string(what) + ": " + SDL_GetError());
}

// Blends colours that are multiplied by their alpha already.
SDL_BlendMode Blending() {
    // The result is source + target * (1 - source alpha). Half-transparent red, stored as 128, 0,
    // 0, 128, turns white into 255, 127, 127.
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                      SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

// One value for all renderers. Show writes it; Capture counts into _counts but leaves this alone.
std::optional<DrawCounts> lastShown;

}  // namespace

const std::optional<DrawCounts>& Renderer::LastShown() {
    return lastShown;
}

Renderer::Renderer(SDL_Window* window) {
    if (!window) {
        // SDL chooses the video driver when video starts, so the hint has a use only before that.
        if (!SDL_WasInit(SDL_INIT_VIDEO)) {
            SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        }
        // SDL counts these calls: drawing ends with the last renderer, whichever came first.
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
            Fail("Drawing does not start");
        }
        // Capture draws into textures of its own, so this window's size doesn't limit the
        // pictures.
        window = _ownWindow = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
        if (!window) {
            Fail("Drawing finds no surface");
        }
    }
    // SDL reads both hints while it creates the renderer; they have to be set before.
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl,opengles2,metal");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    // Nobody watches the hidden window, so it doesn't wait for the screen's refresh.
    _renderer = SDL_CreateRenderer(window, -1, _ownWindow ? 0 : SDL_RENDERER_PRESENTVSYNC);
    if (!_renderer) {
        Fail("Drawing finds no graphics driver");
    }
}

Renderer::~Renderer() {
    // The renderer goes before the window it draws in. It frees its textures, too, so _pages and
    // _shown need no calls of their own.
    SDL_DestroyRenderer(_renderer);
    if (_ownWindow) {
        SDL_DestroyWindow(_ownWindow);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
}

// These are pixels of the output, which can be more than the window's own units on a dense screen.
Vector2 Renderer::Size() const {
    int width = 0;
    int height = 0;
    SDL_GetRendererOutputSize(_renderer, &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

// New pages start with no uploaded changes, so the next Upload sends everything the atlas lists.
// The kept frame goes, too, which makes the next Show draw the whole window.
void Renderer::ForgetTextures() {
    for (Page& page : _pages) {
        SDL_DestroyTexture(page.Texture);
    }
    _pages.clear();
    ForgetShown();
}

void Renderer::ForgetShown() {
    // A null _shown is what FindChanges takes as the sign to return the whole window.
    SDL_DestroyTexture(std::exchange(_shown, nullptr));
}

void Renderer::Upload(const Atlas& atlas) {
    // Page indices mean something only within one atlas; another one starts with no textures.
    if (_atlas != atlas.Id()) {
        ForgetTextures();
        _atlas = atlas.Id();
    }
    _pages.resize(atlas.Pages().size());
    for (std::size_t i = 0; i < _pages.size(); ++i) {
        const Atlas::Page& source = atlas.Pages()[i];
        Page& page = _pages[i];
        if (!page.Texture) {
            // SDL gives a texture the scale quality that is set when the texture is created.
            SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
            page.Texture = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, source.Width,
                                             source.Height);
            if (!page.Texture) {
                Fail("There is no room for pictures");
            }
            // The colours are multiplied by their alpha already.
            SDL_SetTextureBlendMode(
                page.Texture, SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                                         SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                                         SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD));
        }
        // New pieces lie side by side: one upload of the rows they touch.
        int low = source.Height;
        // The bounds start crossed, so a page without new changes uploads nothing. Areas at Y 10
        // with height 5 and at Y 40 with height 10 give rows 10 to 50.
        int high = 0;
        for (; page.Uploaded < source.Changes.size(); ++page.Uploaded) {
            const Atlas::Area& area = source.Changes[page.Uploaded];
            low = std::min(low, area.Y);
            high = std::max(high, area.Y + area.Height);
        }
        if (low < high) {
            // Whole rows are sent, so the distance between rows is that of the page: Width * 4
            // bytes.
            SDL_Rect rows{0, low, source.Width, high - low};
            SDL_UpdateTexture(page.Texture, &rows, &source.Rgba[static_cast<std::size_t>(low) * source.Width],
                              source.Width * 4);
        }
    }
}

// Multiplies by alpha, as the blending expects: red 1 with alpha 0.5 becomes 128, 0, 0, 128.
// Channels and alpha must lie within 0 and 1, or the byte overflows.
static void SetColour(SDL_Renderer* renderer, Colour colour) {
    auto byte = [&](float value) { return static_cast<Uint8>(std::lround(value * colour.A * 255)); };
    SDL_SetRenderDrawColor(renderer, byte(colour.R), byte(colour.G), byte(colour.B), byte(1));
}

// Draws into the current render target, which the caller sets along with any clipping. The margin
// of one pixel keeps triangles that just touch the part's edge.
void Renderer::Draw(const Painter& painter, const SDL_Rect& part) {
    const Vector2 low{static_cast<float>(part.x) - 1, static_cast<float>(part.y) - 1};
    const Vector2 high{static_cast<float>(part.x + part.w) + 1, static_cast<float>(part.y + part.h) + 1};
    const Painter::Batch* before = nullptr;
    for (const Painter::Batch& batch : painter.Batches()) {
        // Only the triangles that may touch the part: the others would be copied, moved and cut away.
        _indices.clear();
        for (std::size_t i = 0; i + 2 < batch.Indices.size(); i += 3) {
            const int* corners = &batch.Indices[i];
            auto at = [&](int corner) { return batch.Vertices[static_cast<std::size_t>(corners[corner])].Position; };
            const auto [a, b, c] = std::tuple(at(0), at(1), at(2));
            // Compares the triangle's bounding box, not its shape. A triangle kept needlessly
            // costs time but changes nothing in the picture.
            if (std::max({a.X, b.X, c.X}) >= low.X && std::min({a.X, b.X, c.X}) <= high.X &&
                std::max({a.Y, b.Y, c.Y}) >= low.Y && std::min({a.Y, b.Y, c.Y}) <= high.Y) {
                _indices.insert(_indices.end(), corners, corners + 3);
            }
        }
        // A skipped batch doesn't become `before`, so state changes are counted between batches
        // that are really drawn.
        if (_indices.empty()) {
            continue;
        }
        // SDL uses this mode for shapes without a texture. Textured ones blend by the mode that
        // Upload gave their texture.
        SDL_SetRenderDrawBlendMode(_renderer, batch.IsOpaque ? SDL_BLENDMODE_NONE : Blending());
        const Painter::Vertex& first = batch.Vertices.front();
        static_assert(sizeof(first.Tint) == sizeof(SDL_Color));
        constexpr int Stride = sizeof(Painter::Vertex);
        SDL_Texture* texture = batch.Page < 0 ? nullptr : _pages[static_cast<std::size_t>(batch.Page)].Texture;
        // SDL walks over the vertices from the first one by the stride. The indices still refer to
        // the whole batch, so all its vertices are passed even if few triangles are left.
        if (SDL_RenderGeometryRaw(_renderer, texture, &first.Position.X, Stride,
                                  reinterpret_cast<const SDL_Color*>(&first.Tint), Stride, &first.Texture.X, Stride,
                                  static_cast<int>(batch.Vertices.size()), _indices.data(),
                                  static_cast<int>(_indices.size()), sizeof(int)) != 0) {
            Fail("Shapes cannot be drawn");
        }
        _counts.DrawCalls++;
        _counts.StateChanges += !before || before->Page != batch.Page || before->IsOpaque != batch.IsOpaque;
        _counts.Triangles += static_cast<int>(_indices.size() / 3);
        _counts.Vertices += static_cast<int>(batch.Vertices.size());
        before = &batch;
    }
}

// Adds a part, and joins parts whose common box has at most `spare` pixels more than they have: each part costs time of
// its own.
static void Add(std::vector<SDL_Rect>& parts, SDL_Rect part, int spare) {
    auto size = [](const SDL_Rect& rect) { return rect.w * rect.h; };
    for (auto other = parts.begin(); other != parts.end();) {
        SDL_Rect both;
        SDL_UnionRect(&*other, &part, &both);
        // In a window of 100 x 100 the spare is 100 pixels. Two parts of 10 x 10 with a gap of 10
        // have a box of 300, which is 200 + 100, and are joined; with a gap of 11 they stay apart.
        if (size(both) <= size(*other) + size(part) + spare) {
            part = both;
            parts.erase(other);
            // The grown part may now join with ones it was too far from before, so the search
            // starts over. That also replaces the iterator that erase made invalid.
            other = parts.begin();
        } else {
            ++other;
        }
    }
    parts.push_back(part);
}

// Returns the parts of the window that have changed since the last frame. Changes that lie far apart are parts of their
// own, so that what lies between them isn't drawn again.
std::vector<SDL_Rect> Renderer::FindChanges(const Painter& painter) const {
    const SDL_Rect all{0, 0, painter.Width(), painter.Height()};
    if (!_shown || _shownWidth != all.w || _shownHeight != all.h) {
        return {all};
    }
    const auto now = painter.Marks();
    std::vector<SDL_Rect> parts;
    // Clamping comes before the cast, so shapes far outside the window cannot overflow an int.
    auto pixel = [](float at, int most) { return static_cast<int>(std::clamp(at, 0.0f, static_cast<float>(most))); };
    auto add = [&](const Painter::Mark& mark) {
        const auto& [low, high] = mark.Area;
        const int left = pixel(std::floor(low.X), all.w);
        const int top = pixel(std::floor(low.Y), all.h);
        // Rounds outwards to include pixels that are partly covered: 2.3 to 5.1 gives left 2 and
        // width 4. What lies outside the window shrinks to an empty part and is dropped.
        const SDL_Rect part{left, top, pixel(std::ceil(high.X), all.w) - left, pixel(std::ceil(high.Y), all.h) - top};
        if (!SDL_RectEmpty(&part)) {
            Add(parts, part, all.w * all.h / 100);
        }
    };
    auto look = [](const Painter::Mark* mark) { return mark->Look; };
    auto sorted = [&](std::span<const Painter::Mark> marks) {
        std::vector<const Painter::Mark*> pointers;
        pointers.reserve(marks.size());
        for (const auto& mark : marks) {
            pointers.push_back(&mark);
        }
        // Marks of equal Look keep their painting order, so the first old one is paired with the
        // first new one.
        std::ranges::stable_sort(pointers, {}, look);
        return pointers;
    };
    // Equal Looks in equal order mean an unchanged frame. Areas aren't compared, so a Look has to
    // differ whenever the place does.
    if (!std::ranges::equal(_shownMarks, now, {}, &Painter::Mark::Look, &Painter::Mark::Look)) {
        // Shapes that both frames contain have changed, too, if they lie in another order.
        std::vector<const Painter::Mark*> before, after;
        const auto olds = sorted(_shownMarks);
        const auto news = sorted(now);
        auto old = olds.begin();
        for (const auto* mark : news) {
            // Walks both sorted lists side by side. With old Looks 1, 3, 5 and new ones 1, 4, 5,
            // the marks 3 and 4 are changes, while 1 and 5 become pairs.
            for (; old != olds.end() && (*old)->Look < mark->Look; ++old) {
                add(**old);
            }
            if (old != olds.end() && (*old)->Look == mark->Look) {
                before.push_back(*old++);
                after.push_back(mark);
            } else {
                add(*mark);
            }
        }
        std::for_each(old, olds.end(), [&](const auto* mark) { add(*mark); });
        // The pointers lead into arrays, so sorting them by address restores the painting order of
        // each frame. If A, B, C has become B, A, C, the first two places differ and A and B are
        // drawn again.
        std::ranges::sort(before);
        std::ranges::sort(after);
        for (std::size_t i = 0; i < before.size(); ++i) {
            if (before[i]->Look != after[i]->Look) {
                add(*before[i]);
                add(*after[i]);
            }
        }
    }
    return parts;
}

bool Renderer::Show(const Painter& painter, Colour ground) {
    Upload(painter.Pieces());
    // Must come before _shown is replaced: afterwards the sizes would match, and an empty texture
    // would pass for the last frame.
    const auto parts = FindChanges(painter);
    if (parts.empty()) {
        return false;
    }
    if (!_shown || _shownWidth != painter.Width() || _shownHeight != painter.Height()) {
        ForgetShown();
        _shownWidth = painter.Width();
        _shownHeight = painter.Height();
        _shown =
            SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, _shownWidth, _shownHeight);
        if (!_shown) {
            Fail("There is no room for a window of this size");
        }
        SDL_SetTextureBlendMode(_shown, SDL_BLENDMODE_NONE);
        SDL_SetTextureScaleMode(_shown, SDL_ScaleModeNearest);
    }
    SDL_SetRenderTarget(_renderer, _shown);
    _counts = {.Batches = static_cast<int>(painter.Batches().size())};
    for (const auto& part : parts) {
        // Without the clipping, translucent triangles that reach beyond the part would be blended
        // a second time over pixels that still hold them.
        SDL_RenderSetClipRect(_renderer, &part);
        SetColour(_renderer, ground);
        // The ground replaces the old pixels, alpha included, instead of mixing with them.
        SDL_SetRenderDrawBlendMode(_renderer, SDL_BLENDMODE_NONE);
        SDL_RenderFillRect(_renderer, &part);
        Draw(painter, part);
    }
    SDL_RenderSetClipRect(_renderer, nullptr);
    SDL_SetRenderTarget(_renderer, nullptr);
    // The whole texture is copied even after a small change, because the window's buffer has no
    // defined content after a present.
    SDL_RenderCopy(_renderer, _shown, nullptr, nullptr);
    SDL_RenderPresent(_renderer);
    lastShown = _counts;
    // A copy, to compare the next frame with after the painter has moved on.
    _shownMarks.assign(painter.Marks().begin(), painter.Marks().end());
    return true;
}

Pixels Renderer::Shown() {
    SDL_SetRenderTarget(_renderer, _shown);
    return Read(_shownWidth, _shownHeight);
}

// Reads the current render target, and then returns to the window.
Pixels Renderer::Read(int width, int height) {
    Pixels pixels{width, height, {}};
    pixels.Rgba.resize(static_cast<std::size_t>(width) * height * 4);
    int result = SDL_RenderReadPixels(_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, pixels.Rgba.data(), width * 4);
    // Comes before the check, so that a failed read doesn't leave the renderer on the texture
    // either.
    SDL_SetRenderTarget(_renderer, nullptr);
    if (result != 0) {
        Fail("The picture cannot be read");
    }
    return pixels;
}

// Leaves the kept frame and its marks alone, so a capture between two calls of Show doesn't affect
// what the next one redraws.
Pixels Renderer::Capture(const Painter& painter, Colour ground) {
    SDL_Texture* target = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET,
                                            painter.Width(), painter.Height());
    if (!target) {
        Fail("There is no room for a picture of this size");
    }
    Upload(painter.Pieces());
    SDL_SetRenderTarget(_renderer, target);
    SetColour(_renderer, ground);
    // A new texture has no defined content, so the ground has to cover all of it.
    SDL_RenderClear(_renderer);
    Draw(painter, {0, 0, painter.Width(), painter.Height()});
    Pixels pixels = Read(painter.Width(), painter.Height());
    SDL_DestroyTexture(target);
    // Turns the colours back into ones not multiplied by alpha: 64 at alpha 128 becomes 64 * 255 /
    // 128 = 127. An opaque ground needs no division. Pixels with alpha 0 are skipped, and the
    // limit of 255 catches channels that rounding left above their alpha.
    for (std::size_t i = 0; ground.A < 1 && i < pixels.Rgba.size(); i += 4) {
        int alpha = pixels.Rgba[i + 3];
        for (std::size_t channel = 0; alpha > 0 && channel < 3; ++channel) {
            std::uint8_t& value = pixels.Rgba[i + channel];
            value = static_cast<std::uint8_t>(std::min(value * 255 / alpha, 255));
        }
    }
    return pixels;
}

std::string Renderer::Screenshot(const Painter& painter) {
    return ToPng(Capture(painter, {0, 0, 0, 1}));
}

}  // namespace Engine
