namespace Skeln.Map;

/// <summary>Renders single objects to textures with a separate camera, from above or from the front.</summary>
public sealed class RenderObjectToTexture
{
    const string LayerName = "RenderToTexture";

    readonly SceneObject root;
    readonly Camera camera;
    RenderTexture? target;

    /// <param name="parent">The parent of the camera; may be null.</param>
    public RenderObjectToTexture(SceneObject? parent)
    {
        root = new("RenderObjectToTexture", parent);
        camera = new SceneObject("Camera", root) { Active = false }.Add<Camera>();
        camera.Mask = 1 << Layers.Number(LayerName);
        camera.Orthographic = true;
        camera.Clear = CameraClear.Color;
        camera.Background = default;
        camera.Near = .1f;
        camera.Far = 100_000;
    }

    /// <summary>Width and height of the shared texture, in pixels.</summary>
    public int textureSize { get; set; } = 1024;

    public RenderTexture? renderTexture => target;

    /// <param name="cameraExtraDistance">The distance between the camera and the centre of the bounds.</param>
    /// <param name="customRenderTexture">Null to use the shared texture, which is overwritten by the next picture.</param>
    /// <param name="overrideBounds">The area that fills the picture. If its size is zero, it is set to the object's bounds.</param>
    public RenderTexture Render(
        SceneObject obj, bool renderFront, float cameraExtraDistance, RenderTexture? customRenderTexture, ref Bounds overrideBounds)
    {
        if (overrideBounds.Size == default)
            overrideBounds = SceneObjectBoundsCalculator.CalculateBounds(obj, resetTransform: false);

        var picture = customRenderTexture.Alive ?? SetRenderTextureSize(textureSize, textureSize);
        var size = overrideBounds.Size;
        float height = renderFront ? size.Y : size.Z;
        SetCameraPosition(overrideBounds.Center, size.X, height, cameraExtraDistance, renderFront);

        LayerHelper.BeginSetLayerRecursively(obj, Layers.Number(LayerName));
        camera.Target = picture;
        camera.Render();
        camera.Target = null;
        LayerHelper.RestoreLayerRecursively(obj);
        return picture;
    }

    /// <summary>Returns the shared texture in this size. Creates a new one if the size has changed.</summary>
    public RenderTexture SetRenderTextureSize(int width, int height)
    {
        if (target != null && (target.Width, target.Height) == (width, height)) return target;

        target.Alive?.DestroyNow();
        target = new(width, height, depthBits: 24);
        return target;
    }

    /// <summary>Writes a TGA file, for use in image editors.</summary>
    public static void SaveTexture(RenderTexture picture, string path, bool hasAlpha)
    {
        byte[] rgba = new byte[4 * picture.Width * picture.Height];
        picture.GetPixels(rgba);
        using var file = new BinaryWriter(File.Create(path));

        // The header stands for uncompressed colours, starting at the lower left corner.
        file.Write([0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0]);
        file.Write((short)picture.Width);
        file.Write((short)picture.Height);
        byte bitsOfPixel = (byte)(hasAlpha ? 32 : 24);
        byte bitsOfAlpha = (byte)(hasAlpha ? 8 : 0);
        file.Write([bitsOfPixel, bitsOfAlpha]);

        foreach (byte[] pixel in rgba.Chunk(4))
        {
            file.Write([pixel[2], pixel[1], pixel[0]]);
            if (hasAlpha) file.Write(pixel[3]);
        }
    }

    public void OnDestroy()
    {
        target.Alive?.DestroyNow();
        target = null;
        root.Destroy();
    }

    void SetCameraPosition(Vector3 center, float width, float height, float distance, bool renderFront)
    {
        var eye = camera.Transform;
        eye.Position = center + distance * (renderFront ? Vector3.UnitZ : Vector3.UnitY);
        eye.Rotation = Quaternion.FromEuler(renderFront ? new(0, 180, 0) : new(90, 0, 0));
        camera.HalfHeight = height / 2;
        camera.Aspect = width / height;
    }
}
