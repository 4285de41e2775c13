--- A townsperson's words under the close-up, and beside it the quest that is offered or rewarded.
local Errand = require "Logic/Story/Errand"
local Icons = require "Ui/Icons"
local Inventory = require "Logic/Inventory"
local Motion = require "Ui/Motion"
local Panels = require "Ui/Panels"
local Quests = require "Logic/Story/Quests"
local Talks = require "Logic/Story/Talks"

local TalkPanel = require("Ui/Panel").Define "Talk"

local LINES, REWARD_STEP = 3, 72
local LINE_SECONDS = 0.45

function TalkPanel:OnOpen(arguments)
  self.quest = arguments.quest
  self:SetPlainText("Box/Speaker/Name", arguments.npc.npcName)
  for place = 1, LINES do
    self:SetPlainText("Box/Line" .. place, arguments.lines[place] or "")
  end
  self:Show("Window", self.quest)
  self:Show("Box/GoOn", not self.quest)
  if self.quest then
    self:ShowQuest(self.quest)
  else
    self:OnClick("Anywhere", self.OnEscape)
  end
  self:Start("speak", self.Speak, self)
  self:Start("keys", self.WatchKeys, self)
end

function TalkPanel:ShowQuest(quest)
  Icons.Show(self:Get("Window/Mark", Image), Quests.isAccepted and "quest_finished" or "quest_available")
  self:SetPlainText("Window/Name", quest.name)
  self:SetText("Window/Goal", Quests.isAccepted and "talk.done" or quest.task, 0, quest.count)
  self:SetText("Window/Experience", "talk.reward", quest.experience)
  local rewards, window = Inventory.Fitting(quest.items), self:Get("Window", UiRect)
  window.Size = window.Size - Vector2(0, #rewards == 0 and REWARD_STEP or 0)
  for place, reward in ipairs(rewards) do
    local slot = self:Copy("Window/Reward", place)
    local rect = self:Get(slot, UiRect)
    rect.Offset = rect.Offset + Vector2((place - 1) * REWARD_STEP, 0)
    Icons.Show(self:Get(slot .. "/Icon", Image), reward.item.icon)
    self:SetPlainText(slot .. "/Count", reward.count > 1 and reward.count or "")
  end
  self:SetText("Window/Agree/Label", Quests.isAccepted and "talk.take" or "talk.accept")
  self:OnClick("Window/Agree", self.OnEnter)
  self:OnClick("Window/Later", self.OnEscape)
end

function TalkPanel:Speak()
  for place = 1, LINES do
    Motion.Fade(self:Get("Box/Line" .. place, Group), 1, LINE_SECONDS)
  end
end

-- The keys that lead to a talk carry it on.
function TalkPanel:WatchKeys()
  repeat
    Routine.NextFrame()
    if Panels.HasKeys(self) and (Input.WasPressed(Key.F) or Input.WasPressed(Key.E)) then
      self:OnEnter()
    end
  until self.closed
end

function TalkPanel:OnEnter()
  if not self.quest then
    return Talks.End()
  elseif not self.isAsking then
    self.isAsking = true
    Quests.Settle(function(agreed)
      Talks.End()

      -- A cart appears only when it is called for.
      if agreed and Quests.AtWork(Quests.ESCORT) then
        Errand.Follow()
      end
    end)
  end
end

function TalkPanel:OnEscape()
  Talks.End()
end

return TalkPanel
