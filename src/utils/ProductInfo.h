#pragma once

// Who we are. The addresses belong to whoever ships a build: set them with -DORVANE_DOWNLOAD_PAGE=... and
// -DORVANE_SUPPORT_ADDRESS=... when configuring.
#define ORVANE_PRODUCT_NAME "Orvane"
#define ORVANE_PRODUCT_VERSION "1.9.19"

#ifndef ORVANE_DOWNLOAD_PAGE
#define ORVANE_DOWNLOAD_PAGE "https://orvane.example/download"
#endif
#ifndef ORVANE_SUPPORT_ADDRESS
#define ORVANE_SUPPORT_ADDRESS "support@orvane.example"
#endif

inline constexpr const char* kProductName = ORVANE_PRODUCT_NAME;
inline constexpr const char* kProductVersion = ORVANE_PRODUCT_VERSION;
inline constexpr const char* kSupportAddress = ORVANE_SUPPORT_ADDRESS;
