#include "engine/assets/ModelLibrary.h"

#include <cstring>
#include <mutex>

namespace Engine {

namespace {

constexpr uint32_t Magic = 0x4C444D51;  // "QMDL"
constexpr uint32_t Version = 2;
constexpr size_t HeaderSize = 3 * sizeof(uint32_t);  // the third is the length of the list of models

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
    const std::vector<uint8_t>& Bytes() const { return bytes_; }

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

ModelLibrary::ModelLibrary(Read read, std::string name) : read_(std::move(read)), name_(std::move(name)) {
    const std::vector<uint8_t> start = read_(0, HeaderSize);
    Reader header(start, name_);
    if (header.Value<uint32_t>() != Magic) header.Fail("this is no model library");
    if (const auto version = header.Value<uint32_t>(); version != Version) {
        header.Fail(fmt::format("version {} was found, {} is read", version, Version));
    }
    const auto length = header.Value<uint32_t>();
    const std::vector<uint8_t> list = read_(HeaderSize, length);
    if (list.size() < length) header.Fail("the file is cut short");
    Reader reader(list, name_);
    const auto models = reader.Value<uint32_t>();
    for (uint32_t i = 0; i < models; ++i) {
        Model& model = models_.emplace_back();
        reader.Values(model.name);
        model.extent = reader.Value<Vec3>();
        model.size = reader.Value<float>();
        reader.Values(model.hull);
        looks_.push_back(reader.Value<Place>());
        looks_.back().from += static_cast<uint32_t>(HeaderSize) + length;
    }
    for (size_t i = 0; i < models_.size(); ++i) byName_.emplace(models_[i].name, i);
}

ModelLibrary ModelLibrary::In(const ContentFolder& content) {
    const std::string name = "things.models";
    auto file = std::make_shared<std::ifstream>(content.Open(name));
    file->seekg(0, std::ios::end);
    const auto end = static_cast<size_t>(file->tellg());
    auto read = [file, end, mutex = std::make_shared<std::mutex>()](size_t from, size_t size) {
        std::scoped_lock lock(*mutex);
        // What a damaged file asks for may be more than there is memory.
        std::vector<uint8_t> bytes(std::min(size, end - std::min(from, end)));
        file->clear();
        file->seekg(static_cast<std::streamoff>(from));
        file->read(reinterpret_cast<char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
        bytes.resize(static_cast<size_t>(file->gcount()));
        return bytes;
    };
    return ModelLibrary(read, name);
}

const Model* ModelLibrary::Find(std::string_view name) const {
    const auto found = byName_.find(name);
    return found == byName_.end() ? nullptr : &models_[found->second];
}

ModelLibrary::Look ModelLibrary::LookOf(const Model& model) const {
    const Place& place = looks_.at(static_cast<size_t>(&model - models_.data()));
    const std::vector<uint8_t> bytes = read_(place.from, place.size);
    Reader reader(bytes, name_);
    Look look;
    std::vector<uint8_t> skin;
    reader.Values(skin);
    look.skin = DecodePicture(skin, model.name);
    const auto levels = reader.Value<uint32_t>();
    if (levels == 0) reader.Fail("a model has no mesh");
    for (uint32_t level = 0; level < levels; ++level) {
        Mesh& mesh = look.levels.emplace_back();
        reader.Values(mesh.vertices);
        reader.Values(mesh.indices);
        mesh.upperIndices = reader.Value<uint32_t>();
        mesh.upperVertices = reader.Value<uint32_t>();
        CheckMesh(reader, mesh);
    }
    return look;
}

std::vector<uint8_t> EncodeModelLibrary(std::span<const Model> models,
                                        std::span<const std::vector<uint8_t>> skins) {
    Writer list, looks, file;
    list.Value(static_cast<uint32_t>(models.size()));
    for (size_t i = 0; i < models.size(); ++i) {
        const Model& model = models[i];
        const auto from = static_cast<uint32_t>(looks.Bytes().size());
        looks.Values(skins[i]);
        looks.Value(static_cast<uint32_t>(model.levels.size()));
        for (const Mesh& mesh : model.levels) {
            looks.Values(mesh.vertices);
            looks.Values(mesh.indices);
            looks.Value(mesh.upperIndices);
            looks.Value(mesh.upperVertices);
        }
        list.Values(model.name);
        list.Value(model.extent);
        list.Value(model.size);
        list.Values(model.hull);
        list.Value(from);
        list.Value(static_cast<uint32_t>(looks.Bytes().size()) - from);
    }
    file.Value(Magic);
    file.Value(Version);
    file.Values(list.Bytes());
    std::vector<uint8_t> bytes = file.Bytes();
    bytes.insert(bytes.end(), looks.Bytes().begin(), looks.Bytes().end());
    return bytes;
}

}  // namespace Engine
