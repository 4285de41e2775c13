using Engine.Ui;

namespace Client.Ui;

/// <summary>Stacks rectangles from the top or from the left, and grows with them.</summary>
[Exported]
public sealed class SimpleLayout : Component
{
    [Serialized]
    private Direction m_Direction { get; set; } = Direction.Vertical;

    [Serialized]
    private Padding m_Padding { get; set; } = new();

    /// <summary>Where the next child starts.</summary>
    [Serialized]
    private float m_Length { get; set; }

    [Serialized]
    private float m_Spacing { get; set; }

    private UiRect Area => UiRect.Of(Node);

    private int StartPadding => m_Direction == Direction.Vertical ? m_Padding.Top : m_Padding.Left;

    public void AddUI(UiRect? rect)
    {
        if (!rect.IsAlive())
        {
            return;
        }

        rect.Transform.SetParent(Transform);
        rect.Transform.MoveToLast();
        rect.Transform.LocalScale = Vector3.One;
        m_Length = Put(rect, m_Length > StartPadding ? m_Length + m_Spacing : m_Length);
        Area.Size = Area.Size.WithAlong(m_Direction, m_Length);
    }

    /// <summary>Destroys the children at once. The running length stays.</summary>
    public void Clear() => Transform.DestroyChildren(immediately: true);

    /// <summary>Lays the children out again, with a gap after the last one too. The running length stays.</summary>
    internal void ResetLayout()
    {
        float length = StartPadding;
        for (int k = 0; k < Transform.ChildCount; k++)
        {
            length = Put(UiRect.Of(Transform.GetChild(k).Node), length) + m_Spacing;
        }

        Area.Size = Area.Size.WithAlong(m_Direction, length);
    }

    protected override void OnCreate() => Area.HangFromTopLeft();

    protected override void OnStart() => m_Length += StartPadding;

    /// <summary>Returns where the child ends. In a row the top padding moves it up, which templates count on.</summary>
    private float Put(UiRect child, float start)
    {
        child.HangFromTopLeft();
        child.Position = m_Direction == Direction.Vertical ? new(m_Padding.Left, -start) : new(start, m_Padding.Top);
        return start + child.Size.Along(m_Direction);
    }
}
