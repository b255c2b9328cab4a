#pragma once
#include <wx/string.h>

#include <stdexcept>
#include <string_view>

struct GeneFieldDescriptor;

// A field that the registry lacks is a fault of the program. The user has been told when this is thrown.
class MissingFieldError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Stands for any type where the labels of header fields are wanted: all types have the same.
inline constexpr std::string_view kAnyGeneType = "BrainLobeGene";

// The registry's label of a field. Tells the user and throws MissingFieldError when there is none.
wxString GetFieldLabel(std::string_view typeName, std::string_view fieldKey);
wxString GetShortFieldLabel(std::string_view typeName, std::string_view fieldKey);

// The same for the field itself, as a game has it.
const GeneFieldDescriptor& RequireField(std::string_view typeName, std::string_view fieldKey, int game);
