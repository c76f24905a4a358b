/*
 * Checks who deletes what: owning pointers, copies that clone, a base class that holds a member,
 * and adapters that tie objects to an owner. CObject keeps a count of living instances, so that a
 * missing or repeated deletion shows as a wrong number. COwner deletes what was attached to it in
 * the order of attachment.
 */
#include "core/Ownership.h"

#include "core/DestroyAdapter.h"
#include "core/FunctionCommand.h"

#include <gtest/gtest.h>

#include <vector>

using namespace Orvel::Core;
using Orvel::CoreUtilities::CCallbackHelper;
using Orvel::CoreUtilities::TDestroyAdapter;

namespace {

/// Counts its instances.
class CObject {
public:
    // The counter is held by reference and must outlive the object and its clones.
    explicit CObject(int& living) : living_(living) { ++living_; }
    virtual ~CObject() { --living_; }

    std::unique_ptr<CObject> Clone() const { return std::make_unique<CObject>(living_); }

private:
    int& living_;
};

/// Owns objects in the same way as the skin model.
class COwner {
public:
    ~COwner() { Clear(); }

    void AddKeepAlive(IDestroy* object) { kept_.push_back(object); }
    void Clear() {
        // The list is emptied before the first deletion, so a second Clear or the destructor finds
        // nothing to delete again.
        for (IDestroy* object : std::exchange(kept_, {})) delete object;
    }

private:
    std::vector<IDestroy*> kept_;
};

}  // namespace

TEST(Ownership, DeletesWhatItOwns) {
    int living = 0;
    CObject* const p = new CObject(living);
    CObject* const q = new CObject(living);
    {
        TOwnership<CObject> holder(p, kOwned);
        // Passing the pointer already held changes only who owns it; p must survive all three
        // calls.
        holder.Set(p, kBorrowed);
        holder.Set(p, kOwned);
        holder.Reset(p, kOwned);
        EXPECT_EQ(living, 2);
        // p was owned and is deleted here. q is only borrowed, so it outlives the holder.
        holder.Reset(q, kBorrowed);
        EXPECT_EQ(living, 1);
        EXPECT_EQ(static_cast<IVoid&>(holder).GetPointer(), q);
    }
    EXPECT_EQ(living, 1);
    // Deleting through the interface must run the holder's destructor, which then deletes q.
    IDestroy* const holder = new TOwnership<const CObject>(q, kOwned);
    delete holder;
    EXPECT_EQ(living, 0);
}

TEST(Ownership, CopiesOwnAClone) {
    int living = 0;
    CObject object(living);
    // The source only borrows its object, yet each copy owns a clone of it.
    const TOwnershipWithClone<const CObject> borrowing(&object, kBorrowed);
    const TOwnershipWithClone<const CObject> empty;
    {
        TOwnershipWithClone<const CObject> copy(borrowing);
        EXPECT_NE(copy.Get(), &object);
        EXPECT_EQ(living, 2);
        // Self-assignment must not delete the object before it is cloned, nor leave an extra clone
        // behind.
        copy = *&copy;
        EXPECT_EQ(living, 2);
        // Taking over an empty pointer deletes the clone held so far, so the count falls to 1.
        copy = TOwnershipWithClone<const CObject>(empty);
        EXPECT_EQ(copy.Get(), nullptr);
        EXPECT_EQ(living, 1);
        copy = borrowing;
        EXPECT_EQ(living, 2);
    }
    EXPECT_EQ(living, 1);
}

TEST(Holder, ConstructsItsMemberBeforeTheNextBase) {
    struct CReader {
        explicit CReader(const std::vector<int>& numbers) : sum(numbers[0] + numbers[1]) {}
        int sum;
    };
    // Bases are constructed in the order of this list. The vector {21, 21} therefore exists when
    // CReader adds it up to 42; with the bases swapped, CReader would read a vector not yet
    // constructed.
    struct CDerived : private THolder<std::vector<int>>, public CReader {
        CDerived() : THolder(2, 21), CReader(GetHeld()) {}
    };
    EXPECT_EQ(CDerived().sum, 42);
}

TEST(DestroyAdapter, DestroysObjectsInOrder) {
    struct CTraced {
        std::vector<int>& order;
        int number;
        ~CTraced() { order.push_back(number); }
    };
    std::vector<int> order;
    COwner owner;
    for (int i = 0; i < 3; ++i) {
        TDestroyAdapter<CTraced>::AttachTo(owner, new CTraced{order, i});
    }
    // Attaching null is allowed and leaves no trace in the order.
    TDestroyAdapter<CTraced>::AttachTo(owner, nullptr);
    owner.Clear();
    owner.Clear();
    EXPECT_EQ(order, (std::vector{0, 1, 2}));
}

TEST(DestroyAdapter, RemovesAListenerBeforeItsProviderIsDestroyed) {
    int events = 0;
    CFunctionCommand counter([&] { ++events; });
    COwner owner;
    auto* const provider = new CEventProvider;
    // The helper is attached first and so destroyed first, while the provider it must leave still
    // exists.
    TDestroyAdapter<CCallbackHelper>::AttachTo(owner, new CCallbackHelper(provider, &counter));
    TDestroyAdapter<CEventProvider>::AttachTo(owner, provider);
    provider->Notify();
    EXPECT_EQ(events, 1);
    owner.Clear();

    // The helper ends with its block, so the notification after it no longer reaches the counter.
    CEventProvider other;
    { CCallbackHelper helper(&other, &counter); }
    other.Notify();
    EXPECT_EQ(events, 1);
}
