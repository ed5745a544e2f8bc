#include "quarrow/core/time/NtpMessage.h"

#include <fmt/format.h>

#include <stdexcept>

namespace Infrastructure::NtpMessage {
namespace {

constexpr size_t Size = 48;
constexpr size_t SecondsOffset = 40;
constexpr size_t FractionOffset = 44;

uint64_t ReadBigEndian(std::string_view bytes, size_t offset) {
    uint64_t value = 0;
    for (size_t i = 0; i < 4; ++i) value = value << 8 | static_cast<uint8_t>(bytes[offset + i]);
    return value;
}

}  // namespace

std::string MakeRequest() {
    std::string request(Size, '\0');
    request[0] = 0x1B;  // version 3, from a client
    return request;
}

Engine::DateTime ReadTransmitTime(std::string_view answer, std::string_view hostName) {
    int first = answer.empty() ? 0 : static_cast<uint8_t>(answer[0]);
    int leapIndicator = first >> 6, version = first >> 3 & 7, mode = first & 7;
    if (answer.size() != Size || mode != 4 || (version != 3 && version != 4)) {
        throw std::runtime_error(
            "Received message is not a valid size, type, or version for the expected NTP data.");
    }
    if (leapIndicator == 3)
        throw std::runtime_error(fmt::format("NTP server \"{}\" is not synchronized.", hostName));

    // The seconds begin anew every 136 years, in 2036 for the first time.
    uint64_t seconds = ReadBigEndian(answer, SecondsOffset);
    if (seconds < uint64_t(1) << 31) seconds += uint64_t(1) << 32;
    uint64_t milliseconds = seconds * 1000 + (ReadBigEndian(answer, FractionOffset) * 1000 >> 32);
    static const Engine::DateTime Epoch(1900, 1, 1);
    return Engine::DateTime(Epoch.Ticks() +
                            static_cast<int64_t>(milliseconds) * (Engine::DateTime::TicksPerSecond / 1000));
}

}  // namespace Infrastructure::NtpMessage
