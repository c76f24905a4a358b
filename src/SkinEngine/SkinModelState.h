#pragma once

#include "serialization/SerializableNamedValue.h"

#include <set>
#include <string>
#include <vector>

namespace Orvel::SkinEngine {

/// The values of the persistent objects of a model, by identifier. They can be applied to any
/// model, even to that of another skin.
class CSkinModelState : public virtual Serialization::ISerializable {
public:
    template <class I>
    using CFunctions = std::vector<Serialization::TSerializableNamedTypedPointer<I>>;
    template <class T>
    using CValues = std::vector<Serialization::TSerializableNamedValue<T>>;

    CSkinModelState() = default;
    CSkinModelState(const CSkinModelState&) = delete;
    CSkinModelState& operator=(const CSkinModelState&) = delete;
    ~CSkinModelState() override { Clear(); }

    void Clear();
    std::set<std::string> GetNames() const;
    /// Sorts each list by name, which is the order for saving and restoring.
    void Sort();

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

    CValues<double> params;
    CFunctions<Math::IFunction> curves;  // the state owns the functions
    CFunctions<Math::IBinaryFunction> surfaces;
    CValues<char*> strings;
    CValues<int> collectionCounts;  // their names are "id.count"
};

}  // namespace Orvel::SkinEngine
