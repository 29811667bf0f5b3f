/*
 * Loads the ship parts, colours and tier descriptions and answers lookups in them. InitCo has to
 * run first; until then the lookups find nothing. The vectors of shared pointers keep the configs
 * alive, while the indexes by id, type and order hold plain pointers to the same objects, so both
 * are always rebuilt together. What counts as new is not stored here: it is worked out on each
 * call from the fragments and seen tiers that ShipManager keeps.
 */
#include "rules/ShipPartManager.h"

#include <algorithm>

#include "core/config/AsyncConfigLoader.h"
#include "core/config/ship/ShipColorStyleConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/config/ship/ShipPartModifierDescriptionConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/EnumNames.h"
#include "gamedb/model/ShipData.h"
#include "rules/ShipManager.h"

namespace velmora {

namespace {

// Looks the colour up at the time of the call, so it gives no style while the colours aren't
// loaded, and the loaded default afterwards.
std::optional<ShipColorStyle> DefaultStyle() {
    const ShipColorStyleConfig* color = ShipPartManager::Instance().GetDefaultColor();
    return color ? std::optional(color->Style) : std::nullopt;
}

/// The first tier of the standard part is never new, nor is a part whose first tier isn't reached.
bool IsNew(const ShipPartConfig& part, int tier) {
    return tier >= 0 && (tier > 0 || !part.IsDefault) &&
           !ShipManager::Instance().HasSeenShipPart(part.Id, tier);
}

int TierOf(const ShipPartConfig& part) {
    return part.Modifier.GetTier(ShipManager::Instance().GetCollectedFragments(part.Id));
}

}  // namespace

// Hands ShipData a function rather than a value, because no colours are loaded yet when the
// manager is constructed.
ShipPartManager::ShipPartManager() { transaction::db::ShipData::Config::FindDefaultStyle = DefaultStyle; }

ShipPartManager::~ShipPartManager() = default;

engine::Routine ShipPartManager::InitCo() {
    AsyncConfigLoader<ShipPartConfig> partLoader;
    co_await partLoader.LoadCo();
    // Loading again starts from nothing. The indexes must be emptied along with shipParts, or they
    // would keep pointers to configs that may be gone.
    shipParts.clear(), partsById.clear(), partsByType = {}, defaultParts = {};
    for (const auto& part : partLoader.Found()) {
        shipParts.push_back(part);
        // With a duplicate id the first part loaded stays in this index, though both end up in the
        // list of their type.
        partsById.emplace(part->Id, part.get());
        const auto type = static_cast<size_t>(part->Type);
        // Throws for a type beyond the six places of the array.
        partsByType.at(type).push_back(part.get());
        // The first default in loading order wins, since the lists are sorted only after this
        // loop.
        if (part->IsDefault && !defaultParts[type]) defaultParts[type] = part.get();
    }
    // Stable, so parts with equal Order stay in loading order.
    for (Parts& parts : partsByType) std::ranges::stable_sort(parts, {}, &ShipPartConfig::Order);
    // Spreads the work over several frames. Parts can already be looked up from here on, but
    // colours and descriptions not yet.
    co_await engine::EndOfFrame{};

    AsyncConfigLoader<ShipColorStyleConfig> colorLoader;
    co_await colorLoader.LoadCo();
    shipColors.clear(), sortedColors.clear();
    for (const auto& color : colorLoader.Found()) {
        shipColors.push_back(color);
        sortedColors.push_back(color.get());
    }
    std::ranges::stable_sort(sortedColors, {}, &ShipColorStyleConfig::Order);
    co_await engine::EndOfFrame{};

    AsyncConfigLoader<ShipPartModifierDescriptionConfig> descriptionLoader;
    co_await descriptionLoader.LoadCo();
    modifierDescriptions.Clear();
    // Unlike with the ids of parts, a later description replaces an earlier one of the same type.
    for (const auto& description : descriptionLoader.Found())
        modifierDescriptions[description->Type] = description;
}

const ShipPartConfig* ShipPartManager::GetById(const std::string& id) const {
    const auto found = partsById.find(id);
    return found == partsById.end() ? nullptr : found->second;
}

std::shared_ptr<engine::Template> ShipPartManager::GetPrefetchable(const std::string& id) const {
    const ShipPartConfig* part = GetById(id);
    return part ? part->Template : nullptr;
}

const ShipPartManager::Parts& ShipPartManager::GetByType(ShipPartType type) const {
    return partsByType.at(static_cast<size_t>(type));
}

ShipPartManager::Parts ShipPartManager::GetByTypeAndRarity(ShipPartType type, ShipPartRarity rarity) const {
    // Filters a copy, which leaves the shared list untouched and keeps its order.
    Parts parts = GetByType(type);
    std::erase_if(parts, [&](const ShipPartConfig* part) { return part->Rarity != rarity; });
    return parts;
}

const ShipPartConfig* ShipPartManager::GetDefaultPart(ShipPartType type) const {
    return defaultParts.at(static_cast<size_t>(type));
}

const std::string& ShipPartManager::GetDefaultPartId(ShipPartType type) const {
    // Static, because the returned reference must outlive the call.
    static const std::string none;
    const ShipPartConfig* part = GetDefaultPart(type);
    return part ? part->Id : none;
}

const ShipColorStyleConfig* ShipPartManager::GetByStyle(ShipColorStyle style) const {
    for (const auto& color : shipColors)
        if (color->Style == style) return color.get();
    return nullptr;
}

const ShipColorStyleConfig* ShipPartManager::GetDefaultColor() const {
    // Searches in loading order, not in the order of the hangar, which matters if several colours
    // are marked as default.
    for (const auto& color : shipColors)
        if (color->IsDefault) return color.get();
    return nullptr;
}

std::string ShipPartManager::GetModifierDescription(const ShipPartModifier& modifier, bool unlocked) const {
    const auto* description = modifierDescriptions.Find(modifier.Type);
    if (!description) return std::string("Unknown Type: ").append(engine::EnumName(modifier.Type));
    std::string amount = " ? ";
    // A percentage is stored as a fraction: 0.25 is turned into text as 25 and gets a percent
    // sign.
    if (unlocked)
        amount = (*description)->IsPercent ? util::GameUtil::DoubleToText(modifier.Amount * 100) + "%"
                                           : util::GameUtil::DoubleToText(modifier.Amount);
    return util::GameUtil::FillPlaceholders((*description)->Description.LocalizedText(), {amount});
}

bool ShipPartManager::IsNewPart(const ShipPartConfig& part) { return IsNew(part, TierOf(part)); }

bool ShipPartManager::HasNewPart(ShipPartType type) const {
    return std::ranges::any_of(GetByType(type), [](const ShipPartConfig* part) { return IsNewPart(*part); });
}

bool ShipPartManager::HasNewPart() const {
    return std::ranges::any_of(kExchangeableParts, [this](ShipPartType type) { return HasNewPart(type); });
}

std::vector<ShipPartManager::NewPart> ShipPartManager::GetNewParts(ShipPartType type) const {
    std::vector<NewPart> found;
    for (const ShipPartConfig* part : GetByType(type))
        if (const int tier = TierOf(*part); IsNew(*part, tier)) found.push_back({part, tier});
    return found;
}

}  // namespace velmora
