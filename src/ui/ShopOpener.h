#pragma once

// Opens the shops. Buttons all over the interface ask for them; the shops themselves lie above this room.

#include <cstdint>
#include <string>

#include "engine/Ref.h"

namespace velmora {

/// `ShopHelper::ShopType` is this one. Authored data refers to these numbers.
enum class ShopType : int32_t { Booster, Premium, DarkMatter, None, Mineral };

class ShopOpener {
public:
    virtual ~ShopOpener() = default;
    static inline engine::Ref<ShopOpener> Current;

    /// The context says where the player came from.
    virtual void OpenShop(ShopType type, const std::string& context) = 0;

    /// Nothing happens where there is no shop.
    static void Open(ShopType type, const std::string& context) {
        if (Current) Current->OpenShop(type, context);
    }
};

}  // namespace velmora
