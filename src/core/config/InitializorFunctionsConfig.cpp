/*
 * Keeps a table of functions by class and function name, which REGISTER_INITIALIZER fills during
 * static initialization and GetFunctions() reads through Find().
 */
#include "core/config/InitializorFunctionsConfig.h"

#include <map>

namespace velmora {

REGISTER_RECORD(InitializorFunctionsConfig);

namespace {
using Key = std::pair<std::string, std::string>;
std::map<Key, std::any>& Registered() {
    // Local to the function, so that the table exists at the first registration, whichever source
    // file is initialized first.
    static std::map<Key, std::any> functions;
    return functions;
}
}  // namespace

bool InitializorFunctionsConfig::Register(std::string className, std::string functionName,
                                          std::any function) {
    // The first function under a pair of names stays; a second one is dropped and gives false.
    return Registered()
        .emplace(Key(std::move(className), std::move(functionName)), std::move(function))
        .second;
}

const std::any* InitializorFunctionsConfig::Find(const Entry& entry) {
    const auto found = Registered().find({entry.ClassName, entry.FunctionName});
    return found == Registered().end() ? nullptr : &found->second;
}

}  // namespace velmora
