namespace Platform;

/// <summary>Shows a picture or, without one, a rectangle in its colour. For an exception, see <see cref="Graphic.IsLeftBlank"/>.</summary>
public class Image : Graphic
{
    static readonly List<PicturePiece> pieces = [];
    static readonly QuadMesh whole = new();

    public Picture? Picture { get; set => Change(ref field, value, layout: true); }

    /// <summary>The visible fraction, from 0 to 1. Has no effect if FillFrom is None.</summary>
    public float Fill { get; set => Change(ref field, float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1)); } = 1;

    public FillFrom FillFrom { get; set => Change(ref field, value); }

    /// <summary>Whether a picture without borders keeps its proportions and is centred in the rectangle.</summary>
    public bool KeepAspect { get; set => Change(ref field, value); } = true;

    public bool FlipX { get; set => Change(ref field, value); }
    public bool FlipY { get; set => Change(ref field, value); }

    public override Texture? MainTexture => Shown.Alive?.Texture;

    /// <summary>The picture to draw. If the style defines paper for greyed-out buttons, a grey image shows that instead.</summary>
    internal Picture? Shown => Grey && Off is { } off ? Theme.Current.PictureOf(off) : Picture;

    private protected override bool IsDrawnGrey => Grey && Off == null;

    Paper? Off => (Picture.Alive?.Drawing as PaperDrawing)?.Paper.WhenOff;

    public void SetNativeSize()
    {
        if (Picture != null) RectTransform.SetOwnSize(Picture.NativeSize);
    }

    protected override void Build(QuadMesh mesh)
    {
        var rect = RectTransform.Rect;
        if (rect.Width <= 0 || rect.Height <= 0) return;

        if (Picture == null)
        {
            if (!IsStillBlank) base.Build(mesh);
        }
        else
        {
            if (KeepAspect && !Picture.HasBorders) rect = FitAspect(rect, Picture.NativeSize);
            AddPieces(mesh, rect);
        }

        if (FlipX || FlipY) Flip(mesh, rect.Center);
        if (Fill < 1 && FillFrom != FillFrom.None) CutToFill(mesh, rect);
    }

    protected override void OnReshape()
    {
        if (Picture.Alive is { ExtendsOnWideScreens: true }) MarkDirty();
    }

    private protected override void OnGrey()
    {
        if (Off == null) return;

        MarkDirty();
        Theme.ColorTexts(this);
    }

    internal override float ContentWidth() => Picture.Alive?.NativeSize.X ?? 0;

    internal override float ContentHeight(float width) => Picture.Alive?.NativeSize.Y ?? 0;

    void AddPieces(QuadMesh mesh, Rect rect)
    {
        pieces.Clear();
        Shown!.AddPieces(rect, PixelScale, pieces);
        foreach (var piece in pieces) mesh.Add(piece.Box, piece.Uv, Color, piece.Page);
    }

    void Flip(QuadMesh mesh, Vector2 center)
    {
        var mirror = new Vector2(FlipX ? -1 : 1, FlipY ? -1 : 1);
        foreach (ref var vertex in mesh.Vertices)
            vertex.Position = center + (vertex.Position - center) * mirror;
    }

    static Rect FitAspect(Rect room, Vector2 shape)
    {
        if (shape.X <= 0 || shape.Y <= 0) return room;

        var half = shape * Math.Min(room.Width / shape.X, room.Height / shape.Y) / 2;
        return Rect.Between(room.Center - half, room.Center + half);
    }

    void CutToFill(QuadMesh mesh, Rect rect)
    {
        if (Fill == 0)
        {
            mesh.Clear();
            return;
        }

        switch (FillFrom)
        {
            case FillFrom.Left: mesh.Cut(rect.Min + rect.Size * Fill, -Vector2.UnitX); break;
            case FillFrom.Bottom: mesh.Cut(rect.Min + rect.Size * Fill, -Vector2.UnitY); break;
            case FillFrom.Right: mesh.Cut(rect.Max - rect.Size * Fill, Vector2.UnitX); break;
            case FillFrom.Top: mesh.Cut(rect.Max - rect.Size * Fill, Vector2.UnitY); break;
            case FillFrom.Radial: CutToSector(mesh, rect.Center); break;
        }
    }

    void CutToSector(QuadMesh mesh, Vector2 center)
    {
        var (sin, cos) = MathF.SinCos(Fill * MathF.Tau);
        var behindHand = new Vector2(-cos, sin);
        if (Fill <= .5f)
        {
            mesh.Cut(center, Vector2.UnitX);
            mesh.Cut(center, behindHand);
            return;
        }

        // The right half is completely visible. Of the left half, show the part that the clock hand has passed.
        whole.Clear();
        whole.Add(mesh.Vertices);
        whole.Cut(center, Vector2.UnitX);
        mesh.Cut(center, -Vector2.UnitX);
        mesh.Cut(center, behindHand);
        mesh.Add(whole.Vertices);
    }
}

/// <summary>Where the visible part of an image starts. Radial is clockwise from the top.</summary>
public enum FillFrom { None, Left, Right, Bottom, Top, Radial }
