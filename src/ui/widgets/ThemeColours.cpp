/*
 * Switches GTK between light and dark and fits colours to the result. SetApplicationTheme stores
 * the choice in g_theme, and ShowTheme turns it, or else the desktop's preference, into a GTK
 * setting; a change on the desktop runs ShowTheme again. The colour functions ask the toolkit how
 * windows look now instead of reading g_theme.
 */
#include "ui/widgets/ThemeColours.h"

#include <gtk/gtk.h>
#include <wx/settings.h>

#include <algorithm>
#include <cstdlib>
#include <string_view>

namespace {

int g_theme = 0;

constexpr const char* kPreferDark = "gtk-application-prefer-dark-theme";

void ShowTheme();

// The desktop's light or dark preference, which GTK 3 leaves to the program; null on a desktop without one.
GSettings* GetDesktopSettings() {
  // Made once and kept for the whole run, since the signal handler hangs on it. Schema and key are
  // looked up first because GSettings ends the program when asked for one that isn't installed.
  static GSettings* const settings = [] {
    constexpr const char* kSchema = "org.gnome.desktop.interface";
    GSettingsSchemaSource* source = g_settings_schema_source_get_default();
    GSettingsSchema* schema = source ? g_settings_schema_source_lookup(source, kSchema, TRUE) : nullptr;
    const bool known = schema && g_settings_schema_has_key(schema, "color-scheme");
    if (schema) g_settings_schema_unref(schema);
    GSettings* result = known ? g_settings_new(kSchema) : nullptr;
    if (result)
      g_signal_connect(result, "changed::color-scheme",
                       G_CALLBACK(+[](GSettings*, char*, gpointer) { ShowTheme(); }), nullptr);
    return result;
  }();
  return settings;
}

bool DesktopPrefersDark() {
  if (!GetDesktopSettings()) return false;
  char* scheme = g_settings_get_string(GetDesktopSettings(), "color-scheme");
  const bool dark = std::string_view(scheme) == "prefer-dark";
  g_free(scheme);
  return dark;
}

// Brings the windows in line with g_theme and the desktop.
void ShowTheme() {
  static bool changed = false;
  GtkSettings* settings = gtk_settings_get_default();
  const bool own = g_theme == 1 || g_theme == 2;
  const bool dark = own ? g_theme == 2 : DesktopPrefersDark();
  // Once something was changed, a return to the light desktop must go on to the reset below.
  if (!own && !dark && !changed) return;  // as GTK starts
  changed = true;
  if (own || dark) {
    g_object_set(settings, kPreferDark, dark ? TRUE : FALSE, nullptr);
  } else {
    // A reset gives back the user's own GTK configuration, which a plain FALSE would override.
    gtk_settings_reset_property(settings, kPreferDark);
  }
  // Else the toolkit keeps the colours that it remembers. It makes GTK read the theme once more, so it is
  // only done when there are such colours: not at the start.
  constexpr const char* kThemeName = "gtk-theme-name";
  if (g_signal_has_handler_pending(settings, g_signal_lookup("notify", G_TYPE_OBJECT),
                                   g_quark_from_static_string(kThemeName), TRUE))
    g_object_notify(G_OBJECT(settings), kThemeName);
}

}  // namespace

bool IsDarkTheme() {
  return wxSystemSettings::GetAppearance().IsDark();
}

wxColour AdjustColourForTheme(const wxColour& colour) {
  if (!IsDarkTheme()) return colour;
  const int red = colour.Red();
  const int green = colour.Green();
  const int blue = colour.Blue();
  const double luminance = (0.299 * red + 0.587 * green + 0.114 * blue) / 255;
  // Brighter colours are darkened more, and saturated ones a little less so that they keep their
  // hue visible. For (255, 255, 200) the luminance is 0.98, the factor 0.35 and the saturation
  // 0.22, which gives (95, 95, 74).
  const double factor = luminance > 0.8 ? 0.35 : luminance > 0.6 ? 0.45 : 0.6;
  const auto [lowest, highest] = std::minmax({red, green, blue});
  // Black has no highest channel to divide by.
  const double saturation = highest == 0 ? 0 : static_cast<double>(highest - lowest) / highest;
  const auto adjust = [&](int channel) {
    return static_cast<unsigned char>(
        std::clamp(static_cast<int>(channel * factor * (1 + 0.3 * saturation)), 0, 255));
  };
  return {adjust(red), adjust(green), adjust(blue)};
}

wxColour AdjustTextColourForTheme(const wxColour& colour) {
  // 100 would leave the colour as it is and 200 make it white, so this goes nearly half the way to
  // white.
  return IsDarkTheme() ? colour.ChangeLightness(145) : colour;
}

wxColour GetThemeLinkColour() {
  return IsDarkTheme() ? wxColour(70, 130, 255) : wxColour(0, 0, 255);
}

wxColour GetNoteColour() {
  return IsDarkTheme() ? wxColour(170, 170, 170) : wxColour(96, 96, 96);
}

bool SetApplicationTheme(int theme) {
  g_theme = theme;
  const char* fixed = std::getenv("GTK_THEME");
  // The choice is kept even when this fails. A GTK_THEME in the environment overrules the
  // settings, and without a display there are none.
  if (!gtk_settings_get_default() || (fixed && *fixed)) return false;
  ShowTheme();
  return true;
}

int GetApplicationTheme() {
  return g_theme;
}
