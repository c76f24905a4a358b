/*
 * Checks a set of named text values: setting, replacing and removing them, copying the set, and
 * the order in which it is listed. Read turns the attributes into a std::map, so that most checks
 * compare whole contents regardless of order.
 */
#include "core/NamedAttributes.h"

#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <string>
#include <vector>

using namespace Orvel::Containers;

namespace {

// Walks names and values in step, which works only if both iterators list the attributes in the
// same order.
std::map<std::string, std::string> Read(const IConstNamedAttributes& attributes) {
    std::map<std::string, std::string> pairs;
    const auto names = attributes.CreateNamesIterator();
    const std::unique_ptr<IConstValueIterator<const char*>> values(
        attributes.CreateValuesIterator());
    // A new iterator stands at the end until MoveToBegin is called.
    EXPECT_TRUE(names->IsAtEnd());
    values->MoveToBegin();
    for (names->MoveToBegin(); !names->IsAtEnd(); names->MoveNext(), values->MoveNext()) {
        // emplace reports false if a name is listed twice.
        EXPECT_TRUE(pairs.emplace(names->GetCurrent(), values->GetCurrent()).second);
    }
    EXPECT_TRUE(values->IsAtEnd());
    return pairs;
}

using CPairs = std::map<std::string, std::string>;

}  // namespace

TEST(NamedAttributes, KeepOneValueForEachName) {
    CNamedAttributes attributes;
    attributes.SetValue("width", "1");
    attributes.SetValue("width", "2");
    attributes.SetValue("", "nameless");
    // A null value is stored as an empty text, while a null name below stores nothing.
    attributes.SetValue("empty", nullptr);
    attributes.SetValue(nullptr, "ignored");
    EXPECT_EQ(Read(attributes), (CPairs{{"width", "2"}, {"", "nameless"}, {"empty", ""}}));
    EXPECT_STREQ(attributes.GetValue("empty"), "");
    // Names are case-sensitive, and an absent name gives null, unlike a present but empty value.
    EXPECT_EQ(attributes.GetValue("Width"), nullptr);
    EXPECT_EQ(attributes.GetValue(nullptr), nullptr);

    // The argument points to the value being replaced, so it must be copied before the old text is
    // released.
    attributes.SetValue("width", attributes.GetValue("width"));
    attributes.RemoveValue("");
    attributes.RemoveValue("absent");
    attributes.RemoveValue(nullptr);
    EXPECT_EQ(Read(attributes), (CPairs{{"width", "2"}, {"empty", ""}}));
}

TEST(NamedAttributes, CopyAnySource) {
    CNamedAttributes source;
    for (const char* name : {"a", "b", "c", "d"}) source.SetValue(name, name);
    // The first copy uses the copy constructor. The cast makes the second one go through the
    // interface, as for a source of another class.
    CNamedAttributes copies[] = {
        CNamedAttributes(source),
        CNamedAttributes(static_cast<const IConstNamedAttributes&>(source))};
    for (CNamedAttributes& copy : copies) {
        EXPECT_EQ(Read(copy), Read(source));
        // Clearing a copy must leave the source intact, which is checked after the loop.
        copy.Clear();
        EXPECT_TRUE(Read(copy).empty());
    }
    EXPECT_EQ(Read(source).size(), 4u);
}

TEST(NamedAttributes, ListTheSameSetInTheSameOrder) {
    const std::vector<const char*> names = {"width", "id", "max", "A", "min"};
    const auto list = [](const CNamedAttributes& attributes) {
        const std::unique_ptr<IConstValueIterator<const char*>> all(
            attributes.CreateNamesIterator());
        std::vector<std::string> listed;
        for (all->MoveToBegin(); !all->IsAtEnd(); all->MoveNext()) {
            listed.push_back(all->GetCurrent());
        }
        return listed;
    };
    CNamedAttributes forwards, backwards;
    // Adding and removing a hundred names gives this set another history, and the reversed
    // insertion below another order. Neither may show in the listing.
    for (int i = 0; i < 100; ++i) backwards.SetValue(std::to_string(i).c_str(), "");
    for (int i = 0; i < 100; ++i) backwards.RemoveValue(std::to_string(i).c_str());
    for (auto name = names.begin(); name != names.end(); ++name) forwards.SetValue(*name, "");
    for (auto name = names.rbegin(); name != names.rend(); ++name) backwards.SetValue(*name, "");
    EXPECT_EQ(list(forwards), list(backwards));
}
