// Every model of the game, in one file that the bake tool writes. The game reads names, sizes and collision
// shapes at its start; what is seen of a model stays in the file until a level shows it.
#pragma once

#include <functional>
#include <unordered_map>

#include "engine/assets/ContentFolder.h"
#include "engine/assets/Model.h"
#include "engine/assets/Picture.h"

namespace Engine {

class ModelLibraryError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

class ModelLibrary {
public:
    // A part of the file; less where it ends before. Several threads may ask at once.
    using Read = std::function<std::vector<uint8_t>(size_t from, size_t size)>;
    struct Look {
        std::vector<Mesh> levels;
        Picture skin;  // all opaque
    };

    ModelLibrary() = default;
    // Throws ModelLibraryError for a file that is cut short or of another version.
    ModelLibrary(Read read, std::string name);
    // The one that ships with the game.
    static ModelLibrary In(const ContentFolder& content);
    ModelLibrary(ModelLibrary&&) = default;
    ModelLibrary& operator=(ModelLibrary&&) = default;

    const std::vector<Model>& Models() const { return models_; }
    const Model* Find(std::string_view name) const;  // null when there is none
    // Of one of the models above. Reads it anew each time, in about half a millisecond, on any thread.
    Look LookOf(const Model& model) const;

private:
    struct Place {
        uint32_t from = 0;
        uint32_t size = 0;
    };

    Read read_;
    std::string name_;
    std::vector<Model> models_;
    std::vector<Place> looks_;  // of each model
    std::unordered_map<std::string_view, size_t> byName_;
};

// The file's bytes. `skins` are packed pictures (EncodeWebp), one for each model.
std::vector<uint8_t> EncodeModelLibrary(std::span<const Model> models,
                                        std::span<const std::vector<uint8_t>> skins);

}  // namespace Engine
