#include "Kavo/Core/FeatureManager/Api/DailyQuestsDataModels.h"

namespace Base::Json {

using Kavo::Core::DailyQuestsTargetDataModel;

JsonValue Codec<Ref<DailyQuestsTargetDataModel>>::Write(const Ref<DailyQuestsTargetDataModel>& target) {
    return ToValue(*target);
}

// The kind may come as a number or as its text.
Ref<DailyQuestsTargetDataModel> Codec<Ref<DailyQuestsTargetDataModel>>::Read(const JsonValue& json) {
    if (const auto* object = json.if_object()) {
        const auto* type = object->if_contains("targetType");
        const auto text = !type ? "" : type->is_string() ? std::string(type->get_string()) : Json::Write(*type);
        if (text.size() != 1 || text < "1" || text > "7") {
            return nullptr;
        }
    }
    return std::make_shared<DailyQuestsTargetDataModel>(FromValue<DailyQuestsTargetDataModel>(json));
}

}  // namespace Base::Json
