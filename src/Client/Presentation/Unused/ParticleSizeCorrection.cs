/*
 * Scales particles by the radius of a monster that wears the effect. SizeCorrection undoes earlier
 * scaling, works out the new factor and applies it; OnDespawn undoes it again.
 */
using Engine.Pooling;

namespace Client.Presentation;

/// <summary>Scales an effect's particles to the monster that wears it, and back before the pool's next user gets them.</summary>
public sealed class ParticleSizeCorrection : Component, IPoolListener
{
    private const float FactorPerMetre = 1.5f;
    private const float LargestFactor = 2.2f;

    public float fxScaleFactor = FactorPerMetre;
    public bool needCorrection;
    public bool correctionDone;

    public void SizeCorrection(Node rootObj)
    {
        // Has to come before ResetScaleData, which overwrites the factor and clears the flag that
        // the undoing depends on.
        EraseCorrection();
        ResetScaleData(rootObj);
        if (needCorrection)
        {
            ParticleSystemUtil.ScaleParticle(Node, fxScaleFactor);
            correctionDone = true;
        }
    }

    public void ResetScaleData(Node rootObj)
    {
        correctionDone = false;
        needCorrection = rootObj.GetComponent<Entity>() is { } entity && EntityUtil.IsMonster(entity.ObjID);
        // A radius of 1 gives 1.5; a radius of 2 would give 3 and is capped at 2.2.
        fxScaleFactor = needCorrection ? MathF.Min(CharacterUtil.GetCharacterRadius(rootObj) * FactorPerMetre, LargestFactor) : FactorPerMetre;
    }

    public void EraseCorrection()
    {
        if (needCorrection && correctionDone)
        {
            ParticleSystemUtil.ScaleParticle(Node, 1 / fxScaleFactor);
            correctionDone = false;
        }
    }

    void IPoolListener.OnSpawn()
    {
    }

    void IPoolListener.OnDespawn() => EraseCorrection();
}
