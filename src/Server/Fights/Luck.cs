namespace Server;

/// <summary>A client rolls its own dice, since it shows the number at once. This watches that they are fair.</summary>
internal sealed class Luck
{
    public Tally Landing { get; } = new();

    public Tally Critical { get; } = new();

    public Tally Spread { get; } = new();

    /// <summary>A cumulative sum of how far rolls lay above their mean, which forgets after some hundred rolls.</summary>
    internal sealed class Tally
    {
        private const float Kept = 0.995f;

        // About five standard deviations of the fading sum.
        private const float Deviations = 3.5f;
        private const float Grace = 2;

        private float _excess;
        private float _variance;

        /// <summary>Whether something of that chance counts as having happened.</summary>
        public bool Believe(bool happened, float chance)
        {
            chance = Maths.Clamp01(chance);
            return Believe(happened && chance > 0 ? 1 : 0, worst: 0, chance, chance * (1 - chance)) > 0;
        }

        /// <summary>For a roll that is uniform from -1 to 1.</summary>
        public float Believe(float roll) => Believe(roll, worst: -1, mean: 0, variance: 1 / 3f);

        private float Believe(float roll, float worst, float mean, float variance)
        {
            (_excess, _variance) = (_excess * Kept, (_variance * Kept) + variance);
            roll = _excess + roll - mean <= (Deviations * MathF.Sqrt(_variance)) + Grace ? roll : worst;
            _excess += roll - mean;
            return roll;
        }
    }
}
