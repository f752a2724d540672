/*
 * Keeps an integer in an atomic that starts at -1 for not known yet, a state that KnownValue()
 * reports as 0 without trying to find the value.
 */
#pragma once

#include "Kavo/Core/Settings/IUserSegmentSeed.h"

namespace Kavo::Core {

class IDataProvider;

class UserSegmentSeed : public Object, public IUserSegmentSeed {
public:
    explicit UserSegmentSeed(Ref<IDataProvider> dataProvider) : _dataProvider(std::move(dataProvider)) {}

    int Value() override;
    int KnownValue() const noexcept override { return std::max<int>(_value, 0); }

private:
    static constexpr int Unknown = -1;

    Ref<IDataProvider> _dataProvider;
    std::atomic<int> _value = Unknown;
};

}  // namespace Kavo::Core
