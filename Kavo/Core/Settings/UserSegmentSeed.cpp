#include "Kavo/Core/Settings/UserSegmentSeed.h"

#include "Base/Random.h"
#include "Kavo/Core/DataProvider/IDataProvider.h"

namespace Kavo::Core {

static constexpr std::string_view UserSegmentSeedKey = "UserSegmentSeed";

int UserSegmentSeed::Value() {
    if (_value == Unknown) {
        auto value = _dataProvider->Get<std::optional<int>>(UserSegmentSeedKey);
        if (!value || *value < Min || *value > Max) {
            value = Random().Next(Min, Max + 1);
            _dataProvider->Set(UserSegmentSeedKey, *value);
        }
        _value = *value;
    }
    return _value;
}

}  // namespace Kavo::Core
