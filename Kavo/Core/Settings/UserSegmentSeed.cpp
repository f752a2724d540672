#include "Kavo/Core/Settings/UserSegmentSeed.h"

#include "Base/Random.h"
#include "Kavo/Core/DataProvider/IDataProvider.h"

namespace Kavo::Core {

static constexpr std::string_view UserSegmentSeedKey = "UserSegmentSeed";

// A seed that can't be read is replaced by a new one, because without a seed there are no rooms.
static std::optional<int> ReadFrom(IDataProvider& data) {
    try {
        return data.Get<std::optional<int>>(UserSegmentSeedKey);
    } catch (const JsonError&) {
        return std::nullopt;
    }
}

int UserSegmentSeed::Value() {
    if (_value == Unknown) {
        auto value = ReadFrom(*_dataProvider);
        if (!value || *value < Min || *value > Max) {
            value = Random().Next(Min, Max + 1);
            _dataProvider->Set(UserSegmentSeedKey, *value);
        }
        _value = *value;
    }
    return _value;
}

}  // namespace Kavo::Core
