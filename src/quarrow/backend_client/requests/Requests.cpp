#include "quarrow/backend_client/requests/AuthenticationRequests.h"
#include "quarrow/backend_client/requests/DescribeRequest.h"
#include "quarrow/backend_client/requests/GroupRequests.h"
#include "quarrow/backend_client/requests/LiveContentRequests.h"

namespace Velmora::Services::Requests::Http {

std::string GetPathName(const AuthInfo& info) {
    std::string name = Engine::EnumName(static_cast<AuthenticationType>(info.index()));
    for (char& c : name) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return name;
}

std::string ToBodyText(const AuthInfo& info) {
    return std::visit([](const auto& chosen) { return Engine::ToJson(chosen, Engine::JsonStyle::Body); },
                      info);
}

std::string FilterQuery::ToText() const {
    return Engine::ToJson(*this, Engine::JsonStyle::Plain);
}

void FulfillResourceReqRequest::ValidateRequest() const {
    if (requestBody.amount <= 0) throw Exceptions::ArgumentException("Amount");
}

void GetServiceHostRequest::ValidateRequest() const {
    if (serviceName.empty())
        throw Exceptions::ArgumentNullException("ServiceName", "ServiceName cannot be null or empty.");
}

}  // namespace Velmora::Services::Requests::Http
