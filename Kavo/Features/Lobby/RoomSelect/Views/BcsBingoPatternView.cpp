/*
 * Lights up the cells of a bingo pattern on a small card. ShowPattern() chooses the card and the
 * name, and PlayAnimation() starts PlayAsync(), which plays the first-time clip if asked to and
 * then builds an endless sequence from the groups of GroupsOf(). Stop() is the common way back to
 * a dark card: it runs before each new animation and whenever the view is disabled.
 */
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsBingoPatternView.h"

#include <numeric>

#include "Engine/UI/Graphic.h"

namespace Kavo::Features::Lobby {

COMPONENT(BcsBingoPatternElementView);
COMPONENT(BcsBingoPatternView);

using Room::BingoPatternType;
using Groups = std::vector<std::vector<int>>;

static const ClassLogger Log("BcsBingoPatternView");

// A cell's number is row * 5 + column, both counted from 0, so cell 17 lies in row 3, column 2.
static const Groups Rows{
    {0, 1, 2, 3, 4}, {5, 6, 7, 8, 9}, {10, 11, 12, 13, 14}, {15, 16, 17, 18, 19}, {20, 21, 22, 23, 24}};
static const Groups Columns{
    {0, 5, 10, 15, 20}, {1, 6, 11, 16, 21}, {2, 7, 12, 17, 22}, {3, 8, 13, 18, 23}, {4, 9, 14, 19, 24}};
static const Groups Corners{{0, 4, 20, 24}};
static const Groups Diagonals{{0, 6, 12, 18, 24}, {4, 8, 12, 16, 20}};

// The two images fade against each other: at an alpha of 0.25 the dark one still has 0.75.
void BcsBingoPatternElementView::ChangeAlpha(float alpha) {
    _enabledImage->Colour.A = alpha;
    _disabledImage->Colour.A = 1 - alpha;
}

// Returns references to lists that live as long as the program, which the tweens in PlayAsync()
// rely on.
const Groups& BcsBingoPatternView::GroupsOf(BingoPatternType type) {
    static const Groups classic = [] {
        Groups all;
        for (const auto* groups : {&Rows, &Columns, &Corners, &Diagonals}) {
            all.insert(all.end(), groups->begin(), groups->end());
        }
        return all;
    }();
    // One single group of the cells 0 to 24, so the whole card lights up at once.
    static const Groups blackout{[] {
        std::vector<int> all(25);
        std::iota(all.begin(), all.end(), 0);
        return all;
    }()};
    // The cells of each bingo light up again together with the next one.
    static const Groups multi{
        {0, 1, 2, 3, 4}, {0, 1, 2, 3, 4, 7, 12, 17, 22}, {0, 1, 2, 3, 4, 7, 12, 17, 22, 8, 16, 20}};
    static const Groups searchIt{{6, 7}, {13, 18, 23}, {15, 20}};
    // Each group repeats the cells before it, so the path seems to grow: 2, 4, 6 and then 9 cells.
    static const Groups path{{0, 5}, {0, 5, 10, 11}, {0, 5, 10, 11, 12, 17}, {0, 5, 10, 11, 12, 17, 18, 19, 24}};
    static const Groups none;
    switch (type) {
        case BingoPatternType::Classic:
            return classic;
        case BingoPatternType::MultiBingo:
            return multi;
        case BingoPatternType::Blackout:
            return blackout;
        case BingoPatternType::Row:
            return Rows;
        case BingoPatternType::Column:
        case BingoPatternType::PathColumn:
            return Columns;
        case BingoPatternType::Diagonal:
            return Diagonals;
        case BingoPatternType::FourCorners:
            return Corners;
        case BingoPatternType::SearchIt:
            return searchIt;
        case BingoPatternType::PathOneToOne:
        case BingoPatternType::PathOneToX:
        case BingoPatternType::PathXToOne:
            return path;
    }
    return none;
}

void BcsBingoPatternView::ShowPattern(BingoPatternType type) {
    const bool isMulti = type == BingoPatternType::MultiBingo;
    const bool isCollect = type == BingoPatternType::SearchIt || Room::IsPathPattern(type);
    _defaultCard->SetActive(!isMulti && !isCollect);
    _multiCard->SetActive(isMulti);
    _collectCard->SetActive(isCollect);
    if (_nameText) {
        _nameText->Bind("BingoPatternTeaser", NameKeyOf(type));
    }
    // Ends the animation of the pattern shown before, and darkens its cells.
    Stop();
}

void BcsBingoPatternView::ShowFirstFrame() {
    // Remembered because disabling the view stops the clip. OnEnabled() then shows the frame
    // again.
    _isHoldingFirstFrame = true;
    _highlight->ShowFirstFrame(FirstTimeClipName);
}

void BcsBingoPatternView::PlayAnimation(BingoPatternType type, bool isFirstTime) {
    _isHoldingFirstFrame = false;
    // Has to come before _play is replaced, as the old task could no longer be cancelled
    // afterwards.
    Stop();
    _play = CancellationSource(LifetimeToken());
    Forget(PlayAsync(type, isFirstTime, _play.Token()), Log, _play.Token());
}

Task<> BcsBingoPatternView::PlayAsync(BingoPatternType type, bool isFirstTime, CancellationToken token) {
    if (isFirstTime) {
        // If this throws, the sequence below is never built.
        co_await _highlight->PlayOrThrow(FirstTimeClipName, token);
    }
    Sequence lights;
    for (const auto& group : GroupsOf(type)) {
        // Holds the group by reference, which outlives this coroutine because the lists are
        // static.
        const auto light = [this, &group](float alpha) { Light(group, alpha); };
        lights.Append(Tween::Value(0, 1, FadeSeconds, light).Eased(Ease::Linear));
        lights.Interval(HoldSeconds);
        lights.Append(Tween::Value(1, 0, FadeSeconds, light).Eased(Ease::Linear));
    }
    // With the default times a group takes 1.5 seconds, so the 13 groups of the classic pattern
    // start over after 19.5.
    lights.Loops(Tween::Forever).LinkTo(this);
    _lights = lights;
}

void BcsBingoPatternView::Light(const std::vector<int>& group, float alpha) {
    for (const int cell : group) {
        // A cell number without an element throws, so _elements needs all 25 cells, row by row.
        _elements.at(static_cast<std::size_t>(cell))->ChangeAlpha(alpha);
    }
}

// Leaves _isHoldingFirstFrame as it is, so a first frame survives the view being disabled. A
// running animation does not, and needs a new PlayAnimation().
void BcsBingoPatternView::Stop() {
    _play.Cancel();
    _lights.Kill();
    _highlight->Stop();
    for (const auto& element : _elements) {
        element->ChangeAlpha(0);
    }
}

void BcsBingoPatternView::OnEnabled() {
    Component::OnEnabled();
    if (_isHoldingFirstFrame) {
        ShowFirstFrame();
    }
}

void BcsBingoPatternView::OnDisabled() {
    Stop();
    Component::OnDisabled();
}

// PathColumn lights up the same cells as Column but has no case here, so it gets its name from the
// default.
const char* NameKeyOf(BingoPatternType type) {
    switch (type) {
        case BingoPatternType::MultiBingo:
            return "bingo-pattern-teaser.multi-bingo";
        case BingoPatternType::Blackout:
            return "bingo-pattern-teaser.blackout";
        case BingoPatternType::Row:
            return "bingo-pattern-teaser.row";
        case BingoPatternType::Column:
            return "bingo-pattern-teaser.column";
        case BingoPatternType::Diagonal:
            return "bingo-pattern-teaser.diagonal";
        case BingoPatternType::FourCorners:
            return "bingo-pattern-teaser.four-corners";
        case BingoPatternType::SearchIt:
            return "bingo-pattern-teaser.search-it";
        default:
            return Room::IsPathPattern(type) ? "bingo-pattern-teaser.coconut-path" : "bingo-pattern-teaser.classic";
    }
}

}  // namespace Kavo::Features::Lobby
