namespace Platform;

/// <summary>Something that a canvas draws into the rectangle of its node.</summary>
public abstract class Graphic : Component
{
    public Color Color { get; set => Change(ref field, value); } = Color.White;

    /// <summary>Multiplied with Color. Can fade the graphic without changing Color, unlike <see cref="Tween.Fade"/>.</summary>
    public Color Tint { get; set => Repaint(ref field, value); } = Color.White;

    /// <summary>Whether it is neither drawn nor hit. It still takes up space in a layout.</summary>
    public bool Culled { get; set => Repaint(ref field, value); }

    /// <summary>Whether touches hit it instead of passing through. Some classes, such as HitArea, set this themselves.</summary>
    public bool Touchable { get; set; }

    /// <summary>Whether it is greyed out: drawn in shades of grey, or as the paper that its style defines for this.</summary>
    public bool Grey
    {
        get;
        set
        {
            if (!Changes.Apply(ref field, value)) return;

            Canvas.Redraw(this);
            OnGrey();
        }
    }

    /// <summary>Null for the plain tinted picture.</summary>
    public virtual Material? Material { get; set => Repaint(ref field, value); }

    public virtual Texture? MainTexture => null;

    /// <summary>Screen pixels per unit. Build is called again when it changes.</summary>
    public float PixelScale { get; internal set; } = 1;

    /// <summary>Whether the template gives it no colour. Without a picture, it is then invisible while it is white.</summary>
    [Cloned] internal bool IsLeftBlank { get; set; }

    /// <summary>The colour by which a control shows its state. Separate from Tint, so that a press doesn't interrupt a fade.</summary>
    internal Color Shade { get; set => Repaint(ref field, value); } = Color.White;

    internal bool NeedsBuild { get; private set; } = true;

    /// <summary>The vertices that the canvas keeps between frames.</summary>
    internal PlacedMesh? Placed { get; set; }

    /// <summary>Whether the template gave it no colour and it is still white.</summary>
    private protected bool IsStillBlank => IsLeftBlank && Color with { A = 1 } == Color.White;

    /// <summary>Whether it would look blurred at any size other than the one it was built for.</summary>
    internal virtual bool NeedsExactPixels => false;

    /// <summary>Whether it is currently drawn in shades of grey. False if a different picture shows that it is greyed out.</summary>
    private protected virtual bool IsDrawnGrey => Grey;

    internal Material? DrawnMaterial => IsDrawnGrey ? Material.Grey : Material.Alive;

    /// <summary>Requests a rebuild before it is next drawn. Set <paramref name="layout"/> if its size may have changed as well.</summary>
    public void MarkDirty(bool layout = false)
    {
        NeedsBuild = true;
        if (layout)
            Layout.MarkDirty(this);
        else
            Canvas.Redraw(this);
    }

    /// <summary>Adds the quads, in its own space and its own Color. Called before drawing if they may have changed.</summary>
    protected virtual void Build(QuadMesh mesh) => mesh.Add(RectTransform.Rect, new Rect(0, 0, 1, 1), Color);

    private protected virtual void OnGrey() { }

    internal virtual float ContentWidth() => 0;

    internal virtual float ContentHeight(float width) => 0;

    internal void Rebuild(QuadMesh mesh)
    {
        NeedsBuild = false;
        mesh.Clear();
        try
        {
            Build(mesh);
            foreach (var component in SceneObject.Components)
                if (component is MeshEffect { Enabled: true } effect) effect.Change(mesh);
        }
        catch (Exception exception)
        {
            Log.Error(exception);
        }
    }

    private protected bool Change<T>(ref T property, T value, bool layout = false)
    {
        if (!Changes.Apply(ref property, value)) return false;

        MarkDirty(layout);
        return true;
    }

    void Repaint<T>(ref T property, T value)
    {
        if (Changes.Apply(ref property, value)) Canvas.Redraw(this);
    }
}

/// <summary>Modifies the mesh of the graphic on the same object. Called after its Build.</summary>
public abstract class MeshEffect : Component
{
    public abstract void Change(QuadMesh mesh);

    /// <summary>Requests a rebuild of the graphic.</summary>
    public void MarkDirty() => SceneObject?.Find<Graphic>()?.MarkDirty();
}
