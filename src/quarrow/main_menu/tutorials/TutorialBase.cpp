/*
 * Runs a tutorial's steps in a task scope and raises OnComplete only after PlayAsync has finished,
 * so a stopped tutorial never reports success.
 */
#include "quarrow/main_menu/tutorials/TutorialBase.h"

namespace Features::Tutorials {

void TutorialBase::Start() {
    steps_.Run(PlayToTheEndAsync());
}

Engine::Task<> TutorialBase::PlayToTheEndAsync() {
    co_await PlayAsync();
    OnComplete.Raise();
}

}  // namespace Features::Tutorials
