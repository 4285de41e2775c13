--- The host's calls into the scripts.
local FrontEnd = require "Logic/FrontEnd"
local Exit = require "Logic/Exit"
local Icons = require "Ui/Icons"
local MetaDataUtil = require "Logic/MetaDataUtil"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Settings = require "Logic/Settings"
local Texts = require "Core/Texts"

Game = { OnNotificationHandle = Notifications.Deliver }

local TABLES = { "RoleMetaData", "XiaoTieShiMetaData" }

-- A table comes in the language of the moment.
local function loadTables()
  for _, name in ipairs(TABLES) do
    MetaDataUtil.Load(name)
  end
end

function Game.LoadMetaData()
  loadTables()
  Texts.Changed:Listen(loadTables)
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
  FrontEnd.Open()
end
