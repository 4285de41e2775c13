--- The hero's buffs, each with the seconds or the health that is left of it.
local Buffs = require "Logic/Buffs"
local Icons = require "Ui/Icons"
local Tables = require "Logic/Tables"

local BuffRow = require("Ui/Widget").Define "Buffs"

local MOST, STEP = 7, 40
local MINUTE = 60

local function describe(place)
  local row = Tables.Row("Buff", Buffs.list[place].id)
  return row.buffName, row.buffDescription
end

function BuffRow:OnOpen()
  self.counters = {}
  for place = 1, MOST do
    local path = self:Copy("Buff", place)
    self:Get(path, UiRect).Offset = Vector2((place - 1) * STEP, 0)
    self.counters[place] = { label = self:Get(path .. "/Left", Text) }
    self:Explain(path, describe, place)
  end
  self:Listen(Buffs.Changed, self.Refresh)
  self:Refresh()
end

function BuffRow:Refresh()
  for place = 1, MOST do
    local path, buff = "Buff" .. place, Buffs.list[place]
    self:Show(path, buff)
    if buff then
      local row = Tables.Row("Buff", buff.id)
      self:Get(path .. "/Icon", Image).Sprite = BuffUtil.GetBuffSprite(row.buffIcon)
      Icons.Show(self:Get(path .. "/Frame", Image), row.isIncrease and "buff_frame" or "debuff_frame")
    end
  end
  self:OnFrame()
end

function BuffRow:OnFrame()
  for place = 1, math.min(#Buffs.list, MOST) do
    local buff, counter = Buffs.list[place], self.counters[place]
    local seconds = Buffs.SecondsLeft(buff)
    local left = math.ceil(buff.pool or seconds and seconds < MINUTE and seconds or 0)
    if left ~= counter.left then
      counter.left, counter.label.Value = left, left > 0 and tostring(left) or ""
    end
  end
end

return BuffRow
