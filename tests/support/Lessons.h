#pragma once

// The keys that the tutorial lessons leave behind. A player who has all of them gets no more lessons.

#include <string>
#include <utility>
#include <vector>

#include "core/config/ConfigIndexManager.h"
#include "rules/TutorialManager.h"
#include "script/CommandGroup.h"

namespace velmora {

inline std::vector<std::string> AllLessons() {
    using statemachine::CommandGroup;
    std::vector<std::string> keys;
    for (const auto& group : ConfigIndexManager::LoadAll<CommandGroup>())
        if (group->Get<CommandGroup>()->Type == CommandGroup::CommandGroupType::Tutorial)
            for (std::string& key : group->Get<CommandGroup>()->TutorialKeys())
                keys.push_back(std::move(key));
    return keys;
}

inline void TeachAllLessons() {
    for (const std::string& key : AllLessons()) TutorialManager::Instance().SetTutorialKey(key, true);
}

}  // namespace velmora
