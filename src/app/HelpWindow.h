#pragma once

// Brings the page of help to the front. It is no part of any main window and stays open beside them.
void ShowHelpWindow();
