// The stand-in game server as a program of its own, for several players or a test over real connections.
// Reads commands from standard input, one a line (LocalServer::Command tells them), and ends with it.
#include <charconv>
#include <cstdio>
#include <iostream>

#include "stand_ins/game_server/Listener.h"

namespace {

constexpr const char* Help = R"(Usage: ./run --server [OPTION...]

Runs the stand-in game server on this machine's loopback interface.

  --port N         port for players (7350)
  --time-port N    UDP port for time queries (the number of the players' port)
  --data FILE      keep accounts and scores in FILE (without it they are forgotten at the end)
  --server-key K   the key that clients have to show
  --app-key K      the application's key
  --help           show this text

Commands on standard input, one a line, end with the input:
  clock SECONDS    move the server's clock: leaderboard periods end, letters are written
  answer METHOD PATH [status N] [body JSON] [delay SECONDS] [drop] [gzip|deflate] [times N]
  refuse WORD      censor display names that contain WORD
  log              the requests since last asked
)";

bool ReadPort(const std::string& text, int& port) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), port);
    return error == std::errc() && end == text.data() + text.size() && port >= 0 && port < 65536;
}

}  // namespace

int main(int count, char** arguments) {
    StandIns::LocalServerSettings settings{.serverKey = QUARROW_SERVER_KEY, .appKey = QUARROW_APP_KEY};
    StandIns::ListenerSettings listening{.port = 7350, .timePort = -1};
    for (int i = 1; i < count; ++i) {
        std::string option = arguments[i];
        if (option == "--help") {
            std::fputs(Help, stdout);
            return 0;
        }
        std::string value = i + 1 < count ? arguments[++i] : "";
        bool known = !value.empty();
        if (option == "--port") {
            known = ReadPort(value, listening.port);
        } else if (option == "--time-port") {
            known = ReadPort(value, listening.timePort);
        } else if (option == "--data") {
            settings.file = value;
        } else if (option == "--server-key") {
            settings.serverKey = value;
        } else if (option == "--app-key") {
            settings.appKey = value;
        } else {
            known = false;
        }
        if (!known) {
            std::cerr << "unknown or incomplete option " << option << "; --help lists them all\n";
            return 2;
        }
    }
    try {
        StandIns::LocalServer server(settings);
        StandIns::Listener listener(server, listening);
        std::cout << "port " << listener.Port() << ", time port " << listener.TimePort() << std::endl;
        for (std::string line; std::getline(std::cin, line);) std::cout << server.Command(line) << std::endl;
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 2;
    }
}
