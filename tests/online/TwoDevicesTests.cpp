// One player with two devices, a store, a friend and a backend, who all act at random. Each thing that is
// earned has its own name, and each purchase and gift its own number, so a look into a game tells what is
// missing and what is there twice. The seed is the same in each run of ./test. To play 500 other journeys:
//
//     test-online --gtest_filter='*/TwoDevices*' --gtest_shuffle --gtest_repeat=500

#include <algorithm>
#include <deque>
#include <set>

#include "actions/FriendTransactions.h"
#include "actions/HangarTransactions.h"
#include "actions/SectorTransactions.h"
#include "actions/SessionTransactions.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "device/SecureKeys.h"
#include "engine/Digests.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/MQMessages.h"
#include "gamedb/model/Messages.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "online/OnlineTest.h"
#include "online/SignIns.h"
#include "online/savegame/SyncDownContext.h"
#include "rules/PaidGoods.h"
#include "rules/PremiumShopConfigManager.h"
#include "rules/PremiumShopManager.h"
#include "support/CrashFiles.h"

namespace velmora {
namespace {

using Fault = FaultyProxy::Fault;
using NameSet = std::set<std::string>;
using util::InterSceneContext;
namespace SceneKeys = util::SceneKeys;

// Both arguments must be sorted by the same order, which std::set guarantees. Names that are in
// some but not in all have no effect: {a, b} without {b, c} is {a}.
NameSet Without(const NameSet& all, const NameSet& some) {
    NameSet rest;
    std::ranges::set_difference(all, some, std::inserter(rest, rest.end()));
    return rest;
}

std::string Text(const NameSet& names) {
    std::string text;
    for (const std::string& name : names) text += " " + name;
    return text;
}

/// Forgets no payment, whatever happens to the game. Now and then it delivers again what the game has
/// confirmed.
struct Store : engine::Living, PurchaseService {
    // The generator is the test's own, so the store's whims come from the same sequence as the
    // player's steps and repeat with the seed.
    explicit Store(engine::Random& random) : random(random) {}

    // Each run of the game brings a new listener, which takes the place of the last one. Whatever
    // is still open is delivered to it at once, because payments outlive the run in which they
    // were made.
    void Initialize(std::vector<RegisteredProduct>, engine::Ref<PurchaseListener> to) override {
        listener = std::move(to);
        listener->OnInitialized(*this);
        Deliver();
    }
    // Every id is found. All calls share one product, so a result holds its id until the next
    // call.
    const StoreProduct* FindProduct(const std::string& id) const override {
        product.Id = id;
        return &product;
    }
    void InitiatePurchase(const std::string& id, const std::string&) override {
        // Orders are not removed from the map, so its size gives each one a fresh number across
        // both devices: order-0, order-1 and so on.
        const std::string number = "order-" + std::to_string(crystals.size());
        crystals[number] = PremiumShopConfigManager::Instance().GetPremiumShopItemById(id)->GetCrystals();
        // The purchase is queued before it is delivered. If the game doesn't confirm it now, it
        // stays in the queue for a later delivery.
        open.push_back({{id}, number, "receipt"});
        Deliver();
    }
    bool IsAskingPlayer() const override { return false; }

    void Deliver() {
        // The queue is emptied first and the loop runs over its old content, so what is pushed
        // back below waits for the next call and can't upset the iteration.
        for (const StorePurchase& purchase : std::exchange(open, {})) {
            const bool isBooked = listener->ProcessPurchase(purchase) == PurchaseProcessingResult::Complete;
            if (isBooked) delivered.insert(purchase.TransactionId);
            // The upper bound of Int is excluded, so a confirmed purchase comes again once in
            // eight times. An unconfirmed one comes again without a draw.
            if (!isBooked || random.Int(0, 8) == 0) open.push_back(purchase);
        }
    }

    engine::Random& random;
    engine::Ref<PurchaseListener> listener;
    // Mutable because FindProduct is const and still writes the wanted id into it.
    mutable StoreProduct product;
    // Unconfirmed purchases, and confirmed ones that are to come once more. Settle isn't done
    // before this is empty.
    std::vector<StorePurchase> open;
    std::map<std::string, double> crystals;  // of each order ever
    NameSet delivered;                       // the game has confirmed them
};

/// Plays on another device, with a connection that never fails. Wants to be friends with each of the player's
/// accounts.
struct Friend {
    template <class Action>
    void Book(Action&& action) {
        // The version is taken before the action is applied, so it names the game that the action
        // starts from.
        action.SetDBVersion(game.LatestTransaction());
        game.ApplyTransaction(action);
        // The array stays open: after two actions it reads "[a,b", and MeetFriend adds the closing
        // bracket when it uploads.
        records += (records.empty() ? "[" : ",") + action.ToJson();
    }
    std::string session;
    transaction::TransactionDB game{"FRIEND"};
    std::string records;  // not uploaded yet
    int gifts = 0;        // one a day
};

/// One of the player's devices: its files, and what its game must hold.
struct Gadget {
    explicit Gadget(std::string name) : name(std::move(name)) {
        files.Write(DesktopSecureKeys::kKeyFile, engine::Bytes(32, 7));
        files.Restart();
    }
    std::string name;
    CrashFiles files;
    // The account at the last look. Look compares it with the present one to notice that a restore
    // has led to another account.
    std::string account;
    // What the last look found, what EarnOne has booked since, and paid goods that still wait for
    // room on the disk.
    NameSet owned;
    bool mayBeReplaced = false;              // by the backend's game
    std::map<std::string, NameSet> offered;  // what the backend had then, by account
    // Tells Begin that the files have already been restarted, and excuses losses in the next look,
    // which clears it.
    bool hadPowerCut = false;
};

// A journey is a row of random steps, each followed by a look into the game. The steps change the
// running game and note in earned, presents, gifts and the store what it may hold. Look compares
// that with what the game does hold and with what the device had before, and excuses a loss only
// after a restore, a power cut or a full disk. One gadget plays at a time, the one that now points
// to. At the end, Settle brings both devices and the backend to rest, so that the test can ask the
// backend for every purchase.
struct TwoDevices : OnlineTest, testing::WithParamInterface<int> {
    TwoDevices() {
        // Each journey has its own seed: with gtest's seed 3, journey 2 gets 302. The factor 100
        // keeps the journeys of neighbouring seeds apart as long as there are at most 100 of them.
        random.Seed(
            static_cast<uint64_t>(testing::UnitTest::GetInstance()->random_seed() * 100 + GetParam()));
        PurchaseService::Current = &store;
        // The offers have to be loaded before the first purchase, since Buy and the store use the
        // item they look up without asking whether it exists.
        engine::RunToEnd(offers.InitCo());
    }
    // The device belongs to the base class and would outlive the gadgets' files that it was built
    // on. Ending the run here takes it down first.
    ~TwoDevices() override { End(); }

    // ---- a run of the game ----

    void End() {
        // The parts go in the reverse order of Begin, so that none outlives what it was built on.
        // Parts that are already gone are skipped, which lets End be called twice.
        friendships.reset();
        signIns.reset();
        shop.reset();
        device.reset();
    }
    /// Starts the game on that device. A game that still runs is ended hard.
    void Begin(Gadget& next) {
        End();
        now = &next;
        platform.clock.Advance(engine::TimeSpan::FromSeconds(0.1));  // no two devices play in the same moment
        // After a power cut, LosePower has already restarted the files in the state that the cut
        // left.
        if (!now->hadPowerCut) now->files.Restart();
        device = std::make_unique<Device>(now->files);
        ASSERT_TRUE(device->database.IsReady()) << Story();
        shop = std::make_unique<PremiumShopManager>();
        // Boot comes before the device goes online, so its look judges what the disk alone has
        // kept, before the backend can add or replace anything.
        Boot();
        device->GoOnline(line.Address());
        signIns.emplace(line.Address());
        friendships.emplace();
    }
    /// What the start of the game books, also after a restore.
    void Boot() {
        using transaction::SessionTransaction;
        // Goods that were kept from an earlier run are booked before the shop opens, because
        // opening it lets the store deliver again. The look comes last and sees the result of
        // both.
        device->database.ApplyTransaction(SessionTransaction(SessionTransaction::Type::SessionStart));
        savegame::BookKeptGoods();
        engine::RunToEnd(shop->InitCo());
        Look();
    }
    /// The tablet gets the phone's account, and has played a game of its own.
    void ShareAccount() {
        Until([&] { return device->account.HasSessionId(); }, "there is an account");
        // This is a copy, because the next line ends the phone's game. Waiting for the session
        // first makes sure that there is an account to copy.
        const auto user = device->database.User();
        Begin(tablet);
        ASSERT_TRUE(device->database.SetUserData(user.UserName, user.Password));
        // The second start lets the tablet begin with the phone's account, on top of the game that
        // it has played by itself.
        Begin(tablet);
    }
    void Play(int seconds) {
        // Each round is one second for the save manager. Once the files have ended, the run counts
        // as dead and must not go on playing.
        for (int i = 0; i < seconds && !now->files.HasEnded(); ++i) {
            Frames();
            savegame::SaveGameManager::Instance().Update(1);
        }
    }

    // ---- what must always be ----

    NameSet Owned() const {
        // Collects the known names that the game holds and checks its balances against them. No
        // step of a journey spends crystals or tokens, so the balances must match exactly: with
        // two presents read and nothing bought, there are 2 crystals.
        NameSet owned;
        const auto count = [&](const std::string& name, int64_t times) {
            EXPECT_LE(times, 1) << name << " is there twice" << Story();
            if (times > 0) owned.insert(name);
        };
        const auto& database = device->database;
        for (const auto& [name, before] : earned) count(name, database.ShipData().fragments.GetCount(name));
        double crystals = 0;
        // A package with a number that the store has never given out makes at() throw, so invented
        // purchases don't pass unnoticed.
        for (const auto& bought : database.Statistics().shop.BuyedPremiumPackages)
            crystals += store.crystals.at(bought.transactionId);
        for (const auto& [number, price] : store.crystals)
            count(number, std::ranges::count(
                              database.Statistics().shop.BuyedPremiumPackages, number,
                              &transaction::db::Statistics::ShopStats::PremiumPackageData::transactionId));
        // A present counts once the game has acknowledged its message, and is worth the one
        // crystal that GetPresent puts in.
        for (const std::string& present : presents)
            if (database.Messages().devMessages.hasAckedMsgId(present)) ++crystals, owned.insert(present);
        EXPECT_EQ(database.Inventory().Currencies.Crystals, crystals) << Story();
        int tokens = 0;
        for (const auto& [gift, receiver] : gifts)
            if (database.MQMessages().Contains(gift)) tokens += transaction::kFriendGift, owned.insert(gift);
        EXPECT_EQ(database.Inventory().Consumables.GetItemCount(ConsumableItemType::Friend_Token), tokens)
            << Story();
        return owned;
    }
    /// Sends a request that isn't the game's. Returns an empty object when it is refused.
    engine::Json AskBackend(const char* path, const engine::WebForm& form) {
        return engine::Json::Parse(Ask(path, form).text).value_or(engine::Json::Object());
    }
    std::string SessionOf(const std::string& account, const std::string& password) {
        return AskBackend(
                   "/v2/auth",
                   {{"action", "login_password"}, {"userId", account}, {"password", password}})["sessionId"]
            .Text();
    }
    /// Whether the backend's game of that account has the purchase.
    bool HasBackend(const std::string& account, const std::string& purchase) {
        // The password comes from an earlier Look, so the account must have been seen in a running
        // game.
        const std::string session = SessionOf(account, passwords[account]);
        const auto part = [&](const char* name) {
            return AskBackend("/v2/gamedb", {{"action", "getDB"},
                                             {"authType", "session"},
                                             {"token", session},
                                             {"partitionId", name}})
                .Write();
        };
        part("ship");
        // The quotes belong to the search: without them, order-1 would be found inside order-10.
        return part("statistics").find('"' + purchase + '"') != std::string::npos;
    }
    /// The account that a pass leads to on a new device.
    std::string AccountOf(const std::string& pass) {
        // The pass is first exchanged for a token, and the token then for the account. When either
        // request is refused, the result is empty and the caller leaves it out.
        const auto signedIn = AskBackend(
            "/v2/pass",
            {{"action", "signIn"}, {"name", pass}, {"password", "long enough"}, {"door", "community"}});
        const std::string& token = signedIn["token"].Text();
        return AskBackend("/v2/facebook", {{"action", "info"}, {"fbToken", token}})["userId"].Text();
    }
    // Compares the game with what this device had at the last look. After a restore, what the
    // backend had confirmed for the account must be there. Without a restore or a power cut,
    // nothing may be missing. Purchases that the game has confirmed to the store are held to more,
    // whatever happened. Then the present state becomes the new expectation, so a look has to
    // follow each change before the next one can be judged.
    void Look() {
        const NameSet owned = Owned();
        const std::string account = device->account.UserId();
        NameSet lost = Without(now->owned, owned), late;
        // On a full disk, delivered goods can't be booked before there is room.
        if (now->files.Size("paid-goods.json").value_or(0) > 0)
            std::ranges::set_intersection(lost, store.delivered, std::inserter(late, late.end()));
        // Late goods aren't lost yet. They go back into owned below, so that later looks go on
        // asking for them.
        lost = Without(lost, late);
        // A restore may replace the game by an older one, so only what was confirmed when it began
        // is demanded. It is looked up by the present account, because the restore may have
        // changed it.
        if (now->mayBeReplaced && !lost.empty()) {
            EXPECT_EQ(Text(Without(now->offered[account], owned)), "")
                << "missing after a restore, although the backend had it" << Story();
        } else if (!now->hadPowerCut) {
            EXPECT_EQ(Text(lost), "") << "lost, although no restore has replaced the game" << Story();
        }
        // Neither a restore nor a power cut excuses the loss of confirmed purchases. The one way
        // out is that the player has changed accounts and the backend still has the purchase in
        // the former one.
        for (const std::string& name : lost)
            EXPECT_TRUE(!store.delivered.contains(name) ||
                        (account != now->account && HasBackend(now->account, name)))
                << name << " was paid for, and is lost" << Story();
        // A game may lose its newest part but have no hole: if e00002 was earned on top of e00001,
        // a game with e00002 must have e00001 too. Purchases, presents and gifts have no
        // predecessor and are skipped.
        for (const std::string& name : owned) {
            const auto found = earned.find(name);
            EXPECT_TRUE(found == earned.end() || found->second.empty() || owned.contains(found->second))
                << "missing: what was earned before " << name << Story();
        }
        now->owned = owned;
        now->owned.merge(late);
        // This has to wait until here, since the check of lost purchases needs the former account.
        now->account = account;
        passwords[account] = device->database.User().Password;
        // An excuse is good for one look. The next one judges strictly again.
        now->mayBeReplaced = now->hadPowerCut = false;
        const auto& upload = device->upload;
        // Only when the backend's version equals the newest one on the device do both surely hold
        // the same game. Otherwise the list of confirmed names stays as it was.
        if (upload.HasReceivedLastServerTransaction() && !upload.HasValidationError() &&
            upload.LastServerTransaction() == device->database.LatestLiveTransaction()) {
            // Checked before the list is overwritten, or a poorer game that has taken the place of
            // a richer one at the backend would become the new measure.
            EXPECT_EQ(Text(Without(confirmed[account], owned)), "")
                << "missing, although the backend had confirmed it" << Story();
            confirmed[account] = owned;
        }
    }

    // ---- what the player does ----

    void Earn() {
        // One to seven things happen. About a third are kills, which put records without a name
        // between the named parts.
        for (int i = random.Int(1, 8); i > 0; --i)
            if (random.Int(0, 3) == 0)
                device->database.ApplyTransaction(transaction::KillLevelEnemyTransaction(1, true));
            else
                EarnOne();
    }
    // Books a part with a new name and remembers the newest part of this device's game as its
    // predecessor. If twelve names exist and the game's newest is e00007, the new one is e00012
    // and follows e00007, since the names between may belong to the other device.
    void EarnOne() {
        std::string newest;
        for (const std::string& name : now->owned)
            if (earned.contains(name)) newest = std::max(newest, name);
        char name[16];
        // The zeros in front make the order of the text the order of earning: e00009 comes before
        // e00010, as std::max above needs.
        std::snprintf(name, sizeof name, "e%05zu", earned.size());
        earned[name] = newest;
        transaction::UseBoosterTransaction found;
        found.AddShipPart(name, 1);
        // A refused record leaves the name in earned but not in owned, so no look will ask for it.
        if (device->database.ApplyTransaction(found)) now->owned.insert(name);
    }
    void PlayOn() { Play(random.Int(1, 40)); }
    void Pause() {
        device->database.SaveNow();
        // Up to 99,999 seconds, almost 28 hours, so a pause may run into the next day.
        platform.clock.Sleep(engine::TimeSpan::FromSeconds(random.Int(1, 100'000)));
    }
    void SetClock() {
        // Up to about 35 days to either side. It counts from kToday, so that several changes don't
        // add up.
        platform.clock.SetUtc(kToday + engine::TimeSpan::FromSeconds(random.Int(-3'000'000, 3'000'000)));
    }
    void TakeOther() { Begin(now == &phone ? tablet : phone); }
    void StartAgain() { Begin(*now); }
    void HearFromStore() { store.Deliver(); }
    void Buy() {
        static const char* const kOffers[] = {"CrystalsHandful", "CrystalsPouch", "CrystalsCrate"};
        shop->Purchase(*offers.GetPremiumShopItemById(kOffers[random.Int(0, 3)]));
    }
    /// From the developers: a crystal with each message.
    void GetPresent() {
        const std::string text = R"({"message": "Hello", "actions": [{"type": "GiveDiamonds", "payload": )"
                                 R"({"Amount": 1}}]})";
        Support().SendMessage(device->account.UserId(), text);
    }
    void ReadMessages() {
        while (const auto message = device->messages.GetNextDevMessage()) {
            // Noted before the actions run. If the game ends in the midst of them, the next start
            // can still account for the crystal.
            presents.insert(message->msgId);
            device->messages.ProcessDevMsgActions(*message);
            if (now->files.HasEnded()) return;
        }
    }
    // At the first meeting the friend gets an account and a game. Each meeting then books an
    // invitation and a gift and uploads both in one request. The day moves on by one each time,
    // counted from kToday, so the player's changes to the clock don't touch it.
    void MeetFriend() {
        using namespace transaction;
        const std::string& account = device->account.UserId();
        if (giver.session.empty()) {
            const auto made = AskBackend("/v2/auth", {{"action", "register"}});
            giver.session = SessionOf(made["userId"].Text(), made["password"].Text());
            giver.Book(InitGameTransaction_v4(1, "", "", "", kToday));
        }
        const auto day = kToday + engine::TimeSpan::FromDays(++giver.gifts);
        giver.Book(InviteFriendTransaction(account, day, day));
        giver.Book(SendFriendGiftTransaction(account, kFriendGift, day, false));
        const std::string records = std::exchange(giver.records, {}) + "]";
        const auto answer = Ask("/v2/gamedb", {{"action", "applyTransactions"},
                                               {"sessionId", giver.session},
                                               {"b64coding", "1"},
                                               {"transactions", engine::Base64(engine::BytesOf(records))}});
        EXPECT_EQ(answer.status, 200) << answer.text;
    }
    void OpenMailbox() { ReadMail(); }
    /// Takes all gifts. False when there was nothing to read.
    bool ReadMail() {
        friendships->queue.ResetCachedData();
        Play(12);
        // Twelve seconds of play give the fresh letters time to arrive. The list is a copy, so the
        // records booked below can't change it during the loop.
        const auto letters = friendships->mailbox.Messages();
        for (const auto& letter : letters) {
            const auto* gift = dynamic_cast<const MailboxManager::FriendsTokenGift*>(letter.get());
            // As with presents, the gift is noted before it is booked, so that Owned expects its
            // tokens if the game ends right after.
            if (gift) gifts[letter->MessageId()] = device->account.UserId();
            if (gift)
                device->database.ApplyTransaction(
                    transaction::TakeFriendGiftTransaction(letter->MessageId(), gift->count));
            else
                device->database.ApplyTransaction(
                    transaction::AcceptFriendInviteTransaction_v2(letter->UserId(), letter->MessageId()));
        }
        return !letters.empty();
    }
    void FillDisk() { now->files.RefuseAt(random.Int(0, 20), random.Int(1, 30)); }
    void LoseTheLine() {
        constexpr Fault kFaults[] = {Fault::None, Fault::Cut, Fault::LostAnswer, Fault::Twice,
                                     Fault::Timeout};
        // One to eleven exchanges. Fault::None is among the choices, so good ones fall between the
        // bad.
        std::deque<Fault> faults;
        for (int i = random.Int(1, 12); i > 0; --i) faults.push_back(kFaults[random.Int(0, 5)]);
        line.Expect(faults);
    }
    void LoseSession() { line.Answer("/v2/gamedb", 401, "ERR_SESSION"); }
    // This only arms the end. It comes during a later step, and Play, Restore and DoSomething
    // notice it by HasEnded.
    void EndSoon() { now->files.EndAt(random.Int(0, 40), static_cast<CrashFiles::Moment>(random.Int(0, 3))); }
    void LosePower() {
        // The game has to be gone before its files are cut. The flag must be set before Begin,
        // which would otherwise restart the files again and let its look report the losses.
        End();
        now->files.RestartAfterPowerCut(random);
        now->hadPowerCut = true;
        Begin(*now);
    }
    // Replaces the device's game by the backend's, as the real scene does, and then starts the
    // parts of the game anew. When the game ends on the way, it returns early and mayBeReplaced
    // stays set, so the look after the next start accepts either game.
    void Restore(const char* kind) {
        now->mayBeReplaced = true;
        // A copy, because confirmed may change before the look that judges this restore.
        now->offered = confirmed;
        // One restore in three may be struck by a sudden end.
        if (random.Int(0, 3) == 0) EndSoon();
        Lifecycle::Instance().Owner().Destroy();  // it may know of an earlier restore
        Play(1);
        if (random.Int(0, 3) == 0) InterSceneContext::Instance().Set(SceneKeys::SyncDownWaitForSync, true);
        InterSceneContext::Instance().Set(SceneKeys::SyncAuth, std::string(kind));
        engine::Object& restore = engine::Object::Create("Restore");
        restore.Add<SyncDownContext>();
        for (int i = 0; Lifecycle::Instance().State() != LifecycleState::Boot; ++i) {
            if (now->files.HasEnded()) return;
            ASSERT_LT(i, 1000) << "the restore never ends" << Story();
            Frames();
        }
        restore.Destroy();
        if (!device->database.IsReady()) engine::RunToEnd(device->database.Initialize());
        // Asked again, since the end may have come while the database was being loaded.
        if (now->files.HasEnded()) return;
        if (!device->database.IsReady()) return Begin(*now);  // the disk was full, and the player was told
        Boot();
        // Account, mailbox and sign-in services still know the former game and have to start over.
        // An old conflict would make the player decide about a game that is no longer the other
        // one.
        device->account.Initialize();
        friendships->queue.ResetCachedData();
        friendships->mailbox.Initialize();
        for (AccountLinking* service : SignInServices())
            service->ClearAccountConflict(), service->Initialize();
    }
    void RestoreOwn() { Restore("SESSIONID"); }
    /// The two services for signing in: the community's and the game service's.
    std::array<AccountLinking*, 2> SignInServices() { return {&signIns->facebook, &signIns->game->google}; }
    /// A service whose account has another game than this one. Null when there is nothing to decide.
    AccountLinking* OtherGame() {
        const auto services = SignInServices();
        // The community's service comes first, so its conflict is the one to be decided when both
        // have one.
        const auto found = std::ranges::find_if(services, &AccountLinking::HasAccountConflict);
        return found == services.end() ? nullptr : *found;
    }
    void TakeGameBehind(const AccountLinking& service) {
        Restore(&service == &signIns->facebook ? "FACEBOOK" : "GOOGLE");
    }
    void SignOut() { SignInServices()[random.Int(0, 2)]->SignOut(); }
    void SignIn() {
        // The first pass is made at once, a second one with a chance of one in three at each
        // sign-in, and no more than two.
        const bool isNew = passes.empty() || (passes.size() < 2 && random.Int(0, 3) == 0);
        if (isNew) passes.push_back("Pilot " + std::to_string(random.Next()));
        // The reference is taken after push_back, which may move all the strings.
        const std::string& name = passes[isNew ? passes.size() - 1 : random.Int(0, int(passes.size()))];
        player.intent = {isNew ? PassWish::Create : PassWish::SignIn, name, "long enough"};
        random.Int(0, 2) ? FBManager::Instance().LogIn({}) : GooglePlayPlugin::Instance().SignIn({});
        Play(3);
    }
    /// Chooses between the two games, or signs out.
    void Decide() {
        // May be called only while OtherGame finds a service. Of five draws, 0 to 2 take the other
        // game, 3 keeps this one and 4 signs out. A service without a game to take falls through,
        // so there 0 to 3 keep this one.
        AccountLinking& service = *OtherGame();
        const int choice = random.Int(0, 5);
        if (choice < 3 && service.IsGameDBUser()) return TakeGameBehind(service);
        if (choice < 4) return KeepGameOfDevice(service);
        service.SignOut();
        service.ClearAccountConflict();
    }
    /// Gives up the other game, with all that is in it.
    void KeepGameOfDevice(AccountLinking& service) {
        // Read before ConnectAccount links the service to this game. The account is remembered
        // because purchases left in it still count as kept at the end.
        givenUp.insert(service.ConnectedUserId());
        service.ConnectAccount();
        service.ClearAccountConflict();
    }

    void DoSomething() {
        struct Step {
            int weight;
            const char* what;
            void (TwoDevices::*happens)();
        };
        // The weights add up to 100, the range of the draw below. With a smaller sum, some draws
        // would do nothing.
        static constexpr Step kSteps[] = {
            {24, "earns", &TwoDevices::Earn},
            {15, "plays", &TwoDevices::PlayOn},
            {8, "buys", &TwoDevices::Buy},
            {2, "gets a present", &TwoDevices::GetPresent},
            {2, "reads", &TwoDevices::ReadMessages},
            {4, "meets a friend", &TwoDevices::MeetFriend},
            {6, "opens the mailbox", &TwoDevices::OpenMailbox},
            {4, "pauses", &TwoDevices::Pause},
            {3, "sets the clock", &TwoDevices::SetClock},
            {7, "takes the other device", &TwoDevices::TakeOther},
            {6, "signs in", &TwoDevices::SignIn},
            {2, "signs out", &TwoDevices::SignOut},
            {2, "is told to restore", &TwoDevices::RestoreOwn},
            {6, "loses the line", &TwoDevices::LoseTheLine},
            {1, "loses its session", &TwoDevices::LoseSession},
            {4, "ends soon", &TwoDevices::EndSoon},
            {2, "loses the power", &TwoDevices::LosePower},
            {1, "has a full disk", &TwoDevices::FillDisk},
            {1, "hears from the store", &TwoDevices::HearFromStore},
        };
        // A dead game is started before anything else, since the steps need a running one.
        if (now->files.HasEnded()) Do("starts again", &TwoDevices::StartAgain);
        // Open questions are answered only half of the time, so the player also plays on with them
        // undecided.
        if (random.Int(0, 2) == 0) {
            if (device->upload.HasValidationError()) return Do("restores", &TwoDevices::RestoreOwn);
            if (OtherGame()) return Do("decides", &TwoDevices::Decide);
        }
        // Weights are subtracted until the number falls below zero: 40 becomes 16 after earning, 1
        // after playing and -7 at buying, so the player buys.
        int choice = random.Int(0, 100);
        for (const Step& step : kSteps)
            if ((choice -= step.weight) < 0) return Do(step.what, step.happens);
    }
    void Do(const char* what, void (TwoDevices::*happens)()) {
        // Written down before the step runs, so a failure inside it finds it as the last line of
        // the story.
        story.push_back(now->name + " " + what);
        if (story.size() > 60) story.pop_front();
        (this->*happens)();
    }

    /// Plays without faults until the backend has everything. The player answers all questions.
    void Settle(Gadget& gadget) {
        // Drops the faults that are still planned. Each round below plays, looks and answers at
        // most one question, until the store has nothing open, the backend has confirmed all that
        // is owned and the mailbox is empty. A round that found letters isn't the last, because
        // what they brought must be uploaded too.
        line.Expect({});
        Begin(gadget);
        story.push_back(gadget.name + " settles");
        for (int i = 0; i < 100; ++i) {
            if (now->files.HasEnded()) Begin(gadget);
            Play(10);
            Look();
            if (device->upload.HasValidationError())
                Restore("SESSIONID");
            else if (signIns->facebook.HasAccountConflict())
                TakeGameBehind(signIns->facebook);
            else if (AccountLinking* service = OtherGame())
                KeepGameOfDevice(*service);
            else if (store.open.empty() && confirmed[now->account] == now->owned && !ReadMail() &&
                     !now->files.HasEnded())
                return;
            store.Deliver();
        }
        ADD_FAILURE() << "the backend never has everything" << Story();
    }

    std::string Story() const {
        std::string all;
        for (const std::string& line : story) all += "\n" + line;
        return all;
    }

    // Fixed before the journey begins, so that SetClock and the friend's days have a firm base.
    const engine::DateTime kToday = engine::TheClock().UtcNow();
    engine::Random random;
    PremiumShopConfigManager offers;
    // Holds a reference to random, which is therefore declared above it.
    Store store{random};
    Player player;
    std::vector<std::string> passes;
    NameSet givenUp;  // accounts
    Gadget phone{"phone"}, tablet{"tablet"};
    Gadget* now = &phone;
    std::unique_ptr<PremiumShopManager> shop;
    std::optional<SignIns> signIns;
    std::optional<Friendships> friendships;
    std::map<std::string, std::string> earned;     // each name, with the one that was earned before it
    std::map<std::string, std::string> passwords;  // by account
    NameSet presents;
    Friend giver;
    std::map<std::string, std::string> gifts;  // with the account that got them
    std::map<std::string, NameSet> confirmed;  // by account: what the backend surely has
    std::deque<std::string> story;
};

TEST_P(TwoDevices, KeepWhatWasEarnedAndPaid) {
    SCOPED_TRACE(testing::Message() << "seed " << testing::UnitTest::GetInstance()->random_seed());
    Begin(phone);
    // Journeys 0, 2 and 4 begin with both devices on one account. In the others, each device
    // starts with its own.
    if (GetParam() % 2 == 0) ShareAccount();
    // Stops at the first failure, so the story ends with the step that caused it.
    for (int step = 0; step < 160 && !HasFailure(); ++step) {
        DoSomething();
        if (!now->files.HasEnded()) Look();
    }
    // The phone settles twice, because the tablet may have changed the game that they share.
    for (Gadget* gadget : {&phone, &tablet, &phone})
        if (!HasFailure()) Settle(*gadget);
    // A purchase may lie in any account that the player can still get into: those of the devices,
    // those behind the passes and those given up in a decision.
    NameSet withinReach = givenUp;
    withinReach.insert({phone.account, tablet.account});
    for (const std::string& pass : passes)
        if (const std::string account = AccountOf(pass); !account.empty()) withinReach.insert(account);
    for (const auto& [number, crystals] : store.crystals) {
        const bool isKept = std::ranges::any_of(
            withinReach,
            [&, number = number](const std::string& account) { return HasBackend(account, number); });
        EXPECT_TRUE(isKept) << number << " was paid for, and is in no game that the player can reach"
                            << Story();
    }
    // In an account that the player has left behind, gifts may wait for ever.
    for (const auto& [gift, account] : gifts)
        if (account == phone.account || account == tablet.account) {
            EXPECT_TRUE(confirmed[account].contains(gift)) << gift << " is a gift that got lost" << Story();
        }
}

// Range leaves out its end, so there are six journeys, 0 to 5.
INSTANTIATE_TEST_SUITE_P(Journeys, TwoDevices, testing::Range(0, 6));

}  // namespace
}  // namespace velmora
