// Whether the menu has tabs at its foot, and which.
#pragma once

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::MainMenu {

struct BottomPanelFeatureData {
    bool isEnabled = false;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("isEnabled", &BottomPanelFeatureData::isEnabled));
    }
};

struct BottomPanelButtonData {
    std::string id;
    std::string iconName;
    int32_t unlockLevel = 0;
    float layoutMinWidth = 0;        // of a tab that is not chosen
    float layoutPreferredWidth = 0;  // of the chosen one
    float toggleIconScale = 1;       // of the chosen one
    float untoggleIconScale = 1;
    std::string textKey;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = BottomPanelButtonData;
        return Engine::FieldList(
            Field("id", &D::id), Field("iconName", &D::iconName), Field("unlockLevel", &D::unlockLevel),
            Field("layoutMinWidth", &D::layoutMinWidth),
            Field("layoutPrefferedWidth", &D::layoutPreferredWidth),
            Field("toggleIconScale", &D::toggleIconScale), Field("untoggleIconScale", &D::untoggleIconScale),
            Field("textKey", &D::textKey));
    }
};

struct BottomPanelConfigurationData {
    std::vector<BottomPanelFeatureData> featureData;  // only the first row counts
    std::vector<BottomPanelButtonData> buttonData;    // from the left

    static constexpr auto Fields() {
        using D = BottomPanelConfigurationData;
        return Engine::FieldList(Engine::Field("featureData", &D::featureData),
                                 Engine::Field("buttonData", &D::buttonData));
    }
};

class BottomPanelConfiguration final : public Infrastructure::JsonConvertableConfig {
public:
    bool IsEnabled() const { return !data_.featureData.empty() && data_.featureData.front().isEnabled; }
    const std::vector<BottomPanelButtonData>& Buttons() const { return data_.buttonData; }
    void ReplaceData(std::string_view json) override;

private:
    BottomPanelConfigurationData data_;
};

}  // namespace Features::MainMenu
