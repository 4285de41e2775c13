using Engine.Animation;

namespace Client.Combat;

/// <summary>The combo: every request plays the next move, once the present one is far enough through.</summary>
public sealed class NormalAttack : Component
{
    private const int NoCombo = -1;

    /// <summary>Seconds without a request after which the combo starts anew.</summary>
    public float keepComboTime = 3.5f;

    public float blendTime = 0.2f;

    /// <summary>The share of a move that must have played before the next.</summary>
    public float exitTime = 0.8f;

    /// <summary>The order of the moves, as places in <see cref="moves"/>.</summary>
    public int[] customCombo = [];

    public List<MovesSet> moves = [];

    private Animator? _animator;
    private Entity? _entity;
    private int _step = NoCombo;
    private float _lastRequestTime;

    public bool IsInCombo => _step >= 0;

    public bool ComboFinished => _step == customCombo.Length - 1;

    private int NextStep => customCombo.Length > 0 ? (_step + 1) % customCombo.Length : NoCombo;

    public void UpdateAttack()
    {
        if (GetComponent<EntityControl>() is { } control && !control.IsCurState(PlayerState.IDLE))
        {
            control.ForceIdle();
        }

        RestartAfterPause();
        if (_animator is not null && MayAdvance(_animator) && NextMove() is { } move)
        {
            _step = NextStep;
            Play(_animator, move);
        }

        _lastRequestTime = Time.Now;
    }

    public bool IsInComboState(StateInfo state)
    {
        for (int step = 0; step < customCombo.Length; step++)
        {
            if (MoveAt(step) is { } move && state.Is(move.name))
            {
                return true;
            }
        }

        return false;
    }

    /// <param name="hasExitTime">Of any move but the last, only the part past <see cref="exitTime"/> counts.</param>
    public bool IsInComboState(bool hasExitTime) => _animator?.CurrentState() is { } state
        && IsInComboState(state) && (!hasExitTime || ComboFinished || state.NormalizedTime > exitTime);

    /// <summary>The skill of the move that the next request would play; 0 when the combo is broken.</summary>
    public int GetCurNormalAttackID()
    {
        RestartAfterPause();
        return NextMove()?.skillId ?? 0;
    }

    public bool IsNormalAttack(int skillID) => moves.Exists(move => move.skillId == skillID);

    public void RestartCombo() => _step = NoCombo;

    /// <param name="atkRangeRatio">Not used.</param>
    public void SetCombo(int comboIndex, int moveIndex, float atkRangeRatio) => customCombo[comboIndex] = moveIndex;

    protected override void OnCreate()
    {
        if ((_animator = GetComponent<Animator>()) is null)
        {
            LogManager.LogError("_animator is null. _transform:" + Name);
        }
        else if ((_entity = GetComponent<Entity>()) is null)
        {
            LogManager.LogError("_entity is null. _transform:" + Name);
        }
    }

    private void RestartAfterPause()
    {
        if (Time.Now - _lastRequestTime > keepComboTime)
        {
            RestartCombo();
        }
    }

    private bool MayAdvance(Animator animator)
    {
        var state = animator.CurrentState();
        return !IsInCombo
            || state.NameHash == MyAnimatorState.IDLE.Hash
            || (state.NameHash == MyAnimatorState.MOVE.Hash && !animator.IsInTransition())
            || (MoveAt(_step) is { } move && state.Is(move.name) && state.NormalizedTime > exitTime);
    }

    private void Play(Animator animator, MovesSet move)
    {
        if (IsInComboState(animator.CurrentState()))
        {
            animator.CrossFade(move.name, blendTime, Animator.AnyLayer, normalizedTime: 0);
        }
        else
        {
            animator.Play(move.name);
        }

        if (_entity is not null && EntityUtil.IsMaster(_entity.ObjID))
        {
            ProxyUtil.SkillProxy?.ReportCast(move.skillId, Transform, SkillUtil.Living(_entity.AttackTargetEntity));
        }
    }

    private MovesSet? NextMove()
    {
        var move = MoveAt(NextStep);
        if (move is null)
        {
            LogManager.LogError($"customCombo names no move at position {NextStep}. _transform:{Name}");
        }

        return move;
    }

    private MovesSet? MoveAt(int step) =>
        (uint)step < customCombo.Length && (uint)customCombo[step] < moves.Count ? moves[customCombo[step]] : null;
}
