#include "engine/tasks/Cancellation.h"

#include "engine/tasks/TaskLoop.h"

namespace Engine {

void CancellationToken::ThrowIfCancelled() const {
    if (IsCancelled()) throw OperationCancelled(*this);
}

Subscription CancellationToken::Register(std::function<void()> callback) const {
    if (IsCancelled()) {
        callback();
        return {};
    }
    return state_ ? state_->OnCancel.Subscribe(std::move(callback)) : Subscription();
}

CancellationSource::CancellationSource(std::initializer_list<CancellationToken> linked)
    : CancellationSource() {
    for (const CancellationToken& token : linked) {
        links_ += token.Register([weak = std::weak_ptr(state_)] {
            if (auto state = weak.lock()) Cancel(state);
        });
    }
}

void CancellationSource::Cancel(const std::shared_ptr<CancellationToken::State>& state) {
    if (state->cancelled) return;
    auto keep = state;
    keep->cancelled = true;
    keep->OnCancel.Raise();
    keep->OnCancel.Clear();
}

void CancellationSource::CancelAfter(float seconds) const {
    TaskLoop::Current().CallAfter(seconds, [weak = std::weak_ptr(state_)] {
        if (auto state = weak.lock()) Cancel(state);
    });
}

}  // namespace Engine
