namespace Platform;

/// <summary>A null Page stands for the graphic's MainTexture. The glyphs of a text may be on several pages.</summary>
public record struct UIVertex(Vector2 Position, Vector2 Uv, Color Color, Texture? Page = null);

/// <summary>Four vertices for each quad: bottom-left, top-left, top-right, bottom-right, unless it was flipped or cut.</summary>
public sealed class QuadMesh
{
    UIVertex[] vertices = [];
    int count;

    public Span<UIVertex> Vertices => vertices.AsSpan(0, count);

    /// <summary>The quads may be a part of this mesh.</summary>
    public void Add(ReadOnlySpan<UIVertex> quads)
    {
        if (count + quads.Length > vertices.Length)
            Array.Resize(ref vertices, Math.Max(count + quads.Length, 2 * vertices.Length));
        quads.CopyTo(vertices.AsSpan(count));
        count += quads.Length;
    }

    /// <summary>Adds a picture in a box, at the resolution for a graphic with the given <see cref="Graphic.PixelScale"/>.</summary>
    public void Add(Rect box, Picture picture, Color color, float pixelScale)
    {
        var piece = picture.Whole(box, pixelScale);
        Add(piece.Box, piece.Uv, color, piece.Page);
    }

    public void Add(Rect box, Rect uv, Color color, Texture? page = null) => Add(
    [
        new(box.Min, uv.Min, color, page),
        new(new(box.X, box.Max.Y), new(uv.X, uv.Max.Y), color, page),
        new(box.Max, uv.Max, color, page),
        new(new(box.Max.X, box.Y), new(uv.Max.X, uv.Y), color, page),
    ]);

    public void Clear() => count = 0;

    internal void Crop(Rect rect)
    {
        Cut(rect.Min, Vector2.UnitX);
        Cut(rect.Min, Vector2.UnitY);
        Cut(rect.Max, -Vector2.UnitX);
        Cut(rect.Max, -Vector2.UnitY);
    }

    /// <summary>Keeps only what is on the given side of a line through the point.</summary>
    internal void Cut(Vector2 point, Vector2 side)
    {
        int end = count;
        for (int i = 0; i < end; i += 4) AddCut(vertices.AsSpan(i, 4), point, side);
        Vertices[end..].CopyTo(vertices);
        count -= end;
    }

    void AddCut(ReadOnlySpan<UIVertex> quad, Vector2 point, Vector2 side)
    {
        Span<UIVertex> clipped = [default, default, default, default, default, default];
        int corners = 0;
        for (int i = 0; i < 4; i++)
        {
            UIVertex from = quad[i], to = quad[(i + 1) % 4];
            float a = Vector2.Dot(from.Position - point, side);
            float b = Vector2.Dot(to.Position - point, side);
            if (a >= 0) clipped[corners++] = from;
            if (a * b >= 0) continue;

            float share = a / (a - b);
            var position = Vector2.Lerp(from.Position, to.Position, share);
            var uv = Vector2.Lerp(from.Uv, to.Uv, share);
            clipped[corners++] = new(position, uv, Color.Lerp(from.Color, to.Color, share), from.Page);
        }

        // This leaves up to five corners. If there aren't enough for the last quad, one of them is repeated.
        for (int i = 1; i < corners - 1; i += 2)
            Add([clipped[0], clipped[i], clipped[i + 1], clipped[Math.Min(i + 2, corners - 1)]]);
    }
}
