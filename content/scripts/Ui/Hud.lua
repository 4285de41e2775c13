--- The HUD as the other scripts see it. Its panel is made anew on every map.
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Signal = require "Core/Signal"

local Hud = {
  --- With the name of a button's node, whether pointer or key has pressed it.
  Pressed = Signal.New(),
  VisibilityChanged = Signal.New(),

  --- Large words stand across the top of the screen.
  hasBanner = false,

  --- The guide speaks where the story's lines stand.
  hasRemark = false,
}

local reasonsToHide = {}

function Hud.Open(opened)
  reasonsToHide, Hud.hasBanner = {}, false
  Panels.Open("Hud", { opened = opened })
end

--- It stays hidden, and its keys rest, until Show has been called for every reason.
function Hud.Hide(reason)
  reasonsToHide[reason] = true
  Hud.VisibilityChanged:Raise()
end

function Hud.Show(reason)
  reasonsToHide[reason] = nil
  Hud.VisibilityChanged:Raise()
end

function Hud.IsHidden()
  return next(reasonsToHide) ~= nil
end

local function search(transform, name)
  local found = transform:Find(name)
  for _, child in ipairs(transform.Children) do
    found = found or search(child, name)
  end
  return found
end

--- A node by its name, such as "Skill1" or "Joypad". Nil while there is no HUD.
function Hud.Find(name)
  local panel = Panels.Find "Hud"
  local found = panel and search(panel.node.Transform, name)
  return found and found.Node
end

--- Whether the player could press the button of that name now, by pointer or key.
function Hud.CanPress(name)
  local panel = Panels.Find "Hud"
  local button = panel and panel.hasKeys and panel.buttons[name]
  return button and button.Interactable and button.IsActiveAndEnabled
end

function Hud.Start()
  Notifications.Listen("PopMainCourses", nil, function() Hud.Hide "scene" end)
  Notifications.Listen("PushMainCourses", nil, function() Hud.Show "scene" end)
end

return Hud
