namespace Engine.Physics;

/// <summary>Rays through the scene, and the rules for all bodies and triggers.</summary>
public static class PhysicsWorld
{
    public const int AllLayers = ~0;

    public static Vector3 Gravity
    {
        get => Services.Get<Simulation>().Gravity;
        set => Services.Get<Simulation>().Gravity = value;
    }

    /// <summary>Lets colliders of these layers touch. At first no layer meets any, not even itself.</summary>
    public static void Meet(int layer, params ReadOnlySpan<int> others)
    {
        int[] partners = Services.Get<Simulation>().PartnersOfLayer;
        foreach (int other in others)
        {
            partners[layer] |= 1 << other;
            partners[other] |= 1 << layer;
        }
    }

    /// <summary>The nearest collider on one of those layers, triggers included, where its transform is now.</summary>
    public static RayHit? Raycast(Ray ray, float length = float.MaxValue, int layerMask = AllLayers)
    {
        RayHit? nearest = null;
        foreach (var proxy in Services.Get<Simulation>().Proxies)
        {
            if (proxy.IsCurrent && (layerMask >> proxy.Collider.Node.Layer & 1) != 0)
            {
                nearest = proxy.Collider.Raycast(ray, nearest?.Distance ?? length) ?? nearest;
            }
        }

        return nearest;
    }
}
