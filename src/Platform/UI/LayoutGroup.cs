namespace Platform;

/// <summary>Arranges its active children, except those that are pinned.</summary>
public class LayoutGroup : Component
{
    public LayoutKind Kind { get; set => Layout.Change(this, ref field, value); }
    public Vector2 Gap { get; set => Layout.Change(this, ref field, value); }

    /// <summary>Whether the remaining space is distributed between the children.</summary>
    public bool Spread { get; set => Layout.Change(this, ref field, value); }

    /// <summary>Left, top, right, bottom.</summary>
    public Vector4 Pad { get; set => Layout.Change(this, ref field, value); }

    /// <summary>
    /// If null, the children start at the top or left and are centred on the other axis. In a grid, it also determines the position of an
    /// incomplete last row.
    /// </summary>
    public TextAlign? Align { get; set => Layout.Change(this, ref field, value); }

    /// <summary>The columns of a grid; 0 for as many as fit.</summary>
    public int Columns { get; set => Layout.Change(this, ref field, value); }

    /// <summary>The fraction of the free space that is left before the children, from the left and from the top.</summary>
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

    /// <summary>The children are on top of each other. The group only adds its padding.</summary>
    Stack,
}
