/*
 * Maps interface types to text ids at compile time, so that callers name a type and the runtime
 * looks up a string. `kInterfaceId<T>` takes its text from the specialisation of `TInterfaceId`
 * for exactly that T. `CDynamicObject` uses the text as the key of its map, and the object
 * factories are registered and asked with it. Since the pointers found this way travel as `void*`,
 * two interfaces must not share an id: the cast back to T would then use an object of another
 * type.
 */
#pragma once

// The ids of the interfaces through which objects are created and published. The interfaces are
// only declared here, so that this folder does not depend on the folders that define them.

namespace Orvel::Core {
class IRefreshTime;
class IValueChangedEventProvider;
}  // namespace Orvel::Core

namespace Orvel::Math {
class IFunction;
class IBinaryFunction;
class IConstant;
}  // namespace Orvel::Math

namespace Orvel::DataModel::Objects {
class IConstAction;
class IConstCurveInfo;
class IConstParamInfo;
class IConstStringInfo;
class IConstSurfaceInfo;
class IDynamicPropertyValue;
}  // namespace Orvel::DataModel::Objects

namespace Orvel::DataModel {
class ICollection;
class IConstCollection;
// The number and kind of template parameters must match the definition of the template, or a
// source file that includes both does not compile.
template <class T, class Info>
class TICaptureObject;
template <class T, class Info>
class TIConstCaptureObject;
}  // namespace Orvel::DataModel

namespace Orvel::Runtime {

// Declared without a definition, so that `kInterfaceId<T>` does not compile for an interface
// without an id. A new interface needs a forward declaration above and its own specialisation
// below.
template <class T>
struct TInterfaceId;

/// The id of interface T. It is not stored in files, unlike the class ids in ClassIds.h.
template <class T>
inline constexpr const char* kInterfaceId = TInterfaceId<T>::value;

template <>
struct TInterfaceId<Math::IFunction> {
    // A static constexpr member is implicitly inline, so this header can be included in many
    // source files without duplicate definitions.
    static constexpr char value[] = "{EC7456EE-AA8C-421c-B49E-3E5CA6519665}";
};

template <>
struct TInterfaceId<Math::IBinaryFunction> {
    static constexpr char value[] = "{C3FE0CFA-7AAC-413b-B803-A9B885B86EE1}";
};

template <>
struct TInterfaceId<Math::IConstant> {
    static constexpr char value[] = "{EAD44198-7EE3-4880-BC12-476597EF40AA}";
};

template <>
struct TInterfaceId<DataModel::Objects::IDynamicPropertyValue> {
    static constexpr char value[] = "{DED55871-A4C3-4ccf-856E-9EBFB0637FD9}";
};

template <>
struct TInterfaceId<Core::IRefreshTime> {
    static constexpr char value[] = "{27D125AE-F5BF-49a3-BFC1-50C5E94910B9}";
};

template <>
struct TInterfaceId<Core::IValueChangedEventProvider> {
    static constexpr char value[] = "{DC3A7CEB-F679-4717-9E05-43AA308C0208}";
};

template <>
struct TInterfaceId<DataModel::Objects::IConstParamInfo> {
    static constexpr char value[] = "{DFBF1DCC-A091-49ea-A2A0-6A347FDEB201}";
};

template <>
struct TInterfaceId<DataModel::Objects::IConstAction> {
    static constexpr char value[] = "{4C631B07-8FDD-4987-9124-736B79C0F3E0}";
};

template <>
struct TInterfaceId<DataModel::IConstCollection> {
    static constexpr char value[] = "{678763D0-382C-4946-A1B9-5F13ACD72127}";
};

// The const and the mutable interface have separate ids. An object added only as
// `IConstCollection` is not found as `ICollection`, so it must be added once for each interface
// that it offers.
template <>
struct TInterfaceId<DataModel::ICollection> {
    static constexpr char value[] = "{933F7F5A-E9E7-41f1-BD26-D139A3175F33}";
};

// The id belongs to the whole combination of template arguments. The same template with another
// value type or another Info is a different interface and needs its own entry.
template <>
struct TInterfaceId<DataModel::TIConstCaptureObject<double, DataModel::Objects::IConstParamInfo>> {
    static constexpr char value[] = "{99671D9A-E4F3-4fd8-BCCD-6F28E23A6B3F}";
};

template <>
struct TInterfaceId<DataModel::TICaptureObject<double, DataModel::Objects::IConstParamInfo>> {
    static constexpr char value[] = "{0EDF723E-2CF6-4a83-A57A-8BEA35A7C866}";
};

// The reference and the const are part of the type: asking with `Math::IFunction` in place of
// `const Math::IFunction&` finds no specialisation and does not compile.
template <>
struct TInterfaceId<
    DataModel::TIConstCaptureObject<const Math::IFunction&, DataModel::Objects::IConstCurveInfo>> {
    static constexpr char value[] = "{AAFF14E1-90D5-4e7b-96A5-FB6FE8A42F04}";
};

template <>
struct TInterfaceId<
    DataModel::TICaptureObject<const Math::IFunction&, DataModel::Objects::IConstCurveInfo>> {
    static constexpr char value[] = "{AED469E0-03FF-49c1-B1C6-EE8EFB1A691B}";
};

template <>
struct TInterfaceId<DataModel::TIConstCaptureObject<const Math::IBinaryFunction&,
                                                    DataModel::Objects::IConstSurfaceInfo>> {
    static constexpr char value[] = "{72BCFC64-1048-4321-BA13-3A56808BD2F3}";
};

template <>
struct TInterfaceId<DataModel::TICaptureObject<const Math::IBinaryFunction&,
                                               DataModel::Objects::IConstSurfaceInfo>> {
    static constexpr char value[] = "{98B642F9-935C-4f63-94FD-66A23E6E11B2}";
};

template <>
struct TInterfaceId<
    DataModel::TIConstCaptureObject<const char*, DataModel::Objects::IConstStringInfo>> {
    static constexpr char value[] = "{30196F3F-B5D5-4571-930A-83D3F0E32D16}";
};

template <>
struct TInterfaceId<DataModel::TICaptureObject<const char*, DataModel::Objects::IConstStringInfo>> {
    static constexpr char value[] = "{1D41C51D-D802-4836-BFC9-14D33EDE6974}";
};

}  // namespace Orvel::Runtime
