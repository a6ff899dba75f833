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

// How a written place becomes anchors.
public sealed partial class RectTransform
{
    /// <summary>Sets anchors, pivot and rules. The parent must have its padding by now.</summary>
    public void Place(Placement placement)
    {
        bool hasInsets = placement.Insets != null;
        bool fillsParent = hasInsets || placement is { At: null, Width: null, Height: null };
        var pad = ParentRect is { } parent ? Layout.PadOf(parent) : default;
        pinned = hasInsets || placement.At != null;
        pivot = placement.Pivot ?? placement.At?.Point ?? Middle;
        widthRule = hasInsets ? default : placement.Width ?? new(Sizing.Auto);
        heightRule = hasInsets ? default : placement.Height ?? new(Sizing.Auto);

        if (fillsParent)
        {
            var offsets = default(Rect).Inside(placement.Insets ?? pad);
            anchorMin = Vector2.Zero;
            anchorMax = Vector2.One;
            sizeDelta = offsets.Size;
            anchoredPosition = offsets.Min + offsets.Size * pivot;
        }
        else
        {
            var point = placement.At?.Point ?? Middle;
            var inwards = new Vector2(point.X == 1 ? -1 : 1, point.Y == 1 ? -1 : 1);
            var offset = pinned ? placement.Offset * inwards : default(Rect).Inside(pad).Center;
            Hang(Axis.X, ref widthRule, point, offset, pinned ? default : pad.Total);
            Hang(Axis.Y, ref heightRule, point, offset, pinned ? default : pad.Total);
        }

        Refresh();
        MarkParentDirty();
    }

    /// <summary>Hangs one axis on a point of the parent, or stretches it over the parent if its rule is to fill.</summary>
    void Hang(int axis, ref Extent rule, Vector2 point, Vector2 offset, Vector2 padding)
    {
        if (rule.Rule == Sizing.Auto && !pinned) rule = Extent.Fit;

        bool fills = rule.Rule == Sizing.Fill;
        anchorMin[axis] = fills ? 0 : point[axis];
        anchorMax[axis] = fills ? 1 : point[axis];
        sizeDelta[axis] = fills ? rule.Value - padding[axis] : rule.Value;
        anchoredPosition[axis] = offset[axis] + sizeDelta[axis] * (pivot[axis] - point[axis]);
        if (rule.Rule == Sizing.Fixed) rule = default;
    }
}
