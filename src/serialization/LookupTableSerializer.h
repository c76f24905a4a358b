/*
 * Stores the range and the samples of a look-up table under four names, and restores them through
 * the setters of the table. The samples are one raw block of `value_type`, with their number
 * beside it so that the reader can check the block size. The two classes must therefore agree on
 * the names and on the sample type.
 */
#pragma once

#include "core/LookupTable.h"
#include "serialization/Serializable.h"
#include "serialization/StreamUtilities.h"

#include <algorithm>
#include <vector>

namespace Orvel::Serialization {

/// Writes a look-up table as its range and its samples.
template <class TTable>
class TLookupTableSerializer : public virtual ISerialize {
public:
    explicit TLookupTableSerializer(const TTable& table) : table_(table) {}

    bool Serialize(IWriteDataStream& stream) const override {
        const int count = table_.GetCount();
        bool written = WriteValue(stream, "min", table_.GetMin());
        written &= WriteValue(stream, "max", table_.GetMax());
        written &= WriteValue(stream, "valuesCount", count);
        written &= stream.WriteData("values", table_.GetValues(),
                                    count * sizeof(typename TTable::value_type));
        return written;
    }

private:
    const TTable& table_;
};

/// Reads a look-up table. If the stored samples do not match their count, the table keeps its old
/// samples.
template <class TTable>
class TLookupTableDeSerializer : public virtual IDeSerialize {
public:
    explicit TLookupTableDeSerializer(TTable& table) : table_(table) {}

    bool DeSerialize(const IReadDataStream& stream) override {
        TNumber min = table_.GetMin();
        const bool hasMin = ReadValue(stream, "min", min);
        if (hasMin) table_.SetMin(min);

        TNumber max = table_.GetMax();
        const bool hasMax = ReadValue(stream, "max", max);
        if (hasMax) table_.SetMax(max);

        // `ReadSamples` comes first, so that the samples are read even if a bound is missing.
        return ReadSamples(stream) && hasMin && hasMax;
    }

private:
    using TNumber = typename TTable::value_type;

    bool ReadSamples(const IReadDataStream& stream) {
        const std::optional<int> count = ReadCount(stream, "valuesCount", kMaxNumbers);
        std::vector<unsigned char> block;
        if (!count || !ReadBlock(stream, "values", block)) return false;
        // With doubles of 8 bytes, a count of 3 needs a block of exactly 24 bytes. Another size is
        // not reported as a failure.
        if (block.size() == *count * sizeof(TNumber)) {
            std::vector<TNumber> samples(*count);
            // Copied as bytes into a vector of numbers, since a byte block does not promise the
            // alignment that TNumber needs.
            std::copy(block.begin(), block.end(), reinterpret_cast<unsigned char*>(samples.data()));
            table_.SetValues(samples.data(), *count);
        }
        return true;
    }

    TTable& table_;
};

}  // namespace Orvel::Serialization
