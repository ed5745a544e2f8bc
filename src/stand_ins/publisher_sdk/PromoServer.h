// The publisher's list of recommendations in small: the file feed.json of a folder, and the pictures beside
// it. An empty folder recommends nothing. Publisher::onCall tells of each impression and click.
#pragma once

#include <string>

#include "engine/net/LocalNetwork.h"

namespace StandIns {

class PromoServer {
public:
    explicit PromoServer(std::string folder) : folder_(std::move(folder)) {}

    Engine::LocalAnswer Handle(const Engine::HttpRequest& request) const;

private:
    std::string folder_;
};

}  // namespace StandIns
