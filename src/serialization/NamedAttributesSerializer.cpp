/*
 * Converts between a set of attributes and a stored list of name and text pairs. Writing walks two
 * iterators side by side and pairs names with values by position. Reading empties the set and
 * refills it through `CElementsReader`, so the item prefix given to the reader must equal the one
 * given to `GetItemName`.
 */
#include "serialization/NamedAttributesSerializer.h"

#include "serialization/SerializableNamedValue.h"

namespace Orvel::Serialization {

using CNamedText = TSerializableNamedValue<char*>;
using CTextIterator = Containers::IConstValueIterator<const char*>;

bool CNamedAttributesSerializer::Serialize(IWriteDataStream& stream) const {
    const auto names = attributes_.CreateNamesIterator();
    const auto values = attributes_.CreateValuesIterator();
    if (!names || !values) return true;

    int count = 0;
    // This pass only counts, because the count is written before the elements. It uses up the
    // iterator, which is why it is rewound below.
    for (names->MoveToBegin(); !names->IsAtEnd(); names->MoveNext()) ++count;
    stream.WriteInt("count", count);

    names->MoveToBegin();
    values->MoveToBegin();
    for (int i = 0; !names->IsAtEnd() && !values->IsAtEnd(); ++i) {
        CNamedText attribute;
        attribute.name = names->GetCurrent();
        attribute.value = values->GetCurrent();
        stream.WriteObject(GetItemName("", i).GetString(), attribute);
        names->MoveNext();
        values->MoveNext();
    }
    return true;
}

bool CNamedAttributesDeSerializer::DeSerialize(const IReadDataStream& stream) {
    attributes_.Clear();
    const int count = ReadCount(stream, "count").value_or(0);
    CElementsReader elements(stream, "");
    bool read = true;
    // With a count of 50000 but only 3 elements, the loop ends after 67 passes: 3 found and 64
    // missing.
    for (int i = 0; i < count && !elements.IsAtEnd(); ++i) {
        CNamedText attribute;
        // `&=` still calls `ReadNext` after a failure, so one bad element does not stop the later
        // ones.
        read &= elements.ReadNext(attribute);
        attributes_.SetValue(attribute.name.GetString(), attribute.value.GetString());
    }
    return read;
}

}  // namespace Orvel::Serialization
