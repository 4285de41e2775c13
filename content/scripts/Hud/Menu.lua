--- The buttons that open a window. Each is named like its panel. Its key closes that again, or takes the place of another that is open.
local Hud = require "Ui/Hud"
local Panels = require "Ui/Panels"
local Texts = require "Core/Texts"

local Menu = require("Ui/Widget").Define "Menu"

-- Escape comes by the road of all panels.
local KEYS = { Bag = Key.B, BigMap = Key.M, Company = Key.T, Settings = false }

local function describe(name)
  return Texts.Get("hud.menu." .. name)
end

function Menu:OnOpen()
  for name, key in pairs(KEYS) do
    self:OnClick(name, function() Panels.Open(name) end)
    self:Explain(name, describe, name)
    if key then
      self:BindKey(name, key)
    end
  end
  self:Listen(Hud.VisibilityChanged, self.GiveWay)
end

-- Auto-play walks on behind a window, and may arrive at a talk.
function Menu.GiveWay()
  if Hud.IsHidden() then
    for name in pairs(KEYS) do
      Panels.Close(name)
    end
  end
end

local function findOpen()
  for name in pairs(KEYS) do
    if Panels.HasKeys(Panels.Find(name)) then
      return name
    end
  end
end

function Menu:OnFrame()
  for name, key in pairs(KEYS) do
    local open = key and Input.WasPressed(key) and not Focus.IsTyping and findOpen()
    if open then
      return self:Answer(name, open)
    end
  end
end

function Menu:Answer(name, open)
  if name == open then
    Panels.Find(name):OnEscape()
  else
    Panels.Close(open)
    if Panels.IsOnTop(self.hud) then
      self:Get(name, Button):Click()
    end
  end
end

return Menu
