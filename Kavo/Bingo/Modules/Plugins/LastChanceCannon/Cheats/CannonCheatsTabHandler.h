#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/CellScores.h"
#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"

namespace Kavo::Bingo::LastChanceCannon {

// Shows the shots that the server sent for the cannon, the outcome chosen for each, and how the cannon rates each cell.
// It changes nothing.
class CannonCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    static constexpr float MinZoom = 0.5f;
    static constexpr float MaxZoom = 2.0f;
    static constexpr float DefaultZoom = 1.5f;

    CannonCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Ref<Resolver> room)
        : BaseCheatsTabHandler(std::move(registry)), _room(std::move(room)) {}

    void Activate(SceneObject& content) override;
    void Deactivate() override;

    // The outcome and the kind of scores chosen for a shot; empty until the shot is prepared.
    struct Choice {
        std::optional<int> Outcome;
        std::optional<bool> UsesBingoScores;
    };
    static std::string Describe(const Round::CannonShotDataModel& shot, const Choice& choice);
    // Returns the text for a cell of the grid, with tags for the colours.
    static std::string Describe(const CellScoreModel& score);

private:
    std::string TabId() const override { return "Cannon"; }
    int TabPriority() const override { return 5; }
    void BuildContent() override;
    void AddShots();
    void AddScores();

    void EvaluateCards();
    void AddCard(SceneObject& row, const BingoCards::IBingoCard& card, const std::vector<CellScoreModel>& scores);
    void ApplyZoom();
    void ShowDetails(const CellScoreModel* score);
    void AddSources(const std::string& title, const std::map<std::string, int>& sources, Colour colour);

    Ref<Resolver> _room;
    float _zoom = DefaultZoom;
    Handle<Label> _zoomLabel;
    Handle<SceneObject> _grid;
    Handle<SceneObject> _details;
    std::vector<Subscription> _changes;
};

}  // namespace Kavo::Bingo::LastChanceCannon
