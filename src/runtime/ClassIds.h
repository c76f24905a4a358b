#pragma once

/// The ids that files use for the classes of the stored objects. They are case-sensitive and must
/// never change.
namespace Orvel::Runtime::ClassIds {

inline constexpr char kDefaultDynamicPropertyValue[] = "{161949FE-1A10-44e5-80F6-0B946CA65F5B}";
inline constexpr char kFunctionIdentity[] = "{83A9F6B1-2360-44f2-9EA2-C0A75A47A554}";
inline constexpr char kFunctionNegate[] = "{69196412-EAD8-45aa-B0F6-BD128B2E5E8E}";
inline constexpr char kFunctionSquare[] = "{F31A0DDB-1670-420a-AA0B-4AED41271DBC}";
inline constexpr char kFunctionSquareRoot[] = "{9BA5267D-D300-4315-8C25-BDF46423F139}";
inline constexpr char kFunctionExp[] = "{40211AEA-B310-4254-BE94-B7E5B99CE707}";
inline constexpr char kFunctionLog[] = "{7367BBAB-A156-48b9-A512-4F1912C56839}";
inline constexpr char kFunctionNormExp[] = "{FB1F81BF-F8E7-40ba-8EBE-403988A2E994}";
inline constexpr char kFunctionNormLog[] = "{94E073D9-BACD-49be-B08C-A70980F5E84E}";
inline constexpr char kFunctionNormExp1[] = "{8D0E0F88-5C79-4f48-AD24-1C6BE1A8904B}";
inline constexpr char kFunctionNormLog1[] = "{10DF14BD-357A-4458-905B-369AD2FD8B21}";
inline constexpr char kFunctionNormExp2[] = "{47C095AC-4502-4b60-97D3-B3D3F3A7A87A}";
inline constexpr char kFunctionNormLog2[] = "{716AB1B3-FEA8-4dec-B3EA-99B1CCDF852D}";
inline constexpr char kFunctionNormExp3[] = "{F9CA1474-22AE-400b-AFC8-D9A077738A81}";
inline constexpr char kFunctionNormLog3[] = "{7F4CF089-3DF2-40e4-83F3-736603B40160}";
inline constexpr char kFunctionTodB[] = "{9C5BC273-DBD2-4900-B2C7-BAA8A4284487}";
inline constexpr char kFunctionFromdB[] = "{18C4A2D7-BD79-486a-B12E-B21F32FBBF0F}";
inline constexpr char kFunctionNot[] = "{F6D3F1CB-9FC7-414e-A0EF-A5D60928AC52}";
inline constexpr char kFunctionCos[] = "{8D84EA0E-1D78-4169-96A2-A6C37A8ACD46}";
inline constexpr char kFunctionSin[] = "{50F1B4E0-13CD-42b1-AD49-4D63F0CF2432}";
inline constexpr char kFunctionTan[] = "{4E0F4888-B561-4e5a-9563-315B667D1E18}";
inline constexpr char kFunctionCosh[] = "{83C7C189-D7BB-4b92-899F-892D82545E44}";
inline constexpr char kFunctionSinh[] = "{07429AE8-D018-4df8-B2F3-C9534773818F}";
inline constexpr char kFunctionTanh[] = "{37350F24-0D6A-43ac-BAF2-EC78838DA237}";
inline constexpr char kFunctionFloor[] = "{D40F8690-718C-4618-8C0F-0557C0DE4093}";
inline constexpr char kFunctionCeil[] = "{BC7532AE-67AC-4498-9173-B49FBADBBCD8}";
inline constexpr char kFunctionRound[] = "{D5FB4F0A-614D-422e-877F-87FB9894ADCB}";
inline constexpr char kFunctionAbs[] = "{7D162F87-5903-4052-9DE6-1A40211A5812}";
inline constexpr char kFunctionsCombination[] = "{FA439331-DF20-4e00-8922-1FEEE83F9B39}";
inline constexpr char kBinaryFunctionAverage[] = "{9038848C-7E52-4f6e-AE4A-ED90434DA85A}";
inline constexpr char kBinaryFunctionMax[] = "{B48E24EF-CB0D-4bc6-B55E-370474A89CE7}";
inline constexpr char kBinaryFunctionMin[] = "{95C6E20A-3D3C-4087-AE9E-33900A0BE55C}";
inline constexpr char kBinaryFunctionSum[] = "{A5E6BA89-DBC5-4659-BCAB-6CAD11C0FDB3}";
inline constexpr char kBinaryFunctionDifference[] = "{B32E9916-D75D-4a9f-B240-C07B49A87E16}";
inline constexpr char kBinaryFunctionProduct[] = "{6CD1764A-CCA1-4872-B522-E5D286388A08}";
inline constexpr char kBinaryFunctionPower[] = "{F9BD87B6-6B43-4678-BF35-84EB34DC47C2}";
inline constexpr char kBinaryFunctionDivision[] = "{B5669294-5F80-4c67-B405-5D4B61363532}";
inline constexpr char kBinaryFunctionModule[] = "{5300A115-1DD0-4694-B21A-6D6E1232AF8A}";
inline constexpr char kBinaryFunctionDistance[] = "{9704DD1D-629D-45ea-AB62-D54657D47EC9}";
inline constexpr char kBinaryFunctionEquality[] = "{63B8D979-D152-438a-87B6-B48231AA2B6E}";
inline constexpr char kBinaryFunctionNotEqual[] = "{BA4B3571-18B4-41af-90BE-C43889CFB186}";
inline constexpr char kBinaryFunctionLowerThan[] = "{A8DC6D2E-36B4-4c13-859A-A79594E40ABA}";
inline constexpr char kBinaryFunctionLowerThanEqual[] = "{AEE0F237-8EEC-43fc-B440-EFA3DC05AA2E}";
inline constexpr char kBinaryFunctionGreaterThan[] = "{7C4EE5B2-03D0-4d5c-A040-35E565535C0A}";
inline constexpr char kBinaryFunctionGreaterThanEqual[] = "{1840E00F-B2A7-46e7-B48B-79ECC2E61AEA}";
inline constexpr char kBinaryFunctionAnd[] = "{CB069C1A-0CF5-46e2-B43F-E0DDDCDC739F}";
inline constexpr char kBinaryFunctionOr[] = "{31547569-62DE-4f2d-817B-E272ACD7E188}";
inline constexpr char kBinaryFunctionX[] = "{665E9CCB-3130-40d1-A010-CF45501EF826}";
inline constexpr char kBinaryFunctionY[] = "{5B8476AC-CC3B-4cd5-9F3B-3AB71CE7E2D0}";
inline constexpr char kLUTFunctionFloatNearest[] = "{231C870E-FE12-41c6-8C0D-922CA68AD4F4}";
inline constexpr char kLUTFunctionFloatLinear[] = "{1AB22102-22F5-45b9-BDAF-54B85C61968F}";
inline constexpr char kLUTFunctionFloatSpline[] = "{CBE364D9-829B-4dd4-91B0-69DE39D28923}";
inline constexpr char kCircularLUTFunctionFloatSpline[] = "{AAC13163-0B6E-4a60-A1BE-257878A0B336}";
inline constexpr char kDeprecatedCircularLUTFunctionFloatSpline[] =
    "{C2D27847-1FD3-461e-9E92-922EAE3D07E2}";
inline constexpr char kLUTFunctionDoubleNearest[] = "{D568469B-FBD0-41d4-AAF7-B66CA0F5B62A}";
inline constexpr char kLUTFunctionDoubleLinear[] = "{0DC93898-2AE9-4dea-B435-A1E7D2862B8E}";
inline constexpr char kLUTFunctionDoubleSpline[] = "{629B2D7F-DC01-4b8f-807A-404F3C396155}";
inline constexpr char kCircularLUTFunctionDoubleSpline[] = "{F659F5AF-E3E2-455d-82B7-F07A47473B31}";
inline constexpr char kConstantFunction[] = "{72E2E475-5248-41cb-BBE2-9E1F1E4BAF30}";
inline constexpr char kConstantBinaryFunction[] = "{D21815E0-885C-4996-B493-90E08E953055}";
inline constexpr char kDataBuffer[] = "{E39EF26D-BED5-40a7-8E3F-F563B4FC5CCE}";
inline constexpr char kFunctionsOperationDivision[] = "{41B8F3B2-540C-4c85-B874-FFA435C71129}";
inline constexpr char kFunctionsOperationSum[] = "{B8280134-87FF-44ae-809E-1B645160B214}";
inline constexpr char kFunctionsOperationDifference[] = "{F95377FF-6828-4a2d-8CB9-2A63C47EA65D}";
inline constexpr char kFunctionsOperationProduct[] = "{3D5E106B-C306-476c-8817-24E755168A5C}";
inline constexpr char kBinaryFunctionComposition[] = "{D9BEEC6F-C530-46c7-A19C-FF009E5E2C26}";
inline constexpr char kConstant[] = "{8794ACBA-1CC8-4ab8-902F-3A2C352E66CE}";
inline constexpr char kBinaryFunctionProxy[] = "{3F409A8F-20F5-4531-80DA-99441215C125}";
inline constexpr char kFunctionProxy[] = "{709DCE8B-8C2B-44c4-AF00-EF02D7F53121}";
inline constexpr char kBinaryFunctionsCombination[] = "{A8FBFEF4-0FFE-41a6-83AC-D8B94B84AABF}";
inline constexpr char kFunctionsComposition[] = "{C6B18AB7-10C4-46c3-975E-91255060ECA9}";
inline constexpr char kConstantsCombination[] = "{5145420A-1DCF-449e-8AC4-0006CF96D0F2}";
inline constexpr char kConstantComposition[] = "{83F37E7C-0ABF-4083-9F35-DD6310CC0951}";
inline constexpr char kFilterCascadeGainResponse[] = "{72AD14F5-FAB4-49ca-ADF7-1D4E49DA19FF}";
inline constexpr char kBiquadGain[] = "{F5A5C4CC-51D6-49ec-A269-A3B2B1E8037E}";
inline constexpr char kBiquadPhaseShift[] = "{EAC674E4-4C25-46bd-8D83-F9BB83604BA7}";
inline constexpr char kTodBFunction[] = "{999F366A-274C-4bd8-9E5A-B14A2865C500}";
inline constexpr char kSweptValues[] = "{852FDB81-5DDA-4440-9598-AF98A8CFBC3D}";
inline constexpr char kSweptCurvesFunction[] = "{D4E5AB2C-72BD-446e-BC18-BA7745DCA94A}";
inline constexpr char kMonoQuadGain[] = "{6B11EF2E-A2FC-461f-8775-5CAA554B2F35}";
inline constexpr char kMonoQuadPhaseShift[] = "{48B0C70A-D795-4688-B588-A030C7283963}";

}  // namespace Orvel::Runtime::ClassIds
