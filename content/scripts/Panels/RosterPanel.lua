--- The account's characters: choose one, enter with it, delete it, or go on to make another.
local ClassCard = require "Ui/ClassCard"
local Classes = require "Config/Classes"
local FrontEnd = require "Logic/FrontEnd"
local Icons = require "Ui/Icons"
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Roster = require "Logic/Roster"
local Stage = require "Logic/Stage"

local RosterPanel = require("Ui/Panel").Define "Roster"

local function openCreation()
  Panels.Close "Roster"
  Panels.Open "Creation"
end

function RosterPanel:OnOpen()
  for place = 1, Roster.CAPACITY do
    self:OnClick("Card" .. place, self.Choose, place)
    self:OnClick("Vacancy" .. place, openCreation)
  end
  self:OnClick("Bar/Enter", self.OnEnter)
  self:OnClick("Bar/Delete", self.AskToDelete)
  self:OnClick("Back", self.OnEscape)
  self:OnClick("Settings", function() Panels.Open "Settings" end)
  self:OnDrag("Figure", function(_, way) Stage.Turn(way.x) end)
  self:Refresh()
end

function RosterPanel:Refresh()
  for place = 1, Roster.CAPACITY do
    local card, character = "Card" .. place, Roster.characters[place]
    self:Show(card, character)
    self:Show("Vacancy" .. place, not character)
    if character then
      local class = Classes[character.characterType].id
      self:SetPlainText(card .. "/Label", character.characterName)
      self:SetText(card .. "/Detail", "class." .. class .. ".level", character.level)
      Icons.Show(self:Get(card .. "/Emblem", Image), "class_" .. class:lower())
    end
  end
  self.chosen = nil
  self:Choose(Roster.FavouritePlace())
end

function RosterPanel:Choose(place)
  local character = Roster.characters[place]
  if character == self.chosen then
    return Stage.Greet()
  end
  self.chosen, self.place = character, place
  self:MarkChosen("Card", Roster.CAPACITY, place)
  Roster.Favour(character)
  ClassCard.Show(self, character.characterType)
  Stage.Show(character.characterType, character)
end

function RosterPanel:OnArrow(step)
  self:Get("Card" .. (self.place + step - 1) % #Roster.characters + 1, Button):Click()
end

function RosterPanel:OnEnter()
  FrontEnd.EnterGame(self.chosen)
end

function RosterPanel:OnEscape()
  FrontEnd.AskToLogOut()
end

function RosterPanel:AskToDelete()
  Prompts.Ask {
    title = "roster.delete.title",
    text = "roster.delete.question",
    values = { self.chosen.characterName },
    confirm = "roster.delete",
    confirmed = function() self:Delete(self.chosen) end,
    cancel = "roster.delete.cancel",
    isGrave = true,
  }
end

function RosterPanel:Delete(character)
  Prompts.Wait "wait.moment"
  Roster.Delete(character, function(problem)
    Prompts.StopWaiting()
    if problem then
      return Prompts.Tell(problem)
    end
    Prompts.Tip("roster.deleted", character.characterName)
    if #Roster.characters == 0 then
      openCreation()
    else
      self:Refresh()
    end
  end)
end

return RosterPanel
