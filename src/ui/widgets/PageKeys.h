#pragma once
class wxBookCtrlBase;

// Lets Ctrl+PageUp, Ctrl+PageDown and Ctrl+Tab turn the pages from anywhere in the book's window. Lists and
// trees would keep these keys for themselves.
void TurnPagesByKeys(wxBookCtrlBase& book);
