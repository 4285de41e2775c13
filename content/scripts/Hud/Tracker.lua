--- Says what comes next in the story, and does it at a click.
local Errand = require "Logic/Story/Errand"
local Icons = require "Ui/Icons"
local Narrator = require "Logic/Story/Narrator"
local Quests = require "Logic/Story/Quests"
local Tables = require "Logic/Tables"
local Texts = require "Core/Texts"
local World = require "Logic/World"

local Tracker = require("Ui/Widget").Define "Tracker"

local PLAIN, GOOD = Color.Parse "#f3ead7", Color.Parse "#7fd8b4"
local BECKONS_A_SECOND = 0.7

function Tracker:OnOpen()
  self.glow, self.phase = self:Get("Row/Glow", Group), 0
  self:OnClick("Row", Errand.Follow)
  if not World.IsCopy() then
    self:BindKey("Row", Key.E)
  end
  self:Listen(Quests.Changed, self.Refresh)
  self:Listen(Errand.Changed, self.Refresh)
  self:Listen(Narrator.Dawned, self.Refresh)
  self:Listen(Texts.Changed, self.Refresh)
  self:Refresh()
end

function Tracker:Refresh()
  local quest, contact = Quests.Current(), Quests.Contact()
  self:Show(".", (quest or Narrator.HasEnded()) and not World.IsCopy())
  if not quest then
    self:Write("quest_later", "tracker.over", "tracker.over.name", "tracker.over.step")
  elseif contact and not Quests.isAccepted then
    self:Write("quest_available", "chapter." .. quest.chapter, quest.name, "tracker.ask", Tables.Row("Npc", contact).npcName)
  else
    self:Write(contact and "quest_finished" or "quest_running", "chapter." .. quest.chapter, quest.name, quest.task, Quests.progress, quest.count)
  end
  self:Get("Row/Step", Text).Color = contact and Quests.isAccepted and GOOD or PLAIN
  self:SetText("Row/Hint", Errand.isFighting and "tracker.fighting" or Errand.isUnderWay and "tracker.going" or "tracker.go")
  self:Show("Row/Key", not Errand.isUnderWay)
end

function Tracker:Write(mark, heading, name, step, ...)
  Icons.Show(self:Get("Row/Mark", Image), mark)
  self:SetText("Heading", heading)
  self:SetText("Row/Name", name)
  self:SetText("Row/Step", step, ...)
end

-- The row beckons while it waits to be clicked.
function Tracker:OnFrame(seconds)
  self.phase = (self.phase + seconds * BECKONS_A_SECOND) % 1
  self.glow.Alpha = Errand.isUnderWay and 1 or Quests.id and math.sin(self.phase * math.pi) ^ 2 or 0
end

return Tracker
