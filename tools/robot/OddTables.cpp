#include "robot/OddTables.h"

#include <set>

#include <nlohmann/json.hpp>

namespace Robot {

namespace {

using Json = nlohmann::ordered_json;

struct Variant {
    std::string change;
    Json value;
};

std::vector<Json> OddValues(const Json& value) {
    if (value.is_boolean()) return {!value.get<bool>(), "Nonsense"};
    if (value.is_number()) return {-1, 0, 1000000000, "Nonsense"};
    if (value.is_string()) return {"", "Nonsense", -1};
    if (!value.is_array()) return {nullptr, "Nonsense"};
    Json twice = value;
    twice.insert(twice.end(), value.begin(), value.end());
    return {Json::array(), twice, nullptr};
}

class Maker {
public:
    std::vector<Variant> VariantsOf(const Json& value, const std::string& path) {
        std::vector<Variant> variants;
        if (value.is_object()) {
            for (const auto& [name, member] : value.items()) {
                auto with = [&, &name = name](const std::string& change, const Json& odd) {
                    Json changed = value;
                    changed[name] = odd;
                    variants.push_back({change, std::move(changed)});
                };
                const std::string field = path.empty() ? name : path + "." + name;
                if (seen_.insert(field).second) {
                    for (const Json& odd : OddValues(member)) {
                        const std::string shown = odd.dump();
                        if (odd != member) with(field + " = " + (shown.size() < 40 ? shown : "twice"), odd);
                    }
                    Json without = value;
                    without.erase(name);
                    variants.push_back({field + " is missing", std::move(without)});
                }
                for (const Variant& deeper : VariantsOf(member, field)) with(deeper.change, deeper.value);
            }
        } else if (value.is_array()) {
            for (size_t i = 0; i < value.size(); ++i) {
                for (Variant& deeper : VariantsOf(value[i], path + "[]")) {
                    Json changed = value;
                    changed[i] = std::move(deeper.value);
                    variants.push_back({std::move(deeper.change), std::move(changed)});
                }
            }
        } else if (value.is_string() && value.get<std::string>().starts_with('{')) {
            const Json inner = Json::parse(value.get<std::string>(), nullptr, false);
            for (const Variant& deeper : VariantsOf(inner, path + "'"))
                variants.push_back({deeper.change, deeper.value.dump()});
        }
        return variants;
    }

private:
    std::set<std::string> seen_;
};

}  // namespace

std::vector<OddTable> MakeOddTables(std::string_view text) {
    std::vector<OddTable> tables;
    for (const Variant& variant : Maker().VariantsOf(Json::parse(text), ""))
        tables.push_back({variant.change, variant.value.dump()});
    return tables;
}

}  // namespace Robot
