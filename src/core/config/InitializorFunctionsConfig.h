#pragma once

// A configuration decides which libraries the ad service and the tracking service start: it lists static
// functions by class name and function name. Each of these functions must be registered:
//
//     REGISTER_INITIALIZER(TenjinManager, InitTrackingLib);

#include <any>
#include <string>
#include <utility>
#include <vector>

#include "engine/Record.h"

namespace velmora {

class InitializorFunctionsConfig : public engine::Record {
public:
    struct Entry {
        std::string ClassName;
        std::string FunctionName;

        void Fields(auto& f) {
            f.Required("className", ClassName);
            f.Required("functionName", FunctionName);
        }
    };
    void Fields(engine::FieldList& f) { f(FIELDS(functions)); }

    /// The registered functions with this signature, in their authored order.
    template <class Function>
    std::vector<Function*> GetFunctions() const {
        std::vector<Function*> found;
        for (const Entry& entry : functions)
            if (const auto* function = std::any_cast<Function*>(Find(entry))) found.push_back(*function);
        return found;
    }

    const std::vector<Entry>& Functions() const { return functions; }
    void SetFunctions(std::vector<Entry> to) { functions = std::move(to); }

    static bool Register(std::string className, std::string functionName, std::any function);

private:
    static const std::any* Find(const Entry& entry);

    std::vector<Entry> functions;
};

#define REGISTER_INITIALIZER(Class, Function)                          \
    [[maybe_unused]] static const bool isRegistered##Class##Function = \
        ::velmora::InitializorFunctionsConfig::Register(#Class, #Function, &Class::Function)

}  // namespace velmora
