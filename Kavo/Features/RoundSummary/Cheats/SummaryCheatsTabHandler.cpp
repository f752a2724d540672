/*
 * Builds a cheat tab that opens the summary popup with invented results. Each row has counters and
 * a button; a click reads the counters, makes the arguments through OfRound or OfCompletedLevel,
 * and hands them to Show. The rewards and multipliers come from one fixed pool, so the same
 * counters give the same popup.
 */
#include "Kavo/Features/RoundSummary/Cheats/SummaryCheatsTabHandler.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::RoundSummary {

static const ClassLogger Log("SummaryCheatsTabHandler");

static constexpr int RoomTarget = 5;

// Rewards takes the first entries by index, so the pool needs at least MaxRewardCount of them; it
// has 13 for a limit of 10. Each SKU stands here once, as Multipliers counts on that.
static constexpr std::pair<SkuId, int> RewardPool[] = {
    {SkuId::Coins, 100},
    {SkuId::Stars, 1},
    {SkuId::PuzzlesToken, 2},
    {SkuId::MomentumToken, 3},
    {SkuId::LeaguesToken, 234},
    {SkuId::FreeRound, 4},
    {SkuId::PowerUpSingleDaub, 5},
    {SkuId::PowerUpBomb, 2},
    {SkuId::PowerUpGacha, 3},
    {SkuId::PowerUpCandy, 4},
    {SkuId::PowerUpDoubleDaub, 6},
    {SkuId::PowerUpCluster, 1},
    {SkuId::PowerUpCharacterCharge, 2},
};

// The multipliers go from 1 to 9 and begin again, so that all their looks are seen.
static OrderedMap<SkuId, int> Multipliers() {
    OrderedMap<SkuId, int> multipliers;
    for (const auto& [sku, amount] : RewardPool) {
        // Read before the insertion, which makes the map grow. Coins, at place 0, gets 1;
        // PowerUpGacha, at place 8, gets 9; PowerUpCandy, at place 9, gets 1 again.
        const int place = static_cast<int>(multipliers.size());
        multipliers[sku] = place % 9 + 1;
    }
    return multipliers;
}

static SkuCollectionDto Rewards(int count) {
    SkuCollectionDto rewards;
    // The clamp keeps the index within the pool and gives at least one reward: 0 becomes 1, and 20
    // becomes 10.
    for (int i = 0; i < std::clamp(count, 1, SummaryCheatsTabHandler::MaxRewardCount); i++) {
        rewards.Skus.push_back(SkuExtensions::Create(RewardPool[i].first, RewardPool[i].second));
    }
    return rewards;
}

// The round starts from 0 points, so the drops are at once the bingos and the new progress: 3
// drops show 3 of 5.
SummaryPopupArguments SummaryCheatsTabHandler::OfRound(int modeId, int rewardCount, int dropsCount) {
    SummaryPopupArguments arguments{
        .StartRoomTarget = RoomTarget,
        .RoomsCompletionResult = {.RoomTargetProgress = dropsCount, .RoomTarget = RoomTarget},
        .Rewards = Rewards(rewardCount),
        .SelectedModeId = modeId,
        .RewardsMultipliers = Multipliers(),
        .BingosInRound = dropsCount,
        .Options = {.ShouldShowTransitionOnClose = false}};
    // Exactly 5 drops complete the room: the progress goes back to 0 and the target joins the
    // completed ones, which also switches the popup to its level-completed title.
    if (dropsCount == RoomTarget) {
        arguments.RoomsCompletionResult.RoomTargetProgress = 0;
        arguments.RoomsCompletionResult.CompletedRoomsTargets = {RoomTarget};
    }
    return arguments;
}

// Starts at 3 of 5 with 2 bingos, just enough for the target. The leftover is what the bar holds
// after the completion, and doesn't change the number of bingos.
SummaryPopupArguments SummaryCheatsTabHandler::OfCompletedLevel(int leftoverProgress, int rewardCount) {
    return {.StartRoomTarget = RoomTarget,
            .StartRoomTargetProgress = 3,
            .RoomsCompletionResult = {.RoomTargetProgress = leftoverProgress,
                                      .RoomTarget = RoomTarget,
                                      .CompletedRoomsTargets = {RoomTarget}},
            .Rewards = Rewards(rewardCount),
            .SelectedModeId = 1,
            .RewardsMultipliers = Multipliers(),
            .CompletedRoomNumber = 45,
            .BingosInRound = 2,
            .Options = {.ShouldShowTransitionOnClose = false}};
}

void SummaryCheatsTabHandler::BuildContent() {
    AddSectionHeader("Summary Popup");
    for (const auto& [mode, modeId] :
         std::initializer_list<std::pair<const char*, int>>{{"Standard", 1}, {"Mega", 2}, {"Super", 3}}) {
        const auto column = CheatElements::AddColumn(*Root());
        const auto row = CheatElements::AddRow(*column);
        const auto rewards = AddCounter(*row, "rewards", MaxRewardCount, 1, MaxRewardCount);
        const auto drops = AddCounter(*row, "drops", 2, 0, MaxDropsCount);
        // The callback holds the shared counters, not their numbers, so it uses what they show at
        // the click. The mode id is copied, since the loop variable is gone by then.
        const auto button = CheatElements::AddButton(
            *column, Text::Format("Show Summary ({0})", mode),
            [this, modeId = modeId, rewards, drops] { Show(OfRound(modeId, *rewards, *drops)); });
        // The button is made last because its callback needs the counters, and is then moved above
        // them.
        button->Owner().SetSiblingIndex(0);
    }
    AddLevelRow("Show Summary (Level Completed, exact)", 0);
    AddLevelRow("Show Summary (Level Completed, +2 exceeded)", 2);
}

void SummaryCheatsTabHandler::AddLevelRow(const std::string& text, int leftoverProgress) {
    const auto column = CheatElements::AddColumn(*Root());
    const auto row = CheatElements::AddRow(*column);
    const auto rewards = AddCounter(*row, "rewards", MaxRewardCount, 1, MaxRewardCount);
    const auto button = CheatElements::AddButton(
        *column, text, [this, leftoverProgress, rewards] { Show(OfCompletedLevel(leftoverProgress, *rewards)); });
    button->Owner().SetSiblingIndex(0);
}

// The number lives in a shared pointer, held by both buttons and the caller, so it outlasts this
// call.
Ref<int> SummaryCheatsTabHandler::AddCounter(SceneObject& row, const std::string& name, int value, int min, int max) {
    const auto count = std::make_shared<int>(value);
    // An empty handle for now: the minus button is made before the label, and its callback finds
    // the label through this shared slot once it is filled.
    const auto label = std::make_shared<Handle<Label>>();
    // Makes the callback for one button. It copies the limits and the name, as the parameters end
    // with this call. At the maximum, plus changes nothing.
    const auto step = [=](int by) {
        return [=] {
            *count = std::clamp(*count + by, min, max);
            (*label)->Text = Text::Format("{0} {1}", *count, name);
        };
    };
    CheatElements::AddSmallButton(row, "-", step(-1))->Owner().SetName("fewer " + name);
    *label = CheatElements::AddNote(row, Text::Format("{0} {1}", value, name));
    (*label)->Vertical = VerticalAlignment::Middle;
    CheatElements::AddSmallButton(row, "+", step(1))->Owner().SetName("more " + name);
    return count;
}

void SummaryCheatsTabHandler::Show(SummaryPopupArguments arguments) {
    // The cheat panel is hidden first, so that it doesn't cover the popup. The popup isn't
    // awaited; the token of _end ties it to this handler.
    _panel->SetVisible(false);
    Forget(_showPopup->ShowAsync<SummaryPopupController>(std::move(arguments), _end.Token(), ShowingBehaviour::Layer()),
           Log, _end.Token());
}

}  // namespace Kavo::Features::RoundSummary
