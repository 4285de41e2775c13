/*
 * Draws a trail of fading afterimages behind a skinned mesh. OnCreate checks the settings and
 * builds a fixed ring of ghosts, each with its own node, mesh and material. OnFrame runs two
 * independent clocks: one dims the whole ring, the other bakes the figure into the ghost at _next
 * and steps on round the ring. Conditions on animator states decide whether a renewed ghost shows
 * at all.
 */
using Engine.Animation;
using Engine.Rendering;

namespace Client.Presentation;

public enum GhostTrailStateConditionType
{
    EXCLUDE,
    INCLUDE,
}

/// <summary>An animator state in which ghosts do, or do not, appear.</summary>
public sealed class GhostTrailStateCondition
{
    public GhostTrailStateConditionType m_ConditionType;
    public Animator? m_Animator;
    public string m_StateName = "";
}

/// <summary>A ring buffer of ghosts behind a figure: the oldest takes the present pose, and all of them fade.</summary>
public sealed class GhostTrail : Component
{
    public SkinnedRenderer? m_SkinMeshRenderer;
    public int m_GhostTrailNumber = 2;
    public float m_SampleDeltaTime = 0.03f;
    public string m_GhostTrailShaderName = "";
    public string m_ColorPropertyNameInShader = "_Color";
    public Color m_ColorMask = Color.White;

    /// <summary>Taken off the alpha at every step of <see cref="m_AlphaDecreaingDeltaTime"/>.</summary>
    public float m_AlphaDecreasingPercentage;

    public float m_AlphaDecreaingDeltaTime = 0.03f;

    /// <summary>False: only in the states that a condition includes.</summary>
    public bool m_IncludingAllStates = true;

    public GhostTrailStateCondition[] m_StateConditions = [];

    private Ghost[] _ring = [];
    private PropertyId _colorId;
    private Color _freshColor;
    private TransformRecord? _lastSample;
    private int _next;
    private float _sinceFade;
    private float _sinceSample;

    public readonly record struct TransformRecord(Vector3 m_WorldPosition, Quaternion m_WorldRotation);

    protected override void OnCreate()
    {
        // Not cut short: each fault is told.
        if (Holds(m_SkinMeshRenderer.IsAlive(), " does not have SkinMeshRenderer!")
            & Holds(m_GhostTrailNumber >= 1, " has invalid GhostTrailNumber!")
            & Holds(m_SampleDeltaTime >= 0, " has invalid SampleFrequency!"))
        {
            // Set before the ghosts are made, since MakeGhost reads and writes the colour through
            // it.
            _colorId = m_ColorPropertyNameInShader;
            _ring = [.. Enumerable.Range(0, m_GhostTrailNumber).Select(MakeGhost)];
        }
    }

    protected override void OnFrame()
    {
        // The ring stays empty when a check in OnCreate fails, and that keeps the component idle.
        if (_ring.Length == 0 || !m_SkinMeshRenderer.IsAlive())
        {
            return;
        }

        if ((_sinceFade += Time.Delta) >= m_AlphaDecreaingDeltaTime)
        {
            // Subtracting the step keeps the remainder: a step of 0.03 and a frame of 0.04 carry
            // 0.01 over. One step at most runs in a frame, so a long frame leaves a backlog for
            // later ones.
            _sinceFade -= m_AlphaDecreaingDeltaTime;
            Fade();
        }

        if ((_sinceSample += Time.Delta) >= m_SampleDeltaTime)
        {
            _sinceSample -= m_SampleDeltaTime;
            // The first sample only records a place, as there is none yet to put a ghost at.
            if (_lastSample is { } place)
            {
                Renew(_ring[_next], m_SkinMeshRenderer, place);
                _next = (_next + 1) % _ring.Length;
            }

            // Recorded after Renew, so a ghost stands where the figure was one sample ago, though
            // its mesh is baked from the pose of now.
            _lastSample = new(m_SkinMeshRenderer.Transform.Position, m_SkinMeshRenderer.Transform.Rotation);
        }
    }

    // Nobody fades them now, and they would stand in the world for good.
    protected override void OnDisable()
    {
        Array.ForEach(_ring, static ghost => ghost.Renderer.Alive()?.Mesh = null);
        // Otherwise the first ghost after enabling would appear at a place from before the pause.
        _lastSample = null;
    }

    protected override void OnDestroy()
    {
        foreach (var (renderer, pose, material) in _ring)
        {
            renderer.Alive()?.Node.Destroy();
            pose.DestroyImmediate();
            material.DestroyImmediate();
        }
    }

    private bool Holds(bool condition, string fault)
    {
        if (!condition)
        {
            LogManager.LogDebug($"GhostTrail of {Name}{fault}", "GhostTrail.CheckPropertiesAccuracy");
        }

        return condition;
    }

    private Ghost MakeGhost(int index)
    {
        var material = new Material(m_SkinMeshRenderer!.MaterialInUse(0));
        material.Shader = Shader.Find(m_GhostTrailShaderName) ?? material.Shader;
        // Read after the shader is settled. Renew puts this undimmed colour back when a ghost's
        // turn comes.
        _freshColor = material.GetColor(_colorId) * m_ColorMask;
        material.SetColor(_colorId, _freshColor);
        var node = new Node($"{Name}_GhostTrail_{index}") { Layer = Node.Layer };
        var renderer = new MeshRenderer { SharedMaterial = material, LightProbes = m_SkinMeshRenderer.LightProbes, CastsShadows = false };
        return new(node.Add(renderer), new(), material);
    }

    private void Fade()
    {
        foreach (var ghost in _ring)
        {
            var color = ghost.Material.GetColor(_colorId);
            // Takes a share of what is left, not a fixed amount: at 10, an alpha of 1 becomes 0.9,
            // then 0.81. At the default of 0 nothing fades.
            ghost.Material.SetColor(_colorId, color.WithAlpha(color.A * (100 - m_AlphaDecreasingPercentage) / 100));
        }
    }

    private void Renew(Ghost ghost, SkinnedRenderer figure, TransformRecord place)
    {
        // A matching EXCLUDE condition wins over everything. Otherwise m_IncludingAllStates lets
        // the ghost show, and without it some INCLUDE condition has to match.
        bool isShown = !IsIn(GhostTrailStateConditionType.EXCLUDE) && (m_IncludingAllStates || IsIn(GhostTrailStateConditionType.INCLUDE));
        ghost.Material.SetColor(_colorId, _freshColor);
        // A hidden ghost still uses up its turn, so older ghosts leave the ring at the same pace.
        ghost.Renderer.Mesh = isShown ? ghost.Pose : null;
        if (isShown)
        {
            figure.Bake(ghost.Pose);
            ghost.Pose.SubMeshes = [];
            ghost.Renderer.Transform.SetPositionAndRotation(place.m_WorldPosition, place.m_WorldRotation);
        }
    }

    private bool IsIn(GhostTrailStateConditionType kind)
    {
        foreach (var condition in m_StateConditions)
        {
            // Comparing with true makes a missing or dead animator count as no match.
            if (condition.m_ConditionType == kind && condition.m_Animator.Alive()?.CurrentState().Is(condition.m_StateName) == true)
            {
                return true;
            }
        }

        return false;
    }

    private sealed record Ghost(MeshRenderer Renderer, Mesh Pose, Material Material);
}
