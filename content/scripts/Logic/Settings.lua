--- What the player can set: each with a way to read it, a way to apply and keep it, and its default.
local Notifications = require "Core/Notifications"
local Signal = require "Core/Signal"
local Texts = require "Core/Texts"

local Settings = { Changed = Signal.New() }
local FULL_SCREEN = "FullScreen"

local function switch(name)
  return {
    get = function() return Preferences.GetInt(name) == 1 end,
    set = function(on) Notifications.Send("Sound", name, on) end,
    default = true,
  }
end

local function volume(name)
  return {
    get = function() return Preferences.GetFloat(name) end,
    set = function(value) Notifications.Send("Sound", name, value) end,
    default = 1,
  }
end

local settings = {
  MusicOn = switch "MusicOn",
  MusicVolume = volume "MusicVolume",
  SoundOn = switch "SoundOn",
  SoundVolume = volume "SoundVolume",
  Language = { get = Texts.Language, set = Texts.SetLanguage },
  Quality = {
    get = function() return ManagerUtil.QualityManager.Quality end,
    set = function(level) Notifications.Send("Setting", "SetGameQuality", level) end,
  },
  FullScreen = {
    get = function() return Screen.FullScreen end,
    set = function(on)
      Screen.FullScreen = on
      Preferences.SetInt(FULL_SCREEN, on and 1 or 0)
    end,
    default = false,
  },
}

function Settings.Get(name)
  return settings[name].get()
end

function Settings.Set(name, value)
  if value ~= Settings.Get(name) then
    settings[name].set(value)
    Settings.Changed:Raise()
  end
end

--- Language and quality stay: they suit the player and the machine, and have no default.
function Settings.Reset()
  for name, setting in pairs(settings) do
    if setting.default ~= nil then
      Settings.Set(name, setting.default)
    end
  end
end

function Settings.Start()
  Screen.FullScreen = Screen.FullScreen or Preferences.GetInt(FULL_SCREEN) == 1
end

return Settings
