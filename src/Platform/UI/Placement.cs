namespace Platform;

public enum Sizing
{
    /// <summary>The length follows from anchors and size.</summary>
    Fixed,

    /// <summary>The node is as large as its content.</summary>
    Fit,

    /// <summary>All the room; in a flow a share of what the others leave.</summary>
    Fill,

    /// <summary>Like Fit, but like Fill when a child fills. Neither pinned nor in a flow, it follows its anchors.</summary>
    Auto,
}

/// <summary>The length of one axis. Value is the length when fixed, and what comes on top of the room when filling.</summary>
public readonly record struct Extent(Sizing Rule, float Value = 0)
{
    public static Extent Fit => new(Sizing.Fit);

    public static Extent Fill(float extra = 0) => new(Sizing.Fill, extra);

    public static implicit operator Extent(float length) => new(Sizing.Fixed, length);
}

/// <summary>Place and size as a template writes them; null = not written.</summary>
public record struct Placement
{
    /// <summary>The point of the parent's rim that the node hangs on.</summary>
    public TextAlign? At { get; set; }

    /// <summary>Inwards from the edges that At names; on a centred axis right and up.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>Fills the parent but for left, top, right and bottom.</summary>
    public Vector4? Insets { get; set; }

    public Extent? Width { get; set; }
    public Extent? Height { get; set; }
    public Vector2? Pivot { get; set; }
}
