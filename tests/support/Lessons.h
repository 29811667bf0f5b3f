#pragma once

// What a player knows who has had all of the guide's lessons: the keys that those leave behind.

#include <string>
#include <utility>
#include <vector>

#include "core/config/ConfigIndexManager.h"
#include "script/CommandGroup.h"

namespace velmora {

inline std::vector<std::string> AllLessons() {
    using statemachine::CommandGroup;
    std::vector<std::string> keys;
    for (const auto& group : ConfigIndexManager::LoadAll<CommandGroup>())
        if (group->Get<CommandGroup>()->Type == CommandGroup::CommandGroupType::Tutorial)
            for (std::string& key : group->Get<CommandGroup>()->LessonKeys()) keys.push_back(std::move(key));
    return keys;
}

}  // namespace velmora
