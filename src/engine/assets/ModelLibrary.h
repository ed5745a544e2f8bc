// Every model of the game and the skins they wear, in one file that the bake tool writes and the game reads
// once at its start. Meshes are ready in memory at once; skins stay packed, since a level wears only a few
// dozen of them: the renderer unpacks those (about half a millisecond each) and lets go of them afterwards.
#pragma once

#include <unordered_map>

#include "engine/assets/Model.h"
#include "engine/assets/Picture.h"

namespace Engine {

class ModelLibraryError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

class ModelLibrary {
public:
    ModelLibrary() = default;
    // Throws ModelLibraryError for a file that is cut short or of another version.
    ModelLibrary(std::vector<uint8_t> file, const std::string& name);
    ModelLibrary(ModelLibrary&&) = default;
    ModelLibrary& operator=(ModelLibrary&&) = default;

    const std::vector<Model>& Models() const { return models_; }
    const Model* Find(std::string_view name) const;  // null when there is none

    int SkinCount() const { return static_cast<int>(skins_.size()); }
    Picture Skin(int layer) const;  // all opaque

private:
    std::string name_;
    std::vector<Model> models_;
    std::unordered_map<std::string_view, size_t> byName_;
    int skinSize_ = 0;
    std::vector<std::vector<uint8_t>> skins_;
};

// The file's bytes. `skins` are packed pictures (EncodeWebp), one for each texture layer.
std::vector<uint8_t> EncodeModelLibrary(std::span<const Model> models, int skinSize,
                                        std::span<const std::vector<uint8_t>> skins);

}  // namespace Engine
