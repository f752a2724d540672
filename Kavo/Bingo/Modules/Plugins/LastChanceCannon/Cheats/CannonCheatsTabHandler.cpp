/*
 * Fills a debug tab with two sections: the cannon shots of the current round with the outcome
 * chosen for each, and a zoomable grid of cards with the scores of their cells. Activate
 * subscribes to the events that call for a rebuild, and BuildContent then adds the sections in
 * order. AddScores creates the grid and the details column that EvaluateCards, ApplyZoom and
 * ShowDetails work on, so it must run before they have anything to draw on. EvaluateCards refills
 * the grid from the debug bridge and ends with ApplyZoom, because the size to scale depends on the
 * cards just added. A click on a scored cell leads to ShowDetails.
 */
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/Cheats/CannonCheatsTabHandler.h"

#include "Engine/Assets/Template.h"
#include "Engine/UI/Layouts.h"
#include "Engine/UI/Shape.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/BingoCardsCellScoreDebugBridge.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/LastChanceCannonModule.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceWildDaubs/LastChanceWildDaubsModule.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::LastChanceCannon {

using namespace CheatElements;

static constexpr Colour Chosen{0.8f, 1, 0.8f};
static constexpr Colour Faint{0.6f, 0.6f, 0.65f};
static constexpr Colour BingoColour{1, 0.55f, 0.55f};
static constexpr Colour NoBingoColour{0.55f, 0.85f, 1};

// Walks over a copy of the child list, so that destroying a child can't disturb the loop.
static void Empty(const SceneObject& object) {
    for (const auto& child : std::vector(object.Children())) {
        Destroy(child.get());
    }
}

// A resource without a price is shown as a dash instead of a number.
static std::string PriceOf(const RoundLastChance::ILastChanceResources& resources) {
    const auto price = resources.Price();
    return price ? Text::From(SkuExtensions::GetAmount(*price)) : "-";
}

// Slots without an experience type are left out, and two spaces separate the rest: A with 5 and B
// with 3 give "A=5  B=3". The dash stands only for an empty list, so a list whose slots are all
// left out gives an empty text.
static std::string DescribeScores(const std::vector<Round::CannonExperienceSlotDataModel>& slots) {
    std::string text;
    for (const auto& slot : slots) {
        if (slot.ExperienceType && !slot.ExperienceType->empty()) {
            text += Text::Format("{0}{1}={2}", text.empty() ? "" : "  ", *slot.ExperienceType, slot.Scores);
        }
    }
    return slots.empty() ? "—" : text;
}

std::string CannonCheatsTabHandler::Describe(const Round::CannonShotDataModel& shot, const Choice& choice) {
    const auto marked = [](bool isChosen) { return isChosen ? "  ► " : "    "; };
    auto text = Text::Format("\nShot #{0}", shot.ShotIndex);
    for (std::size_t i = 0; i < shot.Outcomes.size(); i++) {
        // The outcome is a signed number and the place is unsigned. std::cmp_equal compares their
        // real values, so a negative outcome matches no place.
        const bool isChosen = choice.Outcome && std::cmp_equal(*choice.Outcome, i);
        text += Text::Format("\n{0}{1} unique + {2} extra", marked(isChosen), shot.Outcomes[i].UniqueBingoCount,
                             shot.Outcomes[i].ExtraBingoCount);
    }
    // Without an outcome neither line is marked. An empty UsesBingoScores equals neither true nor
    // false, so it marks neither line as well.
    const auto hasScores = [&](bool ofBingos) { return choice.Outcome && choice.UsesBingoScores == ofBingos; };
    text += Text::Format("\n{0}bingo:    {1}", marked(hasScores(true)), DescribeScores(shot.Experiencies.Bingo));
    text += Text::Format("\n{0}no bingo: {1}", marked(hasScores(false)), DescribeScores(shot.Experiencies.NoBingo));
    return text;
}

// A score of 12 with no no-bingo score and one bingo gives a red "S:12" and a plain "N:0" on the
// first line, and a green "B:1" on the second. Zeros get no colour, so that cells worth something
// stand out.
std::string CannonCheatsTabHandler::Describe(const CellScoreModel& score) {
    const auto coloured = [](const char* name, int points, const char* colour) {
        return points == 0 ? Text::Format("{0}:0", name)
                           : Text::Format("<color={0}>{1}:{2}</color>", colour, name, points);
    };
    return coloured("S", score.Score, "#ff5555") + " " + coloured("N", score.NoBingoScore, "#55aaff") + "\n" +
           coloured("B", score.BingoCount, "#55ff55");
}

// The subscriptions are kept in _changes until Deactivate clears it. Each of them rebuilds the
// whole tab, because the texts are written once and don't follow the data by themselves.
void CannonCheatsTabHandler::Activate(SceneObject& content) {
    const auto rebuild = [](CannonCheatsTabHandler* self) { self->Rebuild(); };
    _changes.push_back(_room->Resolve<ILastChanceCannonService>()->FreeUses().Changed().Subscribe(
        this, [](CannonCheatsTabHandler* self, int) { self->Rebuild(); }));
    // The arrows and the highlight in the list of shots depend on the recorded choice, so they are
    // out of date once another outcome is selected.
    _changes.push_back(_room->Resolve<RoundLastChance::ILastChanceConfigurationProvider>()->OutcomeSelected().Subscribe(
        this, rebuild));
    _changes.push_back(_room->Resolve<Room::IBingoRoomEventBus>()->Subscribe<Room::RoundEndedEvent>(
        this, [](CannonCheatsTabHandler* self, const Room::RoundEndedEvent&) { self->Rebuild(); }));
    BaseCheatsTabHandler::Activate(content);
}

void CannonCheatsTabHandler::Deactivate() {
    // The subscriptions are dropped before the base class deactivates, which is the reverse of the
    // order in Activate.
    _changes.clear();
    BaseCheatsTabHandler::Deactivate();
}

void CannonCheatsTabHandler::BuildContent() {
    AddShots();
    AddScores();
}

void CannonCheatsTabHandler::AddShots() {
    const auto round = _room->Resolve<Round::IRoundDataService>()->RoundData();
    const bool hasCannon = round && round->Cannon;
    // This is a copy, so the sorting below leaves the round's own list as it was. Without a round
    // or a cannon it is empty, and the loop over the shots adds nothing.
    auto shots = hasCannon ? round->Cannon->Shots : std::vector<Round::CannonShotDataModel>();
    AddSectionHeader(hasCannon ? Text::Format("Cannon ({0} shots)", shots.size()) : "Cannon: none");

    const auto cannon = _room->Resolve<ILastChanceCannonService>();
    AddNote(*Root(), Text::Format("Cannon price: {0} credits", PriceOf(*cannon)));
    AddNote(*Root(), Text::Format("Free cannons: {0}", cannon->FreeUses().Value()));
    AddNote(*Root(), Text::Format("Shots used: {0}", cannon->UsedCount()));
    // The room may have no wild daubs service. TryResolve then gives nothing and the three lines
    // are left out, whereas the cannon's service is required.
    if (const auto wilds = _room->TryResolve<LastChanceWildDaubs::ILastChanceWildDaubsService>()) {
        AddNote(*Root(), Text::Format("Wild price: {0} credits", PriceOf(*wilds)));
        AddNote(*Root(), Text::Format("Free wilds: {0}", wilds->FreeUses().Value()));
        AddNote(*Root(), Text::Format("Wilds used: {0}", wilds->UsedCount()));
    }

    const auto configuration = _room->Resolve<RoundLastChance::ILastChanceConfigurationProvider>();
    // Shots with equal numbers keep the order in which they came. With shots numbered 1, 2 and 3,
    // shot 1 gets place 0, which is the number that PrepareUse records for the first use.
    std::ranges::stable_sort(shots, {}, &Round::CannonShotDataModel::ShotIndex);
    // Choices are recorded by the shots' places in the list, because servers number the shots from 0 or from 1.
    for (int place = 0; std::cmp_less(place, shots.size()); place++) {
        const auto& shot = shots[static_cast<std::size_t>(place)];
        Choice choice;
        // A shot that hasn't been prepared has no entry in these maps, so its choice stays empty
        // and nothing is marked.
        if (const auto& outcomes = configuration->SelectedOutcomeIndices(); outcomes.contains(place)) {
            choice.Outcome = outcomes.at(place);
        }
        if (const auto& types = configuration->SelectedScoreTypes(); types.contains(place)) {
            choice.UsesBingoScores = types.at(place);
        }
        const auto label = AddNote(*Root(), Describe(shot, choice));
        // The index is checked against the list because the target calculator reports outcome 0
        // even for a shot that has no outcomes. Such a shot isn't highlighted.
        if (choice.Outcome && *choice.Outcome >= 0 && std::cmp_less(*choice.Outcome, shot.Outcomes.size())) {
            label->Colour = Chosen;
        }
    }
}

void CannonCheatsTabHandler::AddScores() {
    AddSectionHeader("Cell Score Debug");
    AddButton("Evaluate Cards", [this] { EvaluateCards(); });
    // The slider works with a share of the zoom range, and Lerp turns it back into a zoom. The
    // default of 1.5 between 0.5 and 2 starts it at about 0.67, and the middle, 0.5, gives a zoom
    // of 1.25.
    const auto slider = AddSlider(*Root(), "Zoom", (_zoom - MinZoom) / (MaxZoom - MinZoom), [this](float value) {
        _zoom = Lerp(MinZoom, MaxZoom, value);
        ApplyZoom();
    });
    // The text stays empty here, since ApplyZoom writes the percentage, first at the end of
    // EvaluateCards.
    _zoomLabel = AddNote(*slider->Owner().Parent(), "");
    _grid = Instantiate(Assets::Load<Template<>>("BingoRoom/Cheats/CellScores"), Root().Get());
    // The column must exist before EvaluateCards is called, because that resets the details
    // through ShowDetails, which empties this column.
    _details = AddColumn(*Root());
    EvaluateCards();
}

void CannonCheatsTabHandler::EvaluateCards() {
    if (!_grid) {
        return;
    }
    const auto cards = _grid->Find("Cards");
    Empty(*cards);
    // The details shown so far belong to a cell that has just been removed, so they give way to
    // the hint.
    ShowDetails(nullptr);
    const auto bridge = BingoCardsCellScoreDebugBridge::Current();
    // No bridge means that no round is active, while a bridge without cards means that the table
    // is still empty. The zoom is applied in both cases, so that the area shrinks to the size of
    // the note.
    if (!bridge || bridge->Cards().empty()) {
        AddNote(*cards, bridge ? "No cards on table. Load a round first."
                               : "Cell Score Debug is available only during an active round.")
            ->Colour = Faint;
        ApplyZoom();
        return;
    }
    const auto scores = bridge->GetEvaluatedCells();
    Handle<SceneObject> row;
    for (std::size_t i = 0; i < bridge->Cards().size(); i++) {
        // Starts a new row at every even place, so that two cards stand side by side. Five cards
        // take three rows, the last with a single card.
        if (i % 2 == 0) {
            row = CheatElements::AddRow(*cards);
        }
        const auto& card = *bridge->Cards()[i];
        const auto scored = scores.find(card.Id());
        // A card without evaluated cells is still drawn, with an empty list of scores.
        AddCard(*row, card, scored == scores.end() ? std::vector<CellScoreModel>() : scored->second);
    }
    ApplyZoom();
}

void CannonCheatsTabHandler::AddCard(SceneObject& row, const BingoCards::IBingoCard& card,
                                     const std::vector<CellScoreModel>& scores) {
    const auto section = Instantiate(Assets::Load<Template<>>("BingoRoom/Cheats/CellScoreCard"), &row);
    section->Find("Title")->Get<Label>()->Text = Text::Format("Card {0}", card.Id());
    const auto grid = section->Find("Cells");
    grid->Get<GridLayout>()->Columns = card.ColumnsCount();
    const auto cellTemplate = Assets::Load<Template<Button>>("BingoRoom/Cheats/CellScore");
    // Goes through every position of the card by index, not through its cells, so that a position
    // without a cell shows up as a dark "?" button. A card of 5 by 5 has the indexes 0 to 24.
    for (int index = 0; index < card.ColumnsCount() * card.RowsCount(); index++) {
        const auto button = Instantiate(cellTemplate, grid.Get());
        const auto shape = button->Get<Shape>();
        const auto label = button->FindInChildren<Label>();
        const auto cell = card.CellsByIndexes().find(index);
        const auto score = std::ranges::find(scores, index, &CellScoreModel::CellIndex);
        if (cell == card.CellsByIndexes().end()) {
            shape->Fill = Colour{0.2f, 0.2f, 0.22f};
            label->Text = Text::Format("? [{0}]", index);
        } else {
            const bool isDaubed = BingoCards::IsDaubed(*cell->second);
            shape->Fill = isDaubed ? Colour{0.25f, 0.5f, 0.35f} : Colour{0.22f, 0.22f, 0.28f};
            // A daubed cell shows "DAUBED" even if it has a score, and an open cell without a
            // score shows a dash.
            label->Text = Text::Format("{0} [{1}]\n{2}", cell->second->Number(), index,
                                       isDaubed                ? "DAUBED"
                                       : score == scores.end() ? "-"
                                                               : Describe(*score));
        }
        // Only cells with a score react to clicks, daubed ones included. The handler keeps its own
        // copy of the score, because the list it comes from is gone once EvaluateCards has
        // finished.
        if (score != scores.end()) {
            button->Owner().Add<CheatControl>()->Listen(button->Clicked,
                                                        [this, score = *score] { ShowDetails(&score); });
        }
    }
}

// The layout takes no notice of scaling, so the objects around the cards are resized to what the cards look like.
void CannonCheatsTabHandler::ApplyZoom() {
    if (_zoomLabel) {
        _zoomLabel->Text = Text::Format("{0}%", RoundToInt(_zoom * 100));
    }
    if (!_grid) {
        return;
    }
    auto& cards = _grid->Find("Cards")->OwnTransform();
    // This is the size before scaling. Cards of 400 by 300 at a zoom of 1.5 keep that size
    // themselves, while the content around them becomes 600 by 450 and the layout reserves a
    // height of 450.
    const auto size = PreferredSize(cards);
    cards.SetSize(size);
    cards.SetLocalScale(_zoom);
    _grid->Find("Content")->OwnTransform().SetSize({size.X * _zoom, size.Y * _zoom});
    const auto element = _grid->Get<LayoutElement>();
    element->MinimumHeight = element->PreferredHeight = size.Y * _zoom;
}

// Null clears the details and shows the hint. The score is read only during the call and the
// pointer isn't kept, so the caller may pass a short-lived object.
void CannonCheatsTabHandler::ShowDetails(const CellScoreModel* score) {
    Empty(*_details);
    if (!score) {
        AddNote(*_details, "Click a cell to see score sources")->Colour = Faint;
        return;
    }
    AddNote(*_details,
            Text::Format("Card {0}, Cell [{1}] — Score (bingo): {2} | Score (no-bingo): {3} | Bingos: {4}",
                         score->CardId, score->CellIndex, score->Score, score->NoBingoScore, score->BingoCount));
    AddSources("Bingo scores", score->ScoreSources, BingoColour);
    AddSources("NoBingo scores", score->NoBingoScoreSources, NoBingoColour);
}

void CannonCheatsTabHandler::AddSources(const std::string& title, const std::map<std::string, int>& sources,
                                        Colour colour) {
    AddNote(*_details, title)->Colour = Faint;
    // An empty map gets a dash, so that the title doesn't stand alone. The loop below then adds
    // nothing; otherwise it lists the sources in order of their names.
    if (sources.empty()) {
        AddNote(*_details, "  —")->Colour = Faint;
    }
    for (const auto& [name, points] : sources) {
        AddNote(*_details, Text::Format("  {0}: +{1}", name, points))->Colour = colour;
    }
}

}  // namespace Kavo::Bingo::LastChanceCannon
