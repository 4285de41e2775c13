namespace Engine.Navigation;

/// <summary>The navigation mesh of the scene.</summary>
public static class Navigator
{
    /// <summary>A <see cref="WalkableGround"/> in the scene sets it, and takes it away at its end.</summary>
    public static WalkMesh? Mesh
    {
        get => Services.Get<State>().Mesh;
        set => Services.Get<State>().Mesh = value;
    }

    /// <summary>The nearest point within the radius. All walkable ground is of area 1; a mask without that bit finds nothing.</summary>
    public static Vector3? Nearest(Vector3 point, float radius, int areaMask = 1) => (areaMask & 1) == 0 ? null : Mesh?.Nearest(point, radius);

    /// <inheritdoc cref="WalkMesh.Raycast"/>
    public static bool Raycast(Vector3 from, Vector3 to, out Vector3 end)
    {
        end = from;
        return Mesh?.Raycast(from, to, out end) ?? true;
    }

    private sealed class State
    {
        public WalkMesh? Mesh;
    }
}
