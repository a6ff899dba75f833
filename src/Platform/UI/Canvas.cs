namespace Platform;

/// <summary>Draws the graphics below it. Canvases are sorted by layer, then order, then distance (the farthest first).</summary>
public sealed class Canvas : Component, IDrawable
{
    static readonly List<Canvas> running = [];

    /// <summary>Prevents recursion: fitting changes the node, which requests fitting again.</summary>
    bool fitting;

    bool cloning;

    /// <summary>In mode Camera, a canvas without a camera is drawn as an overlay. Only the mode of the root counts.</summary>
    public CanvasMode Mode { get; set => Refit(ref field, value); }

    /// <summary>A nested canvas has the camera of its root.</summary>
    public Camera? Camera { get => IsRoot ? field : Root.Camera; set => Refit(ref field, value); }

    public float PlaneDistance { get; set => Refit(ref field, value); } = 100;
    public int SortingLayer { get; set; }
    public int SortingOrder { get; set; }

    /// <summary>Whether a nested canvas is sorted by its own layer and order. It then ignores the masks above it.</summary>
    public bool OverrideSorting
    {
        get;
        set
        {
            if (Changes.Apply(ref field, value)) Redraw(this);
        }
    }

    /// <summary>The outermost canvas around this one, or itself.</summary>
    public Canvas Root
    {
        get
        {
            var root = this;
            for (var above = (SceneObject?.Transform as RectTransform)?.ParentRect; above is not null; above = above.ParentRect)
                root = above.SceneObject.Find<Canvas>() ?? root;
            return root;
        }
    }

    /// <summary>The camera for converting screen positions to this canvas; null for an overlay.</summary>
    public Camera? EventCamera => Root.Mode switch
    {
        CanvasMode.Camera => Camera.Alive,
        CanvasMode.World => Camera.Alive ?? Camera.Main,
        _ => null,
    };

    /// <summary>In the order in which they were enabled.</summary>
    internal static IReadOnlyList<Canvas> Running => running;

    internal bool IsRoot => ReferenceEquals(Root, this);
    internal bool HasOwnSorting => OverrideSorting || IsRoot;

    /// <summary>Screen pixels per unit of this root; 1 for a canvas in the world.</summary>
    internal float PixelScale { get; private set; } = 1;

    /// <summary>The screen pixels covered by a root that is centred in a wider screen. Null if it isn't.</summary>
    internal Rect? Column { get; private set; }

    internal CanvasBatches Batches => field ??= new();

    /// <summary>False if it, or a canvas above it, is disabled, or if it or any object above it is inactive or has a scale of 0.</summary>
    internal bool IsShown
    {
        get
        {
            for (var node = SceneObject; node is not null; node = node.Parent)
            {
                if (node.Transform.LocalScale is { X: 0 } or { Y: 0 } or { Z: 0 }) return false;
                if (node.Find<Canvas>() is { Enabled: false }) return false;
            }

            return IsRunning;
        }
    }

    /// <summary>Called when the screen has changed its size. The layout is updated later, by <see cref="UpdateAll"/>.</summary>
    internal static void FitAll()
    {
        for (int i = 0; i < running.Count; i++)
            if (running[i].IsRoot) running[i].FitToScreen();
    }

    /// <summary>Fits all canvases to the screen and updates the layout where necessary.</summary>
    internal static void UpdateAll()
    {
        DropOldPages();
        for (int i = 0; i < running.Count; i++)
        {
            var canvas = running[i];
            if (!canvas.IsRoot) continue;

            try
            {
                canvas.FitToScreen();
                canvas.RectTransform.UpdateLayout();
            }
            catch (Exception exception)
            {
                Log.Error(exception);
            }
        }
    }

    /// <summary>Drops textures for an old screen size, and glyphs if they fill too many pages.</summary>
    static void DropOldPages()
    {
        bool isResized = Atlas.DropIfResized();
        if (isResized) RenderTexture.ClearPool();
        if (GlyphAtlas.DropIfFull(isResized) || isResized) RebuildAll();
    }

    /// <summary>Rebuilds every graphic, because the textures they refer to were dropped.</summary>
    internal static void RebuildAll()
    {
        PlacedMesh.Generation++;
        foreach (var canvas in running) Redraw(canvas);
    }

    internal static void Redraw(Component changed) => (changed.SceneObject?.Transform as RectTransform)?.Redraw();

    /// <summary>Updates the vertices of a root, including the canvases inside it.</summary>
    internal void Rebuild()
    {
        if (!RectTransform.NeedsRedraw) return;

        RectTransform.NeedsRedraw = false;
        new CanvasBuilder(this).Build();
    }

    internal void FitToScreen()
    {
        if (fitting || cloning || SceneObject?.Transform is not RectTransform rect) return;

        fitting = true;
        float before = PixelScale;
        if (Mode == CanvasMode.World || !IsRoot)
        {
            PixelScale = 1;
            rect.LeaveScreen();
        }
        else
        {
            Cover(rect, EventCamera);
        }

        if (PixelScale != before) rect.Redraw();
        fitting = false;
    }

    SortKey IDrawable.SortKeyFor(Camera? camera)
    {
        float distance = Root.Mode == CanvasMode.World && camera is not null
            ? Vector3.Dot(Transform.Position - camera.Transform.Position, camera.Transform.Forward)
            : Root.PlaneDistance;
        return new(SortingLayer, SortingOrder, distance);
    }

    bool IDrawable.IsVisibleTo(Camera? camera)
    {
        bool isForCamera = Root.Mode == CanvasMode.World
            ? camera is not null && camera.Shows(SceneObject.Layer)
            : ReferenceEquals(camera, EventCamera);
        return isForCamera && HasOwnSorting && IsShown;
    }

    void IDrawable.Draw(Camera? camera)
    {
        var root = Root;
        root.Rebuild();
        Batches.Draw(root.Transform.LocalToWorld);
    }

    protected override void OnEnable()
    {
        running.Add(this);
        Drawables.Add(this);
        FitToScreen();
        Layout.MarkDirty(this);
    }

    protected override void OnDisable()
    {
        running.Remove(this);
        Drawables.Remove(this);
    }

    protected override void OnDestroy() => Batches.Dispose();

    internal override void OnParentChanged()
    {
        FitToScreen();
        Redraw(this);
    }

    internal override void OnMoved()
    {
        if (IsRunning) FitToScreen();
    }

    internal override void CopyFrom(Component original, CloneMap map)
    {
        // The copy of a nested canvas may have no parent yet, and must not be mistaken for a root.
        cloning = true;
        base.CopyFrom(original, map);
        cloning = false;
    }

    /// <summary>Makes the root cover the screen or its camera's view or, if it is limited to a column, only that column.</summary>
    void Cover(RectTransform rect, Camera? camera)
    {
        var scaler = SceneObject.FindEnabled<CanvasScaler>();
        var pixels = camera?.PixelSize ?? Screen.Size;
        PixelScale = scaler?.ScaleFor(pixels) ?? 1;

        var (size, shift) = RoomOn(pixels / PixelScale, scaler);
        float margin = (pixels.X - size.X * PixelScale) / 2;
        Column = margin >= 1 && shift == Vector2.Zero ? new(margin, 0, pixels.X - 2 * margin, pixels.Y) : null;

        var (unit, center) = PlaceInFrontOf(camera, pixels);
        var parent = SceneObject.Parent?.Transform;
        rect.Rotation = camera?.Transform.Rotation ?? Quaternion.Identity;
        rect.LocalScale = ScaleBelow(parent, unit);
        center += Vector3.Transform(new(shift * unit, 0), rect.Rotation);
        rect.CoverScreen(size, parent?.ToLocal(center) ?? center);
    }

    /// <summary>
    /// The size of the page, and the offset of its centre from that of the screen. A column may be shifted and end above the bottom of the
    /// screen.
    /// </summary>
    static (Vector2 Size, Vector2 Shift) RoomOn(Vector2 screen, CanvasScaler? scaler)
    {
        if (scaler is not { Wide: false, ColumnWidth: > 0 and var column }) return (screen, Vector2.Zero);

        var size = new Vector2(Math.Min(screen.X, column), screen.Y - scaler.Below);
        return (size, new(scaler.Shift, scaler.Below / 2));
    }

    /// <summary>The local scale at which a unit of the canvas has the given size in the world.</summary>
    static Vector3 ScaleBelow(Transform? parent, float unit)
    {
        var outer = parent?.WorldScale ?? Vector3.One;

        // If a parent hides the canvas with a scale of 0, it must still be correct when the parent shows it again.
        var divisor = Vector3.ConditionalSelect(Vector3.Equals(outer, Vector3.Zero), Vector3.One, outer);
        return new Vector3(unit) / divisor;
    }

    /// <summary>The size of a canvas unit in the world, and the world position of the centre of the screen.</summary>
    (float Unit, Vector3 Center) PlaceInFrontOf(Camera? camera, Vector2 pixels)
    {
        if (camera is null) return (PixelScale, new(pixels / 2, 0));

        float halfHeight = camera.Orthographic ? camera.HalfHeight : PlaneDistance * camera.HalfView.Y;
        float pixel = 2 * halfHeight / pixels.Y;
        return (PixelScale * pixel, camera.Transform.Position + camera.Transform.Forward * PlaneDistance);
    }

    void Refit<T>(ref T property, T value)
    {
        if (Changes.Apply(ref property, value)) FitToScreen();
    }
}

public enum CanvasMode { Camera, Overlay, World }
