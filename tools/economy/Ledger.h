#pragma once

// Records where the player's money and items come from. After each activity of the simulated player, the
// caller names it with Note, and the ledger assigns to it whatever has been gained since the last call. Items
// of one kind are added up by their value: two hyper drives of two minutes count as much as one of four.

#include <algorithm>
#include <cstdio>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "core/ItemTypes.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/ShipManager.h"
#include "rules/WalletManager.h"

namespace velmora {

class Ledger {
public:
    /// Assigns everything gained since the last call to this source.
    void Note(const std::string& source) {
        for (Account& account : accounts) {
            const double now = account.Total();
            if (now > account.before) account.today[source] += now - account.before;
            account.before = now;
        }
    }

    void EndDay() {
        for (Account& account : accounts) {
            double sum = 0;
            for (const auto& [source, amount] : account.today) sum += amount;
            // Income grows so fast that the last day would hide all others, so each day gets the same weight.
            const double worth = account.isMoney && sum > 0 ? 1 / sum : 1;
            for (const auto& [source, amount] : account.today) account.from[source] += amount * worth;
            account.today.clear();
        }
    }

    void Print() const {
        std::puts("              got    used    left  from");
        for (const Account& account : accounts) {
            double got = 0;
            std::vector<std::pair<double, std::string>> sources;
            for (const auto& [source, amount] : account.from) {
                got += amount;
                sources.emplace_back(amount, source);
            }
            if (got <= 0) continue;
            std::ranges::sort(sources, std::greater());
            if (account.isMoney)
                std::printf("  %-20s %23s", account.name, "");
            else if (account.IsSpent())
                std::printf("  %-20s %7.0f %7.0f %7.0f", account.name, got, got - account.before,
                            account.before);
            else
                std::printf("  %-20s %7.0f %15s", account.name, got, "");
            for (const auto& [amount, source] : sources)
                if (const double percent = 100 * amount / got; percent >= 1)
                    std::printf("  %s %.0f %%", source.c_str(), percent);
            std::puts("");
        }
    }

private:
    using Item = ConsumableItemType;

    struct Account {
        const char* name;
        std::vector<std::pair<Item, double>> items;  // empty: `count` is used instead
        double (*count)() = nullptr;
        bool isMoney = false;  // all that was ever earned, since it is spent at once
        double before = 0;
        std::map<std::string, double> today = {}, from = {};

        bool IsSpent() const { return !items.empty() || count == &Crystals; }
        double Total() const {
            double total = count ? count() : 0;
            for (const auto& [item, worth] : items)
                total += worth * WalletManager::Instance().GetItemCount(item);
            return total;
        }
    };

    static double Credits() {
        return transaction::TransactionDBManager::Instance().Statistics().currencies.Credits.Amount();
    }
    static double DarkMatter() {
        const WalletManager& wallet = WalletManager::Instance();
        return wallet.DarkMatter() + wallet.CollectedDrakMatter() +
               transaction::TransactionDBManager::Instance().Statistics().currencies.SpentDarkMatter;
    }
    static double Crystals() { return WalletManager::Instance().Crystals(); }
    static double Fragments() { return ShipManager::Instance().CollectedFragments(); }

    std::vector<Account> accounts = {
        {"credits", {}, &Credits, true},
        {"dark matter", {}, &DarkMatter, true},
        {"crystals", {}, &Crystals},
        {"fragments of parts", {}, &Fragments},
        {"scrap", {{Item::Scrap, 1}}},
        {"advanced tokens", {{Item::ShipToken_Advanced, 1}}},
        {"elite tokens", {{Item::ShipToken_Ultimate, 1}}},
        {"friends' tokens", {{Item::Friend_Token, 1}}},
        {"repair kits", {{Item::RepairKit, 1}}},
        {"bounty rushes", {{Item::BountyRush_x5, 1}}},
        {"hyper drive, min",
         {{Item::HyperDrive_30sec, 0.5}, {Item::HyperDrive_120sec, 2}, {Item::HyperDrive_4min, 4}}},
        {"double credits, h",
         {{Item::Credits_x2_20min, 1 / 3.0}, {Item::Credits_x2_4h, 4}, {Item::Credits_x2_12h, 12}}},
        {"double damage, h",
         {{Item::MG_Damage_x2_20min, 1 / 3.0}, {Item::MG_Damage_x2_4h, 4}, {Item::MG_Damage_x2_12h, 12}}},
        {"time warp, h", {{Item::TimeWarp_4h, 4}, {Item::TimeWarp_12h, 12}}},
        {"mineral keys", {{Item::MineralKey_1, 1}}},
        {"golden keys", {{Item::MineralKey_2, 1}}},
        {"dust", {{Item::Radogen_Dust, 1}, {Item::Gradon_Dust, 1}, {Item::Berium_Dust, 1}}},
        {"shards", {{Item::Radogen_Shard, 1}, {Item::Gradon_Shard, 1}, {Item::Berium_Shard, 1}}},
        {"cores", {{Item::Radogen_Core, 1}, {Item::Gradon_Core, 1}, {Item::Berium_Core, 1}}},
    };
};

}  // namespace velmora
