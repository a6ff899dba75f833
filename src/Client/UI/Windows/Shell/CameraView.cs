namespace Dizi.UI;

/// <summary>Renders a camera's view into a raw image, until it is disposed.</summary>
sealed class CameraView : IDisposable
{
    readonly Camera camera;
    readonly RawImage image;
    readonly RenderTexture texture;

    /// <param name="size">In pixels.</param>
    public CameraView(Camera camera, RawImage image, Vector2 size)
    {
        this.camera = camera;
        this.image = image;
        texture = new RenderTexture((int)size.X, (int)size.Y, depthBits: 24);
        camera.Target = texture;
        camera.Enabled = true;
        image.Texture = texture;
    }

    public void Dispose()
    {
        if (camera != null)
        {
            camera.Target = null;
            camera.Enabled = false;
        }

        image.Alive?.Texture = null;
        texture.Destroy();
    }
}
