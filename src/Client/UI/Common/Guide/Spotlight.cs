namespace UI;

/// <summary>Darkens its rectangle except for a rounded hole over each active child of <see cref="Holes"/>.</summary>
public sealed class Spotlight : Graphic
{
    const int CornerSteps = 8;

    /// <summary>Directions from the centre of a rectangle to its corners.</summary>
    static readonly Vector2[] corners = [new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)];

    public SceneObject? Holes;
    public float Radius = 36;

    readonly List<Rect> drawnHoles = [];

    /// <summary>The holes as they should be now. The list is reused to avoid an allocation per frame.</summary>
    readonly List<Rect> targetHoles = [];

    protected override void OnLateUpdate()
    {
        if (Holes == null) return;

        targetHoles.Clear();
        foreach (var hole in Holes.Children)
            if (hole.Active) targetHoles.Add(RectTransformHelper.RectIn(RectTransform, hole.RectTransform));
        if (targetHoles.SequenceEqual(drawnHoles)) return;

        drawnHoles.Clear();
        drawnHoles.AddRange(targetHoles);
        MarkDirty();
    }

    protected override void Build(QuadMesh mesh)
    {
        AddVeil(mesh);
        foreach (var hole in drawnHoles)
        {
            foreach (var outward in corners) AddRoundedCorner(mesh, hole, outward);
        }
    }

    /// <summary>Extends the sides of all holes, which divides the rectangle into cells, and draws the cells outside the holes.</summary>
    void AddVeil(QuadMesh mesh)
    {
        Rect[] all = [RectTransform.Rect, .. drawnHoles];
        float[] xs = [.. all.SelectMany(rect => new[] { rect.Min.X, rect.Max.X }).Order()];
        float[] ys = [.. all.SelectMany(rect => new[] { rect.Min.Y, rect.Max.Y }).Order()];
        for (int i = 1; i < xs.Length; i++)
        {
            for (int j = 1; j < ys.Length; j++)
            {
                var cell = Rect.Between(new(xs[i - 1], ys[j - 1]), new(xs[i], ys[j]));
                bool isInHole = drawnHoles.Exists(hole => hole.Contains(cell.Center));
                if (!isInHole) mesh.Add(cell, new Rect(0, 0, 1, 1), Color);
            }
        }
    }

    /// <summary>Fills the area outside the arc in a corner of a hole.</summary>
    void AddRoundedCorner(QuadMesh mesh, Rect hole, Vector2 outward)
    {
        float radius = Math.Min(Radius, Math.Min(hole.Width, hole.Height) / 2);
        var corner = hole.Center + hole.Size / 2 * outward;
        for (int step = 0; step < CornerSteps; step++)
            mesh.Add([At(corner), ArcVertex(step), ArcVertex(step + 1), At(corner)]);

        UIVertex At(Vector2 point) => new(point, default, Color);

        UIVertex ArcVertex(int step)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI / 2 * step / CornerSteps);
            return At(corner + radius * outward * new Vector2(cos - 1, sin - 1));
        }
    }
}
