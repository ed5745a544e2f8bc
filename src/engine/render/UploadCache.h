// Keeps what was uploaded for a mesh or a picture as long as the original is still in use.
#pragma once

#include <memory>
#include <unordered_map>

namespace Engine {

template <class Original, class Uploaded>
class UploadCache {
public:
    // `upload` makes the card's copy of an original that is seen for the first time.
    template <class Upload>
    Uploaded& Get(const std::shared_ptr<const Original>& original, Upload&& upload) {
        auto it = entries_.find(original.get());
        if (it == entries_.end())
            it = entries_.emplace(original.get(), Entry{original, upload(*original)}).first;
        return it->second.uploaded;
    }
    // Once a frame or less often.
    void Sweep() {
        std::erase_if(entries_, [](const auto& entry) { return entry.second.original.use_count() == 1; });
    }

private:
    struct Entry {
        std::shared_ptr<const Original> original;
        Uploaded uploaded;
    };
    std::unordered_map<const Original*, Entry> entries_;
};

}  // namespace Engine
