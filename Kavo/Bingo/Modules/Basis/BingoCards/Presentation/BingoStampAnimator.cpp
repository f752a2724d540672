/*
 * Loads a bingo stamp, drops it on a card, sends coins from it to the round chest and hides it
 * later. InitializeBingoStamp must come first, since ShowBingoAsync takes the stamp it returns.
 * ShowBingoAsync records the shown item by card and bingo count, and HideBingoAsync finds it there
 * and removes the record. While the coins fly the stamp lies outside the card, in the shadow
 * layer, and afterwards it returns to the card's container.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/BingoStampAnimator.h"

#include "Engine/Scene/Layers.h"
#include "Kavo/Core/UI/SpaceUtils.h"
#include "Kavo/Core/Utility/SceneObjects.h"

namespace Kavo::Bingo::BingoCards {

static const ClassLogger Log("BingoStampAnimator");

static constexpr float StampZOffset = 3;
static constexpr double ShowRoomTargetRewardDelaySeconds = 0.7;
static constexpr int MinCoinsExplosionAmount = 8;
static constexpr int MaxCoinsExplosionAmount = 15;  // exclusive

Task<Handle<IBingoStampView>> BingoStampAnimator::InitializeBingoStamp(Ref<IBingoCard> card, int bingoCount,
                                                                       CancellationToken token) {
    auto object =
        co_await Quietly(_assetLoader->InstantiateAsync(_assetPathProvider->BingoStampView(), nullptr, token));
    // The first test covers a load that didn't finish, the second a load that gave no object.
    // Callers get null in both cases and when the token is cancelled.
    if (!object || !*object || token.IsCancelled()) {
        co_return nullptr;
    }
    auto stamp = (*object)->Get<IBingoStampView>();
    SetStampVisual(stamp, *card, bingoCount);
    co_return stamp;
}

Handle<IBingoStampItemView> BingoStampAnimator::GetStampForVisual(const Handle<IBingoStampView>& stamp,
                                                                  const IBingoCard& card, int bingoCount) {
    // On a multi-bingo card the stamps from the second bingo on have one look. A card without
    // multi-bingo uses the classic stamp for any count, and that one has several.
    if (card.IsMultiBingoAllowed() && bingoCount != 1) {
        return nullptr;
    }
    return stamp->GetCurrentStamp(card.IsMultiBingoAllowed(), bingoCount);
}

void BingoStampAnimator::SetStampVisual(const Handle<IBingoStampView>& stamp, const IBingoCard& card, int bingoCount) {
    if (auto item = GetStampForVisual(stamp, card, bingoCount)) {
        item->SetVisualType(_visuals.PickNext());
    }
}

Task<> BingoStampAnimator::ShowBingoAsync(Ref<IBingoCard> card, Handle<IBingoStampView> stamp, int bingoCount,
                                          CancellationToken token) {
    // The first bingo shakes hard, later ones lightly.
    _vibrationSystem->Vibrate(bingoCount > 1 ? VibrationRequest::Light() : VibrationRequest::Hard());
    _audioPlayer->PlayBingoSound();
    if (token.IsCancelled()) {
        co_return;
    }
    auto& container = card->View()->Layout()->BingoContainer()->Owner();
    // Removes the stamp of an earlier bingo that has come back to the container, before the new
    // one moves in.
    DestroyAllChildren(container);
    container.SetActive(true);
    // The stamp is put under the container first so that it takes its place on the card.
    // MoveToShadows reads that position.
    stamp->StampObject()->SetParent(&container, Keep::Local);
    stamp->StampObject()->SetActive(true);
    MoveToShadows(*stamp);

    auto item = stamp->GetCurrentStamp(card->IsMultiBingoAllowed(), bingoCount);
    // A reference into the map stays valid when stamps of other cards are added.
    auto& shown = _shownStamps[{card->Id(), bingoCount}];
    shown.Item = item;
    // The stamp's clip says when it hits the card. The card bounces only the first time.
    shown.Bouncing =
        item->StartPlayCardBounceFx().Subscribe(this, [card, token, bounced = false](BingoStampAnimator* self) mutable {
            if (!std::exchange(bounced, true)) {
                Forget(self->PlayBingoReactAnimationsAsync(card, token), Log, token);
            }
        });
    // Activated after the subscription above, so a hit that the clip signals at once isn't missed.
    item->ItemObject()->SetActive(true);
    Forget(PlayRewardsGrantedAnimationAsync(card, stamp, token), Log, token);
    // The task ends after this delay, while the coins may still be flying.
    co_await Delay(ShowRoomTargetRewardDelaySeconds, token);
}

// Moves the stamp to the layer "UIShadows", where it lies above everything and casts a shadow. It stays as large as it
// was on the card.
void BingoStampAnimator::MoveToShadows(IBingoStampView& stamp) {
    auto& object = *stamp.StampObject();
    auto& transform = object.OwnTransform();
    // Worked out before the stamp leaves its parent, from its place on the card.
    auto position = SpaceUtils::OrthographicToUiShadowSpace(*_cameraProvider, transform.Position(), StampZOffset);
    auto cards = _roomLayoutView->CardsLayout();
    // Without a parent the stamp loses the scale of the cards container, so that scale is put back
    // by hand. A container scale of 0.8 and a camera factor of 2 give 1.6. If there is no cards
    // layout, 1 is used.
    auto scale = cards ? cards->CardsContainer()->LocalScale() : Vector3(1, 1, 1);
    object.SetParent(nullptr, Keep::World);
    transform.SetLocalScale(scale * SpaceUtils::OrthographicToUiScale(*_cameraProvider));
    transform.SetPosition(position);
    SetLayerRecursively(object, Layers::Index("UIShadows"));
}

Task<> BingoStampAnimator::PlayRewardsGrantedAnimationAsync(Ref<IBingoCard> card, Handle<IBingoStampView> stamp,
                                                            CancellationToken token) {
    // Gives 8 to 14 coins, as the upper bound is left out.
    auto amount = _random.Next(MinCoinsExplosionAmount, MaxCoinsExplosionAmount);
    // Runs for each coin that arrives. The sound plays for the first one alone, while the chest
    // reacts to them all.
    auto onArrived = [self = Self(this), token, isFirst = true]() mutable {
        if (std::exchange(isFirst, false)) {
            self->_audioPlayer->PlayInRoundBingoRewardsReachChestSound();
        }
        Forget(self->_animationMediator->AnimateAsync(Room::BingoStampRewardEnteringAnimation{}, token), Log, token);
    };
    // Registering the flight lets the chest wait for the coins.
    co_await _chestRewards->AddTask(
        stamp->PlayCoinsFxAsync(_roomLayoutView->RoundChestRewardsOrigin(), amount, std::move(onArrived), token));
    if (token.IsCancelled()) {
        co_return;
    }
    auto& object = *stamp->StampObject();
    object.SetParent(&card->View()->Layout()->BingoContainer()->Owner(), Keep::Local);
    // The stamp still has the position and scale of the shadow space, which would be wrong under
    // the container.
    ResetLocalTransformation(object.OwnTransform());
    SetLayerRecursively(object, Layers::Index("WorldUI"));
}

Task<> BingoStampAnimator::PlayBingoReactAnimationsAsync(Ref<IBingoCard> card, CancellationToken token) {
    // The background is optional, and its reaction runs beside the bounce of the card.
    if (auto background = _roomLayoutView->BackgroundView()) {
        Forget(background->PlayBingoReactAnimation(token), Log, token);
    }
    auto view = card->View();
    // The card is brought forward for the length of its bounce.
    view->MoveToForwardZ();
    co_await view->CardAnimations()->PlayBounceAnimationAsync(token);
    if (!token.IsCancelled()) {
        view->MoveToDefaultZ();
    }
}

Task<> BingoStampAnimator::HideBingoAsync(Ref<IBingoCard> card, int bingoCount, CancellationToken token) {
    // Nothing is found if the stamp was never shown or was hidden before. That is reported as a
    // warning, and the caller gets a finished task.
    auto shown = _shownStamps.find({card->Id(), bingoCount});
    if (shown == _shownStamps.end()) {
        ErrorHandler::Report(
            Errors::Bingo::BingoCards::NoShownStampToHideWarning,
            Text::Format("No shown bingo stamp to hide. CardId: {0}, BingoCount: {1}", card->Id(), bingoCount));
        return ReadyTask();
    }
    // The item is taken out before the record that holds it is erased. Erasing comes before the
    // animation, so a second call for the same stamp can't start it again.
    auto item = std::move(shown->second.Item);
    _shownStamps.erase(shown);
    return item->PlayHideAnimationAsync(std::move(token));
}

}  // namespace Kavo::Bingo::BingoCards
