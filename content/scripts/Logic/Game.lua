--- The host's calls into the scripts.
local Exit = require "Logic/Exit"
local Features = require "Logic/Features"
local FrontEnd = require "Logic/FrontEnd"
local Hud = require "Ui/Hud"
local Icons = require "Ui/Icons"
local LevelTest = require "Logic/LevelTest"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Settings = require "Logic/Settings"
local Tables = require "Logic/Tables"
local Texts = require "Core/Texts"

Game = { OnNotificationHandle = Notifications.Deliver }

function Game.LoadMetaData()
  Tables.Start()
  Texts.Load(function()
    Icons.Load(function()
      Notifications.Send("GameMain", "LoadMetaDataDone")
    end)
  end)
end

function Game.OnInitOK()
  Looper.Frame:Add(Panels.RouteKeys)
  Panels.Open "Wait"
  Panels.Open "Tips"
  Notifications.Listen("Prompt", "Tip", function(text) Prompts.Tip(Texts.KeyOf(text)) end)

  Settings.Start()
  Exit.Start()
  Hud.Start()
  Features.Start()
  if GameToolUtil.GameToolMode then
    LevelTest.Open()
  else
    FrontEnd.Open()
  end
end
