namespace Client.Flow;

/// <summary>Sits on the node "[GameMain]" of the first scene and brings the client to life.</summary>
public sealed class GameMain : Component
{
    protected override void OnStart() => AppFacade.Instance.StartUp();
}
