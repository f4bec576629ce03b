#include "mine/StoredLoad.h"

#include "engine/system/Settings.h"

BigNumber StoredLoad::read() const {
    return BigNumber::stored(Settings::getText(digitsKey, "0"), Settings::getText(exponentKey, "0"),
                             digitsKey);
}

void StoredLoad::write(const BigNumber& load) const {
    Settings::setText(digitsKey, load.digits);
    Settings::setText(exponentKey, load.exponentText());
    Settings::flush();
}
