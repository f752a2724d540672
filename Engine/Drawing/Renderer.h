#pragma once

#include "Engine/Drawing/Painter.h"

#include <memory>
#include <string>

struct SDL_Rect;
struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace Engine {

// How much was drawn for a frame. Only what has changed since the last one is drawn.
struct DrawCounts {
    int Batches = 0;  // for everything on the screen, changed or not
    int DrawCalls = 0;
    int StateChanges = 0;  // of the texture or the blending
    int Triangles = 0;
    int Vertices = 0;
};

// Shows painted frames, in a window or as pictures. Make the headless one at the first picture: it takes 45 ms.
class Renderer {
public:
    // Without a window, SDL's offscreen driver draws; no display is needed.
    explicit Renderer(SDL_Window* window = nullptr);
    ~Renderer();
    Renderer(const Renderer&) = delete;
    Renderer& operator=(const Renderer&) = delete;

    // The window's size in pixels. Begin a frame with it if the frame is to be shown.
    Vector2 Size() const;
    // Shows the frame in the window at the next refresh of the screen. Only what differs from the last one is drawn;
    // false if nothing does.
    bool Show(const Painter& painter, Colour ground = {0, 0, 0, 1});
    // Returns the counts of the last frame that any window showed; empty before that.
    static const std::optional<DrawCounts>& LastShown();
    // What the window shows.
    Pixels Shown();
    // The next frame is drawn and shown whatever it looks like: the window lost what it had.
    void ForgetShown();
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
    void Draw(const Painter& painter, const SDL_Rect& part);
    Pixels Read(int width, int height);
    std::vector<SDL_Rect> FindChanges(const Painter& painter) const;

    SDL_Window* _ownWindow = nullptr;
    SDL_Renderer* _renderer = nullptr;
    std::uint64_t _atlas = 0;
    std::vector<Page> _pages;
    SDL_Texture* _shown = nullptr;  // as large as the window
    int _shownWidth = 0;
    int _shownHeight = 0;
    std::vector<Painter::Mark> _shownMarks;
    std::vector<int> _indices;  // of the part that is being drawn
    DrawCounts _counts;
};

}  // namespace Engine
