/*
 * LogIn stores its callback and Answer runs it later, so the test decides which frames and screen
 * changes come in between.
 */
#pragma once

// A social network that answers a sign-in when the test says so.

#include <utility>

#include "device/SocialNetwork.h"

namespace velmora {

struct SlowNetwork : engine::Living, SocialNetwork {
    SlowNetwork() { Current = this; }
    void Initialize(engine::Callback<> done) override { isReady = true, done(); }
    bool IsInitialized() const override { return isReady; }
    // A second login replaces a callback that is still waiting.
    void LogIn(const std::vector<std::string>&, engine::Callback<bool> callback) override {
        answer = callback;
    }
    void LogOut() override { isIn = false; }
    bool IsLoggedIn() const override { return isIn; }
    std::optional<Token> CurrentToken() const override { return std::nullopt; }
    std::string GraphEndpoint() const override { return "http://127.0.0.1:1"; }
    bool IsAppInstalled() const override { return hasApp; }
    void Answer(bool in) {
        isIn = in;
        // The stored callback is emptied before it runs, so a login started from inside it keeps
        // its own callback.
        std::exchange(answer, {})(in);
    }

    engine::Callback<bool> answer;
    bool isReady = false, isIn = false, hasApp = false;
};

}  // namespace velmora
