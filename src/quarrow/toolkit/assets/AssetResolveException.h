// Why an asset can't be had, in one line: who asked, for which key and type, and what went wrong. Thrown from
// a catch block it keeps the error that it stands for, which the log then names too.
#pragma once

#include <exception>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>

namespace Infrastructure {

class AssetResolveException : public std::runtime_error, public std::nested_exception {
public:
    AssetResolveException(std::string_view requesterTag, std::string key, const std::type_info& assetType,
                          std::string message);

    const std::string& RequesterTag() const { return requesterTag_; }
    const std::string& Key() const { return key_; }
    const std::type_info& AssetType() const { return assetType_; }
    // The bare message.
    const std::string& BodyText() const { return bodyText_; }

private:
    std::string requesterTag_;
    std::string key_;
    const std::type_info& assetType_;
    std::string bodyText_;
};

}  // namespace Infrastructure
