/*
 * Splits the banner into a view, which only animates and shows a number, and a controller, which
 * decides when and what. The controller reads the deadline from the connection service and the
 * remaining balls from the ball buffer, and passes the smaller time on.
 */
#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Localization/LocalizedLabel.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Plugins/RoundConnection/RoundConnectionService.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"

namespace Kavo::Bingo::RoundConnection {

class ConnectionLostBannerView : public Component {
public:
    void SetRemainingSeconds(int seconds);
    // May be called in the middle of a hide, which it then reverses.
    void Show();
    // Deactivates the banner only when it has shrunk; does nothing if it is inactive.
    void Hide();
    void HideImmediate();

private:
    void StartTurning();

    Handle<RectTransform> _reconnectionIcon;
    Handle<LocalizedLabel> _reconnectingLocalize;
    float _showDurationSeconds = 0.35f;
    float _hideDurationSeconds = 0.2f;
    float _turnDurationSeconds = 0.5f;
    float _turnPauseSeconds = 0.6f;
    // Shared by showing and hiding, so each kills what the other has begun.
    Tween _scaling;
    // Outlives a change from hiding back to showing, so the icon doesn't jump.
    Tween _turning;

    // The tweens are left out, as they are state of the running banner and not settings.
    BOOST_DESCRIBE_CLASS(ConnectionLostBannerView, (Component), (), (),
                         (_reconnectionIcon, _reconnectingLocalize, _showDurationSeconds, _hideDurationSeconds,
                          _turnDurationSeconds, _turnPauseSeconds))
};

// While the connection is lost, counts down the seconds until the round is given up. That happens at the deadline, or
// when all balls are called that may be called without the server.
class ConnectionLostBannerController final : public ViewControllerWithResultBase<> {
public:
    // Public, because the module preloads the view by the same key.
    static constexpr auto ViewKey = "BingoRoom/Prefabs/Common/ConnectionLostBanner/ConnectionLostBannerView";

    ConnectionLostBannerController(Ref<IRoundConnectionService> connection, Ref<BallCaller::IBallBuffer> ballBuffer,
                                   Ref<Room::IRoomLayoutView> roomLayoutView)
        : _connection(std::move(connection)),
          _ballBuffer(std::move(ballBuffer)),
          _roomLayoutView(std::move(roomLayoutView)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    void OnStop() override;
    void OnStateChanged(RoundConnectionState state);
    Task<> CountDownAsync(CancellationToken token);

    Ref<IRoundConnectionService> _connection;
    Ref<BallCaller::IBallBuffer> _ballBuffer;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    // Set before the controller subscribes to the connection, so OnStateChanged can rely on it.
    Handle<ConnectionLostBannerView> _view;
    // Made anew for each time offline and tied to the controller's lifetime.
    CancellationSource _countdown;
};

}  // namespace Kavo::Bingo::RoundConnection
