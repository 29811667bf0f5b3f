/*
 * Turns the name and JSON payload of an action into an object that carries it out. A caller gets
 * the object from DevMsgRegistry::Get, fills it with FromJson and, if that succeeds, calls Apply
 * with the transaction shared by all actions of the message. Gifts only add to that transaction,
 * so they take effect when the caller books it. ResetObjectives and RestoreGameDB leave it alone
 * and act on the running game inside Apply, before the booking.
 */
#include "online/messages/DevMsg.h"

#include <map>

#include "core/lifecycle/ClearScene.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "engine/EnumNames.h"
#include "engine/Platform.h"
#include "gamedb/RecordFields.h"
#include "rules/ObjectivesManager.h"

namespace velmora::DevMsg {

using transaction::DevMsgTransaction_v3;
using transaction::db::JsonFields;
using util::InterSceneContext;
namespace SceneKeys = util::SceneKeys;

namespace {

/// The payload is a JSON object with the fields that the action lists.
template <class Self, DevMsgType kType>
class ActionOf : public IDevMsg {
public:
    DevMsgType Type() const override { return kType; }
    // The cast to Self reaches the derived struct's Fields, which serves reading and writing
    // alike, so the two can't drift apart. A payload that isn't JSON gives false before anything
    // is dereferenced.
    bool FromJson(const std::string& payload) override {
        const auto json = engine::Json::Parse(payload);
        return json && JsonFields::Read(*json, static_cast<Self&>(*this));
    }
    std::string GetJson() const override {
        return JsonFields::Write(static_cast<const Self&>(*this)).Write();
    }
};

struct GiveDiamondsDevMsg : ActionOf<GiveDiamondsDevMsg, DevMsgType::GiveDiamonds> {
    double Amount = 0;

    void Fields(JsonFields& f) { f("Amount", Amount); }
    void Apply(DevMsgTransaction_v3& transaction) override { transaction.AddCrystals(Amount); }
};

struct GiveDarkMatterDevMsg : ActionOf<GiveDarkMatterDevMsg, DevMsgType::GiveDarkMatter> {
    double Amount = 0;

    void Fields(JsonFields& f) { f("Amount", Amount); }
    void Apply(DevMsgTransaction_v3& transaction) override { transaction.AddDarkMatter(Amount); }
};

struct GiveItemsDevMsg : ActionOf<GiveItemsDevMsg, DevMsgType::GiveItems> {
    ConsumableItemType ItemType{};
    int32_t Amount = 0;

    void Fields(JsonFields& f) { f("ItemType", ItemType), f("Amount", Amount); }
    void Apply(DevMsgTransaction_v3& transaction) override { transaction.AddItem(ItemType, Amount); }
};

struct GivePremiumBoostDevMsg : ActionOf<GivePremiumBoostDevMsg, DevMsgType::GivePremiumBoost> {
    PermanentPremiumBoostType BoostType{};

    void Fields(JsonFields& f) { f("BoostType", BoostType); }
    void Apply(DevMsgTransaction_v3& transaction) override { transaction.AddPremiumBoost(BoostType); }
};

struct GiveEnergyDevMsg : ActionOf<GiveEnergyDevMsg, DevMsgType::GiveEnergy> {
    EnergyTypes EnergyType{};
    int32_t Amount = 0;

    void Fields(JsonFields& f) { f("EnergyType", EnergyType), f("Amount", Amount); }
    // Energy is added as of the device's clock at the moment of applying, not as of the time the
    // message was created.
    void Apply(DevMsgTransaction_v3& transaction) override {
        transaction.Addenergy(EnergyType, Amount, engine::TheClock().UtcNow());
    }
};

struct ResetObjectivesDevMsg : ActionOf<ResetObjectivesDevMsg, DevMsgType::ResetObjectives> {
    void Fields(JsonFields&) {}
    // Must stay true for any payload, even an empty one, since a false would keep Apply from being
    // called.
    bool FromJson(const std::string&) override { return true; }  // there is nothing to read
    void Apply(DevMsgTransaction_v3&) override {
        ObjectivesManager::Instance().Reset();
        util::ClearScene::LeadTo("main");
    }
};

/// Replaces this device's game by the backend's copy, or by another account with its game. The restore begins
/// once the backend knows that this message was handled.
struct RestoreGameDBDevMsg : ActionOf<RestoreGameDBDevMsg, DevMsgType::RestoreGameDB> {
    bool NewAccount = false;
    std::string Env, User, Pass;

    void Fields(JsonFields& f) {
        f("NewAccount", NewAccount), f("Env", Env), f("User", User), f("Pass", Pass);
    }
    void Apply(DevMsgTransaction_v3&) override {
        // Credentials for another account are taken only with Env "Live", spelled exactly so. With
        // NewAccount and Env "Test", nothing is set and the game stays as it is, yet the message
        // is still booked as handled.
        if (NewAccount && Env != "Live") return;
        InterSceneContext& next = InterSceneContext::Instance();
        // These values outlive the change of scene and tell the restore what to do, so they have
        // to be set before the switch to SyncDown below. Without NewAccount the session id is
        // enough, and environment, user and password aren't touched.
        next.Set(SceneKeys::SyncDownWaitForSync, true);
        next.Set(SceneKeys::SyncAuth, NewAccount ? "DEVMSG_CREDENTIALS" : "SESSIONID");
        if (NewAccount) {
            next.Set(SceneKeys::SyncDownEnvironment, Env);
            next.Set(SceneKeys::SyncDownUser, User);
            next.Set(SceneKeys::SyncDownPassword, Pass);
        }
        Lifecycle::Instance().switchState(LifecycleState::SyncDown);
    }
};

// Gives all factories the same signature, so that the table can hold them as plain function
// pointers.
template <class Action>
std::unique_ptr<IDevMsg> Make() {
    return std::make_unique<Action>();
}

}  // namespace

// Each call makes a new object, because an action keeps the fields of its payload.
std::unique_ptr<IDevMsg> DevMsgRegistry::Get(const std::string& name) {
    static const std::map<DevMsgType, std::unique_ptr<IDevMsg> (*)()> actions = {
        {DevMsgType::GiveDiamonds, Make<GiveDiamondsDevMsg>},
        {DevMsgType::GiveDarkMatter, Make<GiveDarkMatterDevMsg>},
        {DevMsgType::GiveItems, Make<GiveItemsDevMsg>},
        {DevMsgType::ResetObjectives, Make<ResetObjectivesDevMsg>},
        {DevMsgType::GivePremiumBoost, Make<GivePremiumBoostDevMsg>},
        {DevMsgType::GiveEnergy, Make<GiveEnergyDevMsg>},
        {DevMsgType::RestoreGameDB, Make<RestoreGameDBDevMsg>},
    };
    // A number wins over a name: "GiveItems" and "2" both lead to GiveItems, the third value
    // counted from 0. A number without an action, such as "42", is converted too but isn't found
    // in the table, so the result is null.
    auto type = engine::EnumFromName<DevMsgType>(name);
    if (const auto number = transaction::db::ParseInt(name)) type = static_cast<DevMsgType>(*number);
    const auto found = type ? actions.find(*type) : actions.end();
    return found == actions.end() ? nullptr : found->second();
}

}  // namespace velmora::DevMsg
