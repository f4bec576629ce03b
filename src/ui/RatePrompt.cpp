#include "ui/RatePrompt.h"

#include "data/News.h"
#include "services/KALORateApp.h"
#include "ui/AlertView.h"

namespace {

class Listener : public Tracked, public RatePromptListener, public AlertViewDelegate {
public:
    void ask(const Question& question) override {
        const auto alert = AlertView::create(question.title, question.message, this);
        alert->alertTag = question.tag;
        for (const std::string& button : question.buttons)
            alert->addButtonWithTitle(button);
        alert->show();
        alert->hideCrossButton();
    }

    void alertViewCallBack(int alertTag, int buttonTag) override {
        KALORateApp::sharedManager()->alertViewCallBack(alertTag, buttonTag);
    }
};

} // namespace

void RatePrompt::listen() {
    static std::shared_ptr<Listener> listener;
    if (listener)
        return;
    listener = std::make_shared<Listener>();
    News<RatePromptListener>::listen(listener);
}
