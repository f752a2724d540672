/*
 * Shows the honours of a finished round in a popup and pays the player for his own. The module's
 * controller waits for the signal of its phase, runs the popup and completes the signal even if
 * the popup failed. The popup's flow registers the rewards, shows the view until a tap and then
 * claims. The Highlights table drives all of these steps, and its order also decides which element
 * of the view a highlight gets. Cancellation ends both flows before anything more is paid or
 * completed.
 */
#include "Kavo/Bingo/Modules/Plugins/RoundHighlights/RoundHighlightsModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Bingo/Modules/Basis/Social/PlayerPictures.h"
#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::RoundHighlights {

static const ClassLogger Log("RoundHighlightsModuleController");

static constexpr auto ViewPath = "BingoRoom/Prefabs/RoomPlugins/RoundHighlights/kavo-ui-popup-winners Variant";

// Player points to the method that names the winner, so the table can be constant and the service
// is asked only when needed.
struct RoundHighlightsPopupController::Highlight {
    RoundHighlightType Type;
    std::optional<Social::PlayerDataModel> (Social::ISocialService::*Player)();
    const char* RewardId;
    int Coins;

    SkuItemDataModel Reward() const { return SkuExtensions::Create(SkuId::Coins, Coins); }
};

// In the order in which they are shown and paid.
constinit const std::array<RoundHighlightsPopupController::Highlight, 3> RoundHighlightsPopupController::Highlights{
    {{RoundHighlightType::FirstBingo, &Social::ISocialService::PlayerWithFirstBingo, "first_bingo_reward", 100},
     {RoundHighlightType::MostDaubs, &Social::ISocialService::PlayerWithMostDaubs, "most_daubs_reward", 50},
     {RoundHighlightType::MostBingo, &Social::ISocialService::PlayerWithMostBingos, "most_bingo_reward", 150}}};

Task<> RoundHighlightsPopupController::FlowAsync(CancellationToken token) {
    // Has to come before the showing, so that the ids to claim are known even if the view can't be
    // loaded.
    PrepareRewards();
    // The error is kept until the rewards are claimed and thrown on only then. Past that point
    // _view is certainly loaded.
    const auto shown = co_await Settled(ShowAsync(token));
    token.ThrowIfCancelled();
    ClaimRewards();
    shown.Rethrow();
    _view->DisableInteraction();
    // It stays where it is, for the finished round lies below: the summary or the way to the lobby covers it.
    _signal->Complete(true);
}

std::optional<Social::PlayerDataModel> RoundHighlightsPopupController::PlayerOf(const Highlight& highlight) const {
    // The outer parentheses are needed because a call binds tighter than .* does.
    return ((*_social).*highlight.Player)();
}

bool RoundHighlightsPopupController::IsOwn(const Highlight& highlight) const {
    const auto player = PlayerOf(highlight);
    return player && player->Id == _social->MainPlayer().Id;
}

// Registers every reward but remembers only the player's own. If he had the first bingo and the
// most bingos, _rewardIds holds two ids, worth 100 + 150 = 250 coins.
void RoundHighlightsPopupController::PrepareRewards() {
    for (const auto& highlight : Highlights) {
        _rewards->SetRewardContent(highlight.RewardId, {{highlight.Reward()}, highlight.RewardId});
        if (IsOwn(highlight)) {
            _rewardIds.emplace_back(highlight.RewardId);
        }
    }
}

void RoundHighlightsPopupController::ClaimRewards() const {
    if (_rewardIds.empty()) {
        return;
    }
    namespace Movement = Features::SkuSystem::BalanceMovementConsts;
    auto transaction = _storage->BeginTransaction(Movement::ActionClaimRewards, _progress->CurrentRoundTransaction());
    {
        const auto& round = _roundData->RoundData();
        // Lives until the end of this block, so the claims are made within the context, and it is
        // gone before the commit.
        auto context = _balanceContext->CreateContext("Round - Highlights", Movement::ActionClaimRewards,
                                                      round ? round->RoundId : "");
        for (const auto& rewardId : _rewardIds) {
            _rewardClaim->Claim(rewardId);
        }
    }
    // All claims share one transaction; if one of them throws, this line isn't reached.
    transaction.Commit();
}

Task<> RoundHighlightsPopupController::ShowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<RoundHighlightsPopupView>(ViewPath, _placeholder->FullScreenPopupsContainer, token);
    _view->SetBackgroundColors(
        co_await _backgroundColors->GetBackgroundColorsDataAsync(_modes->SelectedModeId(), token));
    std::vector<Task<std::optional<RoundHighlightsViewData>>> descriptions;
    for (const auto& highlight : Highlights) {
        // The pointer stays valid while the coroutine is suspended, since the table is static.
        descriptions.push_back(DescribeAsync(&highlight, token));
    }
    const auto data = co_await WhenAll(std::move(descriptions));
    token.ThrowIfCancelled();
    // The index isn't shifted by a highlight without a player: if nobody has the most daubs,
    // element 1 is left alone and MostBingo still goes to element 2. Too few elements make at()
    // throw, and FlowAsync() still pays.
    for (std::size_t i = 0; i < data.size(); i++) {
        if (data[i]) {
            _view->HighlightElements().at(i)->SetupData(*data[i]);
        }
    }
    _music->CrossFadeTo("SummaryMusic");
    co_await _view->ShowAsync(token);
    co_await _view->WaitForClickAnywhere(token);
    // A cancelled wait must not be tracked as a tap on Collect.
    token.ThrowIfCancelled();
    _analytics->TrackAction(UiScreens::RoundHighlights, UiButtons::Collect);
}

Task<std::optional<RoundHighlightsViewData>> RoundHighlightsPopupController::DescribeAsync(const Highlight* highlight,
                                                                                           CancellationToken token) {
    // A copy of its own, which the picture loading can refer to across the co_await.
    const auto player = PlayerOf(*highlight);
    if (!player) {
        co_return std::nullopt;
    }
    auto [avatar, flag] =
        co_await WhenAll(Social::LoadPlayerPictureAsync(Assets(), *_paths, *_facebookPictures, *player, token),
                         Assets().LoadAssetAsync<Picture>(_paths->GetFlagPath(player->Country), token));
    // Only the player's own highlights show a reward; for the others it stays empty.
    co_return RoundHighlightsViewData{.HighlightType = highlight->Type,
                                      .PlayerName = player->Name,
                                      .PlayerAvatar = std::move(avatar),
                                      .PlayerFlag = std::move(flag),
                                      .Reward = IsOwn(*highlight) ? std::optional(highlight->Reward()) : std::nullopt};
}

Task<> RoundHighlightsModuleController::FlowAsync(CancellationToken token) {
    co_await _signal->WaitForStartAsync(token);
    const auto shown = co_await Settled(ShowPopupAsync(token));
    // When the round is torn down, the signal is left uncompleted and no error is logged.
    token.ThrowIfCancelled();
    if (!shown.IsCompleted()) {
        LogTaskError(Log, shown.Error());
    }
    // After a success the popup has completed the signal already; after a failure this is the call
    // that lets the round go on.
    _signal->Complete(true);
}

// What can't even be made is a failure like any other.
Task<> RoundHighlightsModuleController::ShowPopupAsync(CancellationToken token) {
    co_await ExecuteAndWaitResultAsync<RoundHighlightsPopupController>(std::move(token));
}

void RoundHighlightsModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {ViewPath});
    // The phase and both controllers must get the same signal within a scope. With one each, the
    // controller would wait for a start that reaches another instance.
    builder.Register<RoundHighlightsPhaseSignal>(Lifetime::Scoped);
    builder.Register<RoundHighlightsEndPhase>(Lifetime::Transient).As<Room::IRoundEndPhase>();
    Room::StartWithModule<RoundHighlightsModuleController, Room::ModuleInfo<RoundHighlightsModule>>(builder);
}

}  // namespace Kavo::Bingo::RoundHighlights
