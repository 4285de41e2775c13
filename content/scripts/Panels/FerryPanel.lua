--- The Ferryman's list: where he rows to, what is to be done there and with whom, and what the first victory wins.
local Copies = require "Config/Copies"
local Copy = require "Logic/Copy"
local Faction = require "Logic/Faction"
local Hero = require "Logic/Hero"
local Icons = require "Ui/Icons"
local Inventory = require "Logic/Inventory"
local Sound = require "Core/Sound"
local Tables = require "Logic/Tables"
local World = require "Logic/World"

local FerryPanel = require("Ui/Panel").Define "Ferry"

local TALLEST_ROW, MARGINS = 40, 16
local FAINT = 0.5
local GUILD_BATTLE = 515

-- The item's row, and whether the hero has it. Nil where the hero's class has none.
local function prizeOf(copy)
  local prize = (Inventory.Fitting(copy.firstAwardID)[1] or {}).item
  return prize, prize and Inventory.Count(prize.ID) > 0
end

-- What the hero lacks to go there, as the list and the button say it, and what fills the texts' gap.
local function lack(copy)
  if Hero.level < copy.minLevel then
    return "ferry.level", "ferry.later", copy.minLevel
  elseif copy.copyType == GUILD_BATTLE and not Faction.info then
    return "ferry.guild", "ferry.joinGuild"
  end
end

local function party(copy)
  return "ferry." .. (Copies[copy.ID].battle or copy.teamNum > 0 and "together" or "alone")
end

-- The text's key and its seconds: on the Cloud Stair each floor has its own.
local function limit(copy)
  local whole, floor = copy.passTime or 0, Tables.Row("Wave", copy.ID, 1).challageTime or 0
  if whole > 0 then
    return "ferry.limit", whole
  end
  return floor > 0 and "ferry.limit.floor" or "ferry.no.limit", floor
end

function FerryPanel:OnOpen()
  Sound.Play "Open"
  self.ids, self.chosen = {}, 1
  for _, copy in ipairs(Tables.All "Copy") do
    if (Copies[copy.ID] or {}).icon then
      table.insert(self.ids, copy.ID)
    end
  end
  for place, id in ipairs(self.ids) do
    self:AddRow(place, Tables.Row("Copy", id))
  end
  self:OnClick("Window/Go", self.OnEnter)
  self:OnClick("Window/Close", self.OnEscape)
  self:Listen(Faction.Changed, self.ShowNeeds)
  self:ShowNeeds()
end

-- The more there are, the closer they stand.
function FerryPanel:AddRow(place, copy)
  local row = self:Copy("Window/List/Row", place)
  local area, height = self:Get(row, UiRect), math.min(TALLEST_ROW, (self:Get("Window/List", UiRect).Height - MARGINS) / #self.ids)
  area.Size, area.Offset = Vector2(area.Width, height), Vector2(0, MARGINS / 2 + (place - 1) * height)
  Icons.Show(self:Get(row .. "/Icon", Image), Copies[copy.ID].icon)
  self:SetPlainText(row .. "/Name", copy.name)
  self:ShowPrize(row .. "/Prize", copy)
  self:OnClick(row, self.Choose, place)
end

-- An invitation to a guild may come and be taken over the open list.
function FerryPanel:ShowNeeds()
  for place, id in ipairs(self.ids) do
    local row, need, _, level = "Window/List/Row" .. place, lack(Tables.Row("Copy", id))
    self:Get(row, Group).Alpha = need and FAINT or 1
    self:Show(row .. "/Need", need)
    if need then
      self:SetText(row .. "/Need", need, level)
    end
  end
  self:Choose(self.chosen)
end

function FerryPanel:ShowPrize(path, copy)
  local prize, isWon = prizeOf(copy)
  self:Show(path, prize)
  if prize then
    Icons.Show(self:Get(path, Image), prize.icon)
    self:Show(path .. "/Check", isWon)
  end
end

function FerryPanel:Choose(chosen)
  local copy = Tables.Row("Copy", self.ids[chosen])
  local _, need, level = lack(copy)
  self.chosen = chosen
  for place = 1, #self.ids do
    self:Show(("Window/List/Row%d/Glow"):format(place), place == chosen)
  end
  Icons.Show(self:Get("Window/Page/Icon", Image), Copies[copy.ID].icon)
  self:SetPlainText("Window/Page/Name", copy.name)
  self:SetPlainText("Window/Page/Task", copy.copyActivityDescription)
  local words, seconds = limit(copy)
  self:SetText("Window/Page/Limit", words, Copy.TimeText(seconds))
  self:SetText("Window/Page/Party", party(copy), copy.teamNum)
  local prize, isWon = prizeOf(copy)
  self:ShowPrize("Window/Page/Slot/Prize", copy)
  self:Show("Window/Page/Slot", prize)
  self:Show("Window/Page/When", prize)
  self:SetText("Window/Page/When", isWon and "ferry.won" or "ferry.prize")
  self:SetPlainText("Window/Page/Prize", prize and prize.name or "")
  self:SetText("Window/Go/Label", need or "ferry.go", level)
  self:Get("Window/Go", Button).Interactable = not need
end

function FerryPanel:OnArrow(step)
  self:Choose((self.chosen + step - 1) % #self.ids + 1)
end

function FerryPanel:OnEnter()
  if self:Get("Window/Go", Button).Interactable then
    World.Travel(self.ids[self.chosen])
    self:Close()
  end
end

function FerryPanel:OnEscape()
  Sound.Play "Close"
  self:Close()
end

return FerryPanel
