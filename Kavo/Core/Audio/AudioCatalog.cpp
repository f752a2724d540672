/*
 * Looks cues up by id through an index of pointers into the loaded list, and picks which of a
 * cue's sounds comes next.
 */
#include "Kavo/Core/Audio/AudioCatalog.h"

#include "Kavo/Core/Utility/RandomUtils.h"

namespace Kavo::Core {

const std::string& AudioCue::PickKey() const {
    // Counted by id: with three keys, turn 3 gives 3 % 3 = 0, the first again.
    static std::unordered_map<std::string, std::size_t> turns;
    static Random random;
    if (Keys.size() == 1) {
        return Keys.front();
    }
    return Randomize ? RandomUtils::GetRandomItem(random, Keys) : Keys.at(turns[Id]++ % Keys.size());
}

AudioCatalog::AudioCatalog(Ref<const AudioCues> cues) : _cues(std::move(cues)) {
    for (const auto& cue : _cues->Cues) {
        if (!cue.Id.empty()) {
            _cuesById.try_emplace(cue.Id, &cue);
        }
    }
}

const AudioCue* AudioCatalog::FindCue(const std::string& cueId) const {
    const auto found = _cuesById.find(cueId);
    return found == _cuesById.end() ? nullptr : found->second;
}

}  // namespace Kavo::Core
