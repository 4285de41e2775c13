--- The buttons that open a window. Each is named like its panel, and its key closes that again.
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

function Menu:OnFrame()
  for name, key in pairs(KEYS) do
    if key and Input.WasPressed(key) and Panels.HasKeys(Panels.Find(name)) and not Focus.IsTyping then
      Panels.Find(name):OnEscape()
    end
  end
end

return Menu
