// A line of text to type into. A tap puts the cursor there; Enter, Escape or a tap elsewhere ends the typing.
#pragma once

#include <functional>

#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace Engine {

struct InputEvent;

class TextInput final : public Selectable, public IPointerClickListener {
public:
    // Asked for each typed character with the text so far and the place in it (in characters). Answers the
    // character to take, which may be another one, or 0 to refuse it.
    using Validator = std::function<char32_t(const std::string& text, int index, char32_t character)>;

    // Shows what is typed in `shown`, and `placeholder` while there is nothing.
    explicit TextInput(Text& shown, Text* placeholder = nullptr) : shown_(shown), placeholder_(placeholder) {}

    Event<const std::string&> OnValueChanged;
    Event<const std::string&> OnEndEdit;

    const std::string& Value() const { return value_; }
    void SetText(std::string text);
    void SetValidator(Validator validator) { validator_ = std::move(validator); }
    // In characters; 0 for no limit.
    void SetCharacterLimit(int limit) { characterLimit_ = limit; }

    bool IsFocused() const { return isFocused_; }
    void Focus();
    void EndEdit();

    // Typed text and keys, from UiInput.
    void Type(const InputEvent& event);

    void OnPointerClick(PointerEvent& event) override;
    void Update() override;
    void OnDisabled() override;

private:
    void Insert(std::string_view typed);
    void Erase(int index);
    void MoveCaret(int to);
    void Show();
    // From the shown text's left edge to its first letter.
    float TextLeft() const;

    Ref<Text> shown_;
    Ref<Text> placeholder_;
    Ref<Graphic> caretMark_;
    Validator validator_;
    std::string value_;
    int characterLimit_ = 0;
    int caret_ = 0;
    float blink_ = 0;
    bool isFocused_ = false;
};

}  // namespace Engine
