#pragma once
class wxWindow;

// Tests the ways to running games, and shows what works.
void ShowEngineConnectionDiagnostics(wxWindow* parent);
