namespace Platform;

public enum Sizing
{
    /// <summary>The length follows from anchors and size.</summary>
    Fixed,

    /// <summary>The node is as large as its content.</summary>
    Fit,

    /// <summary>The node takes all available space, or its share of the free space in a flow.</summary>
    Fill,

    /// <summary>Like Fit, or like Fill if a child fills. A node that is neither pinned nor in a flow follows its anchors.</summary>
    Auto,
}

/// <summary>
/// The length of one axis. Value is the length for Fixed in a <see cref="Placement"/>, and is added to the available space for Fill.
/// </summary>
public readonly record struct Extent(Sizing Rule, float Value = 0)
{
    public static Extent Fit => new(Sizing.Fit);

    public static Extent Fill(float extra = 0) => new(Sizing.Fill, extra);

    public static implicit operator Extent(float length) => new(Sizing.Fixed, length);
}

/// <summary>Position and size as written in a template.</summary>
public record struct Placement
{
    /// <summary>The point of the parent to which the node is attached.</summary>
    public TextAlign? At { get; set; }

    /// <summary>Distance inwards from the edges given by At. On a centred axis, positive values are right and up.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>If set, the node fills its parent except for these margins: left, top, right, bottom.</summary>
    public Vector4? Insets { get; set; }

    public Extent? Width { get; set; }
    public Extent? Height { get; set; }
    public Vector2? Pivot { get; set; }
}
