// What belongs to the player and not to one game. A player can have two: one in the cloud, and one that was
// begun here before the cloud had answered. They keep one, and what was paid for in the other comes along.
//
// A service that keeps such things in the record implements this and says so in its feature:
//
//     game.Service<PurchaseOfferContainer, IMovesOver>();
#pragma once

namespace Infrastructure {

struct Progress;

class IMovesOver {
public:
    virtual ~IMovesOver() = default;
    // Adds to the record that is kept what only the other one has. Whether that was anything: the application
    // then starts anew from `kept`, so running services needn't be brought up to date.
    virtual bool MoveOver(Progress& kept, const Progress& givenUp) const = 0;
};

}  // namespace Infrastructure
