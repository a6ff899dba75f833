namespace Skeln.UI;

/// <summary>Takes pictures of the screen and shows them in the raw image on the same node. Rectangles are in screen pixels.</summary>
public sealed class UICapture : Component
{
    Texture? texture2D;

    public void CaptureScreen(Rect rect) => CaptureFrame(rect);

    /// <summary>What the main camera sees, without the windows.</summary>
    public void CaptureFrame(Rect rect) => SceneObject.Get<RawImage>().Texture = Capture(rect, Camera.Main);

    /// <summary>Saves the screen with its windows, less a margin of the rectangle's x and y on every side.</summary>
    public byte[] CaptureScreenUI(Rect rect, out string fileName)
    {
        var framed = rect with { Width = Screen.Width - 2 * rect.X, Height = Screen.Height - 2 * rect.Y };
        SceneObject.Get<RawImage>().Texture = Capture(framed, Camera.Main, GameInstance.UICamera);
        return SaveImage(out fileName);
    }

    /// <summary>Writes the last picture into the data folder.</summary>
    public byte[] SaveImage(out string fileName)
    {
        var picture = texture2D.Alive ?? throw new InvalidOperationException("Nothing has been captured yet.");
        byte[] bytes = picture.Encode(jpg: true);
        fileName = Path.Combine(Folders.Data, "ScreenShot.jpg");
        File.WriteAllBytes(fileName, bytes);
        return bytes;
    }

    protected override void OnDestroy() => texture2D.Alive?.Destroy();

    Texture Capture(Rect rect, params ReadOnlySpan<Camera?> cameras)
    {
        var screen = RenderTexture.Rent(Screen.Width, Screen.Height, depthBits: 24);
        foreach (var camera in cameras)
        {
            if (camera == null) continue;

            var target = camera.Target;
            camera.Target = screen;
            camera.Render();
            camera.Target = target;
        }

        texture2D.Alive?.Destroy();
        texture2D = screen.Read(rect);
        screen.Return();
        return texture2D;
    }
}
