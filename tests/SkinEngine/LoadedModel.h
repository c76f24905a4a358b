#pragma once

#include "SkinEngine/SkinModelFactory.h"
#include "datamodel/objects/ParamInfo.h"
#include "tests/SkinEngine/SkinCalls.h"

#include <limits>
#include <optional>
#include <string>
#include <vector>

namespace Orvel::SkinEngine {

/// A model that is loaded from the content of a MODEL element.
class CLoadedModel {
public:
    using CNames = std::vector<const char*>;

    /// `names` are the names, or patterns with '*', that are used outside the model.
    explicit CLoadedModel(const std::string& content = "", const CNames& names = {"*"}) {
        Load(content, names);
    }

    bool Load(const std::string& content, const CNames& names = {"*"}) {
        log.ClearAll();
        model.emplace(nullptr, nullptr, &log);
        for (const char* const name : names) model->GetExposure().Record(name);
        CSkinModelFactory factory(&log, parser, *model);
        return factory.ParseModel(
            folder.Write("skin.xml", "<MODEL>" + content + "</MODEL>").c_str());
    }

    std::string GetMessages() const { return SkinEngine::GetMessages(log, folder); }

    template <class I>
    I* Find(const std::string& name) {
        Runtime::IDynamicObject* const object =
            model->GetObjectsDictionary().FindObject(name.c_str());
        return object ? GetInterface<I>(*object) : nullptr;
    }
    /// Returns not-a-number if there is no such parameter.
    double GetValue(const std::string& name) {
        const auto* const param = Find<DataModel::IConstCaptureParam>(name);
        return param ? param->GetValue() : std::numeric_limits<double>::quiet_NaN();
    }
    void SetValue(const std::string& name, double value) {
        Find<DataModel::ICaptureParam>(name)->SetValue(value);
    }

    const CTemporaryFolder folder;
    CoreUtilities::CMemMessageLog log;
    CSkinParser parser{&log};
    std::optional<CSkinModel> model;
};

}  // namespace Orvel::SkinEngine
