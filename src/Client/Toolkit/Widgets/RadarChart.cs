namespace Skeln.UI;

/// <summary>A radar chart with one spoke per value. Values are fractions of the spoke's length.</summary>
public sealed class RadarChart : Graphic
{
    public enum FillType { Fill, Line }

    public float[] values = [];
    public FillType fillType;

    /// <summary>If false, fills a band from each value inwards to <see cref="fillPercent"/> of it.</summary>
    public bool isFill = true;
    public float fillPercent = .8f;

    /// <summary>How wide the line of <see cref="FillType.Line"/> is.</summary>
    public float lineWidth = 1;

    /// <summary>Angle between the right and the first spoke, counterclockwise in degrees.</summary>
    public float angleOffset;

    public bool showBackground, showOutline = true, showSplitLine = true;
    public Color backgroundColor = Color.Black, splitLineColor = Color.White;
    public float splitLineWidth = .5f;

    /// <summary>Fraction of each spoke that is drawn.</summary>
    public float splitLineLength = .8f;

    /// <summary>Sets all values, clamped between 0 and 1.</summary>
    public void SetValue(params float[] shares)
    {
        values = Array.ConvertAll(shares, share => Math.Clamp(share, 0, 1));
        MarkDirty();
    }

    public void SetValueByIndex(int index, float value)
    {
        values[index] = value;
        MarkDirty();
    }

    protected override void Build(QuadMesh mesh)
    {
        float inner = isFill ? 0 : fillPercent;
        for (int i = 0; i < values.Length; i++)
        {
            int next = (i + 1) % values.Length;
            var corner = Corner(i);
            var nextCorner = Corner(next);
            var value = corner * values[i];
            var nextValue = nextCorner * values[next];
            if (showBackground) AddQuad(mesh, corner, default, default, nextCorner, backgroundColor);
            if (showOutline) AddLine(mesh, corner, nextCorner, splitLineWidth, splitLineColor);
            if (fillType == FillType.Line)
                AddLine(mesh, value, nextValue, lineWidth, Color);
            else
                AddQuad(mesh, value, value * inner, nextValue * inner, nextValue, Color);
        }

        if (!showSplitLine) return;

        // Draw the spokes last, so that no slice covers half of one.
        for (int i = 0; i < values.Length; i++)
            AddLine(mesh, default, Corner(i) * splitLineLength, splitLineWidth, splitLineColor);
    }

    Vector2 Corner(int spoke)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angleOffset + 360f / values.Length * spoke));
        return RectTransform.Size / 2 * new Vector2(cos, sin);
    }

    void AddLine(QuadMesh mesh, Vector2 from, Vector2 to, float width, Color color)
    {
        var side = new Vector2(from.Y - to.Y, to.X - from.X).Unit * width / 2;
        AddQuad(mesh, from + side, to + side, to - side, from - side, color);
    }

    void AddQuad(QuadMesh mesh, Vector2 a, Vector2 b, Vector2 c, Vector2 d, Color color)
    {
        var center = RectTransform.Rect.Center;
        mesh.Add([
            new(center + a, Vector2.Zero, color), new(center + b, Vector2.UnitY, color),
            new(center + c, Vector2.UnitX, color), new(center + d, Vector2.One, color),
        ]);
    }
}
