namespace Platform;

/// <summary>Arranges the children that are active and not pinned.</summary>
public class LayoutGroup : Component
{
    public LayoutKind Kind { get; set => Layout.Change(this, ref field, value); }
    public Vector2 Gap { get; set => Layout.Change(this, ref field, value); }

    /// <summary>The room that is left over goes into the gaps.</summary>
    public bool Spread { get; set => Layout.Change(this, ref field, value); }

    /// <summary>Left, top, right, bottom.</summary>
    public Vector4 Pad { get; set => Layout.Change(this, ref field, value); }

    /// <summary>
    /// Null: the children begin at the top or left and are centred across. In a grid it also places a last row that isn't full.
    /// </summary>
    public TextAlign? Align { get; set => Layout.Change(this, ref field, value); }

    /// <summary>The columns of a grid; 0 for as many as fit.</summary>
    public int Columns { get; set => Layout.Change(this, ref field, value); }

    /// <summary>The share of the free room that comes before the children, from the left and from the top.</summary>
    internal Vector2 Lead
    {
        get
        {
            var point = (Align ?? (Kind == LayoutKind.Columns ? TextAlign.Left : TextAlign.Top)).Point;
            return point with { Y = 1 - point.Y };
        }
    }
}

public enum LayoutKind
{
    Rows,
    Columns,
    Grid,

    /// <summary>The children lie on each other; the group only gives them its padding.</summary>
    Stack,
}
