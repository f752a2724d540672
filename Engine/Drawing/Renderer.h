#pragma once

#include "Engine/Drawing/Painter.h"

#include <memory>
#include <string>

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace Engine {

// Shows painted frames, in a window or as pictures. Make the headless one at the first picture: it takes 45 ms.
class Renderer {
public:
    // Without a window, SDL's offscreen driver draws; no display is needed.
    explicit Renderer(SDL_Window* window = nullptr);
    ~Renderer();
    Renderer(const Renderer&) = delete;
    Renderer& operator=(const Renderer&) = delete;

    // Of the window in pixels: what to begin a frame with that is to be shown.
    Vector2 Size() const;
    // Draws into the window and shows it at the next refresh of the screen.
    void Show(const Painter& painter, Colour ground = {0, 0, 0, 1});
    // The painter's frame as a picture, on a ground that may be transparent.
    Pixels Capture(const Painter& painter, Colour ground = {0, 0, 0, 0});
    // Capture on black, as PNG bytes.
    std::string Screenshot(const Painter& painter);
    // After SDL_RENDER_DEVICE_RESET: the next frame uploads everything again.
    void ForgetTextures();

private:
    struct Page {
        SDL_Texture* Texture = nullptr;
        std::size_t Uploaded = 0;  // changes of the atlas page that the texture has
    };

    void Upload(const Atlas& atlas);
    void Draw(const Painter& painter, Colour ground);

    bool _ownsVideo = false;
    SDL_Window* _ownWindow = nullptr;
    SDL_Renderer* _renderer = nullptr;
    std::uint64_t _atlas = 0;
    std::vector<Page> _pages;
};

}  // namespace Engine
