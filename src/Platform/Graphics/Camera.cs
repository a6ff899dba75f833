namespace Platform;

/// <summary>Looks along its z axis. Cameras draw in order of their depth, the lowest first.</summary>
public sealed class Camera : Component
{
    static readonly List<Camera> running = [];

    float? aspect;

    /// <summary>The six planes that limit its view, relative to <see cref="eye"/>.</summary>
    readonly Plane[] sides = new Plane[6];

    /// <summary>Its position when it began to draw.</summary>
    Vector3 eye;

    /// <summary>The enabled camera with the tag "MainCamera".</summary>
    public static Camera? Main => running.Find(static camera => camera.SceneObject.Tag == "MainCamera");

    public float Depth { get; set; }

    /// <summary>The vertical angle of view, in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    public float Near { get; set; } = .3f;
    public float Far { get; set; } = 1000;
    public bool Orthographic { get; set; }

    /// <summary>Half the height that an orthographic camera sees, in world units.</summary>
    public float HalfHeight { get; set; } = 5;

    /// <summary>Ratio of width to height. Follows the target unless it is set; 0 makes it follow again.</summary>
    public float Aspect
    {
        get => aspect ?? PixelSize.X / PixelSize.Y;
        set => aspect = value > 0 ? value : null;
    }

    /// <summary>For a perspective camera, half the width and height of its view at a distance of 1.</summary>
    public Vector2 HalfView => new Vector2(Aspect, 1) * MathF.Tan(float.DegreesToRadians(FieldOfView / 2));

    public Vector2 PixelSize => Target != null ? new(Target.Width, Target.Height) : Screen.Size;

    /// <summary>Bit mask of the layers that it draws.</summary>
    public int Mask { get; set; } = -1;

    public CameraClear Clear { get; set; }
    public Color Background { get; set; } = Color.Black;

    /// <summary>Null to draw to the screen.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>
    /// Whether shaders can read the depth of solid objects from "_CameraDepthTexture" after it has drawn: 0 at the near plane, 1 at the far
    /// one. The target needs a depth buffer.
    /// </summary>
    public bool KeepsDepth { get; set; }

    /// <summary>Called before it draws.</summary>
    public Action? Rendering { get; set; }

    /// <summary>Called after it draws, with the finished image and the target for a modified one.</summary>
    public Action<RenderTexture, RenderTexture>? Rendered { get; set; }

    /// <summary>Changes when a camera may have been moved, enabled or disabled, unless several such changes cancel out.</summary>
    internal static int Places
    {
        get
        {
            int places = running.Count;
            foreach (var camera in running) places += camera.Transform.WorldVersion;
            return places;
        }
    }

    /// <summary>For a perspective camera, the size of a pixel at a distance of 1, in world units.</summary>
    internal float PixelAtOne => 2 * HalfView.Y / PixelSize.Y;

    /// <summary>Its world axes when it began to draw.</summary>
    internal (Vector3 Right, Vector3 Up, Vector3 Forward) Axes { get; private set; }

    /// <summary>Draws once, immediately, even if it is disabled.</summary>
    public void Render()
    {
        Frame.Guard(Rendering);
        var target = Target.Alive ?? Screen.Picture;
        if (Window.IsOpen)
        {
            Painter.Begin(target, UpdateView(), Clear == CameraClear.Color ? Background : null);
            Drawables.Draw(this);
            if (KeepsDepth) Painter.CopyDepth();
        }

        if (Rendered != null) HandOver(target, Rendered);
    }

    /// <summary>Returns the ray through a point of the screen. It starts at the near plane.</summary>
    public Ray RayAt(Vector2 screenPoint)
    {
        var view = screenPoint / PixelSize;
        var direction = Orthographic ? Vector3.UnitZ : ViewToLocal(new(view, 1));
        return new(ViewToWorld(new(view, Near)), Vector3.Transform(direction, Transform.Rotation));
    }

    /// <summary>The point's z is its distance in front of the camera.</summary>
    public Vector3 ScreenToWorld(Vector3 screenPoint) => ViewToWorld(screenPoint / new Vector3(PixelSize, 1));

    /// <summary>The result's z is the distance in front of the camera.</summary>
    public Vector3 WorldToScreen(Vector3 worldPoint) => WorldToView(worldPoint) * new Vector3(PixelSize, 1);

    /// <summary>The result is from 0 to 1 across the view. Its z is the distance in front of the camera.</summary>
    public Vector3 WorldToView(Vector3 worldPoint)
    {
        var own = Vector3.Transform(worldPoint - Transform.Position, Quaternion.Conjugate(Transform.Rotation));
        var half = HalfSizeAt(own.Z);
        return new(half.Y == 0 ? default : (own.XY / half + Vector2.One) / 2, own.Z);
    }

    public Vector3 ViewToWorld(Vector3 viewPoint) => Transform.Position + Vector3.Transform(ViewToLocal(viewPoint), Transform.Rotation);

    protected override void OnEnable() => running.Add(this);
    protected override void OnDisable() => running.Remove(this);

    internal override void CopyFrom(Component original, CloneMap map)
    {
        base.CopyFrom(original, map);
        aspect = ((Camera)original).aspect;
    }

    /// <summary>Draws the screen: camera by camera, then the overlay.</summary>
    internal static void DrawAll()
    {
        GpuObject.EmptyTrash();
        Shader.Global.Set(ShaderKey.Time, Clock.Time);
        Shader.Global.Set(ShaderKey.Screen, new Vector4(Screen.Size, 0, 0));

        Painter.Begin(Screen.Picture, background: Window.Ground);
        Window.AddWings(Screen.Picture);

        SortByDepth();
        for (int i = 0; i < running.Count; i++) running[i].Render();

        Painter.Begin(Screen.Picture);
        Drawables.Draw(null);
    }

    /// <summary>Called in frames that aren't drawn, so that callbacks waiting for a camera's image still run.</summary>
    internal static void RunHooks()
    {
        for (int i = 0; i < running.Count; i++)
            if (running[i].Rendered != null) running[i].Render();
    }

    internal bool Shows(int layer) => (Mask >> layer & 1) != 0;

    /// <summary>How far a point is in front of the camera. Only valid while it draws.</summary>
    internal float DistanceOf(Vector3 point) => Vector3.Dot(point - eye, Axes.Forward);

    /// <summary>The size of a world unit at that point, in pixels. Only valid while it draws.</summary>
    internal float PixelsPerUnitAt(Vector3 point) => PixelSize.Y / 2 / HalfSizeAt(DistanceOf(point)).Y;

    /// <summary>The viewing direction towards a point. Only valid while it draws.</summary>
    internal Vector3 ViewDirectionTo(Vector3 point) => Orthographic ? Axes.Forward : point - eye;

    /// <summary>Whether any part of the box may be visible. Only valid while it draws.</summary>
    internal bool Sees(in Bounds box)
    {
        var center = box.Center - eye;
        foreach (var side in sides)
        {
            if (Plane.DotCoordinate(side, center) + Vector3.Dot(Vector3.Abs(side.Normal), box.Size) / 2 < 0)
                return false;
        }

        return true;
    }

    /// <summary>Insertion sort: stable, without allocations, and fast if the list is already sorted.</summary>
    static void SortByDepth()
    {
        for (int i = 1; i < running.Count; i++)
        {
            for (int j = i; j > 0 && running[j - 1].Depth > running[j].Depth; j--)
                (running[j - 1], running[j]) = (running[j], running[j - 1]);
        }
    }

    static void HandOver(RenderTexture target, Action<RenderTexture, RenderTexture> change)
    {
        var finished = RenderTexture.Rent(target.Width, target.Height);
        target.CopyTo(finished);
        Frame.Guard(() => change(finished, target));
        finished.Return();
    }

    Vector2 HalfSizeAt(float distance) =>
        new Vector2(Aspect, 1) * (Orthographic ? HalfHeight : distance * HalfView.Y);

    Vector3 ViewToLocal(Vector3 view) => new((2 * view.XY - Vector2.One) * HalfSizeAt(view.Z), view.Z);

    /// <summary>Stores the camera's current position and axes, and returns the matrix from world to clip space.</summary>
    Matrix4x4 UpdateView()
    {
        eye = Transform.Position;
        Axes = (Transform.Right, Transform.Up, Transform.Forward);
        var fromEye = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation)) * CreateProjection();
        UpdateFrustum(fromEye);
        return Matrix4x4.CreateTranslation(-eye) * fromEye;
    }

    /// <summary>Returns the matrix from the camera's own space to clip space.</summary>
    Matrix4x4 CreateProjection()
    {
        var zoom = Vector2.One / HalfSizeAt(1);
        float span = Far - Near;
        return Orthographic
            ? new Matrix4x4 { M11 = zoom.X, M22 = zoom.Y, M33 = 2 / span, M43 = -(Far + Near) / span, M44 = 1 }
            : new Matrix4x4 { M11 = zoom.X, M22 = zoom.Y, M33 = (Far + Near) / span, M43 = -2 * Far * Near / span, M34 = 1 };
    }

    void UpdateFrustum(in Matrix4x4 fromEye)
    {
        // A point is visible if its transformed x, y and z are between -w and w.
        var columns = Matrix4x4.Transpose(fromEye);
        for (int axis = 0; axis < 3; axis++)
        {
            sides[2 * axis] = new(columns.W + columns[axis]);
            sides[2 * axis + 1] = new(columns.W - columns[axis]);
        }
    }
}

/// <summary>
/// Color fills the background first; the other two draw over the existing image. Depths are never kept from another camera.
/// </summary>
public enum CameraClear { Color, Depth, Nothing }
