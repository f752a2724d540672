/*
 * Builds a fixed picture of a running round below a canvas, for tests that compare pixels and
 * benchmarks that time frames. The background is put first and the panels after it, as later
 * siblings cover earlier ones. The small helpers create an object, place it from its parent's top
 * left corner and return its component, so that the caller can set the rest. Places are scaled
 * inside the template Put, while lengths set straight on a component have to be multiplied by
 * Scale by whoever sets them.
 */
#pragma once

#include "Engine/Drawing/Picture.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Layouts.h"
#include "Engine/UI/Mask.h"
#include "Engine/UI/Shape.h"

namespace Engine {

// A round with two cards as the player sees it, about 300 objects: to look at, and to measure.
class RoundPicture {
public:
    static void Put(SceneObject& canvas) {
        // The sky ends and the sea begins at 640 in the same colour, so no seam shows.
        Fill(Put<Shape>(canvas, "Sky", {0, 0, 720, 640}), "#7FD8F1", "#218DBC");
        Fill(Put<Shape>(canvas, "Sea", {0, 640, 720, 640}), "#218DBC", "#0B4E7C");
        PutTopPanel(canvas);
        // The numbers run row by row. Those at 12 and at the item's index, here 16, are 0, as a
        // picture takes their place.
        PutCard(canvas, "LeftCard", 200,
                {7, 28, 40, 59, 74, 5, 30, 38, 46, 63, 3, 17, 0, 49, 65, 15, 0, 43, 58, 66, 13, 25, 31, 48, 64},
                {0, 1, 2, 3, 6, 12, 18}, 8, 16, "💣");
        PutCard(canvas, "RightCard", 673,
                {9, 27, 36, 47, 61, 11, 19, 37, 51, 70, 0, 22, 0, 50, 71, 4, 20, 43, 55, 72, 3, 16, 35, 57, 66},
                {4, 8, 12, 16, 20, 21}, -1, 10, "🍬");
        PutPlayers(canvas);
    }

private:
    // In the pixels of a screen 720 wide, from the parent's top left corner.
    static constexpr float Scale = 1.5f;

    template <class T>
    static T& Put(SceneObject& parent, std::string name, Rect place) {
        auto object = SceneObject::Create(std::move(name), &parent);
        auto& rect = object->OwnTransform();
        // Anchors and pivot are both the top left corner, and y grows upwards, hence the minus
        // below. A place of {13, 16, 694, 173} gets the size 1041 x 259.5 and the position (19.5,
        // -24).
        rect.SetAnchors({0, 1}, {0, 1});
        rect.SetPivot({0, 1});
        rect.SetSizeDelta(place.Size() * Scale);
        rect.SetAnchoredPosition(Vector2(place.X, -place.Y) * Scale);
        return *object->Add<T>();
    }
    static Shape& Fill(Shape& shape, const char* colour, const char* bottom = nullptr) {
        shape.Fill = bottom ? ShapeFill(Colour::Parse(colour), Colour::Parse(bottom)) : Colour::Parse(colour);
        return shape;
    }
    static Shape& PutPanel(SceneObject& parent, std::string name, Rect place, const char* colour, float radius) {
        auto& shape = Fill(Put<Shape>(parent, std::move(name), place), colour);
        // A radius above half of the smaller side is cut to that half, so 100 makes a circle of
        // the ball, which is 122 wide, and gives a bar round ends.
        shape.Radius = radius * Scale;
        return shape;
    }
    static Label& PutText(SceneObject& parent, std::string name, Rect place, std::string text, float size,
                          const char* colour = "#FFFFFF") {
        auto& label = Put<Label>(parent, std::move(name), place);
        label.Text = std::move(text);
        label.Size = size * Scale;
        label.Colour = Colour::Parse(colour);
        return label;
    }
    static Image& PutPicture(SceneObject& parent, std::string name, Rect place, const char* sprite) {
        auto& image = Put<Image>(parent, std::move(name), place);
        image.Sprite = PictureStore::Shared().Find(sprite);
        return image;
    }
    static Ring& PutRing(SceneObject& parent, Rect place, float amount, float thickness, const char* colour) {
        auto& ring = Put<Ring>(parent, "Ring", place);
        ring.Amount = amount;
        ring.Thickness = thickness * Scale;
        ring.Colour = Colour::Parse(colour);
        ring.Ground = Colour::Parse("#48738D");
        return ring;
    }
    static void PutBar(SceneObject& parent, Rect place, float amount) {
        auto& bar = PutPanel(parent, "Bar", place, "#07395C", 100);
        // The mask lies 2 inside the bar on each side, so width and height lose 4. A bar of 111 at
        // 0.42 is filled for 107 * 0.42 = 44.9.
        auto& mask = Put<Mask>(bar.Owner(), "Mask", {2, 2, place.Width - 4, place.Height - 4});
        mask.Radius = 1000;
        Fill(Put<Shape>(mask.Owner(), "Fill", {0, 0, (place.Width - 4) * amount, place.Height - 4}), "#8BDB9F",
             "#45B866");
        // Put after the mask to lie over the fill. Only its border shows.
        auto& frame = Put<Shape>(bar.Owner(), "Frame", {0, 0, place.Width, place.Height});
        frame.Fill = Colour{0, 0, 0, 0};
        frame.Radius = 1000;
        frame.Border = 3 * Scale;
        frame.BorderColour = Colour::Parse("#587B92");
    }

    static void PutTopPanel(SceneObject& canvas) {
        auto& panel = PutPanel(canvas, "TopPanel", {13, 16, 694, 173}, "#195070", 24);
        panel.Border = 4 * Scale;
        panel.BorderColour = Colour::Parse("#48738D");
        auto& top = panel.Owner();
        PutRing(top, {34, 23, 113, 113}, 0.5f, 9, "#3BB273");
        PutPicture(top, "Bomb", {56, 45, 70, 70}, "💣");
        PutPicture(top, "Monkey", {165, 38, 100, 95}, "🐒");
        PutBar(top, {156, 131, 111, 22}, 0.42f);
        PutRing(top, {280, 10, 148, 148}, 0.68f, 14, "#FEC93C");
        // The ball shares its centre, (354, 84), with the ring put before it. Its radius of 61 is
        // just more than the ring's inner one, 74 - 14 = 60, so no gap shows between them.
        auto& ball = PutPanel(top, "Ball", {293, 23, 122, 122}, "#2692D9", 100);
        ball.Border = 5 * Scale;
        ball.BorderColour = {1, 1, 1, 1};
        PutText(ball.Owner(), "Letter", {0, 22, 122, 34}, "G", 24);
        PutText(ball.Owner(), "Number", {0, 44, 122, 60}, "47", 52);
        PutText(top, "BingosTitle", {447, 28, 200, 30}, "Bingos left", 22).Horizontal = HorizontalAlignment::Left;
        PutText(top, "Bingos", {447, 56, 120, 60}, "17", 48).Horizontal = HorizontalAlignment::Left;
        PutText(top, "Drops", {447, 120, 160, 30}, R"(<sprite name="💧"> 45/100)", 22).Horizontal =
            HorizontalAlignment::Left;
        PutPanel(top, "_settingsButton", {600, 47, 74, 74}, "#1E6E9B", 100);
        PutPicture(top, "Gear", {613, 60, 48, 48}, "⚙️");
    }

    static void PutCard(SceneObject& canvas, std::string name, float top, const std::array<int, 25>& numbers,
                        const std::vector<int>& daubed, int hinted, int item, const char* sprite) {
        auto& card = PutPanel(canvas, std::move(name), {160, top, 400, 462}, "#FEF6E1", 16);
        card.Edge = 6 * Scale;
        card.EdgeColour = Colour::Parse("#D9B876");
        const char* colours[] = {"#EE5038", "#F59A23", "#3BB273", "#2692D9", "#8A5ED2"};
        for (int column = 0; column < 5; ++column) {
            // Columns are 72 wide with 5.5 between them. The last ends at 9 + 310 + 72 = 391,
            // which leaves 9 of the card's 400, as on the left.
            auto& head = PutPanel(card.Owner(), "Head", {9 + 77.5f * static_cast<float>(column), 9, 72, 50},
                                  colours[column], 10);
            PutText(head.Owner(), "Letter", {0, 0, 72, 50}, std::string(1, "BINGO"[column]), 32);
        }
        for (int i = 0; i < 25; ++i) {
            // i / 5 has to stay a division of integers, as it gives the row. Cell 8 is in column 3
            // of row 1, at (241.5, 142.5).
            Rect place{9 + 77.5f * static_cast<float>(i % 5), 65 + 77.5f * static_cast<float>(i / 5), 72, 72};
            // The list holds indices of cells, not the numbers written on them.
            bool isDaubed = std::ranges::find(daubed, i) != daubed.end();
            auto& cell = PutPanel(card.Owner(), "Cell", place, isDaubed ? "#FEC93C" : "#FFFFFF", 11);
            cell.Edge = 4 * Scale;
            cell.EdgeColour = Colour::Parse(isDaubed ? "#D69508" : "#E3DBC4");
            // The middle cell gets the star, whatever item says.
            if (i == 12 || i == item) {
                PutPicture(cell.Owner(), "Picture", {16, 14, 40, 42}, i == 12 ? "⭐" : sprite);
            } else {
                PutText(cell.Owner(), "Number", {0, 0, 72, 70}, std::to_string(numbers[static_cast<std::size_t>(i)]),
                        36, isDaubed ? "#7A4300" : "#233445");
            }
            // A hinted of -1 matches no cell, so that card has no hint.
            if (i == hinted) {
                // The frame reaches 4 past the cell on each side. That is less than the gap of
                // 5.5, so the cells put later don't cover it.
                auto& frame = Put<Shape>(cell.Owner(), "Hint", {-4, -4, 80, 80});
                frame.Fill = Colour{0, 0, 0, 0};
                frame.Radius = 14 * Scale;
                frame.Border = 4 * Scale;
                frame.BorderColour = Colour::Parse("#3BB273");
            }
        }
    }

    static void PutPlayers(SceneObject& canvas) {
        auto& panel = PutPanel(canvas, "Players", {13, 1151, 694, 113}, "#0B4063", 24);
        // The row ends at 547 and leaves the rest of the panel to the gift, which spans 574 to
        // 666.
        auto& row = Put<HorizontalLayout>(panel.Owner(), "Row", {0, 0, 547, 113});
        row.ControlWidth = row.ExpandWidth = true;
        // The first pair names the type, and the plain braces after it take theirs from it.
        for (auto [name, sprite] :
             {std::pair("Maya", "🥇"), {"You", "🥈"}, {"Leo", "🥉"}, {"Ana", "🙂"}, {"Kai", "😎"}}) {
            // Layouts place their children themselves, so the (0, 0) given here and below doesn't
            // decide where these objects stand.
            auto& player = Put<VerticalLayout>(row.Owner(), name, {0, 0, 100, 113});
            PutPicture(player.Owner(), "Face", {0, 0, 56, 56}, sprite);
            PutText(player.Owner(), "Name", {0, 0, 100, 24}, name, 19);
        }
        PutPicture(panel.Owner(), "Gift", {574, 12, 92, 92}, "🎁");
    }
};

}  // namespace Engine
