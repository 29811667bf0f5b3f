/*
 * Keeps the choice in memory and in a small file, which SetSignedIn rewrites as a whole. Until
 * something is stored, the answer is to sign in.
 */
#include "online/account/GooglePlaySettingsManager.h"

#include "core/DataStream.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"

namespace velmora {

namespace {
constexpr int32_t kVersion = 1;
}

bool GooglePlaySettingsManager::IsAutoSignIn() const {
    engine::LogInfo(hasStoredGoogleSignIn ? "Check Google Auto Sign in: stored True"
                                          : "Check Google Auto Sign in: default true");
    // After a sign-out the two flags are true and false, which gives false.
    return !hasStoredGoogleSignIn || signInAutomatic;
}

void GooglePlaySettingsManager::SetSignedIn(bool value) {
    hasStoredGoogleSignIn = true;
    signInAutomatic = value;
    engine::Bytes bytes;
    DataStream stream(bytes);
    stream.Write(kVersion);
    stream.Write(hasStoredGoogleSignIn);
    stream.Write(signInAutomatic);
    if (!engine::ReplaceFile(engine::TheFiles(), kFile, bytes))
        engine::LogWarning("The choice whether to sign in can't be stored", kFile);
}

void GooglePlaySettingsManager::Load() {
    const auto bytes = engine::ReadFile(engine::TheFiles(), kFile);
    // A file that is missing, too short for the version or of another version leaves the defaults.
    // Otherwise byte 4 is the first flag and byte 5 the second.
    if (!bytes || bytes->size() < 4) return;
    DataStream stream(*bytes);
    if (stream.ReadInt() != kVersion) return;
    // A missing byte counts as true.
    hasStoredGoogleSignIn = bytes->size() < 5 || (*bytes)[4] != 0;
    signInAutomatic = bytes->size() < 6 || (*bytes)[5] != 0;
}

}  // namespace velmora
