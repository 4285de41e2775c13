using Engine.Pooling;

namespace Client.Presentation;

/// <summary>Plays its record when its node is spawned, enabled, despawned or disabled.</summary>
public sealed class AudioEventInfo : Component, IPoolListener
{
    public float delayTime;
    public bool playWhenSpawn = true;
    public bool playWhenEnable;
    public bool playWhenDespawn;
    public bool playWhenDisable;
    public AudioEventExtraSetting audioEventExtraSetting = new();
    public AudioEvent audioEvent = new();

    public bool IsValid() => true;

    public void PlaySound() => AudioEventPlayer.Instance?.PlaySound(audioEvent, audioEventExtraSetting);

    void IPoolListener.OnSpawn() => ProcessIf(playWhenSpawn);

    void IPoolListener.OnDespawn() => ProcessIf(playWhenDespawn);

    protected override void OnCreate() => audioEventExtraSetting.srcTransform = Transform;

    protected override void OnEnable() => ProcessIf(playWhenEnable);

    protected override void OnDisable() => ProcessIf(playWhenDisable);

    private void ProcessIf(bool wanted)
    {
        if (wanted && delayTime > 0)
        {
            // It still plays for a node that has gone back to its pool, but not for a destroyed one.
            TimerUtil.OnceFollowingScale(delayTime, (_, _) => this.Alive()?.PlaySound());
        }
        else if (wanted)
        {
            PlaySound();
        }
    }
}
