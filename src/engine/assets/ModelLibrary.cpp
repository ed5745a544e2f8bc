#include "engine/assets/ModelLibrary.h"

#include <cstring>

namespace Engine {

namespace {

constexpr uint32_t Magic = 0x4C444D51;  // "QMDL"
constexpr uint32_t Version = 1;

class Writer {
public:
    template <class T>
    void Value(const T& value) {
        static_assert(std::is_trivially_copyable_v<T>);
        const auto* bytes = reinterpret_cast<const uint8_t*>(&value);
        bytes_.insert(bytes_.end(), bytes, bytes + sizeof(T));
    }
    template <class List>
    void Values(const List& list) {
        Value(static_cast<uint32_t>(list.size()));
        const auto* bytes = reinterpret_cast<const uint8_t*>(list.data());
        bytes_.insert(bytes_.end(), bytes, bytes + list.size() * sizeof(*list.data()));
    }
    std::vector<uint8_t> Take() { return std::move(bytes_); }

private:
    std::vector<uint8_t> bytes_;
};

// Every length is held against what is left of the file before memory is taken for it.
class Reader {
public:
    Reader(std::span<const uint8_t> bytes, const std::string& name) : bytes_(bytes), name_(name) {}

    template <class T>
    T Value() {
        T value;
        std::memcpy(&value, Take(sizeof(T)).data(), sizeof(T));
        return value;
    }
    template <class List>
    void Values(List& list) {
        const size_t count = Value<uint32_t>();
        const size_t size = sizeof(*list.data());
        const auto bytes = Take(count * size);
        list.resize(count);
        if (count > 0) std::memcpy(list.data(), bytes.data(), bytes.size());
    }
    [[noreturn]] void Fail(std::string_view what) const {
        throw ModelLibraryError(fmt::format("Model library {}: {}", name_, what));
    }

private:
    std::span<const uint8_t> Take(size_t size) {
        if (size > bytes_.size()) Fail("the file is cut short");
        const auto taken = bytes_.first(size);
        bytes_ = bytes_.subspan(size);
        return taken;
    }

    std::span<const uint8_t> bytes_;
    const std::string& name_;
};

void CheckMesh(const Reader& reader, const Mesh& mesh) {
    const size_t vertices = mesh.vertices.size();
    const bool sound = std::ranges::all_of(mesh.indices, [&](uint16_t index) { return index < vertices; });
    if (!sound || mesh.upperIndices > mesh.indices.size() || mesh.upperVertices > vertices) {
        reader.Fail("a mesh names vertices that it doesn't have");
    }
}

}  // namespace

ModelLibrary::ModelLibrary(std::vector<uint8_t> file, const std::string& name) : name_(name) {
    Reader reader(file, name);
    if (reader.Value<uint32_t>() != Magic) reader.Fail("this is no model library");
    if (const auto version = reader.Value<uint32_t>(); version != Version) {
        reader.Fail(fmt::format("version {} was found, {} is read", version, Version));
    }
    skinSize_ = reader.Value<int32_t>();
    const auto skins = reader.Value<uint32_t>();
    for (uint32_t i = 0; i < skins; ++i) reader.Values(skins_.emplace_back());
    const auto models = reader.Value<uint32_t>();
    for (uint32_t i = 0; i < models; ++i) {
        Model& model = models_.emplace_back();
        reader.Values(model.name);
        model.extent = reader.Value<Vec3>();
        model.size = reader.Value<float>();
        model.textureLayer = reader.Value<int32_t>();
        if (model.textureLayer < 0 || model.textureLayer >= SkinCount()) reader.Fail("a model has no skin");
        reader.Values(model.hull);
        const auto levels = reader.Value<uint32_t>();
        for (uint32_t level = 0; level < levels; ++level) {
            Mesh& mesh = model.levels.emplace_back();
            reader.Values(mesh.vertices);
            reader.Values(mesh.indices);
            mesh.upperIndices = reader.Value<uint32_t>();
            mesh.upperVertices = reader.Value<uint32_t>();
            CheckMesh(reader, mesh);
        }
    }
    for (size_t i = 0; i < models_.size(); ++i) byName_.emplace(models_[i].name, i);
}

const Model* ModelLibrary::Find(std::string_view name) const {
    const auto found = byName_.find(name);
    return found == byName_.end() ? nullptr : &models_[found->second];
}

Picture ModelLibrary::Skin(int layer) const {
    Picture skin =
        DecodePicture(skins_.at(static_cast<size_t>(layer)), fmt::format("{}, skin {}", name_, layer));
    if (skin.width != skinSize_ || skin.height != skinSize_) {
        throw ModelLibraryError(fmt::format("Model library {}: skin {} has {} x {} pixels instead of {}",
                                            name_, layer, skin.width, skin.height, skinSize_));
    }
    return skin;
}

std::vector<uint8_t> EncodeModelLibrary(std::span<const Model> models, int skinSize,
                                        std::span<const std::vector<uint8_t>> skins) {
    Writer writer;
    writer.Value(Magic);
    writer.Value(Version);
    writer.Value(static_cast<int32_t>(skinSize));
    writer.Value(static_cast<uint32_t>(skins.size()));
    for (const auto& skin : skins) writer.Values(skin);
    writer.Value(static_cast<uint32_t>(models.size()));
    for (const Model& model : models) {
        writer.Values(model.name);
        writer.Value(model.extent);
        writer.Value(model.size);
        writer.Value(static_cast<int32_t>(model.textureLayer));
        writer.Values(model.hull);
        writer.Value(static_cast<uint32_t>(model.levels.size()));
        for (const Mesh& mesh : model.levels) {
            writer.Values(mesh.vertices);
            writer.Values(mesh.indices);
            writer.Value(mesh.upperIndices);
            writer.Value(mesh.upperVertices);
        }
    }
    return writer.Take();
}

}  // namespace Engine
