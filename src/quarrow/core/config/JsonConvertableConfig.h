// A configuration table: one data object that ships as content/tables/<ClassName>.json and may be replaced
// whole by a text of the same form from the remote game configuration. A table's class holds the data and
// offers the feature readable questions about it:
//
//     class LevelUpConfig final : public JsonConvertableConfig {
//     public:
//         const std::vector<LevelUpRow>& Rows() const { return data_.rows; }
//         void ReplaceData(std::string_view json) override;  // data_ = FromJson<LevelUpDataConfig>(json);
//     private:
//         LevelUpDataConfig data_;
//     };
//
// Services that copied a row keep it; most read a table when they start.
#pragma once

#include <string_view>

namespace Infrastructure {

class JsonConvertableConfig {
public:
    virtual ~JsonConvertableConfig() = default;

    // Throws JsonError and keeps the old data when the text does not fit.
    virtual void ReplaceData(std::string_view json) = 0;
    // Builds look-up tables, once, after the remote configuration was applied or skipped.
    virtual void Initialize() {}
    // Whether the remote configuration may replace it; otherwise only the shipped file counts.
    virtual bool IsRemote() const { return true; }
};

}  // namespace Infrastructure
