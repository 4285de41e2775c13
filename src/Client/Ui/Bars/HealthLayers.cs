namespace Client.Ui;

/// <summary>A boss's health cut into layers of whole points. Layer 0 is used up last; the highest takes what is left over.</summary>
internal sealed class HealthLayers
{
    private readonly float[] _capacities;

    public HealthLayers(float maxHealth, int count)
    {
        count = Math.Max(count, 1);
        float each = MathF.Ceiling(maxHealth / count);
        _capacities = [.. Enumerable.Range(0, count).Select(layer => MathF.Min(each, maxHealth - layer * each))];
    }

    public int Top => _capacities.Length - 1;

    public float CapacityOf(int layer) => _capacities[layer];

    /// <summary>A value that just fills a layer lies in that one. One above the total lies in none.</summary>
    public (int Layer, float Amount)? Find(float health)
    {
        for (int layer = 0; layer <= Top; layer++)
        {
            if (health <= _capacities[layer])
            {
                return (layer, health);
            }

            health -= _capacities[layer];
        }

        return null;
    }

    public float Fill(int layer, float amount) => _capacities[layer] > 0 ? amount / _capacities[layer] : 0;
}
