#pragma once

// Whether a dialog or menu is open: then a function waits in the middle, and relies on the genome and windows
// that it has seen.
bool IsModalWindowOpen();
