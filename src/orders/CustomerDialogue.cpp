/*
 * Plays a conversation in which pictures slide in from beside the screen, lines appear one by one,
 * and a button ends the row. Begin() ends the talk before, puts the parts back at their start and
 * then runs Talk(), which a derived class builds from the slides, EnterCustomer() and Say(). Say()
 * returns at once: from there the tweens' callbacks and the skip button carry the lines on,
 * sharing the list, the index of the current line and the last button.
 */
#include "orders/CustomerDialogue.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/data/levels/CustomerInfo.h"
#include "core/interfaces/ICustomerDataProvider.h"
#include "platform/motion/Tween.h"

namespace UI::Screens {

namespace {
constexpr float slideTime = 0.5f;                                         // sec
constexpr glm::vec2 bgWhiteStart{-1663, -1308}, bgMainStart{1901, -511};  // beside the screen
constexpr glm::vec2 characterStart{-1057, -717}, customerNameStart{-941, -1116};
}  // namespace

glm::vec2 CustomerDialogue::Beside(glm::vec2 place) const {
    constexpr float usual = 1600;  // of the backgrounds, which grow with the window
    // The shift goes outward on either side. At a width of 2000 it is 400, so -1663 becomes -2063
    // and 1901 becomes 2301; up to 1600 nothing moves.
    place.x += std::copysign(std::max(bgWhite->Width() - usual, 0.0f), place.x);
    return place;
}

void CustomerDialogue::OnEnabled() { Listen(skipButton->onClick, &CustomerDialogue::ShowNextLine); }

void CustomerDialogue::Begin() {
    _talk.Renew();
    bgWhite->SetAnchoredPosition(Beside(bgWhiteStart));
    bgMain->SetAnchoredPosition(Beside(bgMainStart));
    characterImageTransform->SetAnchoredPosition(Beside(characterStart));
    customerNameArea->SetAnchoredPosition(Beside(customerNameStart));
    // A line of the talk before could still be on its way, and its tweens would write over the
    // values set below.
    Tween::KillAll(messageBox);
    Tween::KillAll(messageText);
    messageBox->SetFillAmount(0);
    messageText->SetText("");
    messageText->SetAlpha(0);
    skipButton->Object().SetActive(false);
    for (const Ref<QXButton> last : LastButtons()) last->Object().SetActive(false);
    Talk(_talk.Token()).Forget();
}

Tween CustomerDialogue::Slide(RectTransform& part, glm::vec2 to, float seconds) {
    // A part that is called back halfway turns round from where it is, with no older slide pulling
    // at it.
    Tween::KillAll(&part);
    return Tween::Value(&part, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, to,
                        seconds);
}

void CustomerDialogue::SlideBackgrounds(bool in) const {
    Slide(*bgWhite, in ? bgWhiteEndPos : Beside(bgWhiteStart), slideTime);
    Slide(*bgMain, in ? bgMainEndPos : Beside(bgMainStart), slideTime);
}

Tween CustomerDialogue::SlideCharacter(bool in) const {
    Slide(*customerNameArea, in ? customerNameEndPos : Beside(customerNameStart), slideTime);
    // Name and picture take the same time, so waiting for the picture covers both.
    return Slide(*characterImageTransform, in ? characterImageEndPos : Beside(characterStart), slideTime);
}

const CustomerInfo* CustomerDialogue::Customer() const { return customerData->GetCustomerData(); }

Task<> CustomerDialogue::EnterCustomer(std::vector<Line> lines, Ref<QXButton> last, CancelToken token) {
    std::vector<std::string> texts;
    if (const CustomerInfo* customer = Customer()) {
        characterImage->SetSprite(customer->CustomerSprite);
        customerNameText->SetText(customer->CustomerName);
        customerTitleText->SetText('"' + customer->CustomerTitle + '"');
        // The texts are copied before the wait, so the customer's data is not needed after it.
        for (const Line line : lines) texts.push_back(customer->*line);
        co_await SlideCharacter(true).Wait(token);
    }
    Say(std::move(texts), *last);
}

void CustomerDialogue::Say(std::vector<std::string> lines, QXButton& last) {
    // Has to happen before the lines are counted, or an empty last one would hold back the button
    // for a blank message.
    std::erase(lines, "");
    _lines = std::move(lines);
    _line = 0;
    _last = &last;
    if (_lines.empty()) return ShowLastButton();
    ShowLine();
}

void CustomerDialogue::ShowLine() {
    Tween::KillAll(messageBox);
    Tween::KillAll(messageText);
    messageText->SetAlpha(0);
    messageText->SetText("");
    // The box fills from where it stands. For a later line it is already full, so this is merely a
    // pause of 0.4 seconds before the text.
    Tween::Value(messageBox, &Image::FillAmount, &Image::SetFillAmount, 1, 0.4f)
        .Ease(Ease::InOutCubic)
        .OnComplete(this, [this] {
            messageText->SetText(_lines[_line]);
            Tween::Value(messageText, &Label::SetAlpha, 0, 1, 0.3f)
                .OnComplete(this, &CustomerDialogue::LineShown);
        });
}

void CustomerDialogue::LineShown() {
    if (IsLastLine()) return ShowLastButton();
    // The skip button appears after the first line and stays. With three lines, the second tap
    // hides it as the third begins, and the last button follows that text. A single line never
    // shows it.
    if (_line > 0) return;
    skipButton->Object().SetActive(true);
    skipIcon->SetAlpha(0);
    Tween::Value(skipIcon, &Image::SetAlpha, 0, 1, 0.3f);
}

void CustomerDialogue::ShowNextLine() {
    if (IsLastLine()) return;
    _line++;
    if (IsLastLine()) skipButton->Object().SetActive(false);
    ShowLine();
}

void CustomerDialogue::CloseMessage() const {
    // Also stops a line that is still coming in, which would otherwise fill the box again.
    Tween::KillAll(messageBox);
    Tween::KillAll(messageText);
    Tween::Value(messageBox, &Image::FillAmount, &Image::SetFillAmount, 0, 0.4f).Ease(Ease::InOutCubic);
    messageText->SetText("");
}

void CustomerDialogue::ShowLastButton() const {
    constexpr glm::vec2 beside{1266, -870.6775f}, place{212.3746f, -870.6775f};
    _last->Object().SetActive(true);
    // Starts beyond the right edge, further out in a wide window, but ends at the same place in
    // every window.
    _last->Rect().SetAnchoredPosition(Beside(beside));
    Slide(_last->Rect(), place, 0.15f).Ease(Ease::Flash);
}

}  // namespace UI::Screens
