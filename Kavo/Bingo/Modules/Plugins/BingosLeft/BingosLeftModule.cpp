/*
 * Puts a number on the room's top panel and lets it flash when it falls. The controller loads the
 * view, shows the count at hand and then passes on each change from the joining players and from
 * the social service. The view compares each number with the last one to decide on a flash.
 */
#include "Kavo/Bingo/Modules/Plugins/BingosLeft/BingosLeftModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"

namespace Kavo::Bingo::BingosLeft {

COMPONENT(BingosLeftView);

static constexpr Colour LastOnes{1, 0.133f, 0, 1};
static constexpr Colour Few{1, 0.6f, 0, 1};
static constexpr Colour Many{1, 0.986f, 0.146f, 1};

static Colour FlashColour(int bingosLeft, int totalBingos) {
    // The share and its limits are all floats, because 1/10 as a float is more than the double 0.1.
    const float share = totalBingos < 1 ? 1 : static_cast<float>(bingosLeft) / static_cast<float>(totalBingos);
    // Limits belong to the more urgent colour: of 10 bingos, 1 is red, 3 are orange and 4 are
    // yellow. A total below 1 counts as a full share, which avoids a division by zero.
    return share <= 0.1f ? LastOnes : share <= 0.3f ? Few : Many;
}

void BingosLeftView::OnCreated() {
    Component::OnCreated();
    // Taken before any flash, so that one which is cut short can't leave its colour behind as the
    // resting one.
    _defaultColour = _jumpingText->GetText()->Colour;
}

void BingosLeftView::SetBingosLeft(int bingosLeft, int totalBingos) {
    const int before = std::exchange(_shown, bingosLeft);
    _jumpingText->SetCount(bingosLeft);
    if (bingosLeft < before) {
        Flash(FlashColour(bingosLeft, totalBingos));
    }
}

void BingosLeftView::Flash(Engine::Colour colour) {
    const auto text = _jumpingText->GetText();
    // Otherwise two flashes would set the same text's colour at once.
    _flash.Kill();
    _flash = Sequence()
                 .Append(Tween::Colour(text, colour, 0.05).Eased(Ease::OutQuad))
                 .Interval(0.3)
                 .Append(Tween::Colour(text, _defaultColour, 0.3).Eased(Ease::InCubic))
                 .LinkTo(this);
}

Task<> BingosLeftController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<BingosLeftView>(
        ViewKey, &_roomLayoutView->TopPanel()->BingosLeftPlaceholder()->Owner(), token);
    // Needs the loaded view, so it can't come before the wait.
    Show(_joining->BingosLeft());
    UntilStopped(_joining->BingosLeftChanged().Subscribe(this, &BingosLeftController::Show));
    UntilStopped(_social->BingosLeftChanged().Subscribe(this, &BingosLeftController::Show));
}

void BingosLeftModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {BingosLeftController::ViewKey});
    Room::StartWithModule<BingosLeftController, Room::ModuleInfo<BingosLeftModule>>(builder);
}

}  // namespace Kavo::Bingo::BingosLeft
