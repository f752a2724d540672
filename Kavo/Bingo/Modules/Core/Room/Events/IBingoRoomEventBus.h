#pragma once

namespace Kavo::Bingo::Room {

// The bus of one visit to a room, through which its modules talk. A handler that throws keeps an event from the later
// handlers. Only the round's start and end, balls, daubs and bingos reach all of them, and the error is reported.
class IBingoRoomEventBus : public virtual IEventBus {};

class BingoRoomEventBus : public EventBus, public IBingoRoomEventBus {
public:
    void Deliver(const PublishedEvent& event) override;
};

// Tells the app's bus of bingos, daubs, charges, used power-ups, and the round's start and end, after the room's own
// handlers have run.
class BingoRoomEventBusDecorator : public Object, public IBingoRoomEventBus {
public:
    BingoRoomEventBusDecorator(Ref<IBingoRoomEventBus> roomEventBus, Ref<IEventBus> globalEventBus)
        : _roomEventBus(std::move(roomEventBus)), _globalEventBus(std::move(globalEventBus)) {}

    void Clear() override { _roomEventBus->Clear(); }
    Ref<Base::Detail::HandlerList> HandlersOf(PublishedEvent::Type type) override {
        return _roomEventBus->HandlersOf(type);
    }
    void Deliver(const PublishedEvent& event) override;

private:
    void BridgeToGlobalIfNeeded(const PublishedEvent& event);

    Ref<IBingoRoomEventBus> _roomEventBus;
    Ref<IEventBus> _globalEventBus;
};

}  // namespace Kavo::Bingo::Room
