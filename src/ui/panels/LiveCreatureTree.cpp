/*
 * Shows creatures as top-level rows under a hidden root, with up to two parent rows below each.
 * The rows below the root carry their moniker as item data, and both the selection and the tooltip
 * read it back through FindMoniker. ShowCreatures builds the tree anew on each call, so row ids
 * from before it no longer hold.
 */
#include "ui/panels/LiveCreatureTree.h"

#include <wx/wupdlock.h>

#include <map>

#include "ui/widgets/ToWx.h"

namespace {

class CreatureTreeItemData : public wxTreeItemData {
 public:
  explicit CreatureTreeItemData(std::string being) : moniker(std::move(being)) {}
  const std::string moniker;
};

}  // namespace

LiveCreatureTree::LiveCreatureTree(wxWindow* parent)
    : wxTreeCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                 wxTR_HAS_BUTTONS | wxTR_NO_LINES | wxTR_MULTIPLE | wxTR_HIDE_ROOT | wxBORDER_SIMPLE) {
  AddRoot(wxString());
  Bind(wxEVT_MOTION, &LiveCreatureTree::OnMotion, this);
}

void LiveCreatureTree::ShowCreatures(const std::vector<LiveCreature>& creatures) {
  const wxWindowUpdateLocker frozen(this);
  DeleteAllItems();
  // DeleteAllItems takes the root from the constructor away too, so the rows need a new one.
  const wxTreeItemId root = AddRoot(wxString());
  std::map<std::string, std::string> names;
  // All names are gathered before the first row is added, since a parent may come later in the
  // list than its child.
  for (const LiveCreature& creature : creatures) names[creature.moniker] = creature.name;

  const auto add = [this](const wxTreeItemId& parent, const wxString& text, const std::string& moniker) {
    return AppendItem(parent, text, -1, -1, new CreatureTreeItemData(moniker));
  };
  for (const LiveCreature& creature : creatures) {
    const wxTreeItemId row = add(root, ToWx(creature.name), creature.moniker);
    const auto addParent = [&](const wchar_t* role, const std::string& moniker) {
      const auto name = names.find(moniker);
      // An empty moniker gives no row. A parent that is not among the creatures is shown by its
      // moniker.
      if (!moniker.empty()) add(row, role + ToWx(name == names.end() ? moniker : name->second), moniker);
    };
    addParent(L"Mother: ", creature.mother);
    addParent(L"Father: ", creature.father);
  }
}

const std::string* LiveCreatureTree::FindMoniker(const wxTreeItemId& row) const {
  // The hidden root has no data, and a point beside the rows gives an invalid id. Both end as
  // null.
  const auto* data = row.IsOk() ? dynamic_cast<CreatureTreeItemData*>(GetItemData(row)) : nullptr;
  return data ? &data->moniker : nullptr;
}

std::vector<std::string> LiveCreatureTree::GetSelectedMonikers() const {
  wxArrayTreeItemIds rows;
  GetSelections(rows);
  std::vector<std::string> monikers;
  for (const wxTreeItemId row : rows)
    if (const std::string* moniker = FindMoniker(row)) monikers.push_back(*moniker);
  return monikers;
}

void LiveCreatureTree::OnMotion(wxMouseEvent& event) {
  event.Skip();
  int flags = 0;
  const std::string* moniker = FindMoniker(HitTest(event.GetPosition(), flags));
  const wxString text = moniker ? ToWx(*moniker) : wxString();
  // The mouse moves many times over one row, so the tooltip is only set when its text differs.
  if (text != GetToolTipText()) SetToolTip(text);
}
