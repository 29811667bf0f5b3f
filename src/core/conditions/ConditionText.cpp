/*
 * Turns sentences such as "sector >= 10 and credits > 500" into condition objects. Reader cuts the
 * text into words and signs and descends through "or", "and" and brackets; at the bottom it
 * collects a single condition in a Phrase and looks up its name in Questions(). The function found
 * there creates the object and takes from the Phrase what it needs, and whatever remains is a
 * fault. The first fault is kept and rejects the whole sentence. The FieldTraits at the end apply
 * this to configuration files, where a list of sentences counts like one joined by "and".
 */
#include "core/conditions/ConditionText.h"

#include <charconv>
#include <functional>
#include <map>

#include "core/conditions/ApplicationConditions.h"
#include "core/conditions/LevelConditions.h"
#include "core/conditions/PlayerConditions.h"
#include "engine/Numbers.h"

namespace velmora {

namespace {

/// One condition as it is written: its name, the arguments in brackets, and the comparison. Each kind of
/// condition takes the parts that it supports; Finish reports whatever is left over.
class Phrase {
public:
    std::string name;
    // In the order of the text. Take hands them out one by one.
    std::vector<std::string> arguments;
    std::string comparator;  // empty for a condition that is just true or false
    std::string value;
    // Set when "not" stood before the name. Answer uses it up; kinds that never call Answer can't
    // be negated.
    bool isNegated = false;
    // The first complaint, or empty. Reader looks at it after Finish.
    std::string fault;

    bool HasMore() const { return taken < arguments.size(); }

    template <class T>
    void Take(T& field) {
        // A missing argument leaves the field as it was and is reported, so optional arguments
        // have to be guarded with HasMore.
        if (!HasMore()) return Complain("\"" + name + "\" needs more in its brackets");
        Set(field, arguments[taken++]);
    }
    template <class T>
    void TakeAll(std::vector<T>& list) {
        while (HasMore()) Take(list.emplace_back());
    }
    template <class T>
    void Compare(GameConditionNumericComparator& comp, T& to) {
        static const std::map<std::string, GameConditionNumericComparator> comparators = {
            {"<", GameConditionNumericComparator::less},
            {"<=", GameConditionNumericComparator::lessOrEqual},
            {"==", GameConditionNumericComparator::equals},
            {">=", GameConditionNumericComparator::greaterOrEqual},
            {">", GameConditionNumericComparator::greater}};
        const auto found = comparators.find(comparator);
        // A missing comparison is an empty text, which isn't in the table either, so a bare
        // "sector" is reported here.
        if (found == comparators.end())
            return Complain("\"" + name + "\" must be compared with <, <=, ==, >= or >");
        comp = found->second;
        // Marks the comparison as used, or else Finish would complain about it.
        comparator.clear();
        Set(to, value);
    }
    void Compare(GameConditionStringComparator& comp, std::string& to) {
        if (comparator != "==" && comparator != "!=")
            return Complain("\"" + name + "\" must be compared with == or !=");
        comp = comparator == "==" ? GameConditionStringComparator::Equals
                                  : GameConditionStringComparator::NotEquals;
        comparator.clear();
        // The value is kept as written, without parsing.
        to = value;
    }
    void Answer(GameConditionBooleanComparator& comp) {
        bool isTrue = false;
        Answer(isTrue);
        comp = isTrue ? GameConditionBooleanComparator::isTrue : GameConditionBooleanComparator::isFalse;
    }
    // Negation works by asking for the answer false. Resetting isNegated tells Finish that the
    // "not" was understood.
    void Answer(bool& isTrue) { isTrue = !std::exchange(isNegated, false); }

    // Relies on the methods above having used up what they took. For example, "not rewards(Done)"
    // is reported because that kind never calls Answer, and "credits(5) > 1" because nobody takes
    // the 5.
    void Finish() {
        if (HasMore()) Complain("\"" + name + "\" doesn't know what to do with \"" + arguments[taken] + "\"");
        if (!comparator.empty()) Complain("\"" + name + "\" can't be compared");
        if (isNegated) Complain("\"" + name + "\" can't be turned round with \"not\"");
    }

private:
    void Complain(std::string what) {
        // Later complaints are often just a result of the first, so they are dropped.
        if (fault.empty()) fault = std::move(what);
    }

    /// Words are parsed like the fields of a configuration file: enum names, asset paths, dates.
    template <class T>
    void Set(T& field, const std::string& word) {
        engine::Faults faults;
        engine::FieldReader reader({}, faults);
        if constexpr (std::is_arithmetic_v<T>) {
            double number = 0;
            const auto end = std::from_chars(word.data(), word.data() + word.size(), number);
            // The number must fill the whole word: "10x" is refused, not read as 10.
            if (end.ec != std::errc() || end.ptr != word.data() + word.size())
                return Complain("\"" + word + "\" is no number");
            // Whole numbers for an integer field are handed on as integers, so "1e3" arrives as
            // 1000. A word such as "2.5" goes on as a fraction, and the field's own traits decide
            // about it.
            const bool isWhole =
                std::is_integral_v<T> && number == static_cast<double>(engine::ToInteger<int64_t>(number));
            engine::FieldTraits<T>::Read(
                field, isWhole ? engine::Json(engine::ToInteger<int64_t>(number)) : engine::Json(number),
                reader);
        } else if constexpr (std::is_same_v<T, engine::DateTime>) {
            // Goes through GameDateTime, so a date is written here as in the fields of that type.
            GameDateTime date;
            engine::FieldTraits<GameDateTime>::Read(date, word, reader);
            field = date.GetDateTime();
        } else {
            engine::FieldTraits<T>::Read(field, word, reader);
        }
        if (!faults.empty()) Complain(faults.front().what);
    }

    // The index of the next argument to take. HasMore keeps it from passing the end.
    size_t taken = 0;
};

using Question = std::function<std::unique_ptr<IGameCondition>(Phrase&)>;

/// Creates conditions of that class, whose values `fill` takes from the phrase.
template <class Condition>
Question Ask(void (*fill)(Condition&, Phrase&)) {
    // `fill` is a plain function pointer, so the lambdas in the table below can't capture
    // anything. The condition is returned even if the phrase has a fault; Reader then discards the
    // sentence.
    return [fill](Phrase& phrase) {
        auto condition = std::make_unique<Condition>();
        fill(*condition, phrase);
        return condition;
    };
}

template <SectorConditionType type>
std::unique_ptr<IGameCondition> Sector(Phrase& phrase) {
    // The type is a template argument, so that each instance is a plain function that fits into
    // the table as a Question.
    auto condition = std::make_unique<SectorCondition>();
    condition->Type = type;
    phrase.Compare(condition->Comp, condition->Value);
    return condition;
}

template <WalletConditionType type>
std::unique_ptr<IGameCondition> Wallet(Phrase& phrase) {
    auto condition = std::make_unique<WalletCondition>();
    condition->Type = type;
    // Item counts need exactly one item in the brackets, and the two kinds about purchases take
    // any number, even none. The others take nothing, so Finish reports an argument there.
    if (type == WalletConditionType::InventoryCount)
        phrase.Take(condition->ItemType);
    else if (type == WalletConditionType::PremiumPurchaseCount ||
             type == WalletConditionType::SecondsSinceLastPurchase)
        phrase.TakeAll(condition->PremiumItems);
    phrase.Compare(condition->Comp, condition->Value);
    return condition;
}

const std::map<std::string, Question>& Questions() {
    using Objective = ObjectiveCondition::ObjectiveConditionType;
    using Ship = ShipCondition::ShipConditionType;
    // Built at the first call and kept. The names must match exactly, upper and lower case
    // included, and a name must not contain a space, a quote or a sign, or Reader would split it.
    static const std::map<std::string, Question> questions = {
        // progress
        {"sector", Sector<SectorConditionType::CurrentSector>},
        {"highestSector", Sector<SectorConditionType::HighestSector>},
        {"dimension", Sector<SectorConditionType::CurrentDimension>},
        {"ascensions", Sector<SectorConditionType::Ascensions>},
        {"enemiesLeft", Sector<SectorConditionType::EnemiesLeft>},
        {"enemiesKilled", Sector<SectorConditionType::EnemiesKilledInSector>},
        {"bossRepairs", Sector<SectorConditionType::BossRepairs>},
        {"tutorial", Ask<TutorialCondition>([](auto& c, Phrase& p) {
             c.Type = TutorialConditionType::KeyExists;
             // The comma operator runs from left to right, so the order of the Take calls is the
             // order of the arguments in the brackets.
             p.Take(c.Key), p.Answer(c.BoolComp);
         })},
        {"secondsSinceTutorial", Ask<TutorialCondition>([](auto& c, Phrase& p) {
             c.Type = TutorialConditionType::TimePassed;
             p.Take(c.Key), p.Compare(c.Comp, c.FloatValue);
         })},
        {"objectiveDone", Ask<ObjectiveCondition>([](auto& c, Phrase& p) {
             c.ConditionType = Objective::ObjectiveCompletd;
             p.Take(c.Objective), p.Answer(c.BooleanComp);
         })},
        {"objectivesDone", Ask<ObjectiveCondition>([](auto& c, Phrase& p) {
             c.ConditionType = Objective::ObjectiveCount;
             p.Compare(c.NumericComp, c.Value);
         })},
        {"objectivesActive", Ask<ObjectiveCondition>([](auto& c, Phrase& p) {
             c.ConditionType = Objective::ObjectivesActivated;
             p.Answer(c.BooleanComp);
         })},
        {"testGroup",
         Ask<ABGroupCondition>([](auto& c, Phrase& p) { p.Compare(c.StringComp, c.StringValue); })},

        // possessions
        {"credits", Wallet<WalletConditionType::Credits>},
        {"crystals", Wallet<WalletConditionType::Diamonds>},
        {"darkMatter", Wallet<WalletConditionType::DarkMatter>},
        {"repairKits", Wallet<WalletConditionType::RepairKits>},
        {"scrap", Wallet<WalletConditionType::Scrap>},
        {"items", Wallet<WalletConditionType::InventoryCount>},
        {"purchases", Wallet<WalletConditionType::PremiumPurchaseCount>},
        {"secondsSincePurchase", Wallet<WalletConditionType::SecondsSinceLastPurchase>},
        {"level", Ask<ShipCondition>([](auto& c, Phrase& p) {
             c.ConditionType = Ship::PropertyLevel;
             p.Take(c.ShipProperty), p.Compare(c.NumericComp, c.IntValue);
         })},
        {"affordable", Ask<ShipCondition>([](auto& c, Phrase& p) {
             c.ConditionType = Ship::UpgradePossible;
             // Both arguments are required: first the property, then the number.
             p.Take(c.ShipProperty), p.Take(c.IntValue), p.Answer(c.BoolComp);
         })},
        {"fragments", Ask<ShipCondition>([](auto& c, Phrase& p) {
             c.ConditionType = Ship::FragmentCount;
             p.Take(c.ShipPart), p.Compare(c.NumericComp, c.IntValue);
         })},
        {"boosts", Ask<DarkMatterBoostCondition>(
                       [](auto& c, Phrase& p) { p.Take(c.Boost), p.Compare(c.Comp, c.Value); })},

        // offers and events
        {"promotions", Ask<PromoCondition>([](auto& c, Phrase& p) {
             c.Type = PromoConditionType::PromoCount;
             // The promotion may be left out, as in "promotions >= 3".
             if (p.HasMore()) p.Take(c.Promotion);
             p.Compare(c.Comp, c.Value);
         })},
        {"secondsSincePromotion", Ask<PromoCondition>([](auto& c, Phrase& p) {
             c.Type = PromoConditionType::SecondsSinceLastPromotion;
             p.Take(c.Promotion), p.Compare(c.Comp, c.Value);
         })},
        {"latestPromotion", Ask<PromoCondition>([](auto& c, Phrase& p) {
             c.Type = PromoConditionType::LatestPromotion;
             // The first promotion is required; further ones go into the list.
             p.Take(c.Promotion), p.TakeAll(c.PromotionList), p.Answer(c.BoolComp);
         })},
        {"promotion", Ask<PromoCondition>([](auto& c, Phrase& p) {
             c.Type = PromoConditionType::IsActive;
             p.Take(c.Promotion), p.Answer(c.BoolComp);
         })},
        {"event", Ask<EventCondition>([](auto& c, Phrase& p) { p.Take(c.Event), p.Answer(c.IsActive); })},
        {"utcTime", Ask<TimeCondition>([](auto& c, Phrase& p) { p.Compare(c.Comp, c.Time); })},
        {"localTime", Ask<TimeCondition>([](auto& c, Phrase& p) {
             c.LocalTime = true;
             p.Compare(c.Comp, c.Time);
         })},

        // the running level
        {"levelState", Ask<LevelContextCondition>([](auto& c, Phrase& p) { p.Take(c.State); })},
        {"ability", Ask<AbilityCondition>([](auto& c, Phrase& p) {
             p.Take(c.Slot);
             if (p.HasMore()) p.Take(c.Ability);
             p.Answer(c.BooleanComp);
         })},
        {"bossHealth", Ask<BossCondition>([](auto& c, Phrase& p) { p.Compare(c.Comp, c.DoubleValue); })},
        {"enemyHealth", Ask<EnemyCondition>([](auto& c, Phrase& p) { p.Compare(c.Comp, c.Value); })},
        {"variable", Ask<ContextVariableCondition>(
                         [](auto& c, Phrase& p) { p.Take(c.VariableName), p.Compare(c.Comp, c.Value); })},

        // screens
        {"state", Ask<LifecycleCondition>([](auto& c, Phrase& p) { p.Take(c.State); })},
        {"screen", Ask<ScreenCondition>([](auto& c, Phrase& p) {
             p.Take(c.Type);
             // Without a second argument the reference stays empty, and that asks whether the
             // layer has no screen.
             if (p.HasMore()) p.Take(c.ScreenReference);
             p.Answer(c.Comp);
         })},
        {"tapped", Ask<ButtonCondition>([](auto& c, Phrase& p) { p.Take(c.ButtonId); })},
        {"notification", Ask<NotificationCondition>([](auto& c, Phrase& p) { p.Take(c.Notification); })},
        {"rewards", Ask<RewardStateCondition>([](auto& c, Phrase& p) { p.Take(c.RewardState); })},
    };
    return questions;
}

/// A recursive descent parser: "or" binds least, then "and", then brackets.
class Reader {
public:
    // Reads the first word at once: from here on `kind` and `word` describe the current piece, and
    // `text` holds what follows it.
    explicit Reader(std::string_view text) : text(text) { Next(); }

    std::optional<ConditionVector> Read(std::string& complaint) {
        ConditionVector conditions = ReadAlternatives();
        // The descent stops at the first piece that it can't use. In "sector > 5 7" that is the 7.
        if (fault.empty() && kind != Kind::End) Complain("\"" + word + "\" is one word too many");
        if (fault.empty()) return conditions;
        complaint = fault;
        return std::nullopt;
    }

private:
    // Quoted text has a kind of its own, so that 'or' in quotes is a value and doesn't join
    // conditions.
    enum class Kind { Word, Quoted, Sign, End };

    ConditionVector ReadAlternatives() {
        ConditionVector first = ReadAll();
        // Without an "or" the conditions are returned as they are, with no OrCondition around
        // them.
        if (!IsWord("or")) return first;
        auto either = std::make_unique<OrCondition>();
        // Each side of an "or" becomes a list. "sector > 5 and credits > 10 or scrap > 3" gives
        // one OrCondition with a list of two conditions and a list of one.
        either->Lists.emplace_back().Conditions = std::move(first);
        while (TakeWord("or")) either->Lists.emplace_back().Conditions = ReadAll();
        ConditionVector conditions;
        conditions.push_back(std::move(either));
        return conditions;
    }

    ConditionVector ReadAll() {
        ConditionVector conditions = ReadOne();
        while (TakeWord("and"))
            for (auto& condition : ReadOne()) conditions.push_back(std::move(condition));
        return conditions;
    }

    ConditionVector ReadOne() {
        if (TakeSign("(")) {
            // Limits the recursion: 20 nested brackets are accepted. At the next one, or after any
            // earlier fault, the inside isn't read, so the descent ends.
            if (++depth > 20) Complain("too many brackets");
            ConditionVector inner = fault.empty() ? ReadAlternatives() : ConditionVector();
            --depth;
            if (!TakeSign(")")) Complain("a bracket isn't closed");
            return inner;
        }
        ConditionVector one;
        if (auto condition = ReadPhrase()) one.push_back(std::move(condition));
        return one;
    }

    std::unique_ptr<IGameCondition> ReadPhrase() {
        Phrase phrase;
        // Applies to a single condition only. In "not (sector > 5)" the bracket is taken for a
        // name and reported.
        phrase.isNegated = TakeWord("not");
        phrase.name = word;
        const auto question = Questions().find(word);
        // The kind is tested as well, because a name in quotes isn't accepted.
        if (kind != Kind::Word || question == Questions().end()) {
            Complain(kind == Kind::End ? "the condition stops in the middle"
                                       : "there is no condition \"" + word + "\"");
            return nullptr;
        }
        Next();
        // Empty brackets are the same as none: the second TakeSign swallows the closing one, and
        // there are no arguments.
        if (TakeSign("(") && !TakeSign(")")) {
            do {
                phrase.arguments.push_back(TakeValue());
            } while (TakeSign(","));
            if (!TakeSign(")")) Complain("a bracket isn't closed");
        }
        // Any sign made of these characters is taken as a comparison, even a lone "=", which
        // Compare then refuses. A closing bracket or a comma ends the phrase instead.
        if (kind == Kind::Sign && word.find_first_of("<>=!") == 0) {
            phrase.comparator = word;
            Next();
            phrase.value = TakeValue();
        }
        // A phrase with a fault may be incomplete, so it never reaches the function from the
        // table.
        if (!fault.empty()) return nullptr;
        auto condition = question->second(phrase);
        phrase.Finish();
        // Carries the fault over to the Reader, where it makes Read reject the sentence.
        if (!phrase.fault.empty()) Complain(phrase.fault);
        return condition;
    }

    std::string TakeValue() {
        if (kind != Kind::Word && kind != Kind::Quoted) Complain("a value is missing");
        std::string value = word;
        // Moves on even after a complaint. At the end of the text this changes nothing, as Next
        // stays at End.
        Next();
        return value;
    }
    bool IsWord(std::string_view expected) const { return kind == Kind::Word && word == expected; }
    // Next runs only after a match, so a failed attempt consumes nothing and the caller can try
    // something else.
    bool TakeWord(std::string_view expected) { return IsWord(expected) && (Next(), true); }
    bool TakeSign(std::string_view expected) {
        return kind == Kind::Sign && word == expected && (Next(), true);
    }

    // Moves on to the next piece. Only the space separates words, and quoted text may contain
    // spaces and signs but no quote.
    void Next() {
        while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
        if (text.empty()) return Accept(Kind::End, 0);
        if (text.front() == '\'') {
            text.remove_prefix(1);
            const size_t end = text.find('\'');
            if (end == std::string_view::npos) Complain("a ' is missing");
            // When the closing quote is missing, `end` is npos, and the rest of the text becomes
            // the value.
            Accept(Kind::Quoted, std::min(end, text.size()));
            if (!text.empty()) text.remove_prefix(1);
            return;
        }
        constexpr std::string_view signs = "()<>=!,";
        const size_t end = std::min(text.find_first_of("()<>=!, '"), text.size());
        if (end > 0) return Accept(Kind::Word, end);
        // The brackets come first in `signs`, at 0 and 1, so they never join with a following "=".
        // The text ">=10" gives the sign ">=" and then the word "10".
        const bool isDouble = text.size() > 1 && text[1] == '=' && signs.find(text[0]) >= 2;
        Accept(Kind::Sign, isDouble ? 2 : 1);
    }
    void Accept(Kind newKind, size_t length) {
        kind = newKind;
        // Must come before remove_prefix, which cuts these characters off. `length` must not
        // exceed what is left.
        word = text.substr(0, length);
        text.remove_prefix(length);
    }

    void Complain(std::string what) {
        // Parsing isn't broken off here; the methods check `fault` where going on would do harm.
        if (fault.empty()) fault = std::move(what);
    }

    // Only a view, so the caller's text must outlive the Reader.
    std::string_view text;  // what is left
    Kind kind = Kind::End;
    std::string word;
    // The number of brackets that are open at the moment.
    int depth = 0;
    std::string fault;
};

}  // namespace

std::optional<ConditionVector> ReadConditionText(std::string_view text, std::string& fault) {
    // `fault` is written only on failure. An empty text is a failure too, as a condition is
    // expected at its start.
    return Reader(text).Read(fault);
}

}  // namespace velmora

void engine::FieldTraits<velmora::GameConditionList>::Read(velmora::GameConditionList& field,
                                                           const Json& json, FieldReader& reader) {
    // Conditions that the field held before are replaced, not added to.
    field = {};
    const auto readSentence = [&](const Json& sentence) {
        if (!sentence.Is(Json::Kind::Text))
            return reader.Report(sentence, "a condition belongs here, such as \"sector >= 10\"");
        std::string fault;
        auto conditions = velmora::ReadConditionText(sentence.Text(), fault);
        // A sentence with a fault is reported and adds nothing, while the other sentences of the
        // list are still read.
        if (!conditions) return reader.Report(sentence, fault);
        for (auto& condition : *conditions) field.Conditions.push_back(std::move(condition));
    };
    // Null means no conditions, unlike an empty sentence, which is a fault.
    if (json.Is(Json::Kind::Null)) return;
    if (!json.Is(Json::Kind::List)) return readSentence(json);
    // All sentences add to the same list, just as "and" does within one. An "or" stays inside its
    // own sentence, so no brackets are needed around it.
    for (const Json& sentence : json.Items()) readSentence(sentence);
}
