// Runs the game in measured time until the player leaves.
#pragma once

namespace App {

class Application;

void RunInWindow(Application& application);

}  // namespace App
