--- In a copy: what to do there, said once in large words; then its clock, its count and the way out.
local Copies = require "Config/Copies"
local Copy = require "Logic/Copy"
local Hud = require "Ui/Hud"
local Motion = require "Ui/Motion"
local Narrator = require "Logic/Story/Narrator"
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Sound = require "Core/Sound"
local Texts = require "Core/Texts"
local World = require "Logic/World"

local CopyBoard = require("Ui/Widget").Define "CopyBoard"

local OPENING_SECONDS, WAVE_SECONDS = 4, 1.6
local LAST_SECONDS = 10
local CALM, URGENT = Color.Parse "#fbf2dc", Color.Parse "#ff8a70"

local function waveText()
  local words = Copies[World.copyId] or {}
  return words.wave and Texts.Get("copy." .. words.wave, Copy.wave, Copy.WaveCount()) or words.count and Texts.Get("copy." .. words.count)
end

-- While nobody is left to fight.
local function secondsToNextWave()
  return Copy.hasFoes and Copy.foes == 0 and Copy.SecondsToNextWave() or nil
end

function CopyBoard:OnOpen()
  self.isShown = World.IsCopy() and World.copyId ~= World.TUTORIAL
  self:Show(".", self.isShown)
  if self.isShown then
    self.clock = self:Get("Board/Clock", Text)
    self:OnClick("Board/Leave", self.AskToLeave)
    self:Explain("Board/Leave", function() return Texts.Get "copy.leave" end)
    self:Listen(Copy.Changed, self.Refresh)
    self:Listen(Texts.Changed, self.Refresh)
    self:Listen(Hud.VisibilityChanged, self.WithdrawQuestion)
    self:Listen(Copy.WaveBegun, function()
      Sound.Play "Notice"
      self:Proclaim(waveText(), nil, WAVE_SECONDS)
    end)
    self:Refresh()
    self:Proclaim(Narrator.TakeChapter() or World.copy.name, World.copy.copyActivityDescription, OPENING_SECONDS)
  end
end

function CopyBoard:Refresh()
  local secondsToWait = secondsToNextWave()
  if secondsToWait and not self.isWaiting then
    self:Proclaim("", nil, secondsToWait)
  end
  self.isWaiting = secondsToWait ~= nil
  self:SetPlainText("Board/Wave", waveText() or World.copy.name)
  if Copy.score then
    self:SetText("Board/Own", "copy.own." .. Copies[World.copyId].battle, Copy.score)
    self:SetText("Board/Rivals", "copy.rivals", Copy.rivalScore)
  elseif Copy.hasFoes then
    self:SetText("Board/Count", "copy.foes", Copy.foes)
  else
    self:SetPlainText("Board/Count", "")
  end
end

function CopyBoard:OnFrame()
  if self.isShown then
    local seconds, isLimited = Copy.Clock()
    seconds = isLimited and math.ceil(seconds) or math.floor(seconds)
    if seconds ~= self.seconds then
      self.seconds = seconds
      self.clock.Value, self.clock.Color = Copy.TimeText(seconds), isLimited and seconds <= LAST_SECONDS and URGENT or CALM
    end
    if self.isWaiting then
      self:SetText("Call/Title", "copy.next", math.ceil(Copy.SecondsToNextWave() or 0))
    end
  end
end

function CopyBoard:Proclaim(title, line, seconds)
  self:SetPlainText("Call/Title", title)
  self:Show("Call/Task", line)
  self:SetPlainText("Call/Task/Line", line or "")
  self:Start("call", function()
    local group = self:Get("Call", Group)
    Motion.Fade(group, 1, Motion.BAR)
    Routine.Wait(seconds)
    Motion.Fade(group, 0, Motion.SCENE)
  end)
end

function CopyBoard:AskToLeave()
  self.question = { text = "copy.leave.ask", confirm = "copy.leave", confirmed = Copy.Leave }
  Prompts.Ask(self.question)
end

-- Auto-play fights on behind the question.
function CopyBoard:WithdrawQuestion()
  local panel = Copy.isOver and Panels.Find "Dialog"
  if panel and panel.dialog == self.question then
    panel:Close()
  end
end

return CopyBoard
