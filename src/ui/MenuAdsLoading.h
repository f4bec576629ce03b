#pragma once

#include "engine/nodes/Menu.h"

#include <memory>
#include <string>

// A button that starts a rewarded video and shows whether one is ready: title and icon, or a turning wheel
// and a text with one to three dots. It checks this once a second; a tap runs its callback either way.
//
// An empty file or text leaves that element out; `margin` is the icon's distance from the left edge.
class MenuAdsLoading : public MenuItem {
public:
    enum class VIDEO_ADS_TYPE { Rewarded };

    static std::shared_ptr<MenuAdsLoading> create(const std::string& normal, const std::string& loading,
                                                  const std::string& title, float size);
    bool init(const std::string& normal, const std::string& loading, const std::string& title, float size);

    void setVideoAdsType(VIDEO_ADS_TYPE type) { videoAdsType = type; }
    void setVideoIcon(const std::string& file, float margin);
    // Also starts to check whether a video is ready.
    void setVideoAdsLoadingIcon(const std::string& file, const std::string& text, float size, float margin);

    void setEnabled(bool value) override;
    void select() override;
    void unselect() override;

    VIDEO_ADS_TYPE videoAdsType = VIDEO_ADS_TYPE::Rewarded;
    Weak<Label> titleLabel;

private:
    void updateAdsLoading();
    void showLook();

    Weak<Label> loadingLabel;
    std::string loadingText; // without dots
    int dotCount = 1;
    bool isVideoReady = true; // at the last check
};
