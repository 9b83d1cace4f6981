/*
 * Tests the property layer without an engine, from the bottom up: the value holder, the text form
 * of values, signals, single properties and whole property sets. SOwner couples one int property
 * to a setter that can refuse and to an SListener on its signal, so a test can compare what the
 * setter saw with what was announced. SSetListener does a similar job for sets by turning each
 * notification into a line of text.
 */
#include "engine/property/CustomPropertySet.h"
#include "support/Files.h"

#include <QColor>
#include <QPointF>
#include <QVector2D>

#include <gmock/gmock.h>

namespace ZOR {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// With tracked false, a change is not reported to the listeners of the set.
CPropertyDef definition(const QString& name, EPropertyType type, bool tracked = true)
{
    return {name, {}, {}, type, true, true, tracked};
}

/// Hears a signal's int values, and then does whatever the test wants.
struct SListener
{
    void listenTo(CSignal& signal) { link = signal.connect<&SListener::hear>(this); }
    void hear(const IPropertyBase*, CAny value)
    {
        heard.append(any_cast<int>(value));
        then();
    }

    QList<int> heard;
    std::function<void()> then = [] {};
    CSignalScopedConnection link;
};

/// An int property whose setter refuses negative values and notes what the property held meanwhile.
struct SOwner
{
    SOwner() { listener.listenTo(property.getSignal()); }
    bool _set(IPropertyBase*, const int& value)
    {
        // During set() the property already holds the proposed value, and a refusal puts the old
        // one back. During a followed change it still holds the old value.
        seen.append(property.get());
        return value >= 0;
    }

    // Declared before the property, which takes its address; the listener comes last, so it
    // disconnects while the signal still exists.
    CPropertyDef def = definition("value", EPropertyType::Int);
    TProperty<int> property{&def, 0, TPropertySetterFunction<int>::bind<&SOwner::_set>(this)};
    QList<int> seen;
    SListener listener;
};

TEST(Any, CopiesAreIndependentAndNoTypeConverts)
{
    CAny first = 5U;
    const CAny second = first;
    *any_cast<unsigned int>(&first) = 6;

    EXPECT_EQ(any_cast<unsigned int>(second), 5U);
    EXPECT_EQ(any_cast<int>(&first), nullptr);
    EXPECT_EQ(CAny().getType(), typeid(void));
}

TEST(ValueText, IsReadAndWrittenByType)
{
    // A number that does not fit reads as 0, as 70000 does for type 1, and does not wrap round.
    // Missing coordinates become 0 and surplus ones are dropped. Type 12 reads a number, so 2
    // counts as true, while the word true gives 0. Type 6 switches to an exponent for 2500000.
    const struct
    {
        int type;
        const char* read;
        const char* written;
    } cases[] = {
        {0, "-7", "-7"},
        {1, "70000", "0"},
        {2, "x", "0"},
        {3, "4000000000", "4000000000"},
        {4, "-5000000000", "-5000000000"},
        {5, "18446744073709551615", "18446744073709551615"},
        {6, "0.1", "0.1"},
        {6, "0.000012", "1.2e-05"},
        {6, "2500000", "2.5e+06"},
        {7, " a,b ", " a,b "},
        {8, "4", "4,0"},
        {9, "1,2.5,-3", "1,2.5,-3"},
        {10, "1,2,3,4,5", "1,2,3,4"},
        {11, "red", ""},
        {12, "2", "1"},
        {12, "true", "0"},
        {16, "0.1,0.2", "0.1,0.2"},
        {17, "9", ""},
    };
    for (const auto& [type, read, written] : cases) {
        const auto value = SPropertyValue::createFromString(EPropertyType(type), read);
        EXPECT_EQ(int(value.eType), type);
        EXPECT_EQ(getValueString(value), written) << type;
    }
}

TEST(Signal, ListenersMayComeAndGoWhileItFires)
{
    CSignal signal;
    SListener leaver;
    SListener stayer;
    SListener joiner;
    leaver.listenTo(signal);
    stayer.listenTo(signal);
    leaver.then = [&] {
        leaver.link.disconnect();
        joiner.listenTo(signal);
        signal.invoke(nullptr, 2);
    };

    // leaver hears 1 first, disconnects, lets joiner in and fires 2, which stayer and joiner hear
    // before the outer call reaches them with 1. joiner thus still gets the value that was under
    // way when it joined.
    signal.invoke(nullptr, 1);
    signal.invoke(nullptr, 3);

    EXPECT_THAT(leaver.heard, ElementsAre(1));
    EXPECT_THAT(stayer.heard, ElementsAre(2, 1, 3));
    EXPECT_THAT(joiner.heard, ElementsAre(2, 1, 3));
}

TEST(Signal, ARecordLivesUntilTheSignalAndEveryHandleLetGo)
{
    CSignal signal;
    SListener listener;
    CSignalScopedConnection second;
    ConnectionRecord record = signal.connect<&SListener::hear>(&listener);
    const std::weak_ptr watched = record;
    listener.link = record;
    second = std::move(record);

    listener.link.disconnect();
    second.disconnect();
    // The signal itself still holds the record after both handles let go; the next invoke passes
    // it over and drops it.
    EXPECT_FALSE(watched.expired());
    signal.invoke(nullptr, 1);

    EXPECT_TRUE(watched.expired());
    EXPECT_THAT(listener.heard, IsEmpty());
}

TEST(Property, SetAsksTheOwnerWhileInitOnlyStores)
{
    SOwner owner;

    owner.property.set(0);
    owner.property.set(1);
    owner.property.set(-1);
    EXPECT_EQ(owner.property.get(), 1);
    owner.property.init(2);
    EXPECT_EQ(owner.property.getOld(), 1);
    owner.property.initAndSignal(2);

    // Setting the 0 already held asks nobody. Then 1 is accepted and -1 refused, while both init
    // calls bypass the setter. Of those two only initAndSignal announces its 2, although the value
    // is unchanged.
    EXPECT_THAT(owner.seen, ElementsAre(1, -1));
    EXPECT_THAT(owner.listener.heard, ElementsAre(1, 2));
}

TEST(Property, APointChangesByMoreThanATrillionth)
{
    CPropertyDef def = definition("point", EPropertyType::Point);
    TProperty<QPointF> point(&def, {100, 0});

    point.set({100, 1e-13});
    EXPECT_EQ(point.get().y(), 0);
    // At 100, QPointF's own comparison is relative and would call a step of 1e-11 equal, so the
    // property has to compare more strictly than that.
    point.set({100 + 1e-11, 0});
    EXPECT_GT(point.get().x(), 100);
}

TEST(Property, FollowsAnotherUntilItAcceptsAValueOfItsOwn)
{
    SOwner follower;
    auto leader = std::make_unique<SOwner>();
    leader->property.init(1);

    follower.property.connectTo(&leader->property);
    // A refused value does not break the link. connectTo has by now taken over the leader's 1 and
    // signalled it without asking the setter.
    follower.property.set(-1);
    leader->property.set(2);
    follower.property.set(3);
    leader->property.set(4);
    EXPECT_THAT(follower.listener.heard, ElementsAre(1, 2, 3));
    EXPECT_THAT(follower.seen, ElementsAre(-1, 1, 3)) << "a followed change is offered before it is stored";

    follower.property.connectTo(&leader->property);
    leader.reset();
    EXPECT_EQ(follower.property.get(), 4);
}

TEST(Property, IsReadAndWrittenThroughItsOptions)
{
    SOwner owner;
    const PropertyOptions options{{"low", 1}, {"least", 1}, {"high", 9}};
    owner.def.setOptions(&options);

    // No option has the value 0. For 1 there are two, and the one listed first gives the name.
    EXPECT_EQ(owner.property.getOptionName(), "");
    owner.property.setByOptionValue("least");
    EXPECT_EQ(owner.property.getOptionName(), "low");
    EXPECT_THAT(owner.seen, ElementsAre(1));
}

struct SSetListener : IPropertySetListener
{
    void onPropertyRemoved(CPropertySet*, IPropertyBase* p) override { events << "removed " + p->getName(); }
    void onPropertyAdded(CPropertySet*, IPropertyBase* p) override { events << "added " + p->getName(); }
    void onPropertyNameChanged(CPropertySet*, const QString& old, IPropertyBase* p) override
    {
        events << old + " is " + p->getName();
    }
    void onPropertyTypeChanged(CPropertySet*, IPropertyBase* p) override { events << "retyped " + p->getName(); }
    void onPropertyChanged(CPropertySet*, IPropertyBase* p) override { events << "changed " + p->getName(); }
    void onPropertySetRebuilt(CPropertySet*) override { events << "rebuilt"; }

    QStringList events;
};

QStringList namesIn(const CPropertySet& set)
{
    QStringList names;
    for (const IPropertyBase* property : set.getPropertyVector())
        names << property->getName();
    return names;
}

TEST(PropertySet, AppliesMapsSkippingWhatDoesNotFit)
{
    CPropertyDef tracked = definition("tracked", EPropertyType::Int);
    CPropertyDef quiet = definition("quiet", EPropertyType::Int, false);
    SSetListener listener;
    CPropertySet set;
    const auto* first = set.createProperty(&tracked, 0);
    // Declared as Int but holding an unsigned value: an int 5 from a map is converted on the way
    // in and comes back as int on the way out.
    const auto* second = set.createProperty(&quiet, 0U);
    set.addListener(&listener);
    set.addListener(&listener);

    // The result names known properties whose value did not fit; an unknown name is not listed.
    EXPECT_THAT(set.initValueMap({{"tracked", "text"}, {"quiet", 5}, {"unknown", 1}}), ElementsAre("tracked"));
    EXPECT_THAT(set.initValueMap({{"tracked", {EPropertyType::Int, {}}}}), ElementsAre("tracked"));
    EXPECT_EQ(first->get(), 0);
    EXPECT_EQ(second->get(), 5U);
    EXPECT_EQ(valueIn<int>(set.getValueMap(), "quiet"), 5) << "maps carry the declared type";

    // Unlike initValueMap, this reports changes, but only for the tracked property.
    set.setValueMap({{"tracked", 1}, {"quiet", 6}});
    set.removeProperty("unknown");
    EXPECT_THAT(listener.events, ElementsAre("changed tracked"));
}

TEST(CustomPropertySet, RenamesAndRetypesInPlace)
{
    SSetListener listener;
    CCustomPropertySet set;
    set.addProperty("a", 7);
    set.setOptions("a", {{"seven", 7}});
    set.addProperty("b", EPropertyType::String);
    set.addProperty("c", true);
    set.addListener(&listener);

    EXPECT_EQ(set.addProperty("a", EPropertyType::Bool), nullptr);
    // b is taken, so nothing happens. The rename to z then keeps the position, value and options
    // of a.
    set.changePropertyName("a", "b");
    set.changePropertyName("a", "z");
    set.changePropertyType("b", EPropertyType::Color);
    EXPECT_EQ(set.findProperty<QColor>("b")->get(), QColor(Qt::black));
    set.findProperty<QColor>("b")->set(Qt::red);
    set.removeProperty(set.getProperty("c"));

    EXPECT_THAT(namesIn(set), ElementsAre("z", "b"));
    EXPECT_EQ(set.getProperty("z")->getOptionName(), "seven");
    EXPECT_THAT(listener.events, ElementsAre("a is z", "retyped b", "changed b", "removed c"));
}

TEST(CustomPropertySet, CopiesOutliveTheirSource)
{
    SSetListener listener;
    CCustomPropertySet merged;
    CCustomPropertySet replaced;
    merged.addProperty("size", 1);
    replaced.addProperty("old", 1);
    merged.addListener(&listener);
    {
        CCustomPropertySet source;
        source.addProperty("size", QVector2D(3, 4))->setFieldName(0, "Width");
        source.addProperty("grade", 2);
        source.setOptions("grade", {{"good", 2}});
        // size exists and keeps its int 1 despite the other type in the source, so only grade is
        // added. initFromSet instead throws out what was there.
        merged.addFromSet(source);
        replaced.initFromSet(source);
    }

    EXPECT_EQ(merged.findProperty<int>("size")->get(), 1);
    EXPECT_THAT(listener.events, ElementsAre("added grade", "changed grade", "rebuilt"));
    EXPECT_THAT(namesIn(replaced), ElementsAre("size", "grade"));
    EXPECT_EQ(replaced.getProperty("size")->getDefinition()->getFieldName(0), "Width");
    EXPECT_EQ(replaced.getProperty("grade")->getOptionName(), "good");
}

} // namespace
} // namespace ZOR
