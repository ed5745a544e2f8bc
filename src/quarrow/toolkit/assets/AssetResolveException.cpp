#include "quarrow/toolkit/assets/AssetResolveException.h"

#include <fmt/format.h>

#include "engine/base/TypeName.h"

namespace Infrastructure {
namespace {

std::string FormatMessage(std::string_view tag, std::string_view key, const std::type_info& type,
                          std::string_view message) {
    std::string keyPart = key.empty() ? "" : fmt::format("Key: '{}'. ", key);
    return fmt::format("[{}] Msg: '{}'. {}AssetTypeRequested: '{}'", tag, message, keyPart,
                       Engine::ShortTypeName(type));
}

}  // namespace

AssetResolveException::AssetResolveException(std::string_view requesterTag, std::string key,
                                             const std::type_info& assetType, std::string message)
    : std::runtime_error(FormatMessage(requesterTag, key, assetType, message)),
      requesterTag_(requesterTag),
      key_(std::move(key)),
      assetType_(assetType),
      bodyText_(std::move(message)) {}

}  // namespace Infrastructure
