// The server of the game's remote content in small: it offers the files of a folder, as they are at the
// moment.
#pragma once

#include <string>

#include "engine/net/LocalNetwork.h"

namespace StandIns {

class ContentServer {
public:
    explicit ContentServer(std::string folder) : folder_(std::move(folder)) {}

    Engine::LocalAnswer Handle(const Engine::HttpRequest& request) const;

private:
    std::string folder_;
};

}  // namespace StandIns
