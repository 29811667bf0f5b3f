/*
 * Answers all waiting requests at the next poll with the id from kFile, which is generated and
 * written if the file can't be read.
 */
#include "device/DesktopAdvertisingId.h"

#include <utility>

#include "engine/Guid.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"

namespace velmora {

void DesktopAdvertisingId::Poll() {
    if (waiting.empty()) return;
    const auto kept = engine::ReadFile(engine::TheFiles(), kFile);
    const std::string id = kept ? std::string(engine::AsText(*kept)) : engine::NewGuid();
    if (!kept) engine::TheFiles().Write(kFile, engine::BytesOf(id));
    // The list is emptied before the calls, so an answer may call Request again without disturbing
    // this loop.
    for (const Answer& answer : std::exchange(waiting, {})) answer(id, true, "");
}

}  // namespace velmora
