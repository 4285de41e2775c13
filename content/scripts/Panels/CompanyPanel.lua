--- Team, faction and spouse. Each tab's module describes its page, and this panel draws the description:
---   heading, note, emblem    above the list
---   rows                     { icon, isLeader, title, detail, remark, actions }, or empty, the text that stands in for none
---   couple, hasNameField     the two other things that a page can show
---   actions                  the buttons at the foot, the main one last: { text, press, isOff }
--- A module is a function of the panel; panel:Turn(view) shows another of its views, which it finds in panel.view.
local Classes = require "Config/Classes"
local Faction = require "Logic/Faction"
local Icons = require "Ui/Icons"
local Inventory = require "Logic/Inventory"
local Marriage = require "Logic/Marriage"
local Neighbours = require "Logic/Neighbours"
local Sound = require "Core/Sound"
local Team = require "Logic/Team"

local CompanyPanel = require("Ui/Panel").Define "Company"

local PAGES = { require "Panels/Company/TeamPage", require "Panels/Company/FactionPage", require "Panels/Company/SpousePage" }
local FOOT_BUTTONS, ROW_BUTTONS = 4, 2
local LIST_TOP, LIST_TOP_UNDER_HEADING, LIST_BOTTOM = 22, 100, 310
local SECONDS_BETWEEN_SURVEYS = 3
local ROW_BUTTON_WIDTH, ROW_MARGIN, SECOND_LINE = 112, 18, 13

local function showIcon(image, icon)
  Icons.Show(image, Classes[icon] and "class_" .. Classes[icon].id:lower() or icon)
end

local function write(node, path, text)
  node:FindChild(path):GetComponent(Text).Value = text or ""
end

function CompanyPanel:OnOpen()
  Sound.Play "Open"
  self.presses, self.list = {}, self:Get("Window/Page/List", ListView)
  self:OnClick("Window/Close", self.Close)
  for place = 1, #PAGES do
    self:OnClick("Window/Tab" .. place, self.OpenTab, place)
  end
  self:On(self.list.Filling, self.FillRow)
  for _, model in ipairs { Team, Faction, Marriage, Neighbours, Inventory } do
    self:Listen(model.Changed, self.Refresh)
  end
  Faction.Survey()
  self:TellWhenFull "Window/Name"
  self:OpenTab(1)
  self:Start("survey", self.Survey, self)
end

function CompanyPanel:Survey()
  while true do
    Network.Ask("NearbyPlayers", {}, function(answer) return self.closed or self:Meet(answer.players) end)
    Routine.WaitUnscaled(SECONDS_BETWEEN_SURVEYS)
  end
end

-- The server names people first, and then the nearest. Who comes later stands below them, and who walks out of sight
-- stays, so that no row moves from under the pointer.
function CompanyPanel:Meet(heroes)
  local known = {}
  for _, hero in ipairs(self.met or {}) do
    known[Int64.Text(hero.teamerId)] = true
  end
  local isNews = not self.met
  self.met = self.met or {}
  for _, hero in ipairs(heroes) do
    if not known[Int64.Text(hero.teamerId)] then
      table.insert(self.met, hero)
      isNews = true
    end
  end
  return isNews and self:Refresh()
end

function CompanyPanel:OpenTab(place)
  self.tab = place
  self:MarkChosen("Window/Tab", #PAGES, place)
  self:Turn(nil)
end

function CompanyPanel:Turn(view)
  self.view = view
  self:Refresh()
  self.list:ScrollTo(0)
end

function CompanyPanel:Refresh()
  local page, paper = PAGES[self.tab](self), self:Find "Window/Page"
  self.rows = page.rows or {}
  self:Show("Window/Page/Head", page.heading)
  if page.heading then
    write(paper, "Head/Heading", page.heading)
    write(paper, "Head/Note", page.note)
    showIcon(self:Get("Window/Page/Head/Emblem", Image), page.emblem)
  end
  write(paper, "Empty", self.met and #self.rows == 0 and page.empty)

  local area, top = self:Get("Window/Page/List", UiRect), page.heading and LIST_TOP_UNDER_HEADING or LIST_TOP
  area.Offset, area.Size = Vector2(area.Offset.x, top), Vector2(area.Size.x, LIST_BOTTOM - top)
  self.list.Count = #self.rows
  self:ShowCouple(page.couple)
  self:Show("Window/Name", page.hasNameField)

  -- The main button stands at the right, the others from the left.
  local actions = page.actions or {}
  for place = 1, FOOT_BUTTONS do
    self:Offer(self:Find("Window/Action" .. place), place == FOOT_BUTTONS and actions[#actions] or place < #actions and actions[place])
  end
end

function CompanyPanel:ShowCouple(couple)
  self:Show("Window/Page/Couple", couple)
  for place, half in ipairs(couple or {}) do
    local node = self:Find("Window/Page/Couple/Half" .. place)
    showIcon(node:GetComponent(Image), half.icon)
    write(node, "Name", half.title)
    write(node, "Detail", half.detail)
  end
  write(self:Find "Window/Page/Couple", "Line", couple and couple.line)
end

function CompanyPanel:FillRow(index, node)
  local row = self.rows[index + 1]
  local actions = row.actions or {}
  showIcon(node:FindChild "Emblem":GetComponent(Image), row.icon)
  node:FindChild "Crown":SetActive(row.isLeader or false)
  write(node, "Title", row.title)
  write(node, "Detail", row.detail)
  write(node, "Remark", row.remark)
  node:FindChild "Remark":GetComponent(UiRect).Offset = Vector2(-ROW_MARGIN - #actions * ROW_BUTTON_WIDTH, #actions > 0 and SECOND_LINE or 0)
  for place = 1, ROW_BUTTONS do
    self:Offer(node:FindChild("Action" .. place), actions[#actions + 1 - place])
  end
end

--- Buttons are recycled, so each is bound once and looks up what it does now.
function CompanyPanel:Offer(node, action)
  node:SetActive(not not action)
  if action then
    local key = node.InstanceId
    if not self.presses[key] then
      self.behaviour:AddClick(node.Transform, function() return self.closed or self.presses[key]() end)
    end
    self.presses[key] = action.press
    node:GetComponent(Button).Interactable = not action.isOff
    write(node, "Label", action.text)
  end
end

function CompanyPanel:OnEscape()
  return self.view and not self:Turn(nil) or self:Close()
end

return CompanyPanel
