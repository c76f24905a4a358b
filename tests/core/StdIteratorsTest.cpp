/*
 * Checks the iterators that wrap standard containers, including their behaviour at both ends and
 * the converters that turn stored elements into what GetCurrent returns.
 */
#include "core/Ownership.h"
#include "core/StdIterators.h"

#include <gmock/gmock.h>

#include <list>
#include <map>
#include <vector>

using namespace Orvel::Containers;
using Orvel::Core::TOwnership;
using testing::ElementsAre;

TEST(StdIterators, WalkAListInBothDirections) {
    TOwnership<int> one(new int(1));
    TOwnership<int> two(new int(2));
    std::list<TOwnership<int>*> list;
    TStd2WaysIterator<int, decltype(list), TOwnershipToRefConverter> iterator(list);
    const auto expectEnd = [&iterator] { EXPECT_TRUE(iterator.IsAtEnd()); };
    // An iterator that was never positioned is at the end, and in an empty list it stays there.
    expectEnd();
    iterator.MoveToBegin();
    expectEnd();
    iterator.MoveToLast();
    expectEnd();

    list = {&one, &two};
    I2WaysIterator<int>& both = iterator;
    std::vector<int> seen;
    // GetCurrent returns a reference: 1 and 2 are recorded, then raised to 2 and 3 in place.
    for (both.MoveToBegin(); !both.IsAtEnd(); both.MoveNext()) seen.push_back(both.GetCurrent()++);
    both.MoveNext();
    expectEnd();
    // From the end, a step back reaches the last element; a step before the first is the end
    // again. This walk sees 3, 2.
    for (both.MovePrevious(); !both.IsAtEnd(); both.MovePrevious())
        seen.push_back(both.GetCurrent());
    EXPECT_THAT(seen, ElementsAre(1, 2, 3, 2));
}

TEST(StdIterators, ReadAListAndAMap) {
    const std::list<int> list = {7};
    TStdConstIterator<int, std::list<int>, TPointerToRefConverter> numbers(list);
    numbers.MoveToBegin();
    // Equal addresses show that the element is not copied.
    EXPECT_EQ(&numbers.GetCurrent(), &list.front());

    const std::map<const char*, int> map = {{"key", 1}};
    TStdConstValueIterator<const char*, decltype(map), TStdPairFirstValueAccess> keys(map);
    keys.MoveToBegin();
    EXPECT_STREQ(keys.GetCurrent(), "key");
}
