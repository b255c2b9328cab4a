#include "ui/widgets/ThemeColours.h"
#include <gtk/gtk.h>
#include <wx/settings.h>
#include <algorithm>
#include <cstdlib>

namespace {

int g_theme = 0;

bool IsDark() {
  return wxSystemSettings::GetAppearance().IsDark();
}

}  // namespace

wxColour AdjustColourForTheme(const wxColour& colour) {
  if (!IsDark()) return colour;
  const int red = colour.Red();
  const int green = colour.Green();
  const int blue = colour.Blue();
  const double luminance = (0.299 * red + 0.587 * green + 0.114 * blue) / 255;
  const double factor = luminance > 0.8 ? 0.35 : luminance > 0.6 ? 0.45 : 0.6;
  const auto [lowest, highest] = std::minmax({red, green, blue});
  const double saturation = highest == 0 ? 0 : static_cast<double>(highest - lowest) / highest;
  const auto adjust = [&](int channel) {
    return static_cast<unsigned char>(
        std::clamp(static_cast<int>(channel * factor * (1 + 0.3 * saturation)), 0, 255));
  };
  return {adjust(red), adjust(green), adjust(blue)};
}

wxColour GetThemeLinkColour() {
  return IsDark() ? wxColour(70, 130, 255) : wxColour(0, 0, 255);
}

AppearanceResult SetApplicationTheme(int theme) {
  g_theme = theme;
  GtkSettings* settings = gtk_settings_get_default();
  if (!settings) return AppearanceResult::Failure;
  if (const char* fixed = std::getenv("GTK_THEME"); fixed && *fixed) return AppearanceResult::CannotChange;
  constexpr const char* kDark = "gtk-application-prefer-dark-theme";
  if (theme == 1 || theme == 2) {
    g_object_set(settings, kDark, theme == 2 ? TRUE : FALSE, nullptr);
  } else {
    gtk_settings_reset_property(settings, kDark);
  }
  g_object_notify(G_OBJECT(settings),
                  "gtk-theme-name");  // else the toolkit keeps the colours that it remembers
  return AppearanceResult::Ok;
}

int GetApplicationTheme() {
  return g_theme;
}
