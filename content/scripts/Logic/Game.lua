--- The host's calls into the scripts.
local Door = require "Logic/Door"
local Exit = require "Logic/Exit"
local Icons = require "Ui/Icons"
local MetaDataUtil = require "Logic/MetaDataUtil"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Settings = require "Logic/Settings"
local Texts = require "Core/Texts"

Game = { OnNotificationHandle = Notifications.Deliver }

function Game.LoadMetaData()
  MetaDataUtil.Load "RoleMetaData"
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

  -- The body is false while the link is being restored.
  Notifications.Listen("Wait", "StartWait", function(brief) Prompts.Wait(brief and "wait.moment" or "wait.reconnect") end)
  Notifications.Listen("Wait", "StopWait", Prompts.StopWaiting)
  Notifications.Listen("Prompt", "Tip", function(text) Prompts.Tip(Texts.KeyOf(text)) end)

  Settings.Start()
  Exit.Start()
  Door.Open()
end
