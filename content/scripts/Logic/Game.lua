Game = {}

function Game.OnNotificationHandle()
end

function Game.LoadMetaData()
  Util.SendNotification("GameMain", nil, "LoadMetaDataDone")
end

function Game.OnInitOK()
end
