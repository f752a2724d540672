/*
 * Turns shapes, rings, meshes, pictures and text into batches of triangles in screen pixels, with
 * colours multiplied by their alpha. The drawing methods build their geometry in _added, either
 * through a Stroke, which places it when it is destroyed, or through AddQuad. Place then cuts it
 * by the masks on the stack, records a mark and hands it to batches whose order keeps later things
 * on top. Pictures and glyphs are first baked into the shared atlas and found again there by key.
 * Begin has to come before a frame's drawing, and a PopMask has to follow what a PushMask limits.
 */
#include "Engine/Drawing/Painter.h"

#include <bit>

namespace Engine {

namespace {

constexpr Colour Clear{0, 0, 0, 0};
// How far a straight piece may stay away from the arc it stands for, in pixels.
constexpr float Tolerance = 0.12f;
// Shapes that cover fewer pixels are drawn faster in a batch with others than in one of their own.
constexpr float LeastOwnBatch = 1000;

// Part of the atlas key, so one picture can be stored in three versions of the same size. Glyph
// keeps the keys of letters apart from those of pictures whose id happens to be the same number.
enum PieceKind : int { Plain, Silhouette, Grey, Glyph };

// From here on colours are multiplied by their alpha, which is what makes edges and textures blend without seams.
Colour Premultiplied(Colour c) {
    return {c.R * c.A, c.G * c.A, c.B * c.A, c.A};
}

// Clamps before the cast, as a float outside of a byte's range has no defined conversion. Adding
// 0.5 rounds to the nearest step: 0.5 gives 127.5 + 0.5 = 128.
std::array<std::uint8_t, 4> Packed(Colour c) {
    auto byte = [](float value) { return static_cast<std::uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    return {byte(c.R), byte(c.G), byte(c.B), byte(c.A)};
}

// The weights add up to 1, so a grey stays what it is. Bake uses the same ones in thousandths,
// which makes shapes and pictures lose their colour alike.
float Luminance(Colour c) {
    return 0.299f * c.R + 0.587f * c.G + 0.114f * c.B;
}

// Straight pieces of an arc of that many radians.
int ArcSteps(float radius, float radians) {
    // Besides sparing points on tiny corners, this keeps the quotient below at one half or less. A
    // radius near zero would take the argument of acos under -1, and zero would divide by zero.
    if (radius <= 2 * Tolerance) {
        return 1;
    }
    // The middle of a chord over the angle s is radius * (1 - cos(s / 2)) away from the arc; this
    // solves for the s at which that equals Tolerance. With a radius of 12 pixels, s is 2 *
    // acos(0.99) = 0.283, so a quarter circle of 1.571 takes 5.55, rounded up to 6 pieces.
    float step = 2 * std::acos(1 - Tolerance / radius);
    return std::clamp(static_cast<int>(std::ceil(radians / step)), 1, 256);
}

// Directions of a quarter circle from (-1, 0) to (0, -1).
std::span<const Vector2> Quarter(int pieces) {
    // Keeps the directions for each number of pieces. Elements of an unordered_map stay where they
    // are when it grows, so the spans that outlines hold remain valid. A quarter of n pieces has n
    // + 1 directions, both ends included.
    static std::unordered_map<int, std::vector<Vector2>> known;
    auto& directions = known[pieces];
    if (directions.empty()) {
        for (int i = 0; i <= pieces; ++i) {
            float angle = Pi / 2 * static_cast<float>(i) / static_cast<float>(pieces);
            directions.push_back({-std::cos(angle), -std::sin(angle)});
        }
    }
    return directions;
}

// The outline of a rounded rectangle: counter-clockwise from the lower end of its left side. All insets of one outline
// have the same number of points, so they can be joined to bands.
class RoundedOutline {
public:
    RoundedOutline(const Rect& rect, float radius, float pixelsPerUnit) : _rect(rect) {
        // A radius above half the shorter side would make the corners overlap: 5 becomes 2 in a
        // rectangle of 10 by 4. Width and height must not be negative, since clamp needs its
        // bounds in order.
        _radius = std::clamp(radius, 0.0f, std::min(rect.Width, rect.Height) / 2);
        static constexpr Vector2 Square[] = {{-1, -1}};
        // Corners under 0.3 pixels become a single point, the corner itself, which gives an
        // outline of exactly 4 points. PushMask relies on that count to tell square outlines from
        // rounded ones.
        _quarter = _radius * pixelsPerUnit < 0.3f ? std::span<const Vector2>(Square)
                                                  : Quarter(ArcSteps(_radius * pixelsPerUnit, Pi / 2));
    }

    int Count() const { return static_cast<int>(_quarter.size()) * 4; }
    float Radius() const { return _radius; }

    // Calls the function for each point of the outline moved inwards by the inset, or outwards if
    // it is negative. The number and order of points depend on the corners' pieces alone, not on
    // the inset, so equal indices of two calls face each other.
    template <class TFunction>
    void Each(Vector2 inset, float leastRadius, TFunction&& function) const {
        // Stops at the middle of the rectangle, so a large inset folds the outline into a line or
        // a point instead of turning it inside out.
        inset = {std::min(inset.X, _rect.Width / 2), std::min(inset.Y, _rect.Height / 2)};
        // The radius shrinks by as much as the side moves, which leaves the arc's centre in place:
        // with a radius of 8, an inset of 3 gives 3 + 5 and one of -0.5 gives -0.5 + 8.5. Once the
        // inset exceeds the radius, the least radius is used and the number of points still holds.
        Vector2 radius{std::max(_radius - inset.X, leastRadius), std::max(_radius - inset.Y, leastRadius)};
        Vector2 low{_rect.X + inset.X + radius.X, _rect.Y + inset.Y + radius.Y};
        Vector2 high{_rect.Right() - inset.X - radius.X, _rect.Top() - inset.Y - radius.Y};
        for (Vector2 d : _quarter) {
            function(Vector2{low.X + d.X * radius.X, low.Y + d.Y * radius.Y});
        }
        // Each further corner takes the same directions turned by another quarter, here (x, y) to
        // (-y, x). The order is lower left, lower right, upper right, upper left, so the first
        // half of the points is the lower half, on which DrawShape's edge depends.
        for (Vector2 d : _quarter) {
            function(Vector2{high.X - d.Y * radius.X, low.Y + d.X * radius.Y});
        }
        for (Vector2 d : _quarter) {
            function(Vector2{high.X - d.X * radius.X, high.Y - d.Y * radius.Y});
        }
        for (Vector2 d : _quarter) {
            function(Vector2{low.X + d.Y * radius.X, high.Y - d.X * radius.Y});
        }
    }

private:
    Rect _rect;
    float _radius = 0;
    std::span<const Vector2> _quarter;
};

// Where two arcs of a contour meet, rounding may leave a line that points anywhere. Sides are longer.
constexpr float ShortestSide = 0.01f;

// How far a point lies on the inner side of a line. Zero for a line without length.
float Distance(Vector2 from, Vector2 to, Vector2 point) {
    Vector2 along = to - from;
    float length = along.Length();
    // The cross product divided by the length is the distance with a sign. From (0, 0) to (10, 0),
    // the point (3, 2) gives (10 * 2 - 0 * 3) / 10 = 2, which counts as inside. AddMask turns
    // contours so that their interior has this sign.
    return length > ShortestSide ? (along.X * (point.Y - from.Y) - along.Y * (point.X - from.X)) / length : 0;
}

// True once a single side has all points on it or beyond it. A shape past a corner can lie outside
// without meeting this test; the answer is then false, and the caller merely does the full work.
// Sides without length are skipped because their distance of 0 would pass for outside.
template <std::size_t Count>
bool IsOutside(const std::vector<Vector2>& contour, const std::array<Vector2, Count>& points) {
    for (std::size_t i = 0; i < contour.size(); ++i) {
        Vector2 from = contour[i];
        Vector2 to = contour[(i + 1) % contour.size()];
        if ((to - from).Length() > ShortestSide &&
            std::ranges::all_of(points, [&](Vector2 p) { return Distance(from, to, p) <= 0; })) {
            return true;
        }
    }
    return false;
}

}  // namespace

// Takes local points to pixels from the top left.
class Painter::Projection {
public:
    Projection(const Matrix4& toScreen, int height, Vector2 centre) : _matrix(toScreen), _height(height) {
        const auto& m = toScreen.M;
        // Local points have no depth, so the third column does not matter. Without perspective the
        // mapping is reduced to an origin and two steps, whose vertical parts are negated because
        // pixel rows count downwards.
        _isFlat = m[3][0] == 0 && m[3][1] == 0 && m[3][3] == 1;
        if (_isFlat) {
            _x = {m[0][0], -m[1][0]};
            _y = {m[0][1], -m[1][1]};
            _origin = {m[0][3], _height - m[1][3]};
        } else {
            // With perspective the scale differs from place to place, so it is measured at the
            // centre, by projecting points one unit to the right and one up. The call uses
            // _matrix, _height and _isFlat, which must be set by now.
            Vector2 here = (*this)(centre);
            _x = (*this)(centre + Vector2{1, 0}) - here;
            _y = (*this)(centre + Vector2{0, 1}) - here;
        }
        // The lower bound keeps the divisions by the scale finite when a graphic is squeezed to
        // nothing or seen edge-on.
        _scale = {std::max(_x.Length(), 1e-6f), std::max(_y.Length(), 1e-6f)};
    }

    Vector2 operator()(Vector2 p) const {
        if (_isFlat) {
            return {_origin.X + _x.X * p.X + _y.X * p.Y, _origin.Y + _x.Y * p.X + _y.Y * p.Y};
        }
        Vector3 point = _matrix.Project(p);
        return {point.X, _height - point.Y};
    }

    // Pixels a local unit.
    Vector2 Scale() const { return _scale; }
    float LargerScale() const { return std::max(_scale.X, _scale.Y); }
    // In local units.
    Vector2 HalfPixel() const { return {0.5f / _scale.X, 0.5f / _scale.Y}; }
    // Neither turned nor mirrored.
    bool IsUpright() const { return _isFlat && _x.Y == 0 && _y.X == 0 && _x.X > 0 && _y.Y < 0; }

private:
    Matrix4 _matrix;
    float _height;
    bool _isFlat;
    Vector2 _origin, _x, _y, _scale;
};

// Applies a graphic's alpha and look to its colours.
class Painter::Tone {
public:
    explicit Tone(const Placement& placement) : Alpha(placement.Alpha) {
        if (const Look* look = placement.Effects; look && !look->Empty()) {
            Multiply = look->Get("_Color", Colour{}) * look->Get("_BaseColor", Colour{});
            Top = look->Get("_TopColor", Colour{});
            Bottom = look->Get("_BottomColor", Colour{});
            Saturation = std::clamp(look->Get("_Saturation", 1.0f), 0.0f, 1.0f);
            Tints = {look->Get("_TintColor", Clear), look->Get("_FillColor", Clear)};
            // At least one cell each way and a frame from 0 keep the divisions in Cell and in
            // DrawPicture defined, whatever the look contains.
            Cells = {std::max(look->Get("_Columns", 1.0f), 1.0f), std::max(look->Get("_Rows", 1.0f), 1.0f)};
            Frame = std::max(look->Get("_Frame"), 0.0f);
        }
    }

    // Returns the colour at a height from 0 to 1, multiplied by its alpha.
    Colour Shade(Colour c, float height) const {
        // The order matters: tints come after the loss of saturation, so they keep their own
        // colour on a grey graphic. They are given the graphic's alpha before blending, which
        // changes the colour but not how much shows through. Multiplying by alpha comes last, as
        // the steps before it work on plain colours.
        c = c * Multiply * Lerp(Bottom, Top, height);
        float grey = Luminance(c);
        c = Lerp(Colour{grey, grey, grey, c.A}, c, Saturation);
        for (Colour tint : Tints) {
            c = Lerp(c, tint.WithAlpha(c.A), tint.A);
        }
        return Premultiplied(c.WithAlpha(c.A * Alpha));
    }

    // Does the part of Shade that can be done by multiplying a texture with a colour.
    Colour Factor(Colour c, float height) const {
        // Saturation and tints are left out, because they need the colour of each pixel and not
        // just a factor. DrawPart adds them as further layers, made from the Grey and Silhouette
        // versions of the picture.
        c = c * Multiply * Lerp(Bottom, Top, height);
        return Premultiplied(c.WithAlpha(c.A * Alpha));
    }

    float Alpha = 1;
    Colour Multiply, Top, Bottom;
    float Saturation = 1;
    std::array<Colour, 2> Tints{Clear, Clear};

    // The picture may be a sheet of several, of which one is drawn. `Frame` counts them from the top left, row by row.
    Vector2 Cells{1, 1};
    float Frame = 0;
    // With 4 columns and 2 rows, frame 5 gives column 1 and row 1. Frame 9 gives column 1 and row
    // floor(9 / 4) = 2, which wraps to 0, so counting on starts the sheet again.
    Vector2 Cell() const { return {std::fmod(Frame, Cells.X), std::fmod(std::floor(Frame / Cells.X), Cells.Y)}; }
};

// Makes a shape of bands between rows of points, and places it when it ends.
class Painter::Stroke {
public:
    // Writes straight into the painter's _added, which must be empty at this point. Nothing else
    // may be drawn while a Stroke lives, and the projection has to outlive it, as it is held by
    // reference.
    Stroke(Painter& painter, const Projection& projection, bool areTrianglesApart)
        : _painter(painter), _projection(projection), _areTrianglesApart(areTrianglesApart), _batch(painter._added) {}
    // Page -1 stands for no texture. Placing happens here, so a drawing method needs no closing
    // call, but its shape reaches the batches only at the end of the scope.
    ~Stroke() { _painter.Place(-1, _areTrianglesApart); }
    Stroke(const Stroke&) = delete;
    Stroke& operator=(const Stroke&) = delete;

    // The index that the next point will get. Callers note it before they add a row and pass it to
    // Band or Inside as the start of that row.
    int Next() const { return static_cast<int>(_batch.Vertices.size()); }
    void Point(Vector2 local, const std::array<std::uint8_t, 4>& tint) {
        _batch.Vertices.push_back({_projection(local), tint, {}});
    }
    void Triangle(int a, int b, int c) { _batch.Indices.insert(_batch.Indices.end(), {a, b, c}); }

    // Joins two rows of the same length with two triangles a step. A closed band also joins the
    // last points to the first: 4 points a row make 6 triangles, and 8 when closed.
    void Band(int rowA, int rowB, int count, bool isClosed) {
        for (int i = 0; i + 1 < count; ++i) {
            Triangle(rowA + i, rowA + i + 1, rowB + i + 1);
            Triangle(rowA + i, rowB + i + 1, rowB + i);
        }
        if (isClosed) {
            Triangle(rowA + count - 1, rowA, rowB);
            Triangle(rowA + count - 1, rowB, rowB + count - 1);
        }
    }

    // A convex row, filled in zigzag: no thin triangles.
    void Inside(int row, int count) {
        // Moves in from both ends by turns. A row of 6 gives the triangles 0 1 5, 1 4 5, 1 2 4 and
        // 2 3 4, which is two fewer than its points. Rows of fewer than 3 points give none.
        for (int low = 0, high = count - 1; low + 1 < high;) {
            Triangle(row + low, row + low + 1, row + high);
            ++low;
            if (low + 1 < high) {
                Triangle(row + low, row + high - 1, row + high);
                --high;
            }
        }
    }

private:
    Painter& _painter;
    const Projection& _projection;
    bool _areTrianglesApart;
    Batch& _batch;
};

void Painter::Begin(int width, int height, float restScale) {
    _width = width;
    _height = height;
    _restScale = restScale;
    // Bake compares this number with the one stored for a picture, to see whether its size changed
    // in consecutive frames.
    ++_frame;
    // The batches themselves stay, so their vectors keep their memory for the new frame. BatchFor
    // empties each one when it takes it into use again.
    _batchCount = 0;
    _marks.clear();
    _masks.clear();
    _atlas.Trim();
}

// Larger screens wrap round: a field then stands for several.
template <class TFunction>
bool Painter::Cover::AnyRow(const Box& box, TFunction function) {
    // Fields are squares of 16 pixels. The clamp comes before the cast, as huge coordinates would
    // not fit into an int; everything to the left of the screen or above it falls into field -1.
    auto field = [](float at) { return static_cast<int>(std::clamp(at, -16.0f, 16'000.0f)) >> 4; };
    int left = field(box.Low.X);
    int right = field(box.High.X);
    // Sets one bit for each column from left to right: for 2 to 4, (2 << 2) - 1 = 7 is rotated by
    // 2 and fills bits 2, 3 and 4. From 64 columns on, all bits are set, since the shift could not
    // express that. Rotating instead of shifting does the wrapping and also accepts the column -1.
    std::uint64_t columns =
        right - left >= 63 ? ~std::uint64_t{0} : std::rotl((std::uint64_t{2} << (right - left)) - 1, left);
    int top = field(box.Low.Y);
    // After 64 rows the pattern would repeat, so a taller box needs no further steps.
    for (int row = top; row <= std::min(field(box.High.Y), top + 63); ++row) {
        if (function(static_cast<std::size_t>(row & 63), columns)) {
            return true;
        }
    }
    return false;
}

void Painter::Cover::Clear() {
    _fields = {};
    _boxes.clear();
}

void Painter::Cover::Add(const Box& box) {
    AnyRow(box, [this](std::size_t row, std::uint64_t columns) {
        _fields[row] |= columns;
        return false;
    });
    _boxes.push_back(box);
}

// The fields are a quick test: boxes that overlap share at least one, so no common field settles
// the matter. A common field proves nothing, because of its size and the wrapping, and the exact
// boxes decide. Boxes that merely share a border do not touch.
bool Painter::Cover::Touches(const Box& box) const {
    return AnyRow(box, [this](std::size_t row, std::uint64_t columns) { return (_fields[row] & columns) != 0; }) &&
           std::ranges::any_of(_boxes, [&](const Box& other) {
               return box.Low.X < other.High.X && other.Low.X < box.High.X && box.Low.Y < other.High.Y &&
                      other.Low.Y < box.High.Y;
           });
}

// Finishes what was built in _added. Cutting comes first, so the mark and the batches see only
// what the masks leave. Afterwards _added is empty again, which both Stroke and AddQuad count on,
// as their indices start from its first vertex.
void Painter::Place(int page, bool areTrianglesApart) {
    Cut(_added);
    AddMark(page);
    auto& indices = _added.Indices;
    if (areTrianglesApart) {
        // A triangle whose three corners have full alpha has it everywhere, so it can go to a
        // batch without blending. The others are moved to the front of the same vector and keep
        // their order, and the opaque ones are placed before them.
        auto isOpaque = [&](int index) { return _added.Vertices[static_cast<std::size_t>(index)].Tint[3] == 255; };
        auto rest = indices.begin();
        for (auto triangle = indices.begin(); triangle != indices.end(); triangle += 3) {
            if (isOpaque(triangle[0]) && isOpaque(triangle[1]) && isOpaque(triangle[2])) {
                _opaque.insert(_opaque.end(), triangle, triangle + 3);
            } else {
                rest = std::copy_n(triangle, 3, rest);
            }
        }
        indices.erase(rest, indices.end());
        Place(page, true, _opaque);
        _opaque.clear();
    }
    Place(page, false, indices);
    _added.Vertices.clear();
    indices.clear();
}

void Painter::AddMark(int page) {
    // A shape that the masks removed entirely leaves no mark.
    if (_added.Indices.empty()) {
        return;
    }
    // Adding the page to the atlas's id makes marks on different pages differ. For page -1 the
    // unsigned sum wraps to the id minus one.
    Mark mark{_atlas.Id() + static_cast<std::uint64_t>(page), {{INFINITY, INFINITY}, {-INFINITY, -INFINITY}}};
    // Each step depends on the value so far, so the result reflects the order of the vertices as
    // well as their content. The shift brings the upper half of the product down, where the next
    // multiplication spreads it again.
    auto mix = [&](std::uint64_t bits) {
        mark.Look = (mark.Look ^ bits) * 0x9E3779B97F4A7C15u;
        mark.Look ^= mark.Look >> 32;
    };
    for (int index : _added.Indices) {
        const Vertex& vertex = _added.Vertices[static_cast<std::size_t>(index)];
        mix(std::bit_cast<std::uint64_t>(vertex.Position));
        mix(std::bit_cast<std::uint64_t>(vertex.Texture) + std::bit_cast<std::uint32_t>(vertex.Tint));
        Box& box = mark.Area;
        box.Low = {std::min(box.Low.X, vertex.Position.X), std::min(box.Low.Y, vertex.Position.Y)};
        box.High = {std::max(box.High.X, vertex.Position.X), std::max(box.High.Y, vertex.Position.Y)};
    }
    _marks.push_back(mark);
}

void Painter::Place(int page, bool isOpaque, std::span<const int> indices) {
    if (indices.empty()) {
        return;
    }
    // Measured from the vertices these triangles use, not from all of _added, which may still hold
    // the other part of the shape or corners that were cut away.
    Box box{{INFINITY, INFINITY}, {-INFINITY, -INFINITY}};
    for (int index : indices) {
        Vector2 p = _added.Vertices[static_cast<std::size_t>(index)].Position;
        box.Low = {std::min(box.Low.X, p.X), std::min(box.Low.Y, p.Y)};
        box.High = {std::max(box.High.X, p.X), std::max(box.High.Y, p.Y)};
    }
    Batch& batch = BatchFor(page, isOpaque, box);
    // Needed also when the shape joins an older batch: whatever is placed later on is tested
    // against this box.
    batch.Covered.Add(box);
    // Only the vertices that these triangles use.
    constexpr int Unused = -1;
    // Maps an index in _added to its place in the batch. A vertex shared by several triangles is
    // copied at its first use and found here afterwards.
    _places.assign(_added.Vertices.size(), Unused);
    Vector2 white;
    // A shape without a texture has joined a textured batch, so all its vertices take one position
    // in the page's white pixels, two pixels from the corner. In a page 1024 wide that is 2 /
    // 1024. Multiplied by white, the tint stays as it is.
    if (page < 0 && batch.Page >= 0) {
        const Atlas::Page& texture = _atlas.Pages()[static_cast<std::size_t>(batch.Page)];
        white = {2 / static_cast<float>(texture.Width), 2 / static_cast<float>(texture.Height)};
    }
    for (int index : indices) {
        int& place = _places[static_cast<std::size_t>(index)];
        if (place == Unused) {
            place = static_cast<int>(batch.Vertices.size());
            batch.Vertices.push_back(_added.Vertices[static_cast<std::size_t>(index)]);
            if (page < 0) {
                batch.Vertices.back().Texture = white;
            }
        }
        batch.Indices.push_back(place);
    }
}

// Returns the latest batch of that kind, unless a later one may cover the place: what is added has to lie above that.
// Otherwise a small shape joins a batch with a texture, as each texture has white pixels. Where a processor does the
// drawing, a texture doubles the time that a pixel takes, and blending adds as much.
Painter::Batch& Painter::BatchFor(int page, bool isOpaque, const Box& box) {
    Batch* textured = nullptr;
    for (std::size_t i = _batchCount; i-- > 0;) {
        Batch& batch = _batches[i];
        if (batch.Page == page && batch.IsOpaque == isOpaque) {
            return batch;
        }
        // Noted before the test for overlap, because triangles added to this batch still come
        // after those already in it. An overlap only rules out the batches before it.
        if (page < 0 && batch.Page >= 0 && !textured) {
            textured = &batch;
        }
        if (batch.Covered.Touches(box)) {
            break;
        }
    }
    // The area of the surrounding box decides: 30 by 30 pixels is 900 and joins, 40 by 40 is 1600
    // and gets a batch of its own. Opaque triangles may join as well, as textured batches are made
    // with blending, which leaves a full alpha unchanged.
    if (textured && (box.High.X - box.Low.X) * (box.High.Y - box.Low.Y) < LeastOwnBatch) {
        return *textured;
    }
    if (_batchCount == _batches.size()) {
        _batches.emplace_back();
    }
    Batch& batch = _batches[_batchCount++];
    batch.Page = page;
    batch.IsOpaque = isOpaque;
    batch.Vertices.clear();
    batch.Indices.clear();
    batch.Covered.Clear();
    return batch;
}

// Builds the shape as rows of points taken from one outline at different insets and joined to
// bands. A transparent row half a pixel outside and a coloured one half a pixel inside make a
// smooth rim one pixel wide. Then follow the border, if there is one, and the filled middle.
void Painter::DrawShape(const Placement& placement, const Rect& rect, const ShapeStyle& style) {
    if (placement.Alpha <= 0 || rect.Width <= 0 || rect.Height <= 0) {
        return;
    }
    Projection projection(placement.ToScreen, _height, rect.Centre());
    Tone tone(placement);
    Vector2 half = projection.HalfPixel();
    // The edge takes its height from the rectangle's lower end: a height of 40 with an edge of 6
    // leaves a face 34 high that starts 6 further up.
    float edge = std::clamp(style.Edge, 0.0f, rect.Height);
    Rect face{rect.X, rect.Y + edge, rect.Width, rect.Height - edge};
    float tall = std::max(face.Height, 1e-3f);  // while it opens, there may be nothing above the edge
    RoundedOutline outline(face, style.Radius, projection.LargerScale());
    Stroke stroke(*this, projection, true);
    int count = outline.Count();
    const auto none = Packed(Clear);

    if (edge > 0 && style.EdgeColour.A > 0) {
        // The lower half of the face's outline, moved down. It goes on for a pixel below the face.
        auto tint = Packed(tone.Shade(style.EdgeColour, 0));
        // A row has count / 2 + 2 points: the outline's lower half moved down by the drop, with
        // its first and last point repeated at their old height. These two close the sides between
        // the face and the lowered edge. A square outline of 4 points gives 2 + 2.
        auto row = [&](Vector2 inset, float drop, const auto& colour) {
            int first = stroke.Next();
            int index = 0;
            Vector2 last;
            outline.Each(inset, 0, [&](Vector2 p) {
                if (index == 0) {
                    stroke.Point(p, colour);
                }
                if (index++ < count / 2) {
                    stroke.Point({p.X, p.Y - drop}, colour);
                    last = p;
                }
            });
            stroke.Point(last, colour);
            return first;
        };
        int outer = row(-half, edge, none);
        int inner = row(half, edge, tint);
        // This row is not lowered and lies one and a half pixels inside the face, so the edge's
        // colour continues behind the face's smooth rim and no background shines through there.
        int top = row(half * 3, 0, tint);
        stroke.Band(outer, inner, count / 2 + 2, false);
        stroke.Band(inner, top, count / 2 + 2, false);
    }

    auto row = [&](Vector2 inset, Colour top, Colour bottom) {
        int first = stroke.Next();
        if (top == bottom) {
            auto tint = Packed(top);
            outline.Each(inset, 0, [&](Vector2 p) { stroke.Point(p, tint); });
        } else {
            outline.Each(inset, 0, [&](Vector2 p) {
                // Colours follow the height of the point within the face. The clamp is needed for
                // rows that reach half a pixel beyond it.
                stroke.Point(p, Packed(Lerp(bottom, top, std::clamp((p.Y - face.Y) / tall, 0.0f, 1.0f))));
            });
        }
        return first;
    };
    Colour top = tone.Shade(style.Fill, 1);
    Colour bottom = tone.Shade(style.FillBottom.value_or(style.Fill), 0);
    int outside = row(-half, Clear, Clear);
    int inside;
    // At one pixel a unit, a border of 3 has rows at -0.5, 0.5, 2.5 and 3.5: fade in, plain
    // border, and a pixel in which it passes into the fill. For borders thinner than a pixel, the
    // maximum keeps the third row from going back behind the second.
    if (style.Border > 0 && style.BorderColour.A > 0) {
        Colour borderTop = tone.Shade(style.BorderColour, 1);
        Colour borderBottom = tone.Shade(style.BorderColour, 0);
        Vector2 border{style.Border, style.Border};
        int borderOuter = row(half, borderTop, borderBottom);
        int borderInner =
            row({std::max(border.X - half.X, half.X), std::max(border.Y - half.Y, half.Y)}, borderTop, borderBottom);
        inside = row(border + half, top, bottom);
        stroke.Band(outside, borderOuter, count, true);
        stroke.Band(borderOuter, borderInner, count, true);
        stroke.Band(borderInner, inside, count, true);
    } else {
        inside = row(half, top, bottom);
        stroke.Band(outside, inside, count, true);
    }
    // Without a fill the middle is left out. The innermost band then fades the border into
    // nothing.
    if (top.A > 0 || bottom.A > 0) {
        stroke.Inside(inside, count);
    }
}

void Painter::DrawRing(const Placement& placement, const Rect& rect, const RingStyle& style) {
    float radius = std::min(rect.Width, rect.Height) / 2;
    if (placement.Alpha <= 0 || radius <= 0 || style.Thickness <= 0) {
        return;
    }
    Projection projection(placement.ToScreen, _height, rect.Centre());
    Tone tone(placement);
    float half = 0.5f / projection.LargerScale();
    float inner = std::max(radius - style.Thickness, 0.0f);
    Vector2 centre = rect.Centre();
    Colour fill = tone.Shade(style.Fill, 0.5f);
    Colour ground = tone.Shade(style.Ground, 0.5f);
    Stroke stroke(*this, projection, false);

    int count = 0;
    int first = stroke.Next();
    const auto none = Packed(Clear);
    // One column has four points, from the outside in: transparent, coloured, coloured,
    // transparent. Angle 0 points up and larger angles go clockwise, as sine gives x and cosine y.
    // If the ring is thick enough to reach the centre, the last two points meet there in full
    // colour, which makes it a disc.
    auto column = [&](float angle, const auto& tint) {
        Vector2 direction{std::sin(angle), std::cos(angle)};
        stroke.Point(centre + direction * (radius + half), none);
        stroke.Point(centre + direction * std::max(radius - half, 0.0f), tint);
        stroke.Point(centre + direction * (inner > 0 ? inner + half : 0), tint);
        stroke.Point(centre + direction * std::max(inner - half, 0.0f), inner > 0 ? none : tint);
        ++count;
    };
    auto arc = [&](float from, float to, Colour colour) {
        auto tint = Packed(colour);
        int pieces = ArcSteps(radius * projection.LargerScale(), to - from);
        for (int i = 0; i <= pieces; ++i) {
            column(Lerp(from, to, static_cast<float>(i) / static_cast<float>(pieces)), tint);
        }
    };
    float end = std::clamp(style.Amount, 0.0f, 1.0f) * 2 * Pi;
    // The ring's two colours pass into each other within a pixel.
    float blur = half / radius;
    // Too close to empty or full, there is no room for two transitions, and the whole ring gets
    // one colour.
    if (end <= 2 * blur || end >= 2 * Pi - 2 * blur) {
        arc(0, 2 * Pi, end > Pi ? fill : ground);
    } else {
        // With a radius of 50 pixels the blur is 0.01. At a quarter, the fill goes from 0.01 to
        // 1.561 and the ground from 1.581 to 6.273; the gap between them becomes a transition. The
        // last column, at 2 * Pi + 0.01, lies on the first one and has the fill's colour, which
        // closes the ring with the second transition.
        arc(blur, end - blur, fill);
        arc(end + blur, 2 * Pi - blur, ground);
        column(2 * Pi + blur, Packed(fill));
    }
    // Columns follow each other at a distance of four points, so at + 4 is the same point in the
    // next column. Three bands join two neighbours: the outer rim, the body and the inner rim.
    for (int i = 0; i + 1 < count; ++i) {
        for (int band = 0; band < 3; ++band) {
            int at = first + i * 4 + band;
            stroke.Triangle(at, at + 4, at + 5);
            stroke.Triangle(at, at + 5, at + 1);
        }
    }
}

// Draws the triangles as given, with no smooth rim. Indices count from the first of the points and
// must lie within them; one or two left over at the end are ignored. Colours are taken at half
// height, so a look with a top and a bottom colour applies the mean of both.
void Painter::DrawMesh(const Placement& placement, std::span<const MeshPoint> points, std::span<const int> indices) {
    Projection projection(placement.ToScreen, _height, {});
    Tone tone(placement);
    Stroke stroke(*this, projection, false);
    int first = stroke.Next();
    for (const MeshPoint& point : points) {
        stroke.Point(point.Position, Packed(tone.Shade(point.Tint, 0.5f)));
    }
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        stroke.Triangle(first + indices[i], first + indices[i + 1], first + indices[i + 2]);
    }
}

// Whether something is drawn at the canvas's own scale. Then it is baked at exactly that size, otherwise at the next of
// a few steps.
bool Painter::IsAtRest(const Projection& projection) const {
    return std::abs(projection.LargerScale() / _restScale - 1) < 0.002f;
}

// Pixels that a picture may have when it is drawn larger than its own units say.
static constexpr float LargestGrownPiece = 1024;

float Painter::BakeScale(const Projection& projection, float length) const {
    if (IsAtRest(projection)) {
        return _restScale;
    }
    float factor = projection.LargerScale() / _restScale;
    // Pictures that are small in their own units, as those in the world, may grow more.
    float most = std::max(8.0f, std::floor(2 * std::log2(LargestGrownPiece / (length * _restScale))));
    // Steps are powers of the square root of 2, rounded up, so a piece is shrunk rather than
    // enlarged when drawn. A factor of 1.5 gives 1.17, thus step 2 and twice the rest scale. The
    // small deduction keeps a factor of exactly 2 from reaching step 3 through a rounding error.
    float step = std::clamp(std::ceil(2 * std::log2(factor) - 0.01f), -10.0f, most);
    return _restScale * std::exp2(step / 2);
}

Atlas::Piece Painter::Bake(const Picture& picture, float width, float height, int kind) {
    auto pixels = [](float length) { return std::clamp(static_cast<int>(std::lround(length)), 1, 4096); };
    Atlas::Key key{picture.Id(), pixels(width), pixels(height), kind};
    if (const Atlas::Piece* known = _atlas.Find(key)) {
        return *known;
    }
    // A picture whose size changes from frame to frame is baked in a few sizes only, or it would fill the atlas.
    Growth& growth = _growing[picture.Id()];
    if (growth.Frame != _frame) {
        // Reached only when the exact size is not in the atlas. Steps counts the frames in a row
        // in which that happened, and a frame without it starts the count afresh. Several new
        // sizes within one frame count once.
        growth = {_frame, growth.Frame + 1 == _frame ? growth.Steps + 1 : 0};
    }
    if (growth.Steps > 1) {
        auto step = [&](float length) {
            // Rounds up to a power of the square root of 2: 100 pixels become 128, and 130 become
            // 181. Sizes in between then share one piece, which is drawn a little smaller.
            return pixels(std::exp2(std::ceil(2 * std::log2(std::max(length, 1.0f))) / 2));
        };
        key.Width = step(width);
        key.Height = step(height);
        if (const Atlas::Piece* known = _atlas.Find(key)) {
            return *known;
        }
    }

    Pixels drawn = picture.Draw(key.Width, key.Height);
    std::vector<std::uint32_t> colours(static_cast<std::size_t>(drawn.Width) * drawn.Height);
    for (std::size_t i = 0; i < colours.size(); ++i) {
        const std::uint8_t* rgba = &drawn.Rgba[i * 4];
        std::uint32_t alpha = rgba[3];
        std::array<std::uint32_t, 3> rgb{rgba[0], rgba[1], rgba[2]};
        if (kind == Silhouette) {
            rgb = {255, 255, 255};
        } else if (kind == Grey) {
            // Uses Luminance's weights on the plain colour, before it is multiplied by alpha
            // below.
            rgb.fill((rgb[0] * 299 + rgb[1] * 587 + rgb[2] * 114) / 1000);
        }
        colours[i] = alpha << 24;
        for (std::size_t channel = 0; channel < 3; ++channel) {
            // Multiplies by alpha and rounds to the nearest: 200 at alpha 128 gives (25600 + 127)
            // / 255 = 100. In a silhouette 255 turns into alpha itself, so a tint colours it
            // evenly.
            colours[i] |= (rgb[channel] * alpha + 127) / 255 << (8 * channel);
        }
    }
    return _atlas.Add(key, colours, {.Width = drawn.Width, .Height = drawn.Height});
}

Atlas::Piece Painter::Bake(const ShapedGlyph& glyph, float size, float outline) {
    // Font and glyph index share one number, the font above the lower 32 bits. Size and outline
    // are counted in 64ths of a pixel, so 12.5 becomes 800, and sizes that round to the same count
    // share a piece.
    Atlas::Key key{std::uint64_t{glyph.Font} << 32 | glyph.Index, static_cast<int>(std::lround(size * 64)),
                   static_cast<int>(std::lround(outline * 64)), Glyph};
    if (const Atlas::Piece* known = _atlas.Find(key)) {
        return *known;
    }
    GlyphImage image = FontSet::Shared().Draw(glyph, size, outline);
    std::vector<std::uint32_t> colours(image.Coverage.size());
    // Copies the coverage into all four bytes, 0x80 to 0x80808080. That is white multiplied by its
    // alpha, which a vertex colour can tint directly.
    std::ranges::transform(image.Coverage, colours.begin(), [](std::uint32_t grey) { return grey * 0x01010101u; });
    return _atlas.Add(key, colours,
                      {.Width = image.Width, .Height = image.Height, .Left = image.Left, .Top = image.Top});
}

// Corners and tints go from the lower left over the upper left and upper right to the lower right.
// The texture rectangle is in pixels of the piece with rows counted downwards, so its Top(), the
// larger value, belongs to the lower corners. It may reach beyond the piece into its margin.
void Painter::AddQuad(const Atlas::Piece& piece, const std::array<Vector2, 4>& corners, const Rect& texture,
                      const std::array<Colour, 4>& tints) {
    const Atlas::Page& page = _atlas.Pages()[static_cast<std::size_t>(piece.Page)];
    Vector2 unit{1 / static_cast<float>(page.Width), 1 / static_cast<float>(page.Height)};
    Vector2 origin{static_cast<float>(piece.X), static_cast<float>(piece.Y)};
    const std::array<Vector2, 4> points = {Vector2{texture.X, texture.Top()},
                                           {texture.X, texture.Y},
                                           {texture.Right(), texture.Y},
                                           {texture.Right(), texture.Top()}};
    for (std::size_t i = 0; i < 4; ++i) {
        // At the edge of a page, a rounding error would put the position outside of the texture, and nothing would be
        // drawn.
        const Vector2 place = (origin + points[i]) * unit;
        _added.Vertices.push_back(
            {corners[i], Packed(tints[i]), {std::clamp(place.X, 0.0f, 1.0f), std::clamp(place.Y, 0.0f, 1.0f)}});
    }
    // Fixed indices work because Place left _added empty.
    _added.Indices = {0, 1, 2, 0, 2, 3};
    Place(piece.Page, false);
}

void Painter::DrawPicture(const Placement& placement, const Rect& rect, const Picture& picture,
                          const PictureStyle& style) {
    Vector2 size = picture.Size();
    if (placement.Alpha <= 0 || rect.Width <= 0 || rect.Height <= 0 || size.X <= 0 || size.Y <= 0) {
        return;
    }
    Rect area = rect;
    if (style.PreserveAspect) {
        // In a sheet of several pictures, the proportions of one cell count. A picture of 200 by
        // 100 in a square of 100 is scaled by 0.5 to 100 by 50 and moved up by 25 to the middle.
        Vector2 cells = Tone(placement).Cells;
        size = {size.X / cells.X, size.Y / cells.Y};
        float scale = std::min(rect.Width / size.X, rect.Height / size.Y);
        area = {rect.Centre().X - size.X * scale / 2, rect.Centre().Y - size.Y * scale / 2, size.X * scale,
                size.Y * scale};
    }
    if (style.Mode != PictureMode::Filled || style.Amount >= 1) {
        DrawPart(placement, area, picture, style);
        return;
    }
    if (style.Amount <= 0) {
        return;
    }
    if (style.Method == FillMethod::Horizontal || style.Method == FillMethod::Vertical) {
        // The hidden share becomes an inset of the mask on the side opposite the origin. A quarter
        // of a picture 200 wide, with origin 0, hides 150 on the right. The picture keeps its size
        // and is cut, not squeezed.
        float cut = 1 - style.Amount;
        MaskStyle mask;
        if (style.Method == FillMethod::Horizontal) {
            (style.Origin == 0 ? mask.Right : mask.Left) = cut * area.Width;
        } else {
            (style.Origin == 0 ? mask.Top : mask.Bottom) = cut * area.Height;
        }
        PushMask(placement.ToScreen, area, mask);
        DrawPart(placement, area, picture, style);
        PopMask();
        return;
    }

    // Degrees clockwise from the top, around the centre, the middle of a side or a corner.
    auto origin = static_cast<float>(style.Origin & 3);
    static constexpr Vector2 Sides[] = {{0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}};
    static constexpr Vector2 Corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    Vector2 pivot{0.5f, 0.5f};
    float range = 360;
    // With origin 0, a full circle starts at the bottom, a half circle at the middle of the lower
    // side going from left over the top to right, and a quarter at the lower left corner going
    // from up to right. Each further origin turns this by 90 degrees.
    float start = 180 + 90 * origin;
    if (style.Method == FillMethod::Radial180) {
        pivot = Sides[style.Origin & 3];
        range = 180;
        start = 270 + 90 * origin;
    } else if (style.Method == FillMethod::Radial90) {
        pivot = Corners[style.Origin & 3];
        range = 90;
        start = 90 * origin;
    }
    float sweep = range * style.Amount;
    if (!style.Clockwise) {
        // Counter-clockwise, the part shown lies at the end of the range: a quarter of a full
        // circle moves the start on by 270 degrees.
        start += range - sweep;
    }
    Projection projection(placement.ToScreen, _height, area.Centre());
    Vector2 centre = Vector2{area.X, area.Y} + pivot * area.Size();
    // Longer than the diagonal, so the far sides of a wedge lie outside of the picture and only
    // its rays cut.
    float reach = 2 * (area.Width + area.Height);
    float half = 0.5f / projection.LargerScale();
    // Masks have to be convex, and a sector over 180 degrees is not. So the sweep is split into
    // wedges of at most 90 degrees, for instance 200 degrees into three. The picture is drawn once
    // for each, through that wedge's mask.
    int wedges = static_cast<int>(std::ceil(sweep / 90));
    for (int i = 0; i < wedges; ++i) {
        auto ray = [&](int at) {
            return (start + sweep * static_cast<float>(at) / static_cast<float>(wedges)) * Radians;
        };
        Vector2 from{std::sin(ray(i)), std::cos(ray(i))};
        Vector2 to{std::sin(ray(i + 1)), std::cos(ray(i + 1))};
        // Only the outer rays are smooth: between wedges there is no seam.
        Vector2 before = i == 0 ? Vector2{-from.Y, from.X} * half : Vector2{};
        Vector2 after = i + 1 == wedges ? Vector2{to.Y, -to.X} * half : Vector2{};
        std::vector<Vector2> inner, outer;
        for (float side : {-1.0f, 1.0f}) {
            auto& contour = side < 0 ? inner : outer;
            contour = {projection(centre + (before + after) * side), projection(centre + from * reach + before * side),
                       projection(centre + (from + to) * reach), projection(centre + to * reach + after * side)};
        }
        AddMask(std::move(inner), std::move(outer));
        DrawPart(placement, area, picture, style);
        PopMask();
    }
}

void Painter::DrawPart(const Placement& placement, const Rect& rect, const Picture& picture,
                       const PictureStyle& style) {
    Projection projection(placement.ToScreen, _height, rect.Centre());
    // Skips pictures that a mask hides, with the pixel around them. So a long list makes only the pictures that are in
    // sight.
    const Vector2 edge = projection.HalfPixel() * 2;
    const std::array<Vector2, 4> corners{
        projection({rect.X - edge.X, rect.Y - edge.Y}), projection({rect.X - edge.X, rect.Top() + edge.Y}),
        projection({rect.Right() + edge.X, rect.Top() + edge.Y}), projection({rect.Right() + edge.X, rect.Y - edge.Y})};
    // It is enough that one mask hides the picture. The test comes before Bake, which is the
    // costly part.
    if (std::ranges::any_of(_masks, [&](const Mask& mask) { return IsOutside(mask.Outer, corners); })) {
        return;
    }
    Tone tone(placement);
    float scale = BakeScale(projection, std::max(rect.Width, rect.Height));
    bool isWhole = style.Mode == PictureMode::Simple || style.Mode == PictureMode::Filled;
    // Whole pictures are stretched to the rectangle, so they are baked at its size. Sliced,
    // extended and tiled ones keep the picture's own size, and their pieces are spread over the
    // rectangle.
    Vector2 size = isWhole ? rect.Size() : picture.Size();

    auto draw = [&](int kind, auto&& tint) {
        // The rectangle holds one cell, so the whole sheet is baked larger: 4 by 2 cells for a
        // rectangle of 50 by 50 at scale 2 make 400 by 200 pixels.
        Vector2 sheet = isWhole ? size * tone.Cells : size;
        Atlas::Piece piece = Bake(picture, sheet.X * scale, sheet.Y * scale, kind);
        // Pixels of the piece a local unit.
        Vector2 density{static_cast<float>(piece.Width) / sheet.X, static_cast<float>(piece.Height) / sheet.Y};
        // `part` is in local units of the picture, from its top left.
        auto quad = [&](const Rect& place, const Rect& part) {
            // Heights refer to the entire rectangle, not to the part, so a gradient runs on across
            // slices and tiles.
            auto shade = [&](float y) { return tint(std::clamp((y - rect.Y) / rect.Height, 0.0f, 1.0f)); };
            Colour low = shade(place.Y);
            Colour high = shade(place.Top());
            AddQuad(piece,
                    {projection({place.X, place.Y}), projection({place.X, place.Top()}),
                     projection({place.Right(), place.Top()}), projection({place.Right(), place.Y})},
                    {part.X * density.X, part.Y * density.Y, part.Width * density.X, part.Height * density.Y},
                    {low, high, high, low});
        };
        // The transparent margin of a piece makes its edges smooth.
        Vector2 margin{1 / density.X, 1 / density.Y};
        if (isWhole && tone.Cells != Vector2{1, 1}) {
            // Half a pixel of each side is left out, or the neighbours would show.
            Vector2 from = tone.Cell() * size + margin * 0.5f;
            quad(rect, {from.X, from.Y, size.X - margin.X, size.Y - margin.Y});
        } else if (isWhole) {
            quad({rect.X - margin.X, rect.Y - margin.Y, rect.Width + 2 * margin.X, rect.Height + 2 * margin.Y},
                 {-margin.X, -margin.Y, size.X + 2 * margin.X, size.Y + 2 * margin.Y});
        } else if (style.Mode == PictureMode::Sliced) {
            // If the borders need more room than there is, all of them shrink by one factor: 40
            // units of border in a width of 30 give 0.75. This concerns their place on the screen;
            // the parts taken from the picture stay whole.
            float fit = std::min({1.0f, rect.Width / std::max(style.Left + style.Right, 1e-3f),
                                  rect.Height / std::max(style.Top + style.Bottom, 1e-3f)});
            const float xs[] = {rect.X - margin.X, rect.X + style.Left * fit, rect.Right() - style.Right * fit,
                                rect.Right() + margin.X};
            const float us[] = {-margin.X, style.Left, size.X - style.Right, size.X + margin.X};
            // Goes from top to bottom, against the direction of y, so that it runs in step with
            // vs, which counts from the picture's top.
            const float ys[] = {rect.Top() + margin.Y, rect.Top() - style.Top * fit, rect.Y + style.Bottom * fit,
                                rect.Y - margin.Y};
            const float vs[] = {-margin.Y, style.Top, size.Y - style.Bottom, size.Y + margin.Y};
            for (int row = 0; row < 3; ++row) {
                for (int column = 0; column < 3; ++column) {
                    quad({xs[column], ys[row + 1], xs[column + 1] - xs[column], ys[row] - ys[row + 1]},
                         {us[column], vs[row], us[column + 1] - us[column], vs[row + 1] - vs[row]});
                }
            }
        } else if (style.Mode == PictureMode::Extended) {
            // The picture stands in the middle of the lower side, and its outermost pixels are
            // drawn out to fill the rest. At a width of 100, a picture of 60 leaves 20 on either
            // side. Where the rectangle is smaller than the picture, the picture is squeezed
            // instead.
            float side = std::max((rect.Width - size.X) / 2, 0.0f);
            float top = rect.Y + std::min(size.Y, rect.Height);
            const float xs[] = {rect.X, rect.X + side, rect.Right() - side, rect.Right()};
            // Start and width of each column in the picture. A width of 0 in the middle of the
            // outermost pixel repeats that one pixel over the entire side; above the picture, the
            // height of 0 does the same with its top row.
            const Vector2 columns[] = {{margin.X / 2, 0}, {0, size.X}, {size.X - margin.X / 2, 0}};
            for (std::size_t i = 0; i < 3; ++i) {
                if (xs[i + 1] > xs[i]) {
                    quad({xs[i], rect.Y, xs[i + 1] - xs[i], top - rect.Y}, {columns[i].X, 0, columns[i].Y, size.Y});
                }
                if (xs[i + 1] > xs[i] && rect.Top() > top) {
                    quad({xs[i], top, xs[i + 1] - xs[i], rect.Top() - top},
                         {columns[i].X, margin.Y / 2, columns[i].Y, 0});
                }
            }
        } else {
            // Half a pixel of each tile's sides is left out, so that no margin shows between them.
            Vector2 inset = margin * 0.5f;
            Vector2 tile = size;
            // Limits the number of quads for tiny pictures in large areas. Doubling both sides
            // leaves a quarter of the tiles: 10,000 become 2,500.
            while (rect.Width / tile.X * (rect.Height / tile.Y) > 4096) {
                tile *= 2;
            }
            for (float y = rect.Y; y < rect.Top(); y += tile.Y) {
                for (float x = rect.X; x < rect.Right(); x += tile.X) {
                    Vector2 shown{std::min(tile.X, rect.Right() - x), std::min(tile.Y, rect.Top() - y)};
                    Vector2 part{shown.X / tile.X * (size.X - inset.X * 2), shown.Y / tile.Y * (size.Y - inset.Y * 2)};
                    // Tiles start at the lower left and are cut off at the right and at the top. A
                    // tile that is cut at the top shows its lower rows, so the part is measured
                    // from the picture's lower end.
                    quad({x, y, shown.X, shown.Y}, {inset.X, size.Y - inset.Y - part.Y, part.X, part.Y});
                }
            }
        }
    };
    draw(Plain, [&](float height) { return tone.Factor(style.Tint, height); });
    float alpha = style.Tint.A * tone.Multiply.A * tone.Alpha;
    if (tone.Saturation < 1) {
        // A grey copy on top takes the place of the missing saturation. At 0.25 it is drawn with
        // 75 percent, which leaves a quarter of the colour where the picture is opaque. The whole
        // factor is scaled, as its channels already contain alpha.
        draw(Grey, [&](float height) {
            Colour factor = tone.Factor(style.Tint, height);
            return Lerp(Clear, factor, 1 - tone.Saturation);
        });
    }
    for (Colour tint : tone.Tints) {
        if (tint.A > 0) {
            draw(Silhouette, [&](float) { return Premultiplied(tint.WithAlpha(tint.A * alpha)); });
        }
    }
}

void Painter::DrawText(const Placement& placement, const TextLayout& layout, const TextPaint& paint) {
    if (placement.Alpha <= 0 || layout.Letters().empty()) {
        return;
    }
    Vector2 anchor = layout.Letters().front().Origin;
    Projection projection(placement.ToScreen, _height, anchor);
    Tone tone(placement);
    float scale = BakeScale(projection, layout.Letters().front().Size);
    float height = std::ranges::max_element(layout.Letters(), {}, &Letter::Size)->Size * scale;
    bool isHuge = height > LargestGrownPiece;
    // A letter that would be 2048 pixels high is baked at half that size and enlarged when drawn.
    scale *= isHuge ? LargestGrownPiece / height : 1;
    // Texts at rest stand on whole pixels. The letters keep their distances while the text moves.
    bool isCrisp = projection.IsUpright() && IsAtRest(projection) && !isHuge;
    Vector2 pen = projection(anchor);
    Vector2 snapped{std::round(pen.X), std::round(pen.Y)};

    auto draw = [&](const Letter& letter, float outline, Vector2 offset, const std::array<Colour, 4>& tints) {
        Atlas::Piece piece = Bake(letter.Glyph, letter.Size * scale, outline * scale);
        // Glyphs without an image, such as a space, have nothing to draw.
        if (piece.Width == 0) {
            return;
        }
        // Includes one pixel of the transparent margin on each side, which smooths the glyph's
        // edge when it is turned or scaled. The lead below moves by the same pixel.
        Rect texture{-1, -1, static_cast<float>(piece.Width + 2), static_cast<float>(piece.Height + 2)};
        Vector2 lead{static_cast<float>(piece.Left - 1), static_cast<float>(piece.Top + 1)};
        Vector2 origin = letter.Origin + letter.Glyph.Offset * letter.Size + offset;
        std::array<Vector2, 4> corners;
        if (isCrisp && !letter.IsMoved()) {
            // The distance from the first letter is rounded apart from the pen, so the gaps
            // between letters do not depend on where the text stands.
            Vector2 distance = (origin - anchor) * scale;
            Vector2 topLeft{snapped.X + std::round(distance.X) + lead.X, snapped.Y - std::round(distance.Y) - lead.Y};
            corners = {topLeft + Vector2{0, texture.Height}, topLeft, topLeft + Vector2{texture.Width, 0},
                       topLeft + texture.Size()};
        } else {
            Vector2 topLeft = origin + lead / scale;
            Vector2 extent = texture.Size() / scale;
            corners = {topLeft - Vector2{0, extent.Y}, topLeft, topLeft + Vector2{extent.X, 0},
                       topLeft + Vector2{extent.X, -extent.Y}};
            for (auto& corner : corners) {
                corner = projection(letter.Place(corner));
            }
        }
        AddQuad(piece, corners, texture, tints);
    };
    auto flashed = [](const Letter& letter, Colour tint) {
        // Blends towards white of the same alpha. As the colour is already multiplied by alpha,
        // that white has alpha in every channel.
        return Lerp(tint, Colour{tint.A, tint.A, tint.A, tint.A}, letter.Flash);
    };
    // Draws one layer for the entire text. Shadow and outline are finished for all letters before
    // the first face follows, so no letter's outline covers its neighbour's face.
    auto drawAll = [&](float outline, Vector2 offset, Colour colour) {
        Colour low = tone.Shade(colour, 0);
        Colour high = tone.Shade(colour, 1);
        for (const Letter& letter : layout.Letters()) {
            if (letter.Visible && !letter.Sprite) {
                std::array<Colour, 4> tints{low, high, high, low};
                for (std::size_t i = 0; i < 4; ++i) {
                    // Takes just the alpha of the letter's corners, so shadow and outline fade
                    // with the letter but keep their own colour.
                    tints[i] = flashed(letter, Lerp(Clear, tints[i], letter.Corners[i].A));
                }
                draw(letter, outline, offset, tints);
            }
        }
    };

    if (paint.Shadow != Vector2{} && paint.ShadowColour.A > 0) {
        drawAll(paint.Outline, paint.Shadow, paint.ShadowColour);
    }
    if (paint.Outline > 0 && paint.OutlineColour.A > 0) {
        drawAll(paint.Outline, {}, paint.OutlineColour);
    }
    auto drawFace = [&](const Letter& letter) {
        if (!letter.Visible) {
            return;
        }
        if (letter.Sprite) {
            Vector2 turned = letter.Turned;
            Vector2 origin = letter.Place({});
            Placement sprite = placement;
            sprite.Alpha *= paint.Fill.A * letter.Corners[0].A;
            // Puts the letter's turn and place in front of the placement's matrix, with Turned as
            // cosine and sine. DrawPicture can then work in the letter's own coordinates, and
            // masks and look apply as to other pictures.
            sprite.ToScreen = placement.ToScreen * Matrix4{{{turned.X, -turned.Y, 0, origin.X},
                                                            {turned.Y, turned.X, 0, origin.Y},
                                                            {0, 0, 1, 0},
                                                            {0, 0, 0, 1}}};
            DrawPicture(sprite, letter.Box, *letter.Sprite);
            return;
        }
        std::array<Colour, 4> tints;
        for (std::size_t i = 0; i < 4; ++i) {
            Colour colour = letter.Tint.value_or(paint.Fill) * letter.Corners[i];
            if (paint.Corners) {
                colour = colour * (*paint.Corners)[i];
            }
            // Corners 1 and 2 are the upper ones in AddQuad's order, so they get the look's top
            // colour.
            tints[i] = flashed(letter, tone.Shade(colour, i == 1 || i == 2 ? 1 : 0));
        }
        draw(letter, 0, {}, tints);
    };
    if (layout.FirstOnTop) {
        // What is added later lies above, so going backwards puts the first letter on top.
        std::for_each(layout.Letters().rbegin(), layout.Letters().rend(), drawFace);
    } else {
        std::ranges::for_each(layout.Letters(), drawFace);
    }
}

void Painter::PushMask(const Matrix4& toScreen, const Rect& rect, const MaskStyle& style) {
    Rect area{rect.X + style.Left, rect.Y + style.Bottom, std::max(rect.Width - style.Left - style.Right, 0.0f),
              std::max(rect.Height - style.Top - style.Bottom, 0.0f)};
    Projection projection(toScreen, _height, area.Centre());
    RoundedOutline outline(area, style.Radius, projection.LargerScale());
    // Upright rectangles end between pixels; all others need smooth edges.
    Vector2 half = outline.Count() > 4 || !projection.IsUpright() ? projection.HalfPixel() : Vector2{};
    // Keeps the points of a rounded corner apart when the inset exceeds the radius; they would
    // otherwise fall together.
    float leastRadius = outline.Count() > 4 ? half.X : 0;
    std::vector<Vector2> inner, outer;
    // Both contours come from one outline and so have equally many points in the same order. Cut
    // depends on this, as it joins them side by side into the strips in which the mask fades.
    outline.Each(style.Softness + half, leastRadius, [&](Vector2 p) { inner.push_back(projection(p)); });
    outline.Each(-half, leastRadius, [&](Vector2 p) { outer.push_back(projection(p)); });
    AddMask(std::move(inner), std::move(outer));
}

// The sum is twice the area, with a sign for the direction. Projecting, and mirroring above all,
// can turn a contour round, and then Distance would take its inside for the outside. Both are
// reversed together, so their points still match. The outer one is measured, as softness may have
// shrunk the inner one to nothing.
void Painter::AddMask(std::vector<Vector2> inner, std::vector<Vector2> outer) {
    float area = 0;
    for (std::size_t i = 0; i < outer.size(); ++i) {
        Vector2 a = outer[i];
        Vector2 b = outer[(i + 1) % outer.size()];
        area += a.X * b.Y - b.X * a.Y;
    }
    if (area < 0) {
        std::ranges::reverse(inner);
        std::ranges::reverse(outer);
    }
    _masks.push_back({std::move(inner), std::move(outer)});
}

void Painter::PopMask() {
    if (_masks.empty()) {
        throw Base::InvalidOperationError("There is no mask to end.");
    }
    _masks.pop_back();
}

namespace {

using Polygon = std::vector<Painter::Vertex>;

Painter::Vertex Between(const Painter::Vertex& a, const Painter::Vertex& b, float t) {
    Painter::Vertex result{Lerp(a.Position, b.Position, t), {}, Lerp(a.Texture, b.Texture, t)};
    for (std::size_t i = 0; i < 4; ++i) {
        result.Tint[i] = static_cast<std::uint8_t>(Lerp(a.Tint[i], b.Tint[i], t) + 0.5f);
    }
    return result;
}

// Keeps what lies on the inner side of a line.
void CutByLine(Polygon& polygon, Vector2 from, Vector2 to) {
    // Its memory is used again from call to call: the swap at the end hands over the result and
    // takes the old polygon's storage.
    static Polygon result;
    result.clear();
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const auto& a = polygon[i];
        const auto& b = polygon[(i + 1) % polygon.size()];
        float atA = Distance(from, to, a.Position);
        float atB = Distance(from, to, b.Position);
        // Points on the line are kept, and a crossing is added only between points strictly on
        // different sides, so none appears twice. Distances of 3 and -1 put the crossing at 3 / 4
        // of the way. A line without length gives 0 everywhere and cuts nothing.
        if (atA >= 0) {
            result.push_back(a);
        }
        if ((atA > 0 && atB < 0) || (atA < 0 && atB > 0)) {
            result.push_back(Between(a, b, atA / (atA - atB)));
        }
    }
    polygon.swap(result);
}

// Fans out from the first vertex, which requires a convex polygon; a triangle cut by lines remains
// one. Five points make three triangles, and leftovers with fewer than three are dropped.
void AddPolygon(Painter::Batch& batch, const Polygon& polygon) {
    auto first = static_cast<int>(batch.Vertices.size());
    if (polygon.size() >= 3) {
        batch.Vertices.insert(batch.Vertices.end(), polygon.begin(), polygon.end());
        for (int i = 2; i < static_cast<int>(polygon.size()); ++i) {
            batch.Indices.insert(batch.Indices.end(), {first, first + i - 1, first + i});
        }
    }
}

// The contour is convex, so if all corners of a triangle or box are inside, the rest is too.
// Points on a side count as inside.
template <std::size_t Count>
bool IsWithin(const std::vector<Vector2>& contour, const std::array<Vector2, Count>& points) {
    for (std::size_t i = 0; i < contour.size(); ++i) {
        for (Vector2 point : points) {
            if (Distance(contour[i], contour[(i + 1) % contour.size()], point) < 0) {
                return false;
            }
        }
    }
    return true;
}

}  // namespace

// Masks act on the triangles, not on pixels: a masked list costs no further draw call.
void Painter::Cut(Batch& batch) {
    // Goes from the innermost mask to the first one, each working on what the others left, and
    // ends early when no triangle remains. Vertices that fall out of use stay in the batch until
    // Place copies the ones still needed.
    for (std::size_t level = _masks.size(); level-- > 0 && !batch.Indices.empty();) {
        const auto& [inner, outer] = _masks[level];
        Vector2 low{INFINITY, INFINITY};
        Vector2 high = -low;
        for (int index : batch.Indices) {
            Vector2 p = batch.Vertices[static_cast<std::size_t>(index)].Position;
            low = {std::min(low.X, p.X), std::min(low.Y, p.Y)};
            high = {std::max(high.X, p.X), std::max(high.Y, p.Y)};
        }
        std::array<Vector2, 4> box{low, Vector2{high.X, low.Y}, high, Vector2{low.X, high.Y}};
        // Most of the saving is here: a shape wholly inside the inner contour passes untouched,
        // without a look at its triangles.
        if (IsWithin(inner, box)) {
            continue;
        }
        std::vector<int> indices = std::exchange(batch.Indices, {});
        if (IsOutside(outer, box)) {
            return;
        }
        Polygon polygon;
        for (std::size_t i = 0; i < indices.size(); i += 3) {
            Polygon triangle;
            std::array<Vector2, 3> points;
            for (std::size_t corner = 0; corner < 3; ++corner) {
                // Copied, since AddPolygon appends to the same vector and may move it.
                triangle.push_back(batch.Vertices[static_cast<std::size_t>(indices[i + corner])]);
                points[corner] = triangle.back().Position;
            }
            if (IsWithin(inner, points)) {
                batch.Indices.insert(batch.Indices.end(), {indices[i], indices[i + 1], indices[i + 2]});
                continue;
            }
            if (IsOutside(outer, points)) {
                continue;
            }
            polygon = triangle;
            // First comes the part within the inner contour, at full strength. The loop after it
            // adds what lies in the strips between both contours, one for each side, and fades it.
            for (std::size_t side = 0; side < inner.size() && !polygon.empty(); ++side) {
                CutByLine(polygon, inner[side], inner[(side + 1) % inner.size()]);
            }
            AddPolygon(batch, polygon);
            for (std::size_t side = 0; side < inner.size(); ++side) {
                std::size_t next = (side + 1) % inner.size();
                // Inner and outer side coincide, as with upright rectangles without softness, so
                // there is no strip to fade.
                if ((outer[side] - inner[side]).Length() + (outer[next] - inner[next]).Length() < 1e-3f) {
                    continue;
                }
                const std::array<Vector2, 4> strip{outer[side], outer[next], inner[next], inner[side]};
                polygon = triangle;
                for (std::size_t line = 0; line < 4 && !polygon.empty(); ++line) {
                    CutByLine(polygon, strip[line], strip[(line + 1) % 4]);
                }
                for (auto& vertex : polygon) {
                    float toOuter = std::max(Distance(strip[0], strip[1], vertex.Position), 0.0f);
                    float toInner = std::max(Distance(strip[2], strip[3], vertex.Position), 0.0f);
                    // Runs from 0 on the outer side to 1 on the inner one: 1 pixel from the outer
                    // and 3 from the inner give 0.25. All four channels are scaled, because the
                    // colours contain their alpha. Nested masks multiply, as each scales what the
                    // previous one left.
                    float sight = toOuter / std::max(toOuter + toInner, 1e-6f);
                    for (auto& channel : vertex.Tint) {
                        channel = static_cast<std::uint8_t>(static_cast<float>(channel) * sight + 0.5f);
                    }
                }
                AddPolygon(batch, polygon);
            }
        }
    }
}

}  // namespace Engine
