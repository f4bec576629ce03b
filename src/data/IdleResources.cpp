#include "data/IdleResources.h"

#include "data/Lists.h"

namespace {

BigNumber share(const BigNumber& amount, const std::string& percent) {
    return ClickerCalculation::division(ClickerCalculation::multiplication(amount, percent), 100);
}

} // namespace

IdleResources* IdleResources::sharedManager() {
    static auto* shared = new IdleResources;
    return shared;
}

void IdleResources::loadData() {
    rows = DBIdleResources::getAllIdleResources();
}

std::shared_ptr<DBIdleResources> IdleResources::record(int id) {
    // A new save gets its rows only in the course of the start-up.
    if (rows.empty())
        loadData();
    return firstWhere(rows, [=](const auto& row) { return row.resId == id; });
}

void IdleResources::store(int id, const BigNumber& amount, bool refresh) {
    if (const auto row = record(id)) {
        row->setAmount(amount);
        row->updateDatabase(refresh);
    }
}

BigNumber IdleResources::amountOfIdleResource(int id) {
    const auto row = record(id);
    return row ? row->getAmount() : BigNumber();
}

std::shared_ptr<DBIdleResources> IdleResources::getIdleResourcesInfo(int id) {
    const auto row = record(id);
    return row ? row : DBIdleResources::missing();
}

void IdleResources::addResource(int id, const BigNumber& value, bool refresh) {
    store(id, ClickerCalculation::addition(amountOfIdleResource(id), value), refresh);
}

void IdleResources::addResource(int id, const std::string& digits, const std::string& exponent,
                                bool refresh) {
    addResource(id, BigNumber(digits, exponent), refresh);
}

void IdleResources::addResourcePercentage(int id, const std::string& percent) {
    addResource(id, share(amountOfIdleResource(id), percent), true);
}

void IdleResources::addResourceMultiply(int id, int factor) {
    store(id, ClickerCalculation::multiplication(amountOfIdleResource(id), std::to_string(factor)), true);
}

void IdleResources::subResource(int id, const BigNumber& value, bool refresh) {
    if (checkResourceAvailable(id, value))
        store(id, ClickerCalculation::subtraction(amountOfIdleResource(id), value), refresh);
}

void IdleResources::subResource(int id, const std::string& digits, const std::string& exponent,
                                bool refresh) {
    subResource(id, BigNumber(digits, exponent), refresh);
}

void IdleResources::subResourcePercentage(int id, const std::string& percent) {
    subResource(id, share(amountOfIdleResource(id), percent), true);
}

bool IdleResources::checkResourceAvailable(int id, const BigNumber& price) {
    return !ClickerCalculation::isSmaller(amountOfIdleResource(id), price);
}
