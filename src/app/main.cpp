#include <gtk/gtk.h>
#include <langinfo.h>

#include <clocale>
#include <cstdlib>
#include <cstring>
#include <string>
#include <vector>

#include "app/PallastroApp.h"
#include "ui/widgets/ToWx.h"

int main(int argc, char** argv) {
  std::setlocale(LC_CTYPE, "");
  if (std::strcmp(nl_langinfo(CODESET), "UTF-8") != 0) {
    std::setlocale(LC_CTYPE, "C.UTF-8");
    gtk_disable_setlocale();
  }
  // The toolkit would take the session's encoding for file names; the rest of the program takes their bytes
  // as they are.
  ::setenv("G_FILENAME_ENCODING", "UTF-8", 1);
  // The toolkit would decode the arguments with the session's encoding, whatever was set above.
  std::vector<std::wstring> texts;
  for (int i = 0; i < argc; ++i) texts.push_back(PathToWx(argv[i]).ToStdWstring());
  std::vector<wchar_t*> arguments;
  for (std::wstring& text : texts) arguments.push_back(text.data());
  arguments.push_back(nullptr);
  const int result = wxEntry(argc, arguments.data());
  return result < 0 ? PallastroApp::GetStartStatus() : result;
}
