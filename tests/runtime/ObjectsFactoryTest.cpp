/*
 * Checks how objects are created from a class id and an optional interface id. `CSquare` and
 * `CPlain` reach the shared factory through the explicit `TCreatable` instantiations, and the
 * tests then ask for them by text. The last test uses a factory of its own, so its markers do not
 * enter the shared one.
 */
#include "runtime/StaticFactory.h"

#include <gtest/gtest.h>

#include <memory>

using namespace Orvel::Runtime;

namespace {

class INamed {
public:
    virtual ~INamed() = default;
    virtual int GetNumber() const = 0;
};

class IShape : public virtual INamed {
public:
    virtual int GetCorners() const = 0;
};

class IOther {};

/// Its `IShape` base has another address than the object itself.
class CSquare : public virtual INamed, public virtual IShape {
public:
    static constexpr const char* kClassId = "{Square-1}";

    int GetNumber() const override { return number; }
    int GetCorners() const override { return 4; }

    int number = 7;
};

class CPlain {
public:
    static constexpr const char* kClassId = "{Plain-1}";
};

}  // namespace

// A specialization must be declared before the first use that would instantiate the template for
// this type, so these stand above the `TCreatable` lines.
template <>
struct Orvel::Runtime::TInterfaceId<IShape> {
    static constexpr char value[] = "{Shape-1}";
};

template <>
struct Orvel::Runtime::TInterfaceId<IOther> {
    static constexpr char value[] = "{Other-1}";
};

// No test registers these classes by a call; these instantiations are what makes them known to the
// factory.
template struct Orvel::Runtime::TCreatable<CSquare, IShape>;
template struct Orvel::Runtime::TCreatable<CPlain>;

TEST(ObjectsFactory, CreatesRegisteredClassesAsThemselvesAndAsTheirInterface) {
    const CObjectsFactory& factory = CObjectsFactory::GetInstance();

    const auto shape = CreateObject<IShape>("{Square-1}");
    ASSERT_TRUE(shape);
    EXPECT_EQ(shape->GetCorners(), 4);
    EXPECT_EQ(shape->GetNumber(), 7);

    // Without an interface id the factory returns the object as its own class. The result is a
    // `void*`, so the cast must name exactly that class: a cast to `IShape*` would use a wrong
    // address.
    std::unique_ptr<CSquare> one(static_cast<CSquare*>(factory.CreateObject("{Square-1}")));
    std::unique_ptr<CSquare> two(
        static_cast<CSquare*>(factory.CreateObject("{Square-1}", "{Square-1}")));
    ASSERT_TRUE(one && two);
    // A change in one object must not show in the other, so each call has to create a new one.
    one->number = 1;
    EXPECT_EQ(two->GetNumber(), 7);

    std::unique_ptr<CPlain> plain(static_cast<CPlain*>(factory.CreateObject("{Plain-1}")));
    EXPECT_TRUE(plain);
}

TEST(ObjectsFactory, AcceptsOnlyTheExactIds) {
    // Apart from wrong case, missing braces and a trailing space, the pairs hold valid ids that do
    // not belong together, such as `CPlain` with `IShape`. A null interface id is refused too; it
    // does not mean the same as leaving the argument out.
    const char* const pairs[][2] = {
        {"{square-1}", "{Shape-1}"},  {"{Square-1}", "{shape-1}"}, {"Square-1", "{Shape-1}"},
        {"{Square-1} ", "{Shape-1}"}, {"{Square-1}", "{Other-1}"}, {"{Plain-1}", "{Shape-1}"},
        {"{Shape-1}", "{Shape-1}"},   {"{Square-1}", nullptr},     {nullptr, nullptr},
    };
    for (const auto& [classId, interfaceId] : pairs) {
        EXPECT_EQ(CObjectsFactory::GetInstance().CreateObject(classId, interfaceId), nullptr)
            << classId << ", " << interfaceId;
    }
}

TEST(ObjectsFactory, EachFactoryAcceptsOnlyItsOwnPair) {
    IObjectFactory* const asShape = TObjectFactory<CSquare, IShape>::GetInstance();
    EXPECT_EQ(asShape, (TObjectFactory<CSquare, IShape>::GetInstance()));
    // With one argument the class is requested as itself, which is not the pair of this factory.
    EXPECT_EQ(asShape->CreateObject("{Square-1}"), nullptr);
    EXPECT_EQ(asShape->CreateObject("{Plain-1}", "{Shape-1}"), nullptr);

    IObjectFactory* const asItself = TObjectFactory<CSquare, CSquare>::GetInstance();
    EXPECT_EQ(asItself->CreateObject("{Square-1}", "{Shape-1}"), nullptr);
}

TEST(ObjectsFactory, KeepsTheFirstFactoryOfAPair) {
    // Returns a chosen address instead of an object, so the result tells which factory has
    // answered.
    struct CMarker : IObjectFactory {
        void* CreateObject(const char*) const override { return nullptr; }
        void* CreateObject(const char*, const char*) const override { return mark; }
        int* mark = nullptr;
    };
    int marks[2];
    CMarker first, second;
    first.mark = &marks[0];
    second.mark = &marks[1];

    CObjectsFactory factory;
    EXPECT_TRUE(factory.RegisterFactory("a", "b", &first));
    EXPECT_FALSE(factory.RegisterFactory("a", "b", &second));
    // Ids differ by case, so "B" makes a new pair and `second` is accepted.
    EXPECT_TRUE(factory.RegisterFactory("a", "B", &second));
    EXPECT_EQ(factory.CreateObject("a", "b"), &marks[0]);
    EXPECT_EQ(factory.CreateObject("a", "B"), &marks[1]);
}
