--- What the hero wears, round the figure, and all else that they own. A click chooses a thing; a double click does what the button does.
local Figure = require "Ui/Figure"
local Hero = require "Logic/Hero"
local Icons = require "Ui/Icons"
local Inventory = require "Logic/Inventory"
local Slots = require "Config/Slots"
local Sound = require "Core/Sound"
local Tables = require "Logic/Tables"
local Texts = require "Core/Texts"

local BagPanel = require("Ui/Panel").Define "Bag"

local COLUMNS, FEWEST_CELLS = 8, 40
local DOUBLE_CLICK_SECONDS = 0.4
local SPEED = 8
local TIP_GAP, TIP_FOOT = 36, 14
local QUALITY_COLOURS = { "#f3ead7", "#8fdcb4", "#9fc0ff", "#f2cf86" }

-- The node's name, and the icon that stands in for nothing.
local WORN = {
  [Slots.WEAPON] = { "Weapon", "item_spear" },
  [Slots.CLOTHES] = { "Clothes", "item_coat" },
  [Slots.FESTIVE] = { "Festive", "item_hat" },
  [Slots.TITLE] = { "Title", "item_scroll" },
  [Slots.COMPANION] = { "Companion", "companion_paper_crane" },
  [Slots.MOUNT] = { "Mount", "item_mount_whistle" },
  [Slots.WINGS] = { "Wings", "item_wing" },
  [Slots.DRAGON] = { "Dragon", "item_pendant" },
}

local function isRemedy(id)
  return Tables.Row("Item", id).useEffect ~= nil
end

local TABS = {
  function() return true end,
  Inventory.SlotOf,
  isRemedy,
  function(id) return not Inventory.SlotOf(id) and not isRemedy(id) end,
}

local function describe(id)
  local row, gains = Tables.Row("Item", id), {}
  for attribute = 0, SPEED do
    local amount = (row.addAttribute or {})[tostring(attribute)]
    gains[#gains + 1] = amount and Texts.Get("bag.attribute." .. attribute, "+" .. amount)
  end
  local strength = #gains > 0 and "<color=#f2cf86>" .. table.concat(gains, "\n") .. "</color>\n" or ""
  return row.name, strength .. row.description, QUALITY_COLOURS[row.pinZhi]
end

function BagPanel:OnOpen()
  Sound.Play "OpenBag"
  self.cells, self.list = {}, self:Get("Window/Things/View/Content", LoopLayout)
  self:OnClick("Window/Close", self.Close)
  self:OnClick("Window/Act", self.OnEnter)
  for place = 1, #TABS do
    self:OnClick("Window/Tab" .. place, self.OpenTab, place)
  end
  self:On(self.list.m_UpdateCellEvent, function(_, index, area) self:Fill(area.Node, self.carried[index + 1]) end)
  self:Listen(Inventory.Changed, self.Refresh)
  self:Listen(Hero.Changed, self.ShowHero)
  self:OpenTab(1)
  self:ShowHero()
  self:Start("watch", self.Watch, self)
  Figure.Attach(self, "Window/Sheet/Figure")
end

function BagPanel:OpenTab(place)
  self.tab = place
  self:MarkChosen("Window/Tab", #TABS, place)
  self:Refresh()
end

function BagPanel:ShowHero()
  self:SetText("Window/Sheet/Name", "bag.hero", Hero.name, Hero.level)
  for _, attribute in ipairs { Hero.MAX_HEALTH, Hero.ATTACK, Hero.DEFENCE, SPEED } do
    local value = Hero.Attribute(attribute)
    self:SetText("Window/Sheet/Attribute" .. attribute, "bag.attribute." .. attribute, attribute == SPEED and ("%.1f"):format(value) or Texts.Number(value))
  end
end

function BagPanel:Refresh()
  local isChosenShown = self.chosen and Inventory.IsWorn(self.chosen)
  self.carried, self.explained = {}, nil
  for _, id in ipairs(Inventory.Carried()) do
    if TABS[self.tab](id) then
      table.insert(self.carried, id)
      isChosenShown = isChosenShown or id == self.chosen
    end
  end
  self.chosen = isChosenShown and self.chosen or nil

  local count = math.max(FEWEST_CELLS, math.ceil(#self.carried / COLUMNS) * COLUMNS)
  if count == self.list.cellCount then
    self.list:UpdateCell()
  else
    self.cells, self.list.cellCount = {}, count
    self.list:Reload()
  end
  for slot, place in pairs(WORN) do
    self:Fill(self:Find("Window/Sheet/" .. place[1]), Inventory.Worn(slot), place)
  end

  local id = self.chosen
  local isGear = id and Inventory.SlotOf(id)
  self:SetText("Window/Act/Label", isGear and (Inventory.IsWorn(id) and "bag.takeOff" or "bag.wear") or "bag.use")
  self:Get("Window/Act", Button).Interactable = id ~= nil and (isGear ~= nil or Inventory.IsUsable(id))
end

function BagPanel:Fill(node, id, place)
  local button, icon = node:GetComponent(Button), node:FindChild "Icon":GetComponent(Image)
  self.bound = self.bound or {}
  if not self.bound[node.InstanceId] then
    self.bound[node.InstanceId] = true
    self.behaviour:AddClick(node.Transform, function() self:Choose(self.cells[node.InstanceId].id) end)
  end
  self.cells[node.InstanceId] = { id = id, button = button, place = place }

  button.IsChosen, icon.Enabled = id ~= nil and id == self.chosen, (id or place) ~= nil
  if icon.Enabled then
    Icons.Show(icon, id and Tables.Row("Item", id).icon or place[2])
    icon.Color = id and Color(1, 1, 1, 1) or Color(0.6, 0.55, 0.5, 0.2)
  end
  node:FindChild "Count":GetComponent(Text).Value = id and not Inventory.SlotOf(id) and tostring(Inventory.Count(id)) or ""
end

function BagPanel:Choose(id)
  local isDouble = id and id == self.chosen and self.sinceChosen < DOUBLE_CLICK_SECONDS
  self.chosen, self.sinceChosen = id, isDouble and math.huge or 0
  self:Refresh()
  if isDouble then
    self:OnEnter()
  end
end

function BagPanel:OnEnter()
  local id = self.chosen
  if id and Inventory.SlotOf(id) then
    Sound.Play "ItemDropped"
    Inventory.SetWorn(id, not Inventory.IsWorn(id))
  elseif id and Inventory.IsUsable(id) then
    Inventory.Use(id)
  end
end

function BagPanel:OnEscape()
  self:Close()
end

function BagPanel:Watch()
  self.sinceChosen = math.huge
  while true do
    local _, seconds = Routine.NextFrame()
    self.sinceChosen = self.sinceChosen + seconds
    local hovered = false
    for _, cell in pairs(self.cells) do
      hovered = cell.button.IsHovered and (cell.id or cell.place) and cell or hovered
    end
    if hovered ~= self.explained then
      self:Explain(hovered)
    end
  end
end

-- Under the cell and to its right, as far as the window allows.
function BagPanel:Explain(cell)
  self.explained = cell
  self:Show("Window/Tip", cell)
  if not cell then
    return
  end

  local title, body = self:Get("Window/Tip/Title", Text), self:Get("Window/Tip/Body", Text)
  local colour = QUALITY_COLOURS[1]
  if cell.id then
    title.Value, body.Value, colour = describe(cell.id)
  else
    title.Value, body.Value = Texts.Get("bag.slot." .. cell.place[1]), Texts.Get "bag.slot.empty"
  end
  title.Color = Color.Parse(colour)

  local tip, window, middle = self:Get("Window/Tip", UiRect), self:Get("Window", UiRect), self:MiddleOf(cell.button.Area, "Window")
  tip.Size = Vector2(tip.Size.x, body.Extent.y - body.Area.Position.y + TIP_FOOT)
  local left = middle.x + TIP_GAP + tip.Size.x < window.Width / 2 and middle.x + TIP_GAP or middle.x - TIP_GAP - tip.Size.x
  tip.Position = Vector2(left, math.max(middle.y - TIP_GAP, tip.Size.y - window.Height / 2))
end

return BagPanel
