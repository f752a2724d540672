#pragma once

namespace Kavo::Core {

// A number from 0 to 99 that stays with the installation: the player's place in everything that is rolled out to a
// percentage of the players.
class IUserSegmentSeed {
public:
    static constexpr int Min = 0;
    static constexpr int Max = 99;
    static constexpr int Count = 100;

    virtual ~IUserSegmentSeed() = default;

    // Drawn and stored when it is first asked for. Main thread only; throws when the store can't be read.
    virtual int Value() = 0;
    // 0 until Value() has answered once. Error reports take this, because any thread makes them, and the store itself
    // may be what fails.
    virtual int KnownValue() const noexcept = 0;
};

}  // namespace Kavo::Core
