#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

#include "core/hub/QXButton.h"
#include "core/screens/IInitializable.h"
#include "platform/injection/Inject.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"

struct CustomerInfo;
namespace Interfaces {
class ICustomerDataProvider;
}

namespace UI::Screens {

/// A conversation with the customer of the garage: the pictures slide in, his lines come one by one, and
/// with the last one comes the button that ends it. Every show begins anew.
class CustomerDialogue : public Component, public Interfaces::IInitializable {
public:
    Ref<RectTransform> bgWhite, bgMain, customerNameArea, characterImageTransform;
    Ref<Image> messageBox, characterImage, skipIcon;
    Ref<Label> customerNameText, customerTitleText, messageText;
    Ref<QXButton> skipButton;
    glm::vec2 bgWhiteEndPos{7, -976.4f}, bgMainEndPos{127.716f, -1082.87f};
    glm::vec2 characterImageEndPos{-382, -717}, customerNameEndPos{-468, -1116};
    FIELDS(bgWhite, bgMain, customerNameArea, characterImageTransform, messageBox, characterImage, skipIcon,
           customerNameText, customerTitleText, messageText, skipButton, bgWhiteEndPos, bgMainEndPos,
           characterImageEndPos, customerNameEndPos)

    void Begin() final;

protected:
    virtual const CustomerInfo* Customer() const;
    /// A class that overrides it calls it.
    void OnEnabled() override;

    /// What goes on once everything stands where it begins.
    virtual Task<> Talk(CancelToken token) = 0;
    /// The buttons of which one ends a row of lines: hidden until then.
    virtual std::vector<QXButton*> LastButtons() const = 0;

    /// Between beside the screen and their place on it.
    void SlideBackgrounds(bool in) const;
    /// With his name. The answer ends when he has arrived.
    Tween SlideCharacter(bool in) const;

    using Line = std::string CustomerInfo::*;
    /// The customer comes, and says these. Without a customer only the last button comes.
    Task<> EnterCustomer(std::vector<Line> lines, Ref<QXButton> last, CancelToken token);
    /// Empty lines are left out.
    void Say(std::vector<std::string> lines, QXButton& last);
    void CloseMessage() const;

    Inject<Interfaces::ICustomerDataProvider> customerData{this};

private:
    void ShowLine();
    void LineShown();
    void ShowNextLine();
    bool IsLastLine() const { return _line + 1 >= _lines.size(); }
    void ShowLastButton() const;

    /// A place beside a usual phone's screen, so much further out as the window is wider.
    glm::vec2 Beside(glm::vec2 place) const;
    static Tween Slide(RectTransform& part, glm::vec2 to, float seconds);

    std::vector<std::string> _lines;
    size_t _line = 0;
    Ref<QXButton> _last;
    CancelSource _talk;
};

}  // namespace UI::Screens
