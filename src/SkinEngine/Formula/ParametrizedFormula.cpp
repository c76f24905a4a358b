/*
 * Builds functions from formula text in which unknown names become parameters that can be set
 * afterwards. A builder derived from the normal one asks it first, and creates a placeholder
 * object for each use of a name that it does not know. The finished function owns these
 * placeholders, while the target keeps plain pointers to them, grouped by name. A setter looks up
 * the name and changes all of its uses through these pointers, so they are valid only as long as
 * the function is.
 */
#include "SkinEngine/Formula/ParametrizedFormula.h"

#include "SkinEngine/Formula/FormulaBuilder.h"
#include "SkinEngine/Formula/FormulaObjects.h"
#include "core/StdIterators.h"

#include <span>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Orvel::SkinEngine {

namespace {

/// All parameters of one kind. Each use of a name in the formula has its own object, in the order
/// of the text. These objects belong to the function that was built.
template <class T>
class TParameters {
public:
    /// Creates the object for one use of the name.
    template <class... A>
    std::unique_ptr<T> Add(const Core::CCharString& name, A... arguments) {
        auto use = std::make_unique<T>(arguments...);
        // The map never deletes this pointer. Ownership goes to the caller, which puts the object
        // into the function being built.
        uses_[name].push_back(use.get());
        return use;
    }

    // An entry is only created together with its first use, so an empty result always means that
    // the name is null or unknown. The span points into the stored vector, so do not keep it
    // across a call of `Add`.
    std::span<T* const> GetUses(const char* name) const {
        const auto found = name ? uses_.find(name) : uses_.end();
        if (found == uses_.end()) return {};
        return found->second;
    }

    // Gives each name once, however often the formula uses it. The order is that of the hash map,
    // not that of the text.
    std::unique_ptr<Containers::IConstValueIterator<const char*>> CreateNamesIterator() const {
        using CIterator = Containers::TStdConstValueIterator<const char*, CUses,
                                                             Containers::TStdPairFirstValueAccess>;
        return std::make_unique<CIterator>(uses_);
    }

private:
    using CUses =
        std::unordered_map<Core::CCharString, std::vector<T*>, CoreUtilities::CCharStringHash,
                           CoreUtilities::CCharStringEquals>;

    CUses uses_;
};

/// A function that was built from a formula, with its parameters.
template <class I>
class TParametrizedFunction : public virtual Math::TIParametrizedFunction<I> {
public:
    using typename Math::TIParametrizedFunction<I>::CNamesIterator;

    void SetFunction(std::unique_ptr<I> function) { function_ = std::move(function); }
    const I* GetFunction() const override { return function_.get(); }

    // In "a * x + a" the name "a" has two objects, and both get the value. Values and calls are
    // kept in separate tables, so a name that is only called is not found here.
    bool SetConstantParameter(const char* name, double value) override {
        const auto uses = constants.GetUses(name);
        for (auto* use : uses) use->SetValue(value);
        return !uses.empty();
    }
    bool SetFunctionParameter(const char* name, const Math::IFunction& function) override {
        return Bind(functions, name, function);
    }
    bool SetBinaryFunctionParameter(const char* name,
                                    const Math::IBinaryFunction& function) override {
        return Bind(binaryFunctions, name, function);
    }

    std::unique_ptr<CNamesIterator> CreateConstantParametersIterator() const override {
        return constants.CreateNamesIterator();
    }
    std::unique_ptr<CNamesIterator> CreateFunctionParametersIterator() const override {
        return functions.CreateNamesIterator();
    }
    std::unique_ptr<CNamesIterator> CreateBinaryFunctionParametersIterator() const override {
        return binaryFunctions.CreateNamesIterator();
    }

    // The builder adds the parameters here.
    TParameters<typename TFormulaObjects<I>::CNumber> constants;
    TParameters<Math::CFunctionProxy> functions;
    TParameters<Math::CBinaryFunctionProxy> binaryFunctions;

private:
    /// Makes all uses of the name evaluate the same copy of `function`, which the first use owns.
    /// Returns false and changes nothing if the name is unknown or there is no memory.
    template <class TProxy, class F>
    static bool Bind(const TParameters<TProxy>& parameters, const char* name, const F& function) {
        const auto uses = parameters.GetUses(name);
        // The copy is made before any use is changed, so a failed `Clone` leaves the previous
        // binding as it was.
        const F* const copy = uses.empty() ? nullptr : function.Clone().release();
        if (!copy) return false;
        for (TProxy* use : uses) {
            // Exactly one use may own the copy, or it would be deleted more than once. With three
            // uses, the first gets `kOwned` and the other two get `kBorrowed`.
            use->SetFunction(copy, use == uses.front() ? Core::kOwned : Core::kBorrowed);
        }
        return true;
    }

    // Owns the objects to which the three tables above point.
    std::unique_ptr<I> function_;
};

/// Turns every name that TBuilder does not define into a parameter.
template <class TBuilder>
class TParametrizedFunctionFormulaBuilder : TBuilder {
public:
    using CResult = typename TBuilder::CResult;
    using TBuilder::Build;

    template <class... TNames>
    explicit TParametrizedFunctionFormulaBuilder(TParametrizedFunction<CResult>& target,
                                                 TNames... variables)
        : TBuilder(variables...), target_(target) {}

protected:
    // The base builder has to be asked first, or the formula's own variable would become a
    // constant. With the variable "x", the text "a * x" makes only "a" a parameter, which is 0
    // until it is set.
    std::unique_ptr<CResult> BuildParameter(const Core::CCharString& name) override {
        if (auto known = TBuilder::BuildParameter(name)) return known;
        return target_.constants.Add(name, 0.0);
    }
    // The new proxy gets its function later, through `SetFunctionParameter`.
    std::unique_ptr<Math::IFunction> CreateFunction(const Core::CCharString& name) override {
        if (auto known = TBuilder::CreateFunction(name)) return known;
        return target_.functions.Add(name);
    }
    std::unique_ptr<Math::IBinaryFunction> CreateBinaryFunction(
        const Core::CCharString& name) override {
        if (auto known = TBuilder::CreateBinaryFunction(name)) return known;
        return target_.binaryFunctions.Add(name);
    }

private:
    TParametrizedFunction<CResult>& target_;
};

template <class TBuilder, class... TNames>
auto BuildParametrized(const char* text, TNames... variables) {
    using I = typename TBuilder::CResult;
    // The target must exist before the builder, which keeps a reference to it and fills its tables
    // during `Build`.
    auto target = std::make_unique<TParametrizedFunction<I>>();
    TParametrizedFunctionFormulaBuilder<TBuilder> builder(*target, variables...);
    target->SetFunction(builder.Build(text));
    // After a failed build the tables may point to placeholders that were deleted with the
    // unfinished function, so the whole target is dropped.
    if (!target->GetFunction()) target.reset();
    return std::unique_ptr<Math::TIParametrizedFunction<I>>(std::move(target));
}

}  // namespace

std::unique_ptr<Math::TIParametrizedFunction<Math::IConstant>> BuildParametrizedConstant(
    const char* text) {
    return BuildParametrized<CConstantFormulaBuilder>(text);
}

std::unique_ptr<Math::TIParametrizedFunction<Math::IFunction>> BuildParametrizedFunction(
    const char* text, const char* variable) {
    return BuildParametrized<CFunctionFormulaBuilder>(text, variable);
}

std::unique_ptr<Math::TIParametrizedFunction<Math::IBinaryFunction>>
BuildParametrizedBinaryFunction(const char* text, const char* x, const char* y) {
    return BuildParametrized<CBinaryFunctionFormulaBuilder>(text, x, y);
}

}  // namespace Orvel::SkinEngine
