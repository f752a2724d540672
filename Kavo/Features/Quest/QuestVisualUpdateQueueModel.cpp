/*
 * Keeps the progress that the quest bar shows now. Each change replaces the whole state and is
 * logged with the new values.
 */
#include "Kavo/Features/Quest/QuestVisualUpdateQueueModel.h"

namespace Kavo::Features::Quest {

static const ClassLogger Log("QuestVisualUpdateQueueModel");

void QuestVisualUpdateQueueModel::SetVisualState(QuestVisualState state) {
    _shown = std::move(state);
    Log->Info(Text::Format("SetVisualState: questId={0}, progress={1}, target={2}", _shown.QuestId, _shown.Progress,
                           _shown.Target));
}

}  // namespace Kavo::Features::Quest
