namespace Platform;

/// <summary>Something that a canvas draws into the rectangle of its node.</summary>
public abstract class Graphic : Component
{
    public Color Color { get; set => Change(ref field, value); } = Color.White;

    /// <summary>Multiplies Color: fades write it, nobody reads it as the colour.</summary>
    public Color Tint { get; set => Repaint(ref field, value); } = Color.White;

    /// <summary>Neither drawn nor hit, but it keeps its room in a layout.</summary>
    public bool Culled { get; set => Repaint(ref field, value); }

    /// <summary>Off unless the template says touch; on for a HitArea.</summary>
    public bool Touchable { get; set; }

    /// <summary>Drawn without colours, whatever material it has.</summary>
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

    /// <summary>Pixels of the screen for one unit. Build runs again when it changes.</summary>
    public float PixelScale { get; internal set; } = 1;

    /// <summary>The template gave it neither picture nor colour: it shows nothing until code gives it one of them.</summary>
    [Cloned] internal bool IsLeftBlank { get; set; }

    /// <summary>How a control shows its state; apart from Tint, so that a press doesn't end a fade.</summary>
    internal Color Shade { get; set => Repaint(ref field, value); } = Color.White;

    internal bool NeedsBuild { get; private set; } = true;

    /// <summary>What the canvas keeps between frames.</summary>
    internal PlacedMesh? Placed { get; set; }

    /// <summary>Left blank by the template, and still without a colour.</summary>
    private protected bool IsStillBlank => IsLeftBlank && Color with { A = 1 } == Color.White;

    /// <summary>Whether it looks blurred as soon as it is drawn at another size than it was built for.</summary>
    internal virtual bool NeedsExactPixels => false;

    /// <summary>Whether being grey takes its colours away. What has another picture while it is grey keeps them.</summary>
    private protected virtual bool LosesColors => Grey;

    internal Material? DrawnMaterial => LosesColors ? Material.Grey : Material.Alive;

    /// <summary>Has it built again before it is next drawn; with layout, its size may have changed too.</summary>
    public void MarkDirty(bool layout = false)
    {
        NeedsBuild = true;
        if (layout)
            Layout.MarkDirty(this);
        else
            Canvas.Redraw(this);
    }

    /// <summary>Adds the quads, in its own space and its own Color. Runs before drawing, only when dirty.</summary>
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

/// <summary>Runs after Build of the graphic beside it.</summary>
public abstract class MeshEffect : Component
{
    public abstract void Change(QuadMesh mesh);

    /// <summary>Has the graphic built again.</summary>
    public void MarkDirty() => SceneObject?.Find<Graphic>()?.MarkDirty();
}
