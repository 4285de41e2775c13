--- Every change acts and is kept at once. Widgets are named like the settings that they show.
local Exit = require "Logic/Exit"
local FrontEnd = require "Logic/FrontEnd"
local Prompts = require "Ui/Prompts"
local Settings = require "Logic/Settings"
local Sound = require "Core/Sound"
local World = require "Logic/World"

local SettingsPanel = require("Ui/Panel").Define "Settings"

local PAGE = "Window/Page/"
local VOLUMES = { "MusicVolume", "SoundVolume" }
local SWITCHES = { "MusicOn", "SoundOn", "FullScreen" }
local BUTTONS_IN_PLAY = { Quit = -296, LogOut = -148, Heroes = 0, Reset = 148, Done = 296 }
local WIDTH_IN_PLAY = 140
local CHOICES = {
  Quality = { Low = 1, Medium = 2, High = 3 },
  Language = { Chinese = "Chinese", ChineseTraditional = "ChineseTraditional", English = "English" },
}

function SettingsPanel:OnOpen()
  Sound.Play "Open"
  self:Refresh()
  for _, name in ipairs(VOLUMES) do
    self:On(self:Get(PAGE .. name, Slider).Changed, function(_, value) Settings.Set(name, value) end)
  end
  for _, name in ipairs(SWITCHES) do
    self:On(self:Get(PAGE .. name, Toggle).Changed, function(_, on)
      Settings.Set(name, on)
      Sound.Play "Tab"
    end)
  end
  for name, choices in pairs(CHOICES) do
    for button, value in pairs(choices) do
      self:OnClick(PAGE .. button, function() Settings.Set(name, value) end)
    end
  end

  -- So that the player hears what they have set.
  self:OnRelease(PAGE .. "SoundVolume", function() Sound.Play "Notice" end)
  self:OnClick("Window/Reset", Settings.Reset)
  self:OnClick("Window/Done", self.OnEscape)
  self:OnClick("Window/Close", self.OnEscape)
  self:Listen(Settings.Changed, self.Refresh)
  if World.isStanding then
    self:OfferWaysOut()
  end
end

function SettingsPanel:OfferWaysOut()
  for name, x in pairs(BUTTONS_IN_PLAY) do
    local area = self:Get("Window/" .. name, UiRect)
    area.Size = Vector2(WIDTH_IN_PLAY, area.Height)
    area.Offset = Vector2(x, area.Offset.y)
    self:Show("Window/" .. name, true)
  end
  self:OnClick("Window/Quit", Exit.Ask)
  self:OnClick("Window/LogOut", FrontEnd.AskToLogOut)
  self:OnClick("Window/Heroes", function()
    if World.IsCopy() then
      return Prompts.Tip "settings.heroes.not_here"
    end
    FrontEnd.ReturnToRoster()
  end)
end

function SettingsPanel:Refresh()
  for _, name in ipairs(VOLUMES) do
    self:Get(PAGE .. name, Slider).Value = Settings.Get(name)
    self:SetPlainText(PAGE .. name .. "Number", math.floor(Settings.Get(name) * 100 + 0.5))
  end
  for _, name in ipairs(SWITCHES) do
    self:Get(PAGE .. name, Toggle).IsOn = Settings.Get(name)
  end
  for name, choices in pairs(CHOICES) do
    for button, value in pairs(choices) do
      self:Get(PAGE .. button, Button).IsChosen = Settings.Get(name) == value
    end
  end
end

function SettingsPanel:OnEscape()
  Sound.Play "Close"
  self:Close()
end

SettingsPanel.OnEnter = SettingsPanel.OnEscape

return SettingsPanel
