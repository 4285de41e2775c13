--- Keeps the bars on their heads. They are placed only while they believe that the hero walks, but a zoom, a leap, a shake
--- or a blow moves heads on the screen too.
local Hero = require "Logic/Hero"
local Notifications = require "Core/Notifications"
local World = require "Logic/World"

local Plates = {}

local STILL = 0.25
local isAwake, anchor, seenAt

-- Where a point of the world was a frame ago, and where it is now.
local function hasViewMoved()
  local moved = anchor and (CameraUtil.GetPositionInMainCamera(anchor) - seenAt):Length() > STILL
  anchor = Hero.Position()
  seenAt = CameraUtil.GetPositionInMainCamera(anchor)
  return moved or false
end

local function watch()
  if not (World.isStanding and alive(Hero.node)) then
    return Plates.Reset()
  end
  local isNeeded = hasViewMoved() or HeroView.Target ~= 0
  if isNeeded ~= isAwake then
    isAwake = isNeeded
    Notifications.Send("MasterIsMoving", nil, isNeeded)
  end
end

function Plates.Reset()
  isAwake, anchor = false, nil
end

function Plates.Start()
  Looper.Frame:Add(watch)
  Notifications.Listen("MasterIsMoving", nil, function(isMoving) isAwake = isMoving end)
end

return Plates
