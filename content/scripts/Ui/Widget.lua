--- A part of the HUD with a script of its own. It can do all that a panel can; its paths start at its own node, which is ".".
--- It defines OnOpen(), and may define OnFrame(seconds). It ends with the HUD.
local Hud = require "Ui/Hud"
local Panel = require "Ui/Panel"

local Widget = setmetatable({}, { __index = Panel })

function Widget.Define(name)
  local class = setmetatable({ name = name }, { __index = Widget })
  class.__index = class
  return class
end

--- Texts, listeners and routines are kept in the HUD's own lists.
function Widget.Attach(class, hud)
  local node = hud:Find(class.name)
  local widget = setmetatable({ hud = hud, node = node, content = node, behaviour = hud.behaviour }, class)
  widget.labels, widget.endings, widget.routines = hud.labels, hud.endings, {}
  table.insert(hud.endings, function()
    for _, routine in pairs(widget.routines) do
      Routine.Stop(routine)
    end
  end)
  return widget
end

--- The key presses the button at that path, if the pointer could. It does nothing else.
--- A press that comes a moment too early waits, or for so many seconds; isReady, if given, is asked too whether the button can act.
function Widget:BindKey(path, key, isReady, patience)
  self.hud.bindings[key] = { button = self:Get(path, Button), isReady = isReady, patience = patience }
end

--- Raises Hud.Pressed for the button at that path.
function Widget:Announce(path)
  local name, button = self:Find(path).Name, self:Get(path, Button)
  self.hud.buttons[name] = button
  self:On(button.Clicked, function() Hud.Pressed:Raise(name) end)
end

function Widget:OnClick(path, method, ...)
  Panel.OnClick(self, path, method, ...)
  self:Announce(path)
end

--- While the pointer rests on the button at that path, a tooltip shows the title and the text that the function returns.
--- So it does when a key finds the button disabled, unless isPlain, if given, says that the button itself shows why.
function Widget:Explain(path, describe, argument, isPlain)
  table.insert(self.hud.explained, { button = self:Get(path, Button), describe = describe, argument = argument, isPlain = isPlain })
end

return Widget
