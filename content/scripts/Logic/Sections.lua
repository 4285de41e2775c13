--- The sections of the game-state machine that scripts enter.
local Notifications = require "Core/Notifications"

local Sections = {
  LoginMenu = 0x10001,
  Login = 0x10002,
  Gateway = 0x10003,
  CharacterMenu = 0x10004,
  EnterGame = 0x10005,
  Queue = 0x10006,
  LoadData = 0x20001,
  Logout = 0x40002,
  Replaced = 0x40003,
  KickedOut = 0x40004,
}

function Sections.Enter(section)
  Notifications.Send("GameMain", "ChangeGameState", section)
end

return Sections
