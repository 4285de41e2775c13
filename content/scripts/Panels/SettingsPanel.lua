--- Every change acts and is kept at once. Widgets are named like the settings that they show.
local Settings = require "Logic/Settings"
local Sound = require "Core/Sound"

local SettingsPanel = require("Ui/Panel").Define "Settings"

local PAGE = "Window/Page/"
local VOLUMES = { "MusicVolume", "SoundVolume" }
local SWITCHES = { "MusicOn", "SoundOn", "FullScreen" }
local CHOICES = {
  Quality = { Low = 1, Medium = 2, High = 3 },
  Language = { Chinese = "Chinese", English = "English" },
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
