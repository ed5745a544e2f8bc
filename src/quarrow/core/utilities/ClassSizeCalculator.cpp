#include "quarrow/core/utilities/ClassSizeCalculator.h"

#include <malloc.h>

#include "quarrow/core/utilities/StringExtensions.h"

namespace Infrastructure {

std::string ClassSizeCalculator::Report(std::string_view type, size_t size,
                                        const std::vector<Member>& members) {
    std::string report = "----------------START DETAILED INFO----------------\n";
    size_t end = 0;  // of the last member within its record
    auto line = [&](std::string_view start, size_t number, const Member& member) {
        const size_t padding = member.offset - end;
        end = member.offset + member.size;
        report += fmt::format("{}{}.Type: {}; Name: {}; Size: {} byte; AddedPadding: {}; CurrentOffset: {}\n",
                              start, number, member.type, member.name, member.size,
                              padding == 0 ? ToColor("0", ColorHex::Green)
                                           : ToColor(fmt::format(" {}", padding), ColorHex::Red),
                              end);
    };
    for (size_t i = 0; i < members.size(); ++i) {
        line("", i + 1, members[i]);
        if (!members[i].members.empty()) {
            const size_t outerEnd = std::exchange(end, 0);
            report += "----\n";
            for (size_t j = 0; j < members[i].members.size(); ++j)
                line("----StructDetail. ", j + 1, members[i].members[j]);
            report +=
                fmt::format("----StructDetail Total.  AddedPadding: {};\n----\n", members[i].size - end);
            end = outerEnd;
        }
        report += "---\n";
    }
    report += "----------------END DETAILED INFO----------------\n";
    return fmt::format("Total size of {} = {} byte (fields: {}) bytes\n{}", type, size, end, report);
}

size_t ClassSizeCalculator::HeapInUse() {
#ifdef __GLIBC__
    const auto heap = mallinfo2();
    return heap.uordblks + heap.hblkhd;
#else
    return 0;
#endif
}

}  // namespace Infrastructure
