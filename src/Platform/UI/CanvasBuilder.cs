namespace Platform;

/// <summary>Traverses a root canvas in drawing order, and adds all visible graphics to the batches of the canvas that sorts them.</summary>
readonly struct CanvasBuilder(Canvas root)
{
    /// <summary>How far a graphic's edge or shadow may extend beyond its rectangle.</summary>
    const float Overhang = 100;

    public void Build()
    {
        root.Batches.Begin();
        Add(root.RectTransform, Matrix4x4.Identity, new InheritedState(root.Batches, Alpha: 1, Clip: null, Masks: 0, IsLit: false));
        root.Batches.End();
    }

    void Visit(RectTransform node, in Matrix4x4 outer, InheritedState around)
    {
        var canvas = node.SceneObject.Find<Canvas>();
        if (canvas is { Enabled: false }) return;

        var scale = node.LocalScale;
        bool isFlat = scale.X == 0 || scale.Y == 0 || (canvas is not null && scale.Z == 0);
        if (isFlat) return;

        // Outside clipped areas such as lists, nodes that only arrange others aren't snapped, as the rounding errors would add up.
        var matrix = node.LocalMatrix * outer;
        bool isClipped = around.Clip != null;
        if (isClipped || node.SceneObject.Find<Graphic>() is not (null or HitArea))
            SnapToPixels(ref matrix, node.Rect.Min);

        if (canvas is not { OverrideSorting: true })
        {
            Add(node, matrix, around);
            return;
        }

        canvas.Batches.Begin();
        Add(node, matrix, new InheritedState(canvas.Batches, around.Alpha, Clip: null, Masks: 0, around.IsLit));
        canvas.Batches.End();
    }

    /// <summary>Draws a node, then its children inside its masks.</summary>
    void Add(RectTransform node, in Matrix4x4 matrix, InheritedState around)
    {
        Graphic? graphic = null;
        around.IsLit |= node.IsLit;
        bool hasBox = false, hasShape = false;
        foreach (var component in node.SceneObject.Components)
        {
            if (!component.Enabled) continue;
            if (component is Graphic found && graphic is null or HitArea) graphic = found;
            if (component is CanvasGroup group) around.Alpha *= group.Alpha;
            hasBox |= component is BoxMask;
            hasShape |= component is ShapeMask;
        }

        var mesh = graphic is null ? null : Draw(graphic, matrix, around);
        var stencil = hasShape && around.Alpha > 0 ? mesh : null;
        var inside = around;

        // If the shape isn't drawn, it can't be used as a mask, so its rectangle is used instead.
        if (hasBox || (hasShape && stencil is null))
        {
            var frame = node.Rect.Transformed(matrix);
            inside.Clip = around.Clip?.Intersect(frame) ?? frame;
        }

        if (stencil is not null)
        {
            inside.Masks++;
            around.Batches.Add(stencil, new(Page: null, Material: null, around.Clip, StencilMode.Push, inside.Masks));
        }

        foreach (var child in node.SceneObject.Children)
            if (child is { Active: true, Transform: RectTransform below }) Visit(below, matrix, inside);

        if (stencil is not null)
            around.Batches.Add(stencil, new(Page: null, Material: null, around.Clip, StencilMode.Pop, inside.Masks));
    }

    PlacedMesh? Draw(Graphic graphic, in Matrix4x4 matrix, in InheritedState around)
    {
        var tint = graphic.Tint * graphic.Shade;
        tint = tint with { A = tint.A * around.Alpha };
        if (graphic.Culled || tint.A <= 0) return null;

        // Pictures far outside the clip aren't even built. Texts are, because they may extend any distance beyond their rectangle.
        var bounds = graphic.RectTransform.Rect.Shrink(new(-Overhang));
        if (graphic is not Text && around.Clip?.Overlaps(bounds.Transformed(matrix)) == false) return null;

        var mesh = graphic.Placed ??= new PlacedMesh(graphic);
        if (!mesh.Update(matrix, tint, root.PixelScale)) root.RectTransform.NeedsRedraw = true;
        if (around.Clip?.Overlaps(mesh.Bounds) == false) return mesh;

        around.Batches.Add(mesh, new(Page: null, graphic.DrawnMaterial, around.Clip, StencilMode.Test, around.Masks));
        if (around.IsLit && graphic is not Text)
            around.Batches.Add(mesh, new(Page: null, Material.Light, around.Clip, StencilMode.Test, around.Masks));
        return mesh;
    }

    // Children are positioned relative to the snapped position, so that they don't jitter against their parent while a list scrolls.
    void SnapToPixels(ref Matrix4x4 matrix, Vector2 corner)
    {
        if (root.Mode == CanvasMode.World || matrix.M12 != 0 || matrix.M21 != 0) return;

        var pixel = (Vector2.Transform(corner, matrix) - root.RectTransform.Rect.Min) * root.PixelScale;

        // Slightly more than .5, so that positions exactly between two pixels don't flicker because of rounding errors.
        var rounded = new Vector2(MathF.Floor(pixel.X + .51f), MathF.Floor(pixel.Y + .51f));
        matrix.Translation += new Vector3((rounded - pixel) / root.PixelScale, 0);
    }

    /// <summary>What a node inherits from those above it. Masks is the number of shape masks around it.</summary>
    record struct InheritedState(CanvasBatches Batches, float Alpha, Rect? Clip, int Masks, bool IsLit);
}
