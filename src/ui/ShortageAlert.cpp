#include "ui/ShortageAlert.h"

#include "data/News.h"
#include "ui/AlertView.h"

namespace {

class Listener : public Tracked, public WalletListener {
public:
    void cannotPay() override {
        auto alert =
            AlertView::create("Can't Purchase!", "You do not have enough resources to buy this item.");
        alert->addButtonWithTitle("BUY");
        alert->addButtonWithTitle("LATER");
        alert->show();
    }
};

} // namespace

void ShortageAlert::listen() {
    static std::shared_ptr<Listener> listener;
    if (listener)
        return;
    listener = std::make_shared<Listener>();
    News<WalletListener>::listen(listener);
}
