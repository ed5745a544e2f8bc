#include "engine/ui/TextInput.h"

#include "engine/base/Text.h"
#include "engine/platform/Display.h"
#include "engine/ui/Image.h"
#include "engine/ui/Place.h"
#include "engine/ui/UiSystem.h"

namespace Engine {
namespace {

constexpr float BlinkSeconds = 0.5f;

// Where a character begins in UTF-8.
size_t ByteOf(std::string_view text, int character) {
    size_t at = 0;
    while (character > 0 && at < text.size()) {
        ++at;
        while (at < text.size() && (static_cast<uint8_t>(text[at]) & 0xC0) == 0x80) ++at;
        --character;
    }
    return at;
}

int CharactersIn(std::string_view text) {
    return static_cast<int>(
        std::ranges::count_if(text, [](char c) { return (static_cast<uint8_t>(c) & 0xC0) != 0x80; }));
}

std::string Encode(char32_t c) {
    auto tail = [c](int shift) { return static_cast<char>(0x80 | (c >> shift & 63)); };
    if (c < 0x80) return {static_cast<char>(c)};
    if (c < 0x800) return {static_cast<char>(0xC0 | c >> 6), tail(0)};
    if (c < 0x10000) return {static_cast<char>(0xE0 | c >> 12), tail(6), tail(0)};
    return {static_cast<char>(0xF0 | c >> 18), tail(12), tail(6), tail(0)};
}

}  // namespace

void TextInput::SetText(std::string text) {
    if (value_ == text) return;
    value_ = std::move(text);
    caret_ = std::min(caret_, CharactersIn(value_));
    Show();
    OnValueChanged.Raise(value_);
}

void TextInput::Focus() {
    if (isFocused_ || !IsInteractable()) return;
    if (TextInput* other = shown_->Ui().Focused()) other->EndEdit();
    isFocused_ = true;
    caret_ = CharactersIn(value_);
    shown_->Ui().SetFocused(this);
    Show();
}

void TextInput::EndEdit() {
    if (!isFocused_) return;
    isFocused_ = false;
    if (shown_ && shown_->Ui().Focused() == this) shown_->Ui().SetFocused(nullptr);
    Show();
    OnEndEdit.Raise(value_);
}

void TextInput::OnPointerClick(PointerEvent& event) {
    Focus();
    if (!isFocused_) return;
    const RectTransform& rect = shown_->GetRectTransform();
    MoveCaret(shown_->Letters()->CharacterAt(rect.PointToLocal(Vec3(event.position, 0)).x -
                                             rect.GetRect().min.x - TextLeft()));
}

void TextInput::Type(const InputEvent& event) {
    if (event.kind == InputEvent::Kind::Text) {
        Insert(event.text);
        return;
    }
    switch (event.key) {
        case Key::Enter:
        case Key::Escape:
        case Key::Tab:
            EndEdit();
            break;
        case Key::Backspace:
            Erase(caret_ - 1);
            break;
        case Key::Delete:
            Erase(caret_);
            break;
        case Key::Left:
            MoveCaret(caret_ - 1);
            break;
        case Key::Right:
            MoveCaret(caret_ + 1);
            break;
        case Key::Home:
            MoveCaret(0);
            break;
        case Key::End:
            MoveCaret(CharactersIn(value_));
            break;
        default:
            break;
    }
}

void TextInput::Insert(std::string_view typed) {
    std::string text = value_;
    while (!typed.empty()) {
        char32_t character = TakeCharacter(typed);
        if (characterLimit_ > 0 && CharactersIn(text) >= characterLimit_) break;
        if (validator_) character = validator_(text, caret_, character);
        if (character < U' ') continue;
        text.insert(ByteOf(text, caret_), Encode(character));
        ++caret_;
    }
    SetText(std::move(text));
}

void TextInput::Erase(int index) {
    if (index < 0 || index >= CharactersIn(value_)) return;
    std::string text = value_;
    size_t from = ByteOf(text, index);
    text.erase(from, ByteOf(text, index + 1) - from);
    caret_ = index;
    SetText(std::move(text));
}

void TextInput::MoveCaret(int to) {
    caret_ = std::clamp(to, 0, CharactersIn(value_));
    blink_ = 0;
    Show();
}

float TextInput::TextLeft() const {
    float free = shown_->GetRectTransform().Size().x - shown_->Letters()->Size().x;
    AlignX align = shown_->Look().alignX;
    return align == AlignX::Left ? 0 : align == AlignX::Center ? free / 2 : free;
}

void TextInput::Show() {
    if (!shown_) return;
    shown_->SetText(value_);
    if (placeholder_) placeholder_->SetEnabled(value_.empty() && !isFocused_);
    if (!caretMark_) {
        if (!isFocused_) return;
        SceneObject& mark = shown_->Object().AddChild("Caret");
        caretMark_ = mark.Add<Image>();
        caretMark_->SetRaycastTarget(false);
        caretMark_->SetColor(shown_->Look().fill.top);
    }
    caretMark_->SetEnabled(isFocused_);
    if (!isFocused_) return;
    float size = shown_->Style().size;
    Place(caretMark_->Object())
        .Size(std::max(size * 0.06f, 2.0f), size * 1.1f)
        .Stand(Spot::Left, Spot::Middle, {TextLeft() + shown_->Letters()->CaretX(caret_), 0});
}

void TextInput::Update() {
    if (!isFocused_ || !caretMark_) return;
    blink_ = std::fmod(blink_ + GetWorld().Clock().UnscaledDelta(), BlinkSeconds * 2);
    caretMark_->SetAlpha(blink_ < BlinkSeconds ? 1 : 0);
}

void TextInput::OnDisabled() {
    EndEdit();
    Selectable::OnDisabled();
}

}  // namespace Engine
