/*
 * Draws ship fragments and scrap at random without granting them. A simulator object keeps the
 * drawn parts and scrap, along with a cache of fragment counts that grows with each draw, so later
 * draws already see earlier ones as owned. Bosses go through Draw, which decides between fragment
 * and scrap; booster tokens go through DrawBooster, which yields only fragments. Drawn then turns
 * the result into rewards for the caller. The helper functions make single draws and decisions,
 * partly with a temporary simulator.
 */
#include "rules/ShipPartBoosterSimulator.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "core/config/GlobalConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "engine/Numbers.h"
#include "engine/Platform.h"
#include "rules/BoostHelper.h"
#include "rules/GameProgressManager.h"
#include "rules/OwnShip.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/WalletManager.h"

namespace velmora {

namespace {

constexpr ShipPartRarity kRarities[] = {ShipPartRarity::Common, ShipPartRarity::Advanced,
                                        ShipPartRarity::Rare, ShipPartRarity::Elite, ShipPartRarity::Unique};

const ShipFragmentConfig& Rules() { return GlobalConfig::Instance().ShipFragments; }

/// Draws one of the candidates at random, by their weights; null when there are none.
template <class Candidate, class Weight>
const Candidate* Choose(const std::vector<Candidate>& candidates, Weight weight) {
    // Weights needn't add up to 1. With weights of 5, 3 and 2 the throw lies between 0 and 10; a
    // throw of 6 passes over the first (5) and takes the second (8). The returned pointer leads
    // into the given vector.
    float sum = 0;
    for (const Candidate& candidate : candidates) sum += weight(candidate);
    const float thrown = engine::TheRandom().Float(0, sum);
    float passed = 0;
    for (const Candidate& candidate : candidates)
        if (thrown <= (passed += weight(candidate))) return &candidate;
    return nullptr;
}

const ShipPartConfig* ChoosePart(const std::vector<const ShipPartConfig*>& candidates) {
    const auto* chosen =
        Choose(candidates, [](const ShipPartConfig* part) { return Rules().GetProbability(part->Rarity); });
    // Copies the part pointer out of the list, so the result stays valid when a temporary list of
    // candidates is gone.
    return chosen ? *chosen : nullptr;
}

std::vector<ShipPartRarity> RaritiesIn(int sector) {
    std::vector<ShipPartRarity> rarities;
    for (const ShipPartRarity rarity : kRarities)
        if (Rules().GetDropSector(rarity) <= sector) rarities.push_back(rarity);
    return rarities;
}

// The rarity is drawn first, among those that drop by this sector, and decides the amount. It is 0
// when no rarity drops yet.
int DrawScrap(int sector, bool offline) {
    const std::vector<ShipPartRarity> rarities = RaritiesIn(sector);
    const ShipPartRarity* rarity =
        Choose(rarities, [](ShipPartRarity candidate) { return Rules().GetProbability(candidate); });
    if (!rarity) return 0;
    const int amount = Rules().GetScrapAmount(*rarity);
    if (!offline) return amount;
    // Offline amounts are rounded down, so small ones can vanish: an amount of 5 with a factor of
    // 0.5 gives 2, an amount of 1 gives 0.
    return engine::ToInteger<int>(std::floor(static_cast<float>(amount) * Rules().OfflineScrapFactor));
}

}  // namespace

bool ShipPartBoosterHelper::FragmentsEnabled() {
    return GameProgressManager::Instance().HighestSector() >= Rules().UnlockSector;
}

bool ShipPartBoosterHelper::ScrapEnabled() {
    return GameProgressManager::Instance().HighestSector() >= Rules().ScrapUnlockSecor;
}

bool ShipPartBoosterHelper::ConvertShipPartToScrap(bool offline) {
    const float thrown = engine::TheRandom().Float();
    const double probability = offline ? Rules().OfflineScrapProbability : Rules().ScrapProbability;
    // The boost acts on the probability, not on the throw. With a boosted probability of 0.3, a
    // throw of 0.25 makes scrap and one of 0.3 doesn't.
    return BoostHelper::CalculateBoostedValue(probability, BoostQueryType::ScrapProbability) > thrown;
}

int ShipPartBoosterHelper::GetScrapForShipPart(const ShipPartConfig& part) {
    return Rules().GetScrapAmount(part.Rarity);
}

const ShipPartConfig* ShipPartBoosterHelper::ChooseLevelDrop(const ExtraFragments& extra) {
    return ShipPartBoosterSimulator(extra).ChooseLevelDrop(GameProgressManager::Instance().CurrentSector());
}

const ShipPartConfig* ShipPartBoosterHelper::ChooseBoosterDrop(const ExtraFragments& extra) {
    ShipPartBoosterSimulator simulator(extra);
    auto candidates = simulator.LevelDrops(GameProgressManager::Instance().HighestSector());
    // Complete parts are removed before the draw, so null comes back only when no part is left.
    // ChooseLevelDrop instead draws first and discards a complete part. This draw also reaches up
    // to the highest sector, not just the current one.
    std::erase_if(candidates, [&](const ShipPartConfig* part) { return simulator.IsMaxed(*part); });
    return ChoosePart(candidates);
}

int ShipPartBoosterHelper::ChooseScrapAmount() {
    return DrawScrap(GameProgressManager::Instance().CurrentSector(), false);
}

ShipPartBoosterSimulator::ShipPartBoosterSimulator() : time(engine::TheClock().LocalNow()) {}

// The extra fragments go into the cache as if they were already owned, but not into the drawn
// parts, so Drawn doesn't report them.
ShipPartBoosterSimulator::ShipPartBoosterSimulator(const ExtraFragments& extra)
    : time(engine::DateTime::Max()) {
    const OwnShip own;
    for (const auto& [id, count] : extra)
        fragmentCache[id] = ShipManager::Instance().GetCollectedFragments(id) + count;
}

// Reads the owned count once and then keeps it, so later changes to the player's data don't reach
// this simulator. It returns a reference so that AddFragment can raise the cached count.
int& ShipPartBoosterSimulator::Fragments(const ShipPartConfig& part) {
    const OwnShip own;
    if (!fragmentCache.Has(part.Id))
        fragmentCache[part.Id] = ShipManager::Instance().GetCollectedFragments(part.Id);
    return fragmentCache[part.Id];
}

bool ShipPartBoosterSimulator::IsMaxed(const ShipPartConfig& part) {
    return Fragments(part) >= part.Modifier.MaxFragments();
}

// Both counts must grow together: one becomes the reward, the other lets IsMaxed and the unlock
// rules see the draw.
void ShipPartBoosterSimulator::AddFragment(const ShipPartConfig& part) {
    ++drawnParts[part.Id];
    ++Fragments(part);
}

// Won bosses

void ShipPartBoosterSimulator::DrawInLevel(int sector, int highestSector) {
    // Nothing is drawn, not even scrap, until fragments are unlocked. The highest sector comes
    // from the caller, not from the player's present progress.
    if (highestSector >= Rules().UnlockSector) Draw(sector, highestSector >= Rules().ScrapUnlockSecor, false);
}

void ShipPartBoosterSimulator::DrawOfflineProgression(int sector) {
    Draw(sector, ShipPartBoosterHelper::ScrapEnabled(), true);
}

// One boss gives one result. Without a part, scrap replaces it if enabled; a drawn part may still
// be turned into scrap by chance; otherwise it becomes a fragment.
void ShipPartBoosterSimulator::Draw(int sector, bool scrapEnabled, bool offline) {
    const ShipPartConfig* part = ChooseLevelDrop(sector);
    if (!part) {
        if (scrapEnabled) scrap += DrawScrap(sector, offline);
    } else if (scrapEnabled && ShipPartBoosterHelper::ConvertShipPartToScrap(offline)) {
        scrap += ShipPartBoosterHelper::GetScrapForShipPart(*part);
    } else {
        AddFragment(*part);
    }
}

const ShipPartConfig* ShipPartBoosterSimulator::ChooseLevelDrop(int sector) {
    // A new player finds the first parts in an authored order. Here drawn fragments count only once they are
    // granted, so several draws in a row give the same part.
    const auto& firstDrops = Rules().FragmentDropOrder;
    // The lower bound keeps a negative count from turning into a huge index.
    const auto collected = static_cast<size_t>(std::max(ShipManager::Instance().CollectedFragments(), 0));
    if (collected < firstDrops.size()) return firstDrops[collected].get();

    const ShipPartConfig* part = ChoosePart(LevelDrops(sector));
    // A complete part keeps its weight in the draw, so the others don't become likelier as the
    // collection fills up. Drawing it gives null, which Draw turns into scrap.
    return part && !IsMaxed(*part) ? part : nullptr;
}

ShipPartBoosterSimulator::Parts ShipPartBoosterSimulator::LevelDrops(int sector) {
    Parts candidates;
    for (const ShipPartType type : kExchangeableParts)
        for (const ShipPartRarity rarity : RaritiesIn(sector)) AddLevelDrops(type, rarity, candidates);
    return candidates;
}

void ShipPartBoosterSimulator::AddLevelDrops(ShipPartType type, ShipPartRarity rarity, Parts& candidates) {
    const Parts parts = ShipPartManager::Instance().GetByTypeAndRarity(type, rarity);
    // Counts the parts of this type and rarity whose first tier is unlocked, including by
    // fragments drawn in this simulator. A part that needs 2 unlocked joins the candidates once
    // two of its kind are.
    const auto unlocked = std::ranges::count_if(parts, [this](const ShipPartConfig* part) {
        return part->Modifier.IsTierUnlocked(Fragments(*part), 0);
    });
    for (const ShipPartConfig* part : parts)
        if (unlocked >= part->NeededUnlocked && part->IsDateEnabled(time)) candidates.push_back(part);
}

// Booster tokens

ShipPartBoosterSimulator::Parts ShipPartBoosterSimulator::BoosterDrops(Rarities rarities) {
    // Unlike level drops, tokens depend neither on the sector nor on how many parts are unlocked.
    // Only the date and the fragments still missing count.
    Parts candidates;
    for (const ShipPartRarity rarity : rarities)
        for (const ShipPartType type : kExchangeableParts)
            for (const ShipPartConfig* part : ShipPartManager::Instance().GetByTypeAndRarity(type, rarity))
                if (part->IsDateEnabled(time) && !IsMaxed(*part)) candidates.push_back(part);
    return candidates;
}

void ShipPartBoosterSimulator::DrawBooster(Rarities rarities) {
    // With no part left to complete, the draw does nothing and the token yields no fragment.
    if (const ShipPartConfig* part = ChoosePart(BoosterDrops(rarities))) AddFragment(*part);
}

// Adds up the missing fragments of all drawable parts: one part at 7 of 10 and another at 0 of 10
// leave 13 draws. Complete parts are already left out, so no term is negative.
int ShipPartBoosterSimulator::DrawsLeft(Rarities rarities) {
    int left = 0;
    for (const ShipPartConfig* part : BoosterDrops(rarities))
        left += part->Modifier.MaxFragments() - Fragments(*part);
    return left;
}

// Tells whether that many more tokens, on top of those held, could all still yield fragments.
// Items other than the two ship tokens are always of use.
bool ShipPartBoosterSimulator::IsOfUse(ConsumableItemType item, int count) {
    using enum ConsumableItemType;
    if (item != ShipToken_Advanced && item != ShipToken_Ultimate) return true;
    const ConsumableItemType other = item == ShipToken_Advanced ? ShipToken_Ultimate : ShipToken_Advanced;
    const auto held = [](ConsumableItemType token) { return WalletManager::Instance().GetItemCount(token); };
    ShipPartBoosterSimulator parts;
    int drawable = parts.AdvancedBoosterDrawsLeft(), drawableByOther = parts.UltimateBoosterDrawsLeft();
    // Afterwards drawable belongs to the token asked about, whichever it is.
    if (item == ShipToken_Ultimate) std::swap(drawable, drawableByOther);
    const int tokens = held(item) + count;
    // Both kinds of token draw rare parts, so there must be enough fragments for both together.
    constexpr ShipPartRarity both[] = {ShipPartRarity::Advanced, ShipPartRarity::Rare, ShipPartRarity::Elite};
    // Tokens of the other kind count only as far as they can draw something. With 5 tokens, 8
    // draws left for them, 4 others held but only 3 draws for those, and 10 draws left together, 5
    // <= 8 and 5 + 3 <= 10 hold, so they are of use.
    return tokens <= drawable && tokens + std::min(held(other), drawableByOther) <= parts.DrawsLeft(both);
}

Rewards ShipPartBoosterSimulator::Drawn() const {
    Rewards drawn;
    // A part that the catalogue doesn't know is left out. Fragments of one part form a single
    // reward, and all scrap follows as one more.
    for (const auto& [id, count] : drawnParts)
        if (const ShipPartConfig* part = ShipPartManager::Instance().GetById(id))
            drawn.push_back({part, 1.0 * count});
    if (scrap > 0) drawn.push_back({ConsumableItemType::Scrap, scrap});
    return drawn;
}

}  // namespace velmora
