/*
 * The scene body of an NPC: it answers taps, reads its table row through MetaID, and switches its
 * renderers between their own materials and copies made for a talk. MetaID has to be set before
 * InitMaterials, which takes the talk shader from the row and fills _looks; SetShader then only
 * picks one of the two sets. Bodies are pooled, so a despawn resets the identity, while the
 * materials stay with the body until it is destroyed.
 */
using Engine.Rendering;

namespace Client.Monsters;

/// <summary>A townsperson or statue. In a talk it is drawn with a shader of its own, which suits a close-up.</summary>
public sealed class Npc : Entity
{
    /// <summary>
    /// The square of 5 units; other NPCs use TRACK_SQR, the square of 3.
    /// </summary>
    private const float StatueReachSquared = 25;
    private const float TalkBlendSeconds = 0.1f;

    public bool isEdit;
    public float cameraRelativeNpcDistance;
    public float cameraOffsetY;
    public float cameraLookAtOffsetY;

    // What a statue wears. It keeps them in the pool, and so do these.
    public int weaponMetaID;
    public int clothesMetaID;
    public int wingMetaID;
    public int dragonMetaID;

    /// <summary>
    /// Talk[i] is a copy of Own[i]. The copies belong to this body and are destroyed with it; the
    /// own materials are shared and must not be.
    /// </summary>
    private readonly List<(Renderer Renderer, Material[] Own, Material[] Talk)> _looks = [];
    private bool _isMaterialInited;
    /// <summary>
    /// The row's npcType once it has been read; 0 means not read yet. It is reset together with
    /// MetaID, or a reused body would keep the type of its previous NPC.
    /// </summary>
    private int _type;

    [Transient]
    public int MetaID { get; set; }

    /// <summary>The table's number for an <see cref="NpcType"/>.</summary>
    public int Type => _type != 0 ? _type : _type = Row?.npcType ?? 0;

    /// <summary>As the table calls it. <see cref="Component.Name"/> is that of its node.</summary>
    public new string? Name => Row?.npcName;

    private NpcMetaData? Row => MetaDataManager.Instance.GetNpcMetaData(MetaID);

    public override void OnTap()
    {
        if (Row is { } row && MapEntities.ReachOrApproach(Node, row.npcType == (int)NpcType.WORSHIP ? StatueReachSquared : NpcConst.TRACK_SQR))
        {
            // NPCInteraction accepts just this shape: three ints, with the dialog argument in the
            // middle.
            AppFacade.Instance.SendNotification(NotiConst.NPC, new[] { MetaID, 0, ObjID }, "NPCInteraction");
        }
    }

    public override void OnDespawned()
    {
        base.OnDespawned();
        (MetaID, _type) = (0, 0);
    }

    public void PlayTalk() => AnimatorUtil.CrossAnimatorState(Animator, MyAnimatorState.TALK.Hash, TalkBlendSeconds);

    public void SetShader(bool isOrg)
    {
        // Does nothing until InitMaterials has filled the list, and skips renderers that are gone
        // by now.
        foreach (var (renderer, own, talk) in _looks)
        {
            renderer.Alive()?.Materials = isOrg ? own : talk;
        }
    }

    /// <summary>Makes the talk materials, once for each body.</summary>
    public void InitMaterials()
    {
        if (_isMaterialInited)
        {
            return;
        }

        if (MetaID == 0)
        {
            LogManager.LogError($"InitMaterials failed. _metaID:{MetaID}");
            return;
        }

        if (Row is not { } row || TalkShader(row.talkShader ?? "") is not { } shader)
        {
            return;
        }

        var renderers = Node.GetComponentsInChildren<SkinnedRenderer>();
        if (renderers.Count == 0)
        {
            LogManager.LogError("_renderers.Length is 0.");
            return;
        }

        // An earlier run may have stopped halfway at a renderer without a material, leaving copies
        // in the list while the flag stayed false. They are destroyed before the list is built
        // again.
        DestroyTalkMaterials();
        foreach (var (i, renderer) in renderers.Index())
        {
            if (!Require.That(renderer.SharedMaterial, $"orgMaterial is null. Transform:{Node.Name}; i:{i}."))
            {
                return;
            }

            // An empty slot gets the fallback material, so both arrays keep the renderer's slot
            // order and each copy has a source.
            Material[] own = [.. renderer.SharedMaterials.Select(material => material ?? Material.Fallback)];
            _looks.Add((renderer, own, [.. own.Select(material => new Material(material) { Shader = shader })]));
        }

        _isMaterialInited = true;
    }

    public void SetNpcCameraData(int npcID)
    {
        // Needs at least three numbers; with fewer, or without a row, the fields keep their
        // values.
        if (MetaDataManager.Instance.GetNpcMetaData(npcID)?.cameraPos is [float distance, float height, float lookAtHeight, ..])
        {
            (cameraRelativeNpcDistance, cameraOffsetY, cameraLookAtOffsetY) = (distance, height, lookAtHeight);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Require.Hoped(Animator, $"_animator is null. _transform:{Node.Name}");
    }

    protected override void OnStart()
    {
        if (ManagerUtil.CameraManager is { } cameras)
        {
            Require.That(cameras.GetCamera(CameraConst.NPC_BACKGROUND_CAMERA), $"_npcCamera is null. _transform:{Node.Name}");
        }
    }

    // Nobody hits an NPC, so there are no flags to lower.
    protected override void OnLateFrame()
    {
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        DestroyTalkMaterials();
    }

    private static Shader? TalkShader(string name)
    {
        if (ProxyUtil.ShaderProxy is not { } shaders)
        {
            return null;
        }

        var shader = shaders.GetShader(name);
        // A shader that the proxy lacks is searched for by name and then stored there, so the next
        // NPC with the same name finds it at once.
        if (shader is null && Require.That(shader = Shader.Find(name), $"talkShader is null. talkShaderName:{name}"))
        {
            shaders.AddShader(name, shader);
        }

        return shader;
    }

    private void DestroyTalkMaterials()
    {
        foreach (var material in _looks.SelectMany(look => look.Talk))
        {
            material.DestroyImmediate();
        }

        _looks.Clear();
        // With the flag lowered, InitMaterials can build the copies anew.
        _isMaterialInited = false;
    }
}
