/*
 * Offers helpers that the serialization tests share. `CWriter` and `CReader` turn a lambda into an
 * object that streams accept, so a test can write or read nested entries in place. `CTestFunction`
 * is a small polymorphic object with a count of living instances, which shows leaks and double
 * deletes.
 */
#pragma once

#include "math/Function.h"
#include "serialization/DataStream.h"

#include <functional>
#include <utility>

namespace Orvel::Serialization {

/// Calls a function of the test.
struct CWriter : ISerialize {
    explicit CWriter(std::function<bool(IWriteDataStream&)> write) : write(std::move(write)) {}
    // The result of the lambda becomes the result of the stream call, so it decides whether the
    // object counts as written.
    bool Serialize(IWriteDataStream& stream) const override { return write(stream); }
    std::function<bool(IWriteDataStream&)> write;
};

struct CReader : IDeSerialize {
    explicit CReader(std::function<bool(const IReadDataStream&)> read) : read(std::move(read)) {}
    bool DeSerialize(const IReadDataStream& stream) override { return read(stream); }
    std::function<bool(const IReadDataStream&)> read;
};

/// A creatable function with one stored number. It counts its instances.
class CTestFunction : public virtual Math::IFunction {
public:
    static constexpr const char* kClassId = "{Test-Function}";

    explicit CTestFunction(double factor = 0) : factor(factor) { ++living; }
    // Goes through the other constructor so that copies are counted. The implicit copy constructor
    // would not raise `living`, but the destructor would still lower it.
    CTestFunction(const CTestFunction& other) : CTestFunction(other.factor) {}
    ~CTestFunction() override { --living; }

    const char* GetClassId() const override { return kClassId; }
    double GetValue(double x) const override { return factor * x; }
    std::unique_ptr<Math::IFunction> Clone() const override {
        return std::make_unique<CTestFunction>(*this);
    }
    bool Serialize(IWriteDataStream& stream) const override {
        return stream.WriteDouble("factor", factor);
    }
    bool DeSerialize(const IReadDataStream& stream) override {
        return stream.ReadDouble("factor", factor);
    }

    double factor;
    // Shared by the tests of the whole program and not reset between them, so compare it with a
    // value taken at the start of a test.
    static inline int living = 0;
};

}  // namespace Orvel::Serialization
