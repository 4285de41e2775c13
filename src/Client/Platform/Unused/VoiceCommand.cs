namespace Client.Platform;

/// <summary>Knows the requests of a voice chat. There is no voice service behind it, so start-up does not register it.</summary>
public sealed class VoiceCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case NotiConst.VOICE_LOGIN or NotiConst.VOICE_LOGOUT or "SetUserInfo" or "JoinChatRoom" or "LeaveChatRoom":
            case "SendAudioMessage" or "StopAudioMessage" or "CancleAudioMessage" or "QuerySessionHistoryMsg":
            case "DownloadAudioFile" or "DownloadFileByUrl" or "StartPlayAudio" or "StopPlayAudio":
            case "GetMicrophoneStatus" or "StartAudioSpeech" or "StopAudioSpeech":
                break;
            default:
                LogManager.LogAlertDebug("Invalid CommandType: " + notification.Type);
                break;
        }
    }
}
