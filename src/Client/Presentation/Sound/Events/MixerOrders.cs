/*
 * Carries out an AudioEvent on the mixer. PlaySingleSound chooses a handler by function type: Play
 * builds a sound request and returns the mixer's own result, while the control handlers apply one
 * command to their targets and return a bool that Outcome wraps. AudioEventPlayer starts ducking
 * only for a result whose Played is true.
 */
using Engine.Audio;
using static Client.Presentation.AudioEvent;

namespace Client.Presentation;

/// <summary>Turns an <see cref="AudioEvent"/> into calls of the mixer. A command that does something counts as played.</summary>
internal static class MixerOrders
{
    /// <summary>
    /// Null means that no attempt was made, as during shutdown or for an unknown function type. It
    /// differs from a result whose Played is false.
    /// </summary>
    public static PlayResult? PlaySingleSound(AudioEvent order, AudioEventExtraSetting? placement) =>
        Mixer.IsShuttingDown ? null : order.currentSoundFunctionType switch
        {
            FunctionType.PlaySound => Play(order, placement),
            FunctionType.GroupControl => Outcome(ControlGroups(order)),
            FunctionType.BusControl => Outcome(ControlBuses(order)),
            FunctionType.PlaylistControl => Outcome(ControlPlaylists(order)),
            FunctionType.CustomEventControl => Outcome(FireCustomEvent(order)),
            _ => null,
        };

    /// <summary>
    /// A command starts no sound of its own, so there is neither a schedule nor a variation to
    /// report.
    /// </summary>
    private static PlayResult Outcome(bool played) => new(played, Scheduled: false, Variation: null);

    /// <summary>
    /// Null for an unknown group, or when the placement needs a caller that is missing.
    /// </summary>
    private static PlayResult? Play(AudioEvent order, AudioEventExtraSetting? placement)
    {
        // Null for Pitch or Variation means that the order makes no choice of its own: a pitch of
        // 1.3 without useFixedPitch is not sent.
        var request = new SoundRequest
        {
            Volume = order.volume,
            Pitch = order.useFixedPitch ? order.pitch : null,
            Delay = order.delaySound,
            Variation = order.variationType == VariationType.PlaySpecific ? order.variationName : null,
        };
        var group = Mixer.FindGroup(order.soundType);
        // Without a placement the mode is MixerAudioLocation, which needs no caller. The other two
        // modes match only a living one: AttachToCaller with a destroyed transform falls through
        // to null.
        return (placement?.soundSpawnMode ?? SoundSpawnMode.MixerAudioLocation, placement?.srcTransform.Alive()) switch
        {
            (SoundSpawnMode.MixerAudioLocation, _) => group?.Play(request),
            (SoundSpawnMode.CallerLocation, { } caller) => group?.Play(request with { At = caller.Position }),
            (SoundSpawnMode.AttachToCaller, { } caller) => group?.Play(request with { AttachedTo = caller }),
            _ => null,
        };
    }

    /// <summary>
    /// Gives the loops below one list to walk: all known items, the named one, or none when the
    /// name was not found. An unknown name thus becomes a loop without steps instead of an error.
    /// </summary>
    private static IReadOnlyList<T> Targets<T>(bool all, IReadOnlyList<T> known, T? named) where T : class =>
        all ? known : named is null ? [] : [named];

    private static bool ControlGroups(AudioEvent order)
    {
        var command = order.currentSoundGroupCommand;
        foreach (var group in Targets(order.allSoundTypesForGroupCmd, Mixer.Groups, Mixer.FindGroup(order.soundType)))
        {
            switch (command)
            {
                case GroupCommand.FadeToVolume:
                    group.Controls.FadeTo(order.fadeVolume, order.fadeTime);
                    break;
                case GroupCommand.FadeOutAllOfSound:
                    group.FadeOutAll(order.fadeTime);
                    break;
                case GroupCommand.StopAllOfSound:
                    group.Stop();
                    break;
                // One case serves both directions: the comparison is true for Mute and false for
                // Unmute. The paired cases further down work alike.
                case GroupCommand.Mute or GroupCommand.Unmute:
                    group.Controls.Muted = command == GroupCommand.Mute;
                    break;
                case GroupCommand.Pause or GroupCommand.Unpause:
                    group.Controls.Paused = command == GroupCommand.Pause;
                    break;
                case GroupCommand.Solo or GroupCommand.Unsolo:
                    group.Controls.Soloed = command == GroupCommand.Solo;
                    break;
            }
        }

        // Depends on the command alone, not on whether a group was found.
        return command != GroupCommand.None;
    }

    private static bool ControlBuses(AudioEvent order)
    {
        var command = order.currentBusCommand;
        // The bus name is ignored when the order addresses all buses.
        foreach (var bus in Targets(order.allSoundTypesForBusCmd, Mixer.Buses, Mixer.FindBus(order.busName)))
        {
            switch (command)
            {
                case BusCommand.FadeToVolume:
                    bus.FadeTo(order.fadeVolume, order.fadeTime);
                    break;
                case BusCommand.Stop:
                    bus.Stop();
                    break;
                case BusCommand.Mute or BusCommand.Unmute:
                    bus.Muted = command == BusCommand.Mute;
                    break;
                case BusCommand.Pause or BusCommand.Unpause:
                    bus.Paused = command == BusCommand.Pause;
                    break;
                case BusCommand.Solo or BusCommand.Unsolo:
                    bus.Soloed = command == BusCommand.Solo;
                    break;
            }
        }

        // As with groups, any command but None is reported as done, whatever the number of buses
        // reached.
        return command != BusCommand.None;
    }

    private static bool ControlPlaylists(AudioEvent order)
    {
        // Writes the default into the order itself, so the record keeps that name for later plays.
        // It must happen before FindController reads it.
        if (string.IsNullOrEmpty(order.playlistControllerName))
        {
            order.playlistControllerName = Mixer.OnlyController;
        }

        var command = order.currentPlaylistCommand;
        // Refuses an incomplete order before any controller is touched: ChangePlaylist needs a
        // playlist name and PlayClip a clip name.
        if (command == PlaylistCommand.None
            || (command == PlaylistCommand.ChangePlaylist && string.IsNullOrEmpty(order.playlistName))
            || (command == PlaylistCommand.PlayClip && string.IsNullOrEmpty(order.clipName)))
        {
            return false;
        }

        // These two commands go to the named controller only, even when the order asks for all.
        // With three controllers and the flag set, Pause reaches three and PlayClip at most one.
        bool all = order.allPlaylistControllersForGroupCmd && command is not (PlaylistCommand.ChangePlaylist or PlaylistCommand.PlayClip);
        foreach (var controller in Targets(all, Mixer.Controllers, Mixer.FindController(order.playlistControllerName)))
        {
            Control(controller, order);
        }

        return true;
    }

    private static void Control(PlaylistController controller, AudioEvent order)
    {
        var command = order.currentPlaylistCommand;
        switch (command)
        {
            case PlaylistCommand.ChangePlaylist:
                // The order's startPlaylist flag is handed on with the new playlist's name.
                controller.ChangePlaylist(order.playlistName, order.startPlaylist);
                break;
            case PlaylistCommand.FadeToVolume:
                controller.Controls.FadeTo(order.fadeVolume, order.fadeTime);
                break;
            case PlaylistCommand.PlayClip:
                controller.PlayClip(order.clipName);
                break;
            case PlaylistCommand.PlayRandomSong:
                controller.PlayRandom();
                break;
            case PlaylistCommand.PlayNextSong:
                controller.PlayNext();
                break;
            case PlaylistCommand.Stop:
                controller.Stop();
                break;
            // Resume is the false side of Paused, as Unpause is for groups and buses.
            case PlaylistCommand.Pause or PlaylistCommand.Resume:
                controller.Controls.Paused = command == PlaylistCommand.Pause;
                break;
            case PlaylistCommand.Mute or PlaylistCommand.Unmute:
                controller.Controls.Muted = command == PlaylistCommand.Mute;
                break;
            case PlaylistCommand.ToggleMute:
                // Flips each controller by its own state, so an order for all turns a mixed set
                // round instead of making it alike.
                controller.Controls.Muted = !controller.Controls.Muted;
                break;
        }
    }

    private static bool FireCustomEvent(AudioEvent order)
    {
        if (order.currentCustomEventCommand == CustomEventCommand.FireEvent)
        {
            Mixer.FireCustomEvent(order.theCustomEventName);
        }

        return false;
    }
}
