--- Where the hero is: mapId, copyId, line, and the copy's row as copy. They name the new place from the moment of a transfer;
--- isStanding says whether its scene is there.
local Curtain = require "Ui/Curtain"
local Fields = require "Core/Fields"
local Hud = require "Ui/Hud"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Signal = require "Core/Signal"
local Tables = require "Logic/Tables"
local Texts = require "Core/Texts"

local World = {
  TOWN = 1,
  TUTORIAL = 100,

  --- The scene and the hero's body stand, and the server has been told.
  Entered = Signal.New(),
  --- A little later: the HUD stands too, and the player sees the place or its opening cutscene.
  Shown = Signal.New(),
  --- The scene is about to go.
  Left = Signal.New(),
}

local CITY, WILD, COPY = 1, 4, 5
local PEACE = 0

function World.MoveTo(mapId)
  -- The models refuse a map that the tables lack, and stay where they are.
  local copyId = bit.rshift(mapId, 16)
  local copy = Tables.Row("Copy", copyId)
  if copy then
    World.mapId, World.copyId, World.line, World.copy = mapId, copyId, bit.band(mapId, 0xFFFF), copy
  end
end

local function onTransfer(order)
  if not Prompts.Refused(order) then
    World.MoveTo(order.mapID)
  end
end

-- A copy without a level script has lifted the loading screen itself, and the tutorial's opening cutscene will.
local function show()
  if World.copyId ~= World.TUTORIAL and LuaHelper.GetPanelManager():ContainsPanel "LoadingPanel" then
    Curtain.Lift()
    Notifications.Send("Loading", "PopLoadingPanel")
    if World.IsCopy() then
      Notifications.Send("ShowSceneMask", nil, false)
    end
  end
  World.Shown:Raise()
end

local function onSceneFinished()
  World.isStanding = true
  if World.IsCopy() and not World.copy.levelGameplay then
    Curtain.Lift()
  end
  Hud.Open(show)
  World.Entered:Raise()
end

local function onSceneDisposed()
  if World.isStanding then
    World.isStanding = false
    World.Left:Raise()
    Panels.CloseAll()
  end
end

--- Of the copy's row, or without one of the present copy: whether it is an adventure, in a map of its own.
function World.IsCopy(copy)
  copy = copy or World.copy
  return copy ~= nil and copy.mapType == COPY
end

--- Of the copy's row: whether several lines of it are open to all.
function World.HasLines(copy)
  return copy.mapType == CITY or copy.mapType == WILD
end

function World.IsWild()
  return World.copy ~= nil and World.copy.mapType == WILD
end

--- Between players.
function World.AllowsFights()
  local modes = World.copy and World.copy.PkModel or {}
  return math.max(PEACE, unpack(modes)) > PEACE
end

-- Asks the server for a transfer. Without a line any will do.
local function transfer(copyId, line)
  -- Two fields would mean copy and wave.
  Notifications.Send("Map", "TransferMap", Fields.Join(copyId, line or 0, 0))
end

--- By the player's own wish. Whatever auto-play was up to would lead the hero back.
function World.Travel(copyId, line)
  Notifications.Send("AI", "StopMasterAI")
  transfer(copyId, line)
end

function World.ChangeLine(line)
  if HeroView.WillFollow then
    -- Following would lead the hero back to the leader's line. An errand may go on in the new one.
    Notifications.Send("AI", "StopMasterAI")
  end
  Notifications.Send("Map", "ChangeLine", Box.Int(line))
end

function World.Reset()
  World.mapId, World.copyId, World.line, World.copy, World.isStanding = 0, 0, 0, nil, false
end

function World.Start()
  Network.Listen("S2C_CharacterBasicInfo", function(message) World.MoveTo(message.basicInfo and message.basicInfo.mapID or 0) end)
  Network.Listen("S2C_TransferMap", onTransfer)
  Notifications.Listen("FinishToChangeScene", nil, onSceneFinished)
  Notifications.Listen("SceneDispose", nil, onSceneDisposed)

  -- Auto-play leaves the request to the scripts.
  Notifications.Listen("Map", "TransferMap", function(target) transfer(Fields.Numbers(target)) end)
  Texts.Changed:Listen(function() World.MoveTo(World.mapId) end)
end

return World
