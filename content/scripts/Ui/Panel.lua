--- What every panel can do. Paths start at the template's node "Content". All that a panel binds, hears or starts ends with it.
---
--- A panel defines OnOpen(arguments), and may define OnEscape(), OnEnter() and OnArrow(step) for the keys. By itself Escape opens the settings.
--- The field that its FirstField() returns gets the focus whenever the panel comes to the top.
---
--- A class with isPassive leaves the keys to the panel below. One with isOverlay does too, and stays when all others are closed.
--- One with isBackdrop gets the keys only when no other wants them. One with isUnbidden, or opened with
--- that argument, answers only once the player has had time to notice it.
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Texts = require "Core/Texts"

local Panel = {}

--- The host looks for a global named like the template, with Init and OnDestroy.
function Panel.Define(name)
  local class = setmetatable({}, { __index = Panel })
  class.__index = class

  function class.Init(node, panel)
    panel.node, panel.content, panel.behaviour = node, node:FindChild "Content", node:GetComponent(LuaBehaviour)
    panel.labels, panel.endings, panel.routines = {}, {}, {}
    panel:TranslateTree(panel.content)
    panel:Listen(Texts.Changed, panel.Translate)
  end

  function class.OnDestroy(panel)
    panel:Release()
  end

  _G[name .. "Panel"] = class
  return class
end

function Panel:Close()
  Panels.Close(self.name)
end

--- What can't be closed has the way out of the game over it.
function Panel:OnEscape()
  Panels.Open "Settings"
end

function Panel:Find(path)
  return path == "." and self.content or self.content:FindChild(path) or error(("%s has no node '%s'"):format(self.node.Name, path), 2)
end

function Panel:Get(path, class)
  return self:Find(path):GetComponent(class) or error(("'%s' of %s has no %s"):format(path, self.node.Name, class), 2)
end

function Panel:Show(path, shown)
  self:Find(path):SetActive(not not shown)
end

--- Makes a visible copy of a hidden pattern beside it, and returns the copy's path.
function Panel:Copy(path, suffix)
  local pattern = self:Find(path)
  local copy = NodeCopies.Instantiate(pattern, pattern.Parent)
  copy.Name = pattern.Name .. suffix
  copy.Transform.SiblingIndex = pattern.Transform.SiblingIndex
  copy:SetActive(true)
  return path .. suffix
end

--- The middle of any widget's area, as the node at that path measures it.
function Panel:MiddleOf(area, path)
  local centre = Vector2(area.Rect.x + area.Width / 2, area.Rect.y + area.Height / 2)
  return select(2, self:Get(path, UiRect):ScreenToLocal(area:LocalToScreen(centre)))
end

--- Marks one button of a numbered row, "Card1", "Card2" ..., as the chosen one.
function Panel:MarkChosen(prefix, count, chosen)
  for place = 1, count do
    self:Get(prefix .. place, Button).IsChosen = place == chosen
  end
end

-- A panel that is fading out answers nothing.
local function handler(panel, method)
  return function(...)
    if not panel.closed then
      method(panel, ...)
    end
  end
end

--- The method gets the panel and the further arguments.
function Panel:OnClick(path, method, ...)
  local answer, arguments = handler(self, method), { ... }
  self.behaviour:AddClick(self:Find(path).Transform, function() answer(unpack(arguments)) end)
end

--- The method gets the panel and the pointer's way in this frame, in pixels.
function Panel:OnDrag(path, method)
  local answer = handler(self, method)
  self.behaviour:AddDrag(self:Find(path), function(_, event) answer(event.Delta) end)
end

function Panel:OnRelease(path, method)
  self.behaviour:AddPointerUp(self:Find(path), handler(self, method))
end

--- For any other event of a widget, such as field.Changed. The method gets the panel and the event's value.
function Panel:On(event, method)
  local answer = handler(self, method)
  event:Add(answer)
  table.insert(self.endings, function() event:Remove(answer) end)
end

--- Says so when the field at that path takes no more letters.
function Panel:TellWhenFull(path)
  local field = self:Get(path, InputField)
  self:On(field.Changed, function(_, text)
    local _, letters = text:gsub("[^\128-\191]", "")
    if letters == field.Limit then
      Prompts.Tip("field.full", letters)
    end
  end)
end

function Panel:Listen(signal, method)
  table.insert(self.endings, signal:Listen(handler(self, method)))
end

--- Marks the field as wrong and selects its text, so that typing replaces it.
function Panel:Blame(field)
  Focus.Current = nil
  field:TakeFocus()
  field.IsWrong = true
end

--- Runs a routine; the panel's earlier one of that name stops.
function Panel:Start(name, body, ...)
  self:Stop(name)
  self.routines[name] = Routine.Start(body, ...)
end

function Panel:Stop(name)
  Routine.Stop(self.routines[name])
end

local function write(panel, widget, property, key, ...)
  panel.labels[widget] = { property = property, key = key, ... }
  widget[property] = Texts.Get(key, ...)
end

--- Shows a text of the locales, in whatever language the player chooses from now on.
function Panel:SetText(path, key, ...)
  write(self, self:Get(path, Text), "Value", key, ...)
end

--- Shows a text as it is: a name, a number.
function Panel:SetPlainText(path, text)
  local label = self:Get(path, Text)
  self.labels[label] = nil
  label.Rich, label.Value = false, tostring(text)
end

--- In a template, a text or placeholder that starts with "$" is a key of the locales.
function Panel:TranslateTree(node)
  local input = node:GetComponent(InputField)
  local widget, property = input or node:GetComponent(Text), input and "Placeholder" or "Value"
  local key = widget and widget[property]:match "^%$(.+)"
  if key then
    write(self, widget, property, key)
  end
  if not input then
    for _, child in ipairs(node.Transform.Children) do
      self:TranslateTree(child.Node)
    end
  end
end

function Panel:Translate()
  for widget, label in pairs(self.labels) do
    widget[label.property] = Texts.Get(label.key, unpack(label))
  end
end

function Panel:Release()
  for _, ending in ipairs(self.endings) do
    ending()
  end
  for _, routine in pairs(self.routines) do
    Routine.Stop(routine)
  end
  self.endings, self.routines = {}, {}
end

return Panel
