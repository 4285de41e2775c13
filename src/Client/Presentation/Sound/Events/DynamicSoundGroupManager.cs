/*
 * Treats the children of the mixer's root as the scene's sound groups.
 * UpdateMixerAudioDynamicSoundGroup copies them into a list, and stopping and removing work from
 * that copy. When the manager is destroyed it stops everything first, then removes the groups and
 * empties the playlists.
 */
using Engine.Audio;

namespace Client.Presentation;

/// <summary>Ends with its scene, and takes that scene's sound groups and playlists off the mixer.</summary>
public sealed class DynamicSoundGroupManager : SingletonMono<DynamicSoundGroupManager>
{
    private readonly List<Transform> _groupsToRemove = [];

    /// <summary>
    /// Evaluated anew by each loop, so groups destroyed or deactivated since the copy was made are
    /// left out, as are children without a SoundGroup.
    /// </summary>
    private IEnumerable<SoundGroup> ActiveGroups =>
        _groupsToRemove.Where(group => group.Alive()?.Node.ActiveInHierarchy == true).Select(group => group.GetComponent<SoundGroup>()).OfType<SoundGroup>();

    public void Init() => _groupsToRemove.Clear();

    public void UpdateMixerAudioDynamicSoundGroup()
    {
        if (Mixer.Root is { } root)
        {
            _groupsToRemove.Clear();
            _groupsToRemove.AddRange(root.Transform.Children);
        }
    }

    public void StopAllDynamicResource()
    {
        UpdateMixerAudioDynamicSoundGroup();
        foreach (var group in ActiveGroups)
        {
            group.Stop();
        }

        Mixer.Controllers.ForEach(controller => controller.Stop());
    }

    public void ClearDynamicResource()
    {
        if (Mixer.Root is null || Application.IsQuitting)
        {
            return;
        }

        // Walks the copied list, not the root's live children, so removing a group cannot disturb
        // the loop.
        foreach (var group in ActiveGroups)
        {
            group.Remove();
        }

        ClearDynamicPlaylist();
    }

    /// <summary>Also destroys the controllers, with their parents where they have any.</summary>
    public void ClearPlaylist()
    {
        ClearDynamicPlaylist();
        Scenes.FindAll<PlaylistController>().ForEach(controller => (controller.Node.Parent ?? controller.Node).Destroy());
    }

    protected override void OnCreate() => SingletonType = SingletonType.PerSceneInstance;

    protected override void OnDestroy()
    {
        // Has to come first: it refreshes the list that the next call removes from, and it needs
        // the controllers that the next call clears.
        StopAllDynamicResource();
        ClearDynamicResource();
    }

    private static void ClearDynamicPlaylist()
    {
        Mixer.Controllers.Clear();
        Mixer.Playlists.Clear();
    }
}
