--- A new character: one of the four classes, and a name.
local ClassCard = require "Ui/ClassCard"
local Classes = require "Config/Classes"
local FrontEnd = require "Logic/FrontEnd"
local Names = require "Config/Names"
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Roster = require "Logic/Roster"
local Sound = require "Core/Sound"
local Stage = require "Logic/Stage"
local Texts = require "Core/Texts"

local CreationPanel = require("Ui/Panel").Define "Creation"

local function openRoster()
  Panels.Close "Creation"
  Panels.Open "Roster"
end

function CreationPanel:OnOpen()
  self.heroName = self:Get("Bar/Name", InputField)
  self:On(self.heroName.Submitted, self.OnEnter)
  self:On(self.heroName.Changed, function() self:Show("Problem", false) end)
  self:TellWhenFull "Bar/Name"
  for characterType = 1, #Classes do
    self:OnClick("Card" .. characterType, self.Choose, characterType)
  end
  self:OnClick("Bar/Dice", self.RollName)
  self:OnClick("Bar/Create", self.OnEnter)
  self:OnClick("Back", self.OnEscape)
  self:OnClick("Settings", function() Panels.Open "Settings" end)
  self:SetText("Back/Label", #Roster.characters > 0 and "creation.back" or "roster.log_out")
  self:OnDrag("Figure", function(_, way) Stage.Turn(way.x) end)
  self:Choose(1)
end

function CreationPanel:FirstField()
  return self.heroName
end

function CreationPanel:Choose(characterType)
  self.heroName:TakeFocus()
  if characterType == self.characterType then
    return Stage.Greet()
  end
  self.characterType = characterType
  self:MarkChosen("Card", #Classes, characterType)
  ClassCard.Show(self, characterType)
  Stage.Show(characterType)
end

function CreationPanel:OnArrow(step)
  self:Get("Card" .. (self.characterType + step - 1) % #Classes + 1, Button):Click()
end

function CreationPanel:RollName()
  local beginnings, endings = unpack(Names[Texts.Language()] or Names.Chinese)
  self.heroName.Value = beginnings[math.random(#beginnings)] .. endings[math.random(#endings)]
  self.heroName:TakeFocus()
end

function CreationPanel:OnEnter()
  local name = self.heroName.Value:match "^%s*(.-)%s*$"
  local flaw = Roster.CheckName(name)
  if flaw then
    return self:ShowProblem(flaw)
  end
  Prompts.Wait "wait.moment"
  Roster.Create(name, self.characterType, function(problem)
    Prompts.StopWaiting()
    if problem then
      return self:ShowProblem(problem)
    end
    Sound.Play "QuestDone"
    Prompts.Tip("creation.done", name)
    openRoster()
  end)
end

function CreationPanel:OnEscape()
  if #Roster.characters > 0 then
    openRoster()
  else
    FrontEnd.AskToLogOut()
  end
end

function CreationPanel:ShowProblem(problem)
  Sound.Play "Error"
  self:Show("Problem", true)
  self:SetText("Problem/Text", problem)
  self:Blame(self.heroName)
end

return CreationPanel
