#pragma once

class PanelHost;

// Validates the host's genome and shows the findings, modally.
void ShowValidationResults(PanelHost& host);
