namespace Skeln;

/// <summary>
/// A shadow under moving objects: a camera above them renders to a texture, which is drawn as a shadow on the ground.
/// </summary>
public sealed class C5Shadow : Component
{
    /// <summary>Half the side length of the covered square.</summary>
    public float Size = 5;

    /// <summary>How far down the camera sees.</summary>
    public float Depth = 20;

    /// <summary>The layers that cast a shadow.</summary>
    public int CameraLayerMask = -1;

    public Color ShadowColor = Color.Black;

    /// <summary>Width and height of the texture, in pixels.</summary>
    public int textureSize = 1024;

    /// <summary>If set, the camera follows this object at a constant offset.</summary>
    public SceneObject? followTarget;

    Camera? fCamera;
    SceneObject? shadow;
    Vector3 followTargetOffsetPos;

    protected override void OnUpdate()
    {
        if (shadow.Alive == null) Init();
        if (followTarget.Alive is { } target)
            Transform.Position = target.Transform.Position + followTargetOffsetPos;
        shadow!.Transform.Position = Transform.Position with { Y = 0 };
    }

    protected override void OnDisable()
    {
        shadow.Alive?.Destroy();
        if (fCamera.Alive is not { } camera) return;

        camera.Target.Alive?.Destroy();
        camera.Target = null;
        camera.Enabled = false;
    }

    void Init()
    {
        if (followTarget.Alive is { } target)
            followTargetOffsetPos = Transform.Position - target.Transform.Position;

        fCamera = SceneObject.GetOrAdd<Camera>();
        SetUpCamera(fCamera);
        shadow = CreateShadowQuad(fCamera.Target!);
    }

    void SetUpCamera(Camera camera)
    {
        camera.Enabled = true;
        camera.Target = new RenderTexture(textureSize, textureSize);
        camera.Background = Color.Clear;
        camera.Orthographic = true;
        camera.HalfHeight = Size;
        camera.Near = .01f;
        camera.Far = Depth;
        camera.Mask = CameraLayerMask;
        camera.Depth = -10;
        Transform.LocalEuler = new(90, 0, 0);
    }

    /// <summary>Creates the quad on the ground that shows the camera's picture in the shadow colour.</summary>
    SceneObject CreateShadowQuad(RenderTexture picture)
    {
        var ground = new SceneObject("Shadow") { Layer = SceneObject.Layer };
        var sheet = ground.Add<MeshRenderer>();
        sheet.Mesh = new("Shadow")
        {
            Vertices = [new(-Size, 0, -Size), new(-Size, 0, Size), new(Size, 0, Size), new(Size, 0, -Size)],
            Uv = [default, new(0, 1), new(1, 1), new(1, 0)],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        sheet.Material = new(Shader.Find("Lit/Shade")!) { Color = ShadowColor, MainTexture = picture };
        return ground;
    }
}
