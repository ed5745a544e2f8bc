// A part of the save record whose type is only declared where the record is: a header that names the record
// needs no header of the features. There is always an object inside, and it stays where it is: services hold
// on to it. Progress.cpp makes each section whole.
#pragma once

#include <memory>

namespace Engine {
class JsonNode;
class JsonWriter;
}  // namespace Engine

namespace Infrastructure {

template <class T>
class Section {
public:
    Section();
    ~Section();
    Section(Section&& other) noexcept;
    Section& operator=(Section&& other) noexcept;

    T& operator*() const { return *value_; }
    T* operator->() const { return value_; }

    void WriteJson(Engine::JsonWriter& writer) const;
    void ReadJson(Engine::JsonNode node);

private:
    T* value_;
};

}  // namespace Infrastructure
