// What a request comes back with: the raw answer, its text and, for a typed response, the record read from
// it.
#pragma once

#include <optional>
#include <string>

#include "engine/json/JsonWriter.h"
#include "engine/net/HttpMessage.h"

namespace Velmora::Services::Responses {

template <class T = void>
class HttpResponseBase;

template <>
class HttpResponseBase<void> {
public:
    virtual ~HttpResponseBase() = default;

    Engine::HttpResponse message;
    // The whole body.
    std::string content;

    // Takes the body out of the message and reads it. Throws Engine::JsonError when it does not fit.
    virtual void DeconstructMessage(const Engine::JsonStyle&) { content = std::move(message.body); }
    // Reads a body that was kept from an earlier answer instead.
    virtual void FillFromJSON(const std::string&, const Engine::JsonStyle&) {}
    // For responses whose callers want to know whether a list has changed.
    virtual void CalculateHash() {}
};

template <class T>
class HttpResponseBase : public HttpResponseBase<> {
public:
    // Empty when the body was empty or null.
    std::optional<T> result;

    void DeconstructMessage(const Engine::JsonStyle& style) override {
        HttpResponseBase<>::DeconstructMessage(style);
        result = GetParsedValue(content, style);
    }
    void FillFromJSON(const std::string& text, const Engine::JsonStyle& style) override {
        content = text;
        result = GetParsedValue(text, style);
    }

private:
    // Defined in ParseResponse.h. The catalogue's responses are compiled once, in Responses.cpp.
    static std::optional<T> GetParsedValue(const std::string& text, const Engine::JsonStyle& style);
};

// A text stays as it came, a JSON text with its quotation marks.
template <>
inline std::optional<std::string> HttpResponseBase<std::string>::GetParsedValue(const std::string& text,
                                                                                const Engine::JsonStyle&) {
    return text;
}

}  // namespace Velmora::Services::Responses
