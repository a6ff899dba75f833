/*
 * Sets the layout fields directly, then has one Refresh compute the rectangle. Place stretches
 * both axes between insets or the parent's padding, or lets Hang set each axis by its rule. Hang
 * reads pinned and pivot, so they are assigned first.
 */
namespace Platform;

// Converts a placement from a template to anchors.
public sealed partial class RectTransform
{
    /// <summary>Sets anchors, pivot and rules. The parent's padding must be set before.</summary>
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
            // Shrinking an empty rectangle gives a negative size: 10 on each side makes sizeDelta
            // -20, which Refresh adds to the parent's size.
            var offsets = default(Rect).Shrink(placement.Insets ?? pad);
            anchorMin = Vector2.Zero;
            anchorMax = Vector2.One;
            sizeDelta = offsets.Size;
            anchoredPosition = offsets.Min + offsets.Size * pivot;
        }
        else
        {
            var point = placement.At?.Point ?? Middle;
            // Makes positive offsets point into the parent: at X = 1, 10 becomes -10.
            var inwards = new Vector2(point.X == 1 ? -1 : 1, point.Y == 1 ? -1 : 1);
            var offset = pinned ? placement.Offset * inwards : default(Rect).Shrink(pad).Center;
            Hang(Axis.X, ref widthRule, point, offset, pinned ? default : pad.Total);
            Hang(Axis.Y, ref heightRule, point, offset, pinned ? default : pad.Total);
        }

        Refresh();
        // Needed even if Refresh finds the same rectangle, since pinned or a rule may have
        // changed.
        MarkParentDirty();
    }

    /// <summary>Attaches one axis to a point of the parent, or stretches it across the parent if its rule is Fill.</summary>
    void Hang(int axis, ref Extent rule, Vector2 point, Vector2 offset, Vector2 padding)
    {
        if (rule.Rule == Sizing.Auto && !pinned) rule = Extent.Fit;

        bool fills = rule.Rule == Sizing.Fill;
        anchorMin[axis] = fills ? 0 : point[axis];
        anchorMax[axis] = fills ? 1 : point[axis];
        sizeDelta[axis] = fills ? rule.Value - padding[axis] : rule.Value;
        // Compensates for the pivot: with point 1, pivot .5, size 100 and no offset, -50 puts the
        // far edge on the anchor.
        anchoredPosition[axis] = offset[axis] + sizeDelta[axis] * (pivot[axis] - point[axis]);
        if (rule.Rule == Sizing.Fixed) rule = default;
    }
}
