/*
 * Adds up frame times until they reach Duration, and hands only records of version 1 to the base
 * class.
 */
#include "script/commands/WaitCmd.h"

namespace velmora::statemachine {

REGISTER_COMMAND(WaitCmd);

void WaitCmd::OnUpdate(float deltaTime) {
    if (Infinite) return;
    elapsedTime += deltaTime;
    // A Duration of 0 ends at the first update, not on entry.
    if (elapsedTime >= Duration) Finished();
}

void WaitCmd::Deserialize(SerializableData& record) {
    if (record.Version() == 1) StateCmd::Deserialize(record);
}

}  // namespace velmora::statemachine
