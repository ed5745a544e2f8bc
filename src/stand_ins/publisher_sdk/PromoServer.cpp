#include "stand_ins/publisher_sdk/PromoServer.h"

#include "engine/assets/ContentFolder.h"
#include "engine/net/Encoding.h"

namespace StandIns {

Engine::LocalAnswer PromoServer::Handle(const Engine::HttpRequest& request) const {
    auto url = Engine::SplitUrl(request.url);
    std::string path = url ? url->path : "";
    std::optional<std::string> body;
    if (!folder_.empty())
        body = Engine::ContentFolder(folder_).TryReadText(path == "/promo/v1" ? "feed.json"
                                                                              : path.substr(!path.empty()));
    Engine::LocalAnswer answer;
    answer.status = 200;
    answer.body = body.value_or(path == "/promo/v1" ? R"({"lines": []})" : "");
    return answer;
}

}  // namespace StandIns
