local Notifications = require "Core/Notifications"

local Sound = {}

-- After this time the sound's source goes back to its pool.
local LONGEST_SECONDS, ENDING_SECONDS = 2, 8

local function play(clip, seconds)
  Notifications.Send("Sound", "PlayUISound", Box.Array { clip, Box.Float(seconds) })
end

--- "Open" plays UI_Open.
function Sound.Play(name)
  play("UI_" .. name, LONGEST_SECONDS)
end

--- "Door/Title", say. The sound manager fades from one piece to the next.
function Sound.PlayMusic(name)
  Notifications.Send("Sound", "PlayBGM", name)
end

function Sound.PlayMapMusic()
  Notifications.Send("Sound", "PlayBGM")
end

--- "Victory" or "Defeat", once and in place of the map's music.
function Sound.PlayEnding(name)
  LuaHelper.GetSoundManager():PlayBGM("", "", false)
  play(name, ENDING_SECONDS)
end

return Sound
