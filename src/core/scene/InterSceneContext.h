#pragma once

// Values that one scene leaves for the next, which removes them when it reads them, so that they apply only
// once. They are kept in memory only and never logged, since an account's password may be among them.

#include <any>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>

namespace velmora::util {

class InterSceneContext {
    /// Texts of all kinds are kept as std::string.
    template <class T>
    using Kept = std::conditional_t<std::is_convertible_v<T, std::string_view>, std::string, T>;

public:
    static InterSceneContext& Instance() {
        static InterSceneContext context;
        return context;
    }

    template <class T>
    void Set(const std::string& key, T value) {
        context[key] = Kept<T>(std::move(value));
    }
    bool Has(const std::string& key) const { return context.contains(key); }
    template <class T>
    bool Has(const std::string& key) const {
        return Find<T>(key) != nullptr;
    }
    /// Reads the value without removing it. The fallback is also returned for a value of another type.
    template <class T>
    Kept<T> Get(const std::string& key, T fallback = {}) const {
        const Kept<T>* value = Find<Kept<T>>(key);
        return value ? *value : Kept<T>(std::move(fallback));
    }
    template <class T>
    Kept<T> Take(const std::string& key, T fallback = {}) {
        Kept<T> value = Get<T>(key, std::move(fallback));
        Clear(key);
        return value;
    }
    void Clear(const std::string& key) { context.erase(key); }

private:
    template <class T>
    const T* Find(const std::string& key) const {
        const auto found = context.find(key);
        return found == context.end() ? nullptr : std::any_cast<T>(&found->second);
    }

    std::unordered_map<std::string, std::any> context;
};

/// The keys of all values, and the type of each.
namespace SceneKeys {

inline constexpr const char* ClearSceneNextState = "CLEAR_SCENE_NEXT_STATE";      // Lifecycle::LifecycleState
inline constexpr const char* ClearSceneNextScene = "CLEAR_SCENE_NEXT_SCENE";      // text: a scene's name
inline constexpr const char* IdleRewardSceneActive = "IDLE_REWARD_SCENE_ACTIVE";  // bool
// These two are a std::shared_ptr<PremiumRewardConfig>.
inline constexpr const char* IdleRewardFxConfig = "IDLE_REWARD_FX_CONFIG";
inline constexpr const char* AscensionFxConfig = "ASCENSION_FX_CONFIG";
inline constexpr const char* IgnoreIdleRewardOnce = "IGNORE_IDLE_REWARD_ONCE";        // bool; never read
inline constexpr const char* UseTimewarp = "USE_TIMEWARP";                            // ConsumableItemType
inline constexpr const char* GameEventId = "GAME_EVENT_ID";                           // text
inline constexpr const char* GameEventFriendId = "GAME_EVENT_FRIEND_ID";              // text
inline constexpr const char* GameEventPlayerSelected = "GAME_EVENT_PLAYER_SELECTED";  // bool
inline constexpr const char* GameOpenEventMenu = "GAME_OPEN_EVENT_MENU";              // text: the event's id
inline constexpr const char* SyncAuth = "SYNC_AUTH";  // text: FACEBOOK, GOOGLE, SESSIONID, DEVMSG_CREDENTIALS
inline constexpr const char* SyncDownWaitForSync = "SYNCDOWN_WAIT_FOR_SYNC";          // bool
inline constexpr const char* SyncDownUser = "SYNCDOWN_CHECK_CREDENTIALS_USER";        // text
inline constexpr const char* SyncDownPassword = "SYNCDOWN_CHECK_CREDENTIALS_PASS";    // text
inline constexpr const char* SyncDownEnvironment = "SYNCDOWN_CHECK_CREDENTIALS_ENV";  // text; never read

}  // namespace SceneKeys
}  // namespace velmora::util
