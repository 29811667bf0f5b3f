#pragma once

// Callbacks that are called together. Adding one twice has no effect. A call empties the list, unless it was
// created with dontPurgeCallbacks.

#include "core/events/CallList.h"

namespace velmora::util {

class CallbackList {
public:
    explicit CallbackList(bool dontPurgeCallbacks = false) : dontPurgeCallbacks(dontPurgeCallbacks) {}

    void AddCallback(const engine::Callback<>& callback) {
        if (callback && !callbacks.Has(callback)) callbacks.Add(callback);
    }
    void RemoveCallback(const engine::Callback<>& callback) {
        if (callback) callbacks.Remove(callback);
    }
    void CallCallbacks() {
        if (dontPurgeCallbacks)
            callbacks.Call();
        else
            callbacks.CallAndForget();
    }

private:
    CallList<> callbacks;
    bool dontPurgeCallbacks;
};

}  // namespace velmora::util
