// The 48 bytes with which a time server is asked, and what may be believed of the answer.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/DateTime.h"

namespace Infrastructure::NtpMessage {

constexpr int Port = 123;

std::string MakeRequest();
// When the server sent its answer. Throws std::runtime_error for anything that is no answer of a synchronised
// server.
Engine::DateTime ReadTransmitTime(std::string_view answer, std::string_view hostName);

}  // namespace Infrastructure::NtpMessage
