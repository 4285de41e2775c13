--- The bar that fills while the hero gathers.
local Gathering = require "Logic/Story/Gathering"

local Handiwork = require("Ui/Widget").Define "Handiwork"

function Handiwork:OnOpen()
  self.fill = self:Get("Bar/Fill", Image)
  self:Listen(Gathering.Changed, self.Refresh)
  self:Refresh()
end

function Handiwork:Refresh()
  self.fill.FillAmount = 0
  self:Show(".", Gathering.deed)
  self:SetText("Deed", Gathering.deed or "")
end

function Handiwork:OnFrame(seconds)
  if Gathering.deed then
    self.fill.FillAmount = math.min(self.fill.FillAmount + seconds / Gathering.SECONDS, 1)
  end
end

return Handiwork
