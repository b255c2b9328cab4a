/*
 * Holds the process-wide settings, built with their defaults on the first call.
 */
#include "model/core/ModelSettings.h"

ModelSettings& ModelSettings::Get() {
  static ModelSettings settings;
  return settings;
}
