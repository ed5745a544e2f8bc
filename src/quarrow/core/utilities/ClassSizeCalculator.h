// Tells where the bytes of a record go. Nothing in the game uses it: add it while you look for waste.
//
//     Log::Info("{}", ClassSizeCalculator::CalculateClassSize<MissionSlotState>());    // member by member
//     auto [all, each] = ClassSizeCalculator::GetSizeByTotalMemory<MissionSlotState>();
//
// Members that Fields() doesn't name count as padding.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/TypeName.h"
#include "engine/json/JsonFields.h"

namespace Infrastructure {

class ClassSizeCalculator {
public:
    template <Engine::JsonRecordType T>
    static std::string CalculateClassSize() {
        return Report(Engine::ShortTypeName<T>(), sizeof(T), MembersOf<T>());
    }

    // Bytes of 50,000 new ones and of each, with what they hold on the heap. 0 where the C library can't tell.
    template <class T>
    static std::pair<size_t, size_t> GetSizeByTotalMemory() {
        constexpr size_t count = 50000;
        const size_t before = HeapInUse();
        const std::vector<T> instances(count);
        const size_t difference = HeapInUse() - before;
        return {difference, difference / count};
    }

private:
    struct Member {
        std::string_view type, name;
        size_t offset, size;
        std::vector<Member> members;  // of a record within
    };

    template <class T>
    static std::vector<Member> MembersOf() {
        std::vector<Member> members;
        const T record{};
        auto add = [&]<class Field>(const Field& field) {
            if constexpr (requires { field.member; }) {
                const auto& member = record.*field.member;
                using M = std::remove_cvref_t<decltype(member)>;
                const size_t offset =
                    reinterpret_cast<const char*>(&member) - reinterpret_cast<const char*>(&record);
                members.push_back({Engine::ShortTypeName<M>(), field.name, offset, sizeof(M), {}});
                if constexpr (Engine::JsonRecordType<M>) members.back().members = MembersOf<M>();
            }
        };
        Engine::FieldsOf<T>::Fields()(add);
        std::ranges::sort(members, {}, &Member::offset);
        return members;
    }
    static std::string Report(std::string_view type, size_t size, const std::vector<Member>& members);
    static size_t HeapInUse();
};

}  // namespace Infrastructure
