--- A copy's end: the verdict, the prize under one of three cards, and the way home. The prize is the hero's already,
--- whichever card they turn. Arguments: isWon, stars, seconds, experience, and prize with id and count, if there is one.
local Copy = require "Logic/Copy"
local Ferry = require "Logic/Story/Ferry"
local Icons = require "Ui/Icons"
local Motion = require "Ui/Motion"
local Notifications = require "Core/Notifications"
local Sound = require "Core/Sound"
local Tables = require "Logic/Tables"
local Texts = require "Core/Texts"
local World = require "Logic/World"

local CopyEndPanel = require("Ui/Panel").Define "CopyEnd"
CopyEndPanel.isUnbidden = true

local CARDS, STARS = 3, 3
local SECONDS_TO_STAY, SECONDS_BETWEEN_TRIES = 20, 5
local GATHER_SECONDS, PILE_SECONDS, HALF_TURN_SECONDS, STAR_SECONDS = 0.2, 0.15, 0.16, 0.22

local function prompt(outcome)
  if outcome.isWon then
    return outcome.prize and "copy.end.turn" or "copy.end.done"
  end
  return Ferry.Serves(World.copyId) and "copy.end.again" or "copy.end.retry"
end

function CopyEndPanel:OnOpen(outcome)
  self.prize = outcome.prize
  Sound.PlayEnding(outcome.isWon and "Victory" or "Defeat")
  Icons.Show(self:Get("Verdict", Image), ("word_%s_%s"):format(outcome.isWon and "victory" or "defeat", Texts.Lettering()))
  self:SetText("Summary", outcome.experience > 0 and "copy.end.gained" or "copy.end.took", World.copy.name, Copy.TimeText(outcome.seconds), outcome.experience)
  self:SetText("Prompt", prompt(outcome))
  self:OnClick("Leave", self.OnEnter)
  self:Show("Cards", self.prize)
  for place = 1, self.prize and CARDS or 0 do
    self:OnClick("Cards/Card" .. place, self.Turn, place)
    UIViewUtil.ShowLotteryStartEffect(place, self:Find("Cards/Card" .. place).Transform, GATHER_SECONDS, PILE_SECONDS, nil, nil)
  end

  -- There is no window behind the lines, and the names of the fighters would show through them.
  Notifications.Send("EnableHealthBar", nil, false)
  table.insert(self.endings, function() Notifications.Send("EnableHealthBar", nil, true) end)
  self:Start("stars", self.LightStars, self, outcome.stars)
  self:Start("count", self.CountDown, self)
end

function CopyEndPanel:LightStars(count)
  for place = 1, math.min(count, STARS) do
    Routine.WaitUnscaled(STAR_SECONDS)
    local star = self:Get("Star" .. place, Image)
    Icons.Show(star, "star_on")
    Sound.Play "StarUp"
    Motion.Run(Motion.OPEN, function(share) star.Transform.LocalScale = Vector3(1, 1, 1) * (1.8 - 0.8 * share) end)
  end
end

function CopyEndPanel:Turn(place)
  local prize, card = self.prize, "Cards/Card" .. place
  if not prize then
    return
  end
  self.prize = nil
  local item = Tables.Row("Item", prize.id)
  Icons.Show(self:Get(card .. "/Face/Icon", Image), item.icon)
  self:SetPlainText(card .. "/Face/Name", item.name)
  self:SetPlainText(card .. "/Face/Count", prize.count > 1 and "× " .. prize.count or "")
  self:SetText("Prompt", "copy.end.yours")
  self:Show(card .. "/Face", true)
  Sound.Play "GoldDropped"
  UIViewUtil.ShowLotteryCardEffect(place, self:Find(card .. "/Back").Transform, self:Find(card .. "/Face").Transform, HALF_TURN_SECONDS, nil, nil)
end

-- The cards wait for the player, however long.
function CopyEndPanel:CountDown()
  self:SetText("Leave/Label", "copy.leave")
  Routine.WaitUntil(function() return not self.prize end)
  for left = SECONDS_TO_STAY, 1, -1 do
    self:SetText("Leave/Label", "copy.end.leave", left)
    Routine.WaitUnscaled(1)
  end
  self:GoHome()
end

-- A request can be lost with the link. The panel closes with the map.
function CopyEndPanel:GoHome()
  self:SetText("Leave/Label", "copy.leave")
  self:Get("Leave", Button).Interactable = false
  while true do
    Copy.Leave()
    Routine.WaitUnscaled(SECONDS_BETWEEN_TRIES)
  end
end

--- Nobody leaves without having seen their prize.
function CopyEndPanel:OnEnter()
  if self.prize then
    self:Turn(2)
  elseif self:Get("Leave", Button).Interactable then
    self:Start("count", self.GoHome, self)
  end
end

return CopyEndPanel
