#pragma once

#include "Engine/Drawing/Atlas.h"
#include "Engine/Drawing/Look.h"
#include "Engine/Drawing/Picture.h"
#include "Engine/Drawing/TextLayout.h"
#include "Engine/Math.h"

#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace Engine {

// Where and how one graphic is drawn. Screen points are pixels from the bottom left.
struct Placement {
    Matrix4 ToScreen;
    float Alpha = 1;  // its own, times that of the groups above
    const Look* Effects = nullptr;
};

// A rounded rectangle. The drop edge is the darker band below its face, inside the rectangle.
struct ShapeStyle {
    Colour Fill;
    std::optional<Colour> FillBottom;  // makes a gradient, from Fill at the top
    float Radius = 0;                  // cut to half of the smaller side
    float Border = 0;
    Colour BorderColour;
    float Edge = 0;
    Colour EdgeColour;
};

// An arc inside its rectangle, clockwise from the top; `Ground` is the colour of the rest of the ring.
struct RingStyle {
    float Amount = 1;
    float Thickness = 10;
    Colour Fill;
    Colour Ground = {0, 0, 0, 0};
};

// Extended: of its own size, in the middle at the bottom; its outermost pixels fill the rest.
enum class PictureMode { Simple, Sliced, Tiled, Filled, Extended };
enum class FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 };
BOOST_DESCRIBE_ENUM(PictureMode, Simple, Sliced, Tiled, Filled, Extended)
BOOST_DESCRIBE_ENUM(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360)

struct PictureStyle {
    Colour Tint;
    PictureMode Mode = PictureMode::Simple;
    bool PreserveAspect = false;  // centred in its rectangle
    // Sliced: what keeps its size at each side, in the picture's pixels.
    float Left = 0, Right = 0, Top = 0, Bottom = 0;
    // Filled. Origin counts sides or corners: horizontal 0 left, 1 right; vertical 0 bottom, 1 top; radial 90 the
    // corners from the bottom left, clockwise; radial 180 and 360 the sides bottom, left, top, right.
    float Amount = 1;
    FillMethod Method = FillMethod::Radial360;
    int Origin = 2;
    bool Clockwise = true;
};

struct TextPaint {
    Colour Fill;
    // Multiply each letter's corners: bottom left, top left, top right, bottom right.
    std::optional<std::array<Colour, 4>> Corners;
    float Outline = 0;  // canvas units, outside the letters
    Colour OutlineColour = {0, 0, 0, 1};
    Vector2 Shadow;  // its offset; none at (0, 0)
    Colour ShadowColour = {0, 0, 0, 0.5f};
};

// Shows only what lies in a rectangle. Softness fades towards its sides, inside; insets move them inwards first.
struct MaskStyle {
    float Left = 0, Right = 0, Top = 0, Bottom = 0;
    Vector2 Softness;
    float Radius = 0;  // a large one makes the mask round
};

struct MeshPoint {
    Vector2 Position;
    Colour Tint;
};

// Collects the shapes of a frame as triangles, in drawing order; a Renderer shows them. Keep one painter for many
// frames: letters and pictures are baked into its atlas once. Rectangles are local; edges are smooth however the
// placement turns or scales them.
class Painter {
public:
    // Starts a frame. `restScale` is how many pixels a canvas unit has at rest; what stands at that scale is baked
    // at its exact size.
    void Begin(int width, int height, float restScale = 1);

    void DrawShape(const Placement& placement, const Rect& rect, const ShapeStyle& style);
    void DrawRing(const Placement& placement, const Rect& rect, const RingStyle& style);
    void DrawPicture(const Placement& placement, const Rect& rect, const Picture& picture,
                     const PictureStyle& style = {});
    void DrawText(const Placement& placement, const TextLayout& layout, const TextPaint& paint = {});
    // Three indices a triangle. Mesh edges are as sharp as the screen's pixels.
    void DrawMesh(const Placement& placement, std::span<const MeshPoint> points, std::span<const int> indices);

    // All that is drawn until the matching PopMask is cut, also by the masks pushed before.
    void PushMask(const Matrix4& toScreen, const Rect& rect, const MaskStyle& style = {});
    void PopMask();

    // The types in which the renderer gets what is to be drawn.
    struct Vertex {
        Vector2 Position;                  // in pixels from the top left
        std::array<std::uint8_t, 4> Tint;  // multiplied by its alpha
        Vector2 Texture;
    };
    struct Box {
        Vector2 Low, High;  // in pixels from the top left
    };
    // Where shapes lie.
    class Cover {
    public:
        void Clear();
        void Add(const Box& box);
        bool Touches(const Box& box) const;

    private:
        // The fields of 16 x 16 pixels that a box may touch, by their rows; most questions end there.
        template <class TFunction>
        static bool AnyRow(const Box& box, TFunction function);
        std::array<std::uint64_t, 64> _fields{};
        std::vector<Box> _boxes;
    };
    struct Batch {
        int Page = 0;           // of the atlas, or -1 without a texture
        bool IsOpaque = false;  // so it needs no blending
        std::vector<Vertex> Vertices;
        std::vector<int> Indices;
        Cover Covered;
    };
    // A shape, picture or letter in drawing order. The same number stands for the same pixels.
    struct Mark {
        std::uint64_t Look = 0;
        Box Area;
    };
    std::span<const Mark> Marks() const { return _marks; }
    int Width() const { return _width; }
    int Height() const { return _height; }
    std::span<const Batch> Batches() const { return {_batches.data(), _batchCount}; }
    const Atlas& Pieces() const { return _atlas; }

private:
    class Projection;
    class Tone;
    class Stroke;

    // A convex area: what lies inside of the inner contour is fully seen, and fades towards the outer one.
    struct Mask {
        std::vector<Vector2> Inner;
        std::vector<Vector2> Outer;
    };
    struct Growth {
        std::uint64_t Frame = 0;
        int Steps = 0;
    };

    // Ends a shape or a quad that was put into _added: cuts it by the masks, and gives it to batches. `page` is -1 for
    // shapes. If a shape's triangles don't overlap, the opaque ones may be drawn before the others.
    void Place(int page, bool areTrianglesApart);
    void Place(int page, bool isOpaque, std::span<const int> indices);
    void AddMark(int page);
    Batch& BatchFor(int page, bool isOpaque, const Box& box);
    bool IsAtRest(const Projection& projection) const;
    float BakeScale(const Projection& projection, float length) const;
    Atlas::Piece Bake(const Picture& picture, float width, float height, int kind);
    Atlas::Piece Bake(const ShapedGlyph& glyph, float size, float outline);
    // Texture positions are pixels of the piece, from its top left.
    void AddQuad(const Atlas::Piece& piece, const std::array<Vector2, 4>& corners, const Rect& texture,
                 const std::array<Colour, 4>& tints);
    void DrawPart(const Placement& placement, const Rect& rect, const Picture& picture, const PictureStyle& style);
    void AddMask(std::vector<Vector2> inner, std::vector<Vector2> outer);
    void Cut(Batch& batch);

    int _width = 0;
    int _height = 0;
    float _restScale = 1;
    std::uint64_t _frame = 0;
    Atlas _atlas;
    std::vector<Batch> _batches;
    std::size_t _batchCount = 0;
    std::vector<Mark> _marks;
    Batch _added;
    std::vector<int> _opaque;  // the triangles of _added that need no blending
    std::vector<int> _places;  // where the vertices of _added lie in a batch
    std::vector<Mask> _masks;
    std::unordered_map<std::uint64_t, Growth> _growing;  // pictures that lately were baked at new sizes
};

}  // namespace Engine
