--- The copy that is being played: wave, foes (how many of the wave still stand), score and rivalScore in a battle, and isOver.
--- The server judges; this asks for what the compiled layer leaves to the scripts, and opens the end.
local AutoPlay = require "Logic/AutoPlay"
local Copies = require "Config/Copies"
local Hero = require "Logic/Hero"
local Hud = require "Ui/Hud"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Signal = require "Core/Signal"
local Tables = require "Logic/Tables"
local World = require "Logic/World"

local Copy = {
  Changed = Signal.New(),
  --- A wave after the first has begun.
  WaveBegun = Signal.New(),
}

local STORY, BOAR_RUN, DEEP_CAVE, CLOUD_STAIR = 501, 504, 505, 509

-- There the foes wait for the hero. Elsewhere they come, monsters and rivals alike.
local AT_LEISURE = { [STORY] = true, [DEEP_CAVE] = true }

local WON = 1
local EXPERIENCE, ITEM = 1, 2

-- Of the client, in seconds. The server's goes on while a cutscene halts the game, so these are not the game's either.
local startedAt, endsAt, waveEndsAt, stoppedAt
local hasFallen, isClimbing, ending

-- Long enough to see the last foe, or the hero, go down.
local SECONDS_BEFORE_THE_END = 2

local function now()
  return stoppedAt or Time.UnscaledNow
end

local function takeFoes(count)
  local props = (Copies[World.copyId] or {}).props or {}
  Copy.foes = math.max(count - (props[Copy.wave] or 0), 0)
  Copy.Changed:Raise()
end

local function onWave(text)
  local wave, total = text:match "(%d+)#(%d+)"
  local isNew = tonumber(wave) > Copy.wave
  Copy.wave, Copy.hasFoes, isClimbing = tonumber(wave), total ~= "0", isClimbing and not isNew
  takeFoes(tonumber(total))
  if isNew then
    Copy.WaveBegun:Raise()
  end
end

local function onCount(count)
  takeFoes(count)
  if count == 0 and World.copy.copyType == CLOUD_STAIR and not isClimbing and not Copy.isOver then
    isClimbing = true
    Notifications.Send("Map", "WaveEnd", true)
  end
end

local function onWaveEnd()
  if not Copy.isOver and Copy.wave < Copy.WaveCount() then
    AutoPlay.AwaitRules()
    Notifications.Send("Map", "ShowWaveChangeAnimation")
  end
end

local function onScore(message)
  Copy.score, Copy.rivalScore = message.killTotalCount, message.score
  Copy.Changed:Raise()
end

local function onClocks(message)
  waveEndsAt = Time.UnscaledNow + tonumber(message.waveEndTime - ServerDateTime.GetTimeMillis()) / 1000
end

-- The copy goes on while the client is away.
local function onPast(message)
  if not Copy.isOver then
    startedAt, hasFallen = Time.UnscaledNow - message.copyData.copyParam1, message.copyData.copyParam2 ~= 0
  end
end

-- One for the victory, one for never falling, one for ending with half one's health.
local function stars()
  return 1 + (hasFallen and 0 or 1) + (Hero.health * 2 >= Hero.Attribute(Hero.MAX_HEALTH) and 1 or 0)
end

local function onEnd(message)
  if Copy.isOver then
    return
  end
  Copy.isOver, stoppedAt = true, Time.UnscaledNow
  local outcome = { isWon = message.result == WON, seconds = stoppedAt - startedAt, experience = 0 }
  outcome.stars = outcome.isWon and stars() or 0
  for _, award in ipairs(message.elem) do
    if award.awardTypeID == EXPERIENCE then
      outcome.experience = outcome.experience + award.awardNum
    elseif award.awardTypeID == ITEM and not outcome.prize then
      outcome.prize = { id = award.awardValue, count = award.awardNum }
    end
  end
  AutoPlay.Stop()

  -- Its list of gains would give the card away.
  Hud.Hide "copyEnd"
  ending = Routine.Start(function()
    Routine.WaitUnscaled(SECONDS_BEFORE_THE_END)

    -- A last cutscene has the screen first.
    Routine.WaitUntil(function() return LuaHelper.GetPanelManager().GuiCamera.Enabled end)
    Panels.Open("CopyEnd", outcome)
  end)
end

local function takeSide(side)
  Notifications.Send("Master", "SyncMasterCountryType", side)
end

--- Seconds: those that are left where there is a limit, else those that have passed.
function Copy.Clock()
  return endsAt and math.max(endsAt - now(), 0) or now() - startedAt, endsAt ~= nil
end

--- The seconds until the next wave, where it comes by the clock.
function Copy.SecondsToNextWave()
  local isDue = World.copy.copyType == BOAR_RUN and waveEndsAt and not Copy.isOver and Copy.wave < Copy.WaveCount()
  return isDue and math.max(waveEndsAt - now(), 0) or nil
end

--- Whether a pause in the fight is more than a lull: neither do the next foes come by themselves, nor has the last just fallen.
function Copy.IsPeaceful()
  return not World.IsCopy() or AT_LEISURE[World.copy.copyType] and Copy.foes > 0 and not Copy.isOver
end

--- "3:07"
function Copy.TimeText(seconds)
  return ("%d:%02d"):format(seconds / 60, seconds % 60)
end

function Copy.WaveCount()
  local count = 1
  while Tables.Row("Wave", World.copyId, count + 1) do
    count = count + 1
  end
  return count
end

function Copy.Leave()
  Notifications.Send("Map", "LeaveCopy")
end

function Copy.Reset()
  Routine.Stop(ending)
  Copy.wave, Copy.foes, Copy.hasFoes, Copy.score, Copy.rivalScore, Copy.isOver = 1, 0, false, nil, nil, false
  startedAt, endsAt, waveEndsAt, stoppedAt, hasFallen, isClimbing = Time.UnscaledNow, nil, nil, nil, false, false
end

function Copy.Start()
  World.Left:Listen(Copy.Reset)
  World.Entered:Listen(function() startedAt = Time.UnscaledNow end)
  Hero.Fell:Listen(function() hasFallen = true end)

  Notifications.Listen("SetCopyTime", nil, function(seconds) endsAt = Time.UnscaledNow + seconds end)
  Notifications.Listen("InitBattleWaveData", nil, onWave)
  Notifications.Listen("UpdateBattleMonsterNum", nil, onCount)
  Notifications.Listen("Map", "CopyEndByOrvex", function()
    if not Copy.isOver then
      Notifications.Send("Map", "CopyEnd", true)
    end
  end)
  Network.Listen("S2C_SyncCopyData", onPast)
  Network.Listen("S2C_CopyEndTime", onClocks)
  Network.Listen("S2C_WaveEnd", onWaveEnd)
  Network.Listen("S2C_CopyEnd", onEnd)

  Network.Listen("S2C_CountryWarUpdate", onScore)
  Network.Listen("S2C_CountryWarInfo", function(message) takeSide(message.countryType) end)
  Network.Listen("S2C_IcefireWarInfo", function(message) takeSide(message.raceType) end)
end

return Copy
