// Puts a LocalServer behind sockets, so that it can be reached over real connections: HTTP, the realtime
// socket at
// "/ws", and time queries. Listens on the loopback interface unless told otherwise.
#pragma once

#include <memory>
#include <string>

#include "stand_ins/game_server/LocalServer.h"

namespace StandIns {

struct ListenerSettings {
    std::string address = "127.0.0.1";
    int port = 0;      // any free one
    int timePort = 0;  // for time queries, over UDP; -1 for the number of the other one
    // Both in PEM form; with them the server speaks TLS.
    std::string certificate;
    std::string privateKey;
};

class Listener {
public:
    // Throws std::runtime_error when a port is taken.
    Listener(LocalServer& server, ListenerSettings settings = {});
    // Breaks off what is open.
    ~Listener();

    int Port() const;
    int TimePort() const;

private:
    class Connections;
    std::unique_ptr<Connections> connections_;
};

}  // namespace StandIns
