/*
 * Swaps a player for a pooled form and back. SetSkillInfo must come first: it finds or loads the
 * form's template and, for the master, the cutscene. DoSkill only passes the request to the
 * control; StartMorph reports the form's skill, hides the player and spawns the form. OnFrame
 * keeps the hidden player on the form, and FinishMorph undoes it all. The _form field is what the
 * steps share, and it is null outside a transformation.
 */
using Engine.Content;
using Engine.Tweening;

namespace Client.Combat;

/// <summary>The transformation: a form that fights by its own graph takes the player's place, and the hidden player follows it.</summary>
public sealed class MorphSkill : Skill
{
    private const string Pool = "Morph";
    private const string Cutscenes = "Cutscene";
    private const float ScaleBackSeconds = 0.1f;

    private Entity? _entity;
    private SkillInfo? _skillInfo;
    private Vector3 _initialScale;
    /// <summary>
    /// Names the template wanted now, so a load that finishes late can be told from the current
    /// one.
    /// </summary>
    private string? _templateName;
    private Template? _template;
    private Node? _form;

    /// <summary>While the player is transformed.</summary>
    internal Node? Form => _form.Alive();

    public override void SetSkillInfo(int skillID)
    {
        SkillID = skillID;
        if (FormRow() is not var (callID, row))
        {
            return;
        }

        // The model must have exactly two parts. "wolf/wolf_01" gives group "wolf" and name
        // "wolf_01", and from these the cutscene names "Cutscene_wolf" and "Cutscene_wolf_01".
        if (row.model?.Split('/') is not [var group, var name])
        {
            LogManager.LogError("'monsterModelArray.Length' is not 2. Invalid model. " + callID);
            return;
        }

        (_templateName, _template) = (name, null);
        // GetMorphPrefab fills _template when it knows the name. Without a proxy the call is
        // skipped, and the null set above stays until the load ends. The name has to be set before
        // loading, since OnTemplateLoaded compares with it.
        if (ProxyUtil.SkillProxy?.GetMorphPrefab(name, out _template) != true)
        {
            ResUtil.LoadPrefab(Pool, group, name, loaded => OnTemplateLoaded(name, loaded));
        }

        // Cutscenes are prepared for the master alone, as DoSkill plays them for nobody else.
        if (EntityUtil.IsMaster(Node) && ProxyUtil.CutsceneProxy is { } cutscenes)
        {
            PrepareCutscene(cutscenes, $"{Cutscenes}_{group}", $"{Cutscenes}_{name}");
        }
    }

    public override void DoSkill(SkillPreset? skillPreset)
    {
        // A missing entity counts as id 0.
        int objID = _entity?.ObjID ?? 0;
        if (EntityUtil.IsMaster(objID))
        {
            if (GetComponent<MasterControl>() is not { } control)
            {
                LogManager.LogError("masterCtrl is null. " + Name);
                return;
            }

            control.DoMorphSkill();
            AppFacade.Instance.SendNotification(NotiConst.CUTSCENE, null, "PlayMorphCutscene");
        }
        else if (!EntityUtil.IsPlayer(objID))
        {
            LogManager.LogError($"invalid entityType. objID:{objID}; name:{Name}.");
        }
        else if (GetComponent<PlayerControl>() is { } control)
        {
            control.DoMorphSkill();
        }
        else
        {
            LogManager.LogError("playerCtrl is null. " + Name);
        }
    }

    public void StartMorph()
    {
        // The report comes first, and when it fails no form is spawned. Either failure leads to a
        // request to finish, so the player is not left waiting for a form that does not exist.
        if (!ReportFormsSkill() || !SpawnForm())
        {
            // Only a form's graph ends the control's state, and the control is still busy entering it.
            CallLater(0, () => AppFacade.Instance.SendNotification(NotiConst.SKILL, _entity?.ObjID, "ReadyToFinishMorphSkill"));
        }
    }

    public void FinishMorph()
    {
        var form = _form.Alive();
        // Cleared before anything else, so Form already reads as null while the player is being
        // restored. The local variable keeps the node for the last steps.
        _form = null;
        Transform.TweenLocalScale(_initialScale, ScaleBackSeconds);
        // Done with or without a form, because SpawnForm hides the player before it knows whether
        // the spawn works.
        ShowPlayer(true);
        _skillInfo?.IsDoingMorphSkill = false;
        if (form is not null)
        {
            // One last step to the form's place, so the player reappears where the form ended. It
            // must precede Despawn, after which the node belongs to the pool again.
            Follow(form);
            ObjectPoolUtil.Despawn(form, Pool);
        }
    }

    /// <summary>The form is seen and hit as its player is, and its weapons hit as a player's do.</summary>
    public void SetLayer()
    {
        if (_form.Alive() is { } form)
        {
            form.Layer = Node.Layer;
            if (_entity is not null && EntityUtil.IsPlayer(_entity.ObjID))
            {
                form.GetComponent<EquipmentManager>()?.RefreshEquipmentLayer(Layers.PLAYER_MELEE);
            }
        }
    }

    protected override void OnCreate()
    {
        (SkillType, _initialScale) = (SkillType.MORPH, Transform.LocalScale);
        Require.That(GetComponent<EntityControl>(), "_entityCtrl is null.");
        _entity = Require.Found(GetComponent<Entity>(), "_entity is null.");
        _skillInfo = Require.Found(GetComponent<SkillInfo>(), "_skillInfo is null.");
        Require.That(GetComponent<AnimatorStateEventSystem>(), "_animatorStateEventSystem is null.");
    }

    protected override void OnFrame()
    {
        // Only an active form is followed; otherwise the player stays where it is.
        if (_form.Alive() is { ActiveInHierarchy: true } form)
        {
            Follow(form);
        }
    }

    private static void PrepareCutscene(CutsceneProxy cutscenes, string group, string name)
    {
        // A cutscene that was loaded before and still exists is used again; a destroyed one is
        // loaded anew.
        if (cutscenes.GetCutscene(name, out var known) && known.IsAlive())
        {
            cutscenes.MorphCutscene = known;
            return;
        }

        ResUtil.LoadPrefab(Cutscenes, group, name, loaded =>
        {
            if (loaded is not Template template)
            {
                LogManager.LogError("Failed to LoadPrefab. cutsceneName:" + name);
                return;
            }

            // The loaded template is only a pattern: a copy is placed under the cutscene parent,
            // and the copy's timeline is stored under the requested name for the next lookup.
            var copy = template.Instantiate(GameManager.CutsceneParent.Node);
            copy.Name = template.Name;
            if (copy.GetComponent<Engine.Timelines.Timeline>() is { } cutscene)
            {
                cutscenes.AddCutscene(name, cutscene);
                cutscenes.MorphCutscene = cutscene;
            }
            else
            {
                LogManager.LogError("cutscene is null. cutsceneGO:" + copy.Name);
            }
        });
    }

    private void OnTemplateLoaded(string name, Asset? loaded)
    {
        if (loaded is not Template template)
        {
            LogManager.LogError("Failed to LoadPrefab. morphPrefabName:" + name);
            return;
        }

        // Stored under its own name even if no longer wanted, so a later SetSkillInfo finds it
        // without loading.
        ProxyUtil.SkillProxy?.AddMorphPrefab(name, template);

        // The player may have changed companions meanwhile.
        if (name == _templateName)
        {
            _template = template;
        }
    }

    // Also for another player's form; the server knows to drop that.
    private bool ReportFormsSkill()
    {
        if (ProxyUtil.SkillProxy is not { } skills || FormRow() is not var (callID, row))
        {
            return false;
        }

        // The first skill in the form's monster row is the one reported, not the morph skill
        // itself.
        if (row.Skill is not [var skillID, ..])
        {
            LogManager.LogError("skills.Count==0. callID:" + callID);
            return false;
        }

        skills.ReportCast(skillID, Transform, _entity?.AttackTargetEntity.Alive());
        return true;
    }

    private bool SpawnForm()
    {
        if (!_template.IsAlive())
        {
            LogManager.LogError("_morphPrefab is null. " + Name);
            return false;
        }

        ShowPlayer(false);
        // A failed spawn leaves the player hidden; the false result makes StartMorph ask for the
        // finish, which shows it again.
        if ((_form = ObjectPoolUtil.Spawn(_template, Transform.Position, Transform.Rotation, Pool)) is null)
        {
            return false;
        }

        // A form from the pool may already carry the mark from an earlier use, so it is reused and
        // overwritten.
        _form.GetOrAddComponent<MorphAttribute>().skillID = SkillID.ToString();
        CharacterUtil.AddOwnerInfo(_form, Node);
        // Needs _form to be assigned, since SetLayer reads the field and does nothing without it.
        SetLayer();
        _skillInfo?.IsDoingMorphSkill = true;
        return true;
    }

    /// <summary>
    /// Two lookups: the skill's CallID is the key of the monster row. Skill 300 with CallID 7 gives
    /// row 7; if either row is missing the result is null.
    /// </summary>
    private (int CallID, MonsterMetaData Row)? FormRow() =>
        MetaDataManager.Instance.GetSkillMetaData(SkillID) is { } skill && MetaDataManager.Instance.GetMonsterMetaData(skill.CallID) is { } row
            ? (skill.CallID, row)
            : null;

    private void Follow(Node form) => Transform.SetPositionAndRotation(form.Transform.Position, form.Transform.Rotation);

    private void ShowPlayer(bool shown) => AppFacade.Instance.SendNotification(NotiConst.AVATAR, new object[] { Node, shown }, "SetPlayerOutOfScenes");
}
