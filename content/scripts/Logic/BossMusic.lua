--- On the open maps a boss that the hero fights brings its music along. Copies have theirs by the wave.
local Sound = require "Core/Sound"
local World = require "Logic/World"

local BossMusic = {}

local NEAR, FAR = 15, 25

local boss

local function isFought(id, metres)
  return CharacterView.IsBoss(id) and CharacterView.IsAlive(id) and CharacterView.DistanceToHero(id) < metres
end

local function watch()
  if not World.isStanding or World.IsCopy() then
    boss = nil
  elseif boss and not isFought(boss, FAR) then
    boss = nil
    Sound.PlayMapMusic()
  elseif not boss and HeroView.Target ~= 0 and isFought(HeroView.Target, NEAR) then
    boss = HeroView.Target
    Sound.PlayMusic "World/Boss"
  end
end

function BossMusic.Reset()
  boss = nil
end

function BossMusic.Start()
  Looper.Frame:Add(watch)
end

return BossMusic
