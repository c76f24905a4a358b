/*
 * Turns the elements for parameters, curves, strings, formulas and value parameters into objects
 * of the skin model. A table pairs each element name with a function that records ids in the
 * factory's exposure and one that creates the object. The creating functions ask the same exposure
 * for the flags of their id and create nothing if these are 0, so recording has to come first. An
 * object that depends on others is added to the model at once, and its sources are connected by
 * name later, so they need not exist yet.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/Formula/ParametrizedFormula.h"
#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/ModelElements.h"
#include "SkinEngine/SkinModelFactory.h"
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/capture/CaptureParam.h"
#include "datamodel/capture/CaptureString.h"
#include "datamodel/capture/FunctionValueParam.h"
#include "datamodel/capture/ParametrizedCaptureObject.h"
#include "math/Constants.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Orvel::SkinEngine {

using namespace DataModel::Objects;
using Containers::IConstNamedAttributes;

namespace {

bool OpenParam(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    const char* const id = ReadId(factory, attributes, "parameter");
    if (!id) return false;
    const unsigned flags = factory.GetExposure().GetParamFlags(id);
    // No flags means that the parameter isn't needed. This counts as success, and the remaining
    // attributes are not checked.
    if (flags == 0) return true;

    auto param = std::make_unique<CCaptureParam>();
    // A failure here doesn't stop the creation: the parameter is still added, so that other
    // objects can find it, and the failure is only returned at the end.
    const bool succeeded = ReadParamInfo(factory, param->GetInfo(), attributes);
    // The default is known only after `ReadParamInfo`, so these two steps can't be swapped.
    param->SetValue(param->GetInfo().GetDefault());
    if (!factory.GetModel().AddParam(id, param.release(), flags, Core::kOwned)) return false;
    ReadPersistenceAttributes(factory, id, attributes);
    return succeeded;
}

bool OpenCurve(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    const char* const id = ReadId(factory, attributes, "curve");
    if (!id) return false;
    const unsigned flags = factory.GetExposure().GetCurveFlags(id);
    if (flags == 0) return true;

    auto curve = std::make_unique<CCaptureCurve>();
    CCurveInfo& info = curve->GetInfo();
    bool succeeded = ReadParamInfo(factory, info.GetXInfo(), attributes, "x_");
    // `&=` calls the reader even if the x axis has failed, so problems of both axes are found in
    // one pass. `&&` would skip the y axis.
    succeeded &= ReadParamInfo(factory, info.GetYInfo(), attributes, "y_");
    // Until something sets another function, the curve is flat at the y default: with a default of
    // 0.5, it gives 0.5 for every x. The y info must have been read before this.
    curve->SetValue(Math::CConstantFunction(info.GetYInfo().GetDefault()));
    succeeded &= factory.GetModel().AddCurve(id, curve.release(), flags, Core::kOwned);
    ReadPersistenceAttributes(factory, id, attributes);
    return succeeded;
}

bool OpenString(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    const char* const id = ReadId(factory, attributes, "string");
    if (!id) return false;
    const unsigned flags = factory.GetExposure().GetStringFlags(id);
    if (flags == 0) return true;

    auto string = std::make_unique<CCaptureString>();
    string->GetInfo().SetDefaultText(attributes.GetValue("default"));
    ReadObjectInfo(string->GetInfo(), attributes);
    // Copies the default text into the current text, so it must follow the line that sets the
    // default.
    string->SetText(string->GetInfo().GetDefaultText());
    factory.GetModel().AddString(id, string.release(), flags, Core::kOwned);
    ReadPersistenceAttributes(factory, id, attributes);
    return true;
}

// The three kinds of formulas. Their results are parameters, curves and surfaces.

struct CParamFormula {
    using CObject = CFormulaParam;
    // Used in error messages and as the kind for `ReadId`. The formula templates below take one of
    // these structs and need the same members from each: `CObject`, `kKind`, `Build`, `GetFlags`
    // and `ReadInfo`.
    static constexpr char kKind[] = "param";

    static auto Build(const IConstNamedAttributes& attributes) {
        return BuildParametrizedConstant(attributes.GetValue("formula"));
    }
    static unsigned GetFlags(const CSkinModelExposure& exposure, const char* id) {
        return exposure.GetParamFlags(id);
    }
    static bool ReadInfo(CSkinModelFactory& factory, CParamInfo& info,
                         const IConstNamedAttributes& attributes) {
        return ReadParamInfo(factory, info, attributes);
    }
};

struct CCurveFormula {
    using CObject = CFormulaCurve;
    static constexpr char kKind[] = "curve";

    static auto Build(const IConstNamedAttributes& attributes) {
        return BuildParametrizedFunction(attributes.GetValue("formula"),
                                         ReadTextAttribute(attributes, "variable", "x"));
    }
    static unsigned GetFlags(const CSkinModelExposure& exposure, const char* id) {
        return exposure.GetCurveFlags(id);
    }
    static bool ReadInfo(CSkinModelFactory& factory, CCurveInfo& info,
                         const IConstNamedAttributes& attributes) {
        const bool read = ReadParamInfo(factory, info.GetXInfo(), attributes, "x_");
        // The call stands before `&& read` so that the y axis is read even if the x axis failed.
        // In the opposite order, a bad x axis would hide errors of the y axis.
        return ReadParamInfo(factory, info.GetYInfo(), attributes, "y_") && read;
    }
};

struct CSurfaceFormula {
    using CObject = CFormulaSurface;
    static constexpr char kKind[] = "surface";

    static auto Build(const IConstNamedAttributes& attributes) {
        return BuildParametrizedBinaryFunction(attributes.GetValue("formula"),
                                               ReadTextAttribute(attributes, "x_variable", "x"),
                                               ReadTextAttribute(attributes, "y_variable", "y"));
    }
    static unsigned GetFlags(const CSkinModelExposure& exposure, const char* id) {
        return exposure.GetSurfaceFlags(id);
    }
    static bool ReadInfo(CSkinModelFactory& factory, CSurfaceInfo& info,
                         const IConstNamedAttributes& attributes) {
        bool read = ReadParamInfo(factory, info.GetXInfo(), attributes, "x_");
        read &= ReadParamInfo(factory, info.GetYInfo(), attributes, "y_");
        // All three axes are read whatever the results: if x fails, `read` is false, `&=` still
        // reads y, this call still reads z, and the result is false.
        return ReadParamInfo(factory, info.GetZInfo(), attributes, "z_") && read;
    }
};

/// The names that a formula uses, grouped by the kind of object that the formula expects.
struct CFormulaNames {
    template <class I>
    explicit CFormulaNames(const Math::TIParametrizedFunction<I>& formula)
        : params(Read(formula.CreateConstantParametersIterator())),
          curves(Read(formula.CreateFunctionParametersIterator())),
          surfaces(Read(formula.CreateBinaryFunctionParametersIterator())) {}

    template <class TIterator>
    static std::vector<std::string> Read(std::unique_ptr<TIterator> iterator) {
        std::vector<std::string> names;
        for (iterator->MoveToBegin(); !iterator->IsAtEnd(); iterator->MoveNext()) {
            // Stores a copy, so the lists stay valid after the iterator is destroyed and the
            // formula is moved into its object.
            names.push_back(iterator->GetCurrent());
        }
        return names;
    }

    std::vector<std::string> params;
    std::vector<std::string> curves;
    std::vector<std::string> surfaces;
};

/// Logs an error and returns null if the formula is invalid.
template <class TFormula>
auto BuildFormula(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    auto formula = TFormula::Build(attributes);
    // The callers must check for null, too, since the log entry doesn't stop them.
    if (!formula) {
        factory.LogElementError({"Cannot create ", TFormula::kKind, ", invalid formula. ",
                                 attributes.GetValue("id"), ": '", attributes.GetValue("formula"),
                                 "'"});
    }
    return formula;
}

// Records the formula's own id and the names of the objects it uses. For a formula with the
// parameter "gain" and the curve "shape", the exposure gets both names, so that these objects
// aren't left out when only the formula needs them.
template <class TFormula>
bool RecordFormulaParameters(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    RecordOwnId(factory, attributes);
    const char* const id = attributes.GetValue("id");
    // Without an id there is no object to prepare for. `OpenFormula` returns false for such an
    // element, so it isn't counted as a failure here.
    if (!id || !*id) return true;
    // This formula only serves to list the names and is dropped on return. `OpenFormula` builds
    // its own.
    const auto formula = BuildFormula<TFormula>(factory, attributes);
    if (!formula) return false;
    const CFormulaNames names(*formula);
    // The kind doesn't matter here, because `Record` takes just a name. The loop uses pointers to
    // avoid copying the lists.
    for (const auto* const kind : {&names.params, &names.curves, &names.surfaces}) {
        for (const std::string& name : *kind) factory.GetExposure().Record(name.c_str());
    }
    return true;
}

/// At the end of the MODEL section, connects the formula to the objects with these names.
template <class I, class TObject>
void Bind(CSkinModelFactory& factory, const std::vector<std::string>& names, TObject* object,
          bool (TObject::*connect)(const char*, I&)) {
    for (const std::string& name : names) {
        // Captures by value, because the callback runs after this function has returned and
        // `names` is gone. The name is copied as a string; `object` is a plain pointer, so the
        // object must still exist when the callbacks run.
        const auto bind = [=](I& source) { return (object->*connect)(name.c_str(), source); };
        // `Disconnect` takes no name, so it acts on the whole object: if a formula uses "a" and
        // "b", the callback of either one disconnects the formula, not just that parameter.
        factory.ConnectLater<I>(name.c_str(), bind, [=](I&) { object->Disconnect(); });
    }
}

template <class TFormula>
bool OpenFormula(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    using CObject = typename TFormula::CObject;
    const char* const id = ReadId(factory, attributes, TFormula::kKind);
    if (!id) return false;
    // Built before the flags are checked, so an invalid formula is an error even if nothing uses
    // its result.
    auto formula = BuildFormula<TFormula>(factory, attributes);
    if (!formula) return false;
    const unsigned flags = TFormula::GetFlags(factory.GetExposure(), id);
    if (flags == 0) return true;

    // Must come before the move in the next line, which leaves `formula` null.
    const CFormulaNames names(*formula);
    auto owner = std::make_unique<CObject>(std::move(formula));
    // `owner` is empty after `release`, but the sources must still be bound to the object. This
    // pointer doesn't own it.
    CObject* const object = owner.get();
    const bool succeeded = TFormula::ReadInfo(factory, object->GetInfo(), attributes);
    // Returning here also skips `Bind`, so no callback keeps a pointer to an object that the model
    // didn't accept.
    if (!factory.GetModel().AddObject(id, {owner.release(), Core::kOwned}, flags)) return false;
    ReadPersistenceAttributes(factory, id, attributes);
    // Each list goes with the connect function for its kind. `Bind` deduces the type of the
    // sources from that function, so a mismatched pair may compile but would look up the wrong
    // kind of object.
    Bind(factory, names.params, object, &CObject::ConnectConstantParameter);
    Bind(factory, names.curves, object, &CObject::ConnectFunctionParameter);
    Bind(factory, names.surfaces, object, &CObject::ConnectBinaryFunctionParameter);
    return succeeded;
}

// Takes both functions from the same struct, so an element can't record one kind of formula and
// open another.
template <class TFormula>
constexpr CModelElement DescribeFormula(const char* name) {
    return {name, {RecordFormulaParameters<TFormula>}, {OpenFormula<TFormula>}};
}

/// A value parameter shows the value of a curve or surface at one point. This is one of its
/// sources: the curve or surface itself, or a parameter with a coordinate of the point. The
/// fallback is used until the source is connected.
template <class TParam, class I>
struct TValueSource {
    // The name of the attribute that holds the source's id, such as "curve_id", not the id itself.
    const char* attribute;
    // Called with the fallback first, and later with the real source, which replaces it.
    void (TParam::*set)(I*);
    I& fallback;
};
// Takes `I` from the setter alone. The fallback may then have a type derived from `I`; if both
// arguments determined `I`, different types would make the deduction fail.
template <class TParam, class I, class TFallback>
TValueSource(const char*, void (TParam::*)(I*), TFallback&) -> TValueSource<TParam, I>;

// Creates a parameter with any number of sources. `kind` only describes the element to `ReadId`
// and in the error message; the object is a parameter, so its flags are those of a parameter.
template <class TParam, class... I>
bool OpenValueParam(CSkinModelFactory& factory, const IConstNamedAttributes& attributes,
                    const char* kind, const TValueSource<TParam, I>&... sources) {
    const char* const id = ReadId(factory, attributes, kind);
    if (!id) return false;
    const unsigned flags = factory.GetExposure().GetParamFlags(id);
    if (flags == 0) return true;

    auto owner = std::make_unique<TParam>();
    TParam* const param = owner.get();
    ((param->*sources.set)(&sources.fallback), ...);
    // The fallbacks are set before this, so the model never gets a parameter without sources.
    if (!factory.GetModel().AddParam(id, owner.release(), flags, Core::kOwned)) return false;
    const auto connect = [&](const auto& source) {
        const char* const name = attributes.GetValue(source.attribute);
        if (name) factory.ConnectLater(name, param, source.set);
        return name != nullptr;
    };
    // Stops at the first missing attribute. If a surface element lacks "x_param_id", the surface
    // is still registered for connection, "y_param_id" isn't looked at, and the result is false.
    // The parameter is already in the model and keeps its fallbacks for x and y.
    if ((connect(sources) && ...)) return true;
    factory.LogElementError({"Cannot create ", kind, ", an id field is missing."});
    return false;
}

bool OpenCurveValueParam(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    using CParam = CCaptureCurveValueParam;
    ISkinModel& model = factory.GetModel();
    return OpenValueParam(factory, attributes, "curve",
                          TValueSource{"curve_id", &CParam::SetCurve, model.GetFallbackCurve()},
                          TValueSource{"x_param_id", &CParam::SetXParam, model.GetFallbackParam()});
}

bool OpenSurfaceValueParam(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    using CParam = CCaptureSurfaceValueParam;
    ISkinModel& model = factory.GetModel();
    // The sources are connected in this order. Both coordinates start with the same fallback
    // parameter, but each has its own setter, so they are replaced independently.
    return OpenValueParam(
        factory, attributes, "surface",
        TValueSource{"surface_id", &CParam::SetSurface, model.GetFallbackSurface()},
        TValueSource{"x_param_id", &CParam::SetXParam, model.GetFallbackParam()},
        TValueSource{"y_param_id", &CParam::SetYParam, model.GetFallbackParam()});
}

// Must list the same attributes as the sources in `OpenCurveValueParam`, or a source that nothing
// else uses might not be recorded.
bool RecordCurveValueParam(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    return RecordSources(factory, attributes, {"curve_id", "x_param_id"});
}

bool RecordSurfaceValueParam(CSkinModelFactory& factory, const IConstNamedAttributes& attributes) {
    return RecordSources(factory, attributes, {"surface_id", "x_param_id", "y_param_id"});
}

// The first three elements depend on no other object, so they record only their own id. The others
// also record their sources.
constexpr CModelElement kElements[] = {
    {"PARAM", {RecordOwnId}, {OpenParam}},
    {"CURVE", {RecordOwnId}, {OpenCurve}},
    {"STRING", {RecordOwnId}, {OpenString}},
    DescribeFormula<CParamFormula>("FORMULA_PARAM"),
    DescribeFormula<CCurveFormula>("FORMULA_CURVE"),
    DescribeFormula<CSurfaceFormula>("FORMULA_SURFACE"),
    {"CURVE_VALUE_PARAM", {RecordCurveValueParam}, {OpenCurveValueParam}},
    {"SURFACE_VALUE_PARAM", {RecordSurfaceValueParam}, {OpenSurfaceValueParam}},
};

}  // namespace

// The table has static storage, so the span stays valid as long as the program runs.
std::span<const CModelElement> GetObjectElements() { return kElements; }

}  // namespace Orvel::SkinEngine
