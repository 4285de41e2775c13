/*
 * Draws the controls for one exhibit and passes each change straight to its components. The
 * constructor gathers these once, so another exhibit needs another Inspector; Show then draws, on
 * each call, the sections that have something in them. The animator and the clip player pose the
 * same body and take turns: choosing a state stops the player and enables the animator, and
 * choosing a clip does the reverse.
 */
using Engine.Animation;
using Engine.Audio;
using Engine.Content;
using Engine.Effects;
using Engine.Rendering;
using Engine.Tools;
using ImGuiNET;

namespace Game.Viewer;

/// <summary>The controls for what an exhibit has: states, clips, effects, sounds.</summary>
internal sealed class Inspector
{
    private const string MotionFolder = "art/motion/";

    private readonly ContentFolder _content;
    private readonly Exhibit _exhibit;
    private readonly Animator? _animator;
    private readonly string[] _motions;
    private readonly List<ParticleEmitter> _emitters;
    private readonly List<WeaponTrail> _trails;
    private readonly List<SoundSource> _sounds;
    /// <summary>
    /// Replaced when another motion set is chosen, unlike the lists above.
    /// </summary>
    private AnimationClip[] _clips;
    /// <summary>
    /// Null until a clip is first chosen.
    /// </summary>
    private ClipPlayer? _player;
    /// <summary>
    /// An index into _motions; -1 while no set is chosen.
    /// </summary>
    private int _motion = -1;
    private bool _repeats;

    public Inspector(Exhibit exhibit, ContentFolder content, string[] files)
    {
        (_exhibit, _content) = (exhibit, content);
        // The first animator with a controller is the one offered; without any, the clips come
        // from the file itself.
        _animator = exhibit.All<Animator>().Find(animator => animator.Controller is not null);
        _clips = _animator is null ? exhibit.Clips : [.. _animator.Controller!.Clips];
        _emitters = exhibit.All<ParticleEmitter>();
        _trails = exhibit.All<WeaponTrail>();
        // Sources that share a clip get one button, which plays the first of them.
        _sounds = [.. exhibit.All<SoundSource>().Where(source => source.Clip is not null).DistinctBy(source => source.Clip)];

        // People's bodies bring no clips: any of the kit's sets fits them.
        bool isFigure = exhibit.All<SkinnedRenderer>().Count > 0;
        var motions = files.Where(file => file.StartsWith(MotionFolder, StringComparison.Ordinal) && Path.GetExtension(file) == ".glb");
        _motions = isFigure && _clips is [] ? [.. motions] : [];
        // A bare effect starts over by itself, while one on a figure waits for the button.
        _repeats = !isFigure;
    }

    public void Show()
    {
        float speed = Time.Scale;
        // The slider needs a local to write to. The scale is global, so it carries over to the
        // next file shown.
        Time.Scale = ImGui.SliderFloat("Speed", ref speed, 0, 2, "%.2f") ? speed : Time.Scale;
        Section("Animator", _animator is not null, () => ShowAnimator(_animator!));
        Section("Clips", _clips.Length + _motions.Length > 0, ShowClips);
        Section("Effects", _emitters.Count + _trails.Count > 0, ShowEffects);
        Section("Sounds", _sounds.Count > 0, ShowSounds);
    }

    private static void Section(string title, bool isThere, Action show)
    {
        if (isThere && ImGui.CollapsingHeader(title, ImGuiTreeNodeFlags.DefaultOpen))
        {
            // ImGui makes ids from labels, so a state and a clip both called "Run" would clash
            // without this.
            ImGui.PushID(title);
            show();
            ImGui.PopID();
        }
    }

    private static void ShowParameter(Animator animator, AnimatorParameter parameter)
    {
        var (name, hash) = (parameter.Name, parameter.Hash);
        // All three are read whatever the kind, because the widgets need locals to write to; only
        // the one that fits is used.
        var (flag, whole, number) = (animator.GetBool(hash), animator.GetInt(hash), animator.GetFloat(hash));
        switch (parameter.Kind)
        {
            // The widget is drawn by the condition itself, which is true only in a frame where the
            // user changes the value. Otherwise the remaining cases fail on their kind, and
            // nothing is set.
            case ParameterKind.Bool when ImGui.Checkbox(name, ref flag): animator.SetBool(hash, flag); break;
            case ParameterKind.Int when ImGui.InputInt(name, ref whole): animator.SetInt(hash, whole); break;
            case ParameterKind.Float when ImGui.DragFloat(name, ref number, 0.01f): animator.SetFloat(hash, number); break;
            case ParameterKind.Trigger when ImGui.Button($"Trigger {name}"): animator.SetTrigger(hash); break;
        }
    }

    private void ShowAnimator(Animator animator)
    {
        foreach (var parameter in animator.Parameters)
        {
            ShowParameter(animator, parameter);
        }

        foreach (var (layer, name) in animator.Controller!.LayerNames.Index())
        {
            string[] states = [.. animator.Controller.StateNames(layer)];
            var current = animator.CurrentState(layer);
            // Layers may have states of the same name, so the index keeps their buttons apart.
            ImGui.PushID(layer);
            ImGui.TextDisabled($"Layer {name}, at {current.NormalizedTime:0.00}");
            // No state is marked while the animator is off, since a clip has the body then.
            if (Gui.ButtonGrid(states, i => animator.Enabled && current.Is(states[i]), columns: 3) is >= 0 and var state)
            {
                // The player lets go before the animator takes over, so that they do not both pose
                // the body.
                _player?.Stop();
                animator.Enabled = true;
                animator.CrossFade(states[state], 0.1f, layer, normalizedTime: 0);
            }

            ImGui.PopID();
        }
    }

    private void ShowClips()
    {
        if (_motions.Length > 0 && ImGui.Combo("From", ref _motion, [.. _motions.Select(file => file[MotionFolder.Length..])], _motions.Length))
        {
            // The combo is true only when a set is picked, so _motion is a valid index here.
            _clips = [.. _content.LoadAll(_motions[_motion])!.OfType<AnimationClip>()];
        }

        // The player keeps its last clip after a state is chosen, so an enabled animator has to
        // hide it.
        var shown = _animator is { Enabled: true } ? null : _player?.Clip;
        if (Gui.ButtonGrid([.. _clips.Select(clip => clip.Name)], i => _clips[i] == shown, columns: 3) is >= 0 and var chosen)
        {
            _animator?.Enabled = false;
            // Sits on the animator's node if there is one, otherwise on the subject, and is reused
            // for later clips.
            _player ??= (_animator?.Node ?? _exhibit.Subject).GetOrAddComponent<ClipPlayer>();
            (_player.Clip, _player.Loops) = (_clips[chosen], true);
            _player.Play();
        }

        if (shown is not null)
        {
            float second = _player!.Position;
            // Ends a thousandth of a second early, because in a looping clip the full length is
            // the same moment as the start.
            if (ImGui.SliderFloat("Second", ref second, 0, shown.Length - 1e-3f, "%.2f"))
            {
                _player.Stop();
                _player.Position = second;
                // A step of zero poses the body at the chosen second without moving time on.
                _player.Evaluate(0);
            }

            ImGui.TextDisabled(shown.Strikes.Count == 0 ? "No strikes" : $"Strikes at {string.Join(", ", shown.Strikes)}");
        }
    }

    private void ShowEffects()
    {
        if (_emitters.Count > 0)
        {
            // The button comes first, so it is drawn in any case. Repeating waits until the
            // longest emitter has stopped.
            if (ImGui.Button("Play") || (_repeats && _emitters.TrueForAll(emitter => emitter.HasStopped)))
            {
                // All stop before any starts, so they begin together. The list already holds the
                // child emitters, hence no call passes on to children.
                _emitters.ForEach(emitter => emitter.Stop(withChildren: false));
                _emitters.ForEach(emitter => emitter.Play(withChildren: false));
            }

            ImGui.SameLine();
            ImGui.Checkbox("Repeat", ref _repeats);
            ImGui.SameLine();
            ImGui.TextDisabled($"{_emitters.Sum(emitter => emitter.ParticleCount)} particles");
        }

        // Ticked if any trail emits; a click then sets them all alike.
        bool trails = _trails.Exists(trail => trail.Emits);
        if (_trails.Count > 0 && ImGui.Checkbox("Weapon trails", ref trails))
        {
            _trails.ForEach(trail => trail.Emits = trails);
        }
    }

    private void ShowSounds()
    {
        // A press on a sound that is playing stops it, and otherwise starts it.
        if (Gui.ButtonGrid([.. _sounds.Select(source => source.Clip!.Name)], i => _sounds[i].IsPlaying, columns: 2) is >= 0 and var chosen)
        {
            (_sounds[chosen].IsPlaying ? (Action)_sounds[chosen].Stop : _sounds[chosen].Play)();
        }
    }
}
