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

[[noreturn]] void Fail(const char* what) {
    throw IoError(std::string(what) + ": " + SDL_GetError());
}

// For colours that are multiplied by their alpha already.
SDL_BlendMode Blending() {
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                      SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

}  // namespace

Renderer::Renderer(SDL_Window* window) {
    if (!window) {
        if (!SDL_WasInit(SDL_INIT_VIDEO)) {
            SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
            if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
                Fail("Drawing does not start");
            }
            _ownsVideo = true;
        }
        window = _ownWindow = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
        if (!window) {
            Fail("Drawing finds no surface");
        }
    }
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl,opengles2,metal");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    _renderer = SDL_CreateRenderer(window, -1, _ownWindow ? 0 : SDL_RENDERER_PRESENTVSYNC);
    if (!_renderer) {
        Fail("Drawing finds no graphics driver");
    }
}

Renderer::~Renderer() {
    SDL_DestroyRenderer(_renderer);
    if (_ownWindow) {
        SDL_DestroyWindow(_ownWindow);
    }
    if (_ownsVideo) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
}

Vector2 Renderer::Size() const {
    int width = 0;
    int height = 0;
    SDL_GetRendererOutputSize(_renderer, &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

void Renderer::ForgetTextures() {
    for (Page& page : _pages) {
        SDL_DestroyTexture(page.Texture);
    }
    _pages.clear();
}

void Renderer::Upload(const Atlas& atlas) {
    if (_atlas != atlas.Id()) {
        ForgetTextures();
        _atlas = atlas.Id();
    }
    _pages.resize(atlas.Pages().size());
    for (std::size_t i = 0; i < _pages.size(); ++i) {
        const Atlas::Page& source = atlas.Pages()[i];
        Page& page = _pages[i];
        if (!page.Texture) {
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
        int high = 0;
        for (; page.Uploaded < source.Changes.size(); ++page.Uploaded) {
            const Atlas::Area& area = source.Changes[page.Uploaded];
            low = std::min(low, area.Y);
            high = std::max(high, area.Y + area.Height);
        }
        if (low < high) {
            SDL_Rect rows{0, low, source.Width, high - low};
            SDL_UpdateTexture(page.Texture, &rows, &source.Rgba[static_cast<std::size_t>(low) * source.Width],
                              source.Width * 4);
        }
    }
}

void Renderer::Draw(const Painter& painter, Colour ground) {
    Upload(painter.Pieces());
    auto byte = [&](float value) { return static_cast<Uint8>(std::lround(value * ground.A * 255)); };
    SDL_SetRenderDrawColor(_renderer, byte(ground.R), byte(ground.G), byte(ground.B), byte(1));
    SDL_RenderClear(_renderer);
    SDL_SetRenderDrawBlendMode(_renderer, Blending());
    for (const Painter::Batch& batch : painter.Batches()) {
        if (batch.Indices.empty()) {
            continue;
        }
        const Painter::Vertex& first = batch.Vertices.front();
        static_assert(sizeof(first.Tint) == sizeof(SDL_Color));
        constexpr int Stride = sizeof(Painter::Vertex);
        SDL_Texture* texture = batch.Page < 0 ? nullptr : _pages[static_cast<std::size_t>(batch.Page)].Texture;
        if (SDL_RenderGeometryRaw(_renderer, texture, &first.Position.X, Stride,
                                  reinterpret_cast<const SDL_Color*>(&first.Tint), Stride, &first.Texture.X, Stride,
                                  static_cast<int>(batch.Vertices.size()), batch.Indices.data(),
                                  static_cast<int>(batch.Indices.size()), sizeof(int)) != 0) {
            Fail("Shapes cannot be drawn");
        }
    }
}

void Renderer::Show(const Painter& painter, Colour ground) {
    Draw(painter, ground);
    SDL_RenderPresent(_renderer);
}

Pixels Renderer::Capture(const Painter& painter, Colour ground) {
    Pixels pixels{painter.Width(), painter.Height(), {}};
    SDL_Texture* target =
        SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, pixels.Width, pixels.Height);
    if (!target) {
        Fail("There is no room for a picture of this size");
    }
    pixels.Rgba.resize(static_cast<std::size_t>(pixels.Width) * pixels.Height * 4);
    SDL_SetRenderTarget(_renderer, target);
    Draw(painter, ground);
    int result = SDL_RenderReadPixels(_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, pixels.Rgba.data(), pixels.Width * 4);
    SDL_SetRenderTarget(_renderer, nullptr);
    SDL_DestroyTexture(target);
    if (result != 0) {
        Fail("The picture cannot be read");
    }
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
