/*
 * Holds the parameter values and layer players of one animator's run through a controller. The
 * layer players all get the same Values array, so it is refilled in place and never replaced. Bind
 * takes the layers' masks from a BoneBinding and so has to be repeated for a new one before Show,
 * which blends the layers and writes the bones.
 */
namespace Engine.Animation;

/// <summary>Everything that changes while one animator plays one controller.</summary>
internal sealed class AnimatorRun
{
    private readonly float[] _dampingSpeeds;

    public AnimatorRun(AnimatorController controller)
    {
        Controller = controller;
        Values = new double[controller.Parameters.Count];
        _dampingSpeeds = new float[Values.Length];
        // Values must exist by now, as the players take it in their constructor.
        Layers = [.. controller.Layers.Select(layer => new LayerPlayer(layer, controller.Channels, Values))];
        Restart();
    }

    public AnimatorController Controller { get; }

    /// <summary>By parameter index. A double holds every int and every float exactly.</summary>
    public double[] Values { get; }

    public LayerPlayer[] Layers { get; }

    public void Restart()
    {
        for (int i = 0; i < Values.Length; i++)
        {
            (Values[i], _dampingSpeeds[i]) = (Controller.Parameters[i].Default, 0);
        }

        foreach (var layer in Layers)
        {
            layer.Restart();
        }
    }

    /// <summary>
    /// IndexOf is negative when no parameter has both this hash and this kind; the answer is then
    /// 0, as for a parameter that stands at 0.
    /// </summary>
    public double Get(int hash, ParameterKind kind) => Controller.IndexOf(hash, kind) is >= 0 and var index ? Values[index] : 0;

    public void Set(int hash, ParameterKind kind, double value)
    {
        if (Controller.IndexOf(hash, kind) is >= 0 and var index)
        {
            Values[index] = value;
        }
    }

    public void Damp(int hash, float target, float dampTime, float seconds)
    {
        if (Controller.IndexOf(hash, ParameterKind.Float) is >= 0 and var index)
        {
            float now = (float)Values[index];
            // SmoothDamp carries its speed from call to call, so each parameter has its own slot.
            // A dampTime of 0 or less jumps straight to the target.
            Values[index] = dampTime > 0 ? Maths.SmoothDamp(now, target, ref _dampingSpeeds[index], dampTime, seconds) : target;
        }
    }

    public void Bind(BoneBinding bones)
    {
        foreach (var layer in Layers)
        {
            layer.Mask = layer.Layer.Mask.Length > 0 ? bones.MaskOf(layer.Layer.Mask) : null;
        }
    }

    public void Show(BoneBinding bones)
    {
        var values = bones.Begin();
        // The order of the layers counts, since each is laid over what the earlier ones left in
        // values. One with weight 0 is not even sampled.
        foreach (var layer in Layers)
        {
            if (layer.Weight > 0)
            {
                layer.Sample().LayOver(values, layer.Weight, layer.Mask);
            }
        }

        bones.Write();
    }
}
