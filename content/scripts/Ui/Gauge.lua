--- Moves a bar of shared/hud/Gauge.template. The filling follows its value, and what is lost stays pale for a moment.
local Motion = require "Ui/Motion"
local Texts = require "Core/Texts"

local Gauge = {}
Gauge.__index = Gauge

local PALE_SECONDS = 0.4

local function slide(image, to, delay)
  if delay then
    Routine.WaitUnscaled(delay)
  end
  local from = image.FillAmount
  Motion.Run(Motion.BAR, function(share) image.FillAmount = from + (to - from) * share end)
end

function Gauge.New(owner, path)
  local gauge = { owner = owner, path = path, fill = owner:Get(path .. "/Fill", Image), trail = owner:Get(path .. "/Trail", Image) }
  return setmetatable(gauge, Gauge)
end

--- The first value, and any after Forget, shows at once.
function Gauge:Set(share)
  local owner, path, before = self.owner, self.path, self.share
  self.share = share
  if not before then
    owner:Stop(path)
    owner:Stop(path .. "/Trail")
    self.fill.FillAmount, self.trail.FillAmount = share, 0
  elseif share > before then
    owner:Start(path, slide, self.fill, share)
  elseif share < before then
    owner:Stop(path)
    self.trail.FillAmount = math.max(self.trail.FillAmount, self.fill.FillAmount)
    self.fill.FillAmount = share
    owner:Start(path .. "/Trail", slide, self.trail, share, PALE_SECONDS)
  end
end

--- With the numbers written on it.
function Gauge:Count(value, most)
  if value ~= self.value or most ~= self.most or not self.share then
    self.value, self.most = value, most
    self:Set(most > 0 and math.min(value / most, 1) or 0)
    self.owner:SetPlainText(self.path .. "/Number", Texts.Number(math.ceil(value)) .. " / " .. Texts.Number(math.ceil(most)))
  end
end

function Gauge:Forget()
  self.share = nil
end

return Gauge
