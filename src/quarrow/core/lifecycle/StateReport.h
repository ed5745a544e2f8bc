// What a player could tell at this moment, for tests and scripts that play the game. A service that knows
// something of it writes its members; what does not exist just now is left out.
//
//     void ReportState(Engine::JsonWriter& json) override { json.Name("secondsLeft").Value(timeLeft_); }
#pragma once

namespace Engine {
class JsonWriter;
}

namespace Infrastructure {

class IStateReporter {
public:
    virtual ~IStateReporter() = default;
    virtual void ReportState(Engine::JsonWriter& json) const = 0;
};

}  // namespace Infrastructure
