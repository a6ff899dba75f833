namespace Skeln.TechArtTool;

/// <summary>Takes screenshots of any size. For map artists.</summary>
public static class CameraViewScreenshot
{
    /// <summary>Returns a file name with the user's name and the current time.</summary>
    public static string NewName() => $"{Environment.UserName}_{Clock.UtcNow.ToLocalTime():yyyy_MM_dd-HH_mm_ss}";

    /// <summary>Saves a screenshot to a folder within the game's data.</summary>
    /// <param name="name">Characters that aren't allowed in file names are removed.</param>
    /// <param name="scale">Factor for the screen size.</param>
    /// <returns>The path of the file; null if nothing was left after cropping.</returns>
    public static string? Save(Camera camera, string name, int scale, bool crop)
    {
        string plainName = string.Concat(name.Split(Path.GetInvalidFileNameChars()));
        string file = Path.Combine(Folders.Data, "_Screenshots", $"{plainName}.png");
        return SaveScreenshotToFile(camera, file, scale * (int)Screen.Width, scale * (int)Screen.Height, crop) ? file : null;
    }

    /// <param name="crop">Whether to remove the empty margins.</param>
    /// <returns>False if nothing was left after cropping. In that case, no file is written.</returns>
    public static bool SaveScreenshotToFile(Camera camera, string file, int width, int height, bool crop)
    {
        var captured = Take(camera, width, height);
        var picture = crop ? Crop(captured) : captured;
        bool isDrawn = picture != null;
        if (isDrawn)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, picture!.Encode());
        }

        if (picture != captured) picture.Alive?.DestroyNow();
        captured.DestroyNow();
        return isDrawn;
    }

    /// <returns>Null when all of it is empty.</returns>
    public static Texture? Crop(Texture picture)
    {
        int width = picture.Width, height = picture.Height;
        byte[] rgba = new byte[4 * width * height];
        picture.GetPixels(rgba);

        if (DrawnBounds(rgba, width, height) is not var (left, bottom, right, top)) return null;

        var cropped = new Texture(right - left + 1, top - bottom + 1);
        byte[] pixels = new byte[4 * cropped.Width * cropped.Height];
        for (int y = 0; y < cropped.Height; y++)
        {
            var row = rgba.AsSpan(4 * ((bottom + y) * width + left), 4 * cropped.Width);
            row.CopyTo(pixels.AsSpan(4 * y * cropped.Width));
        }

        cropped.SetPixels(pixels);
        return cropped;
    }

    /// <summary>Returns the bounds of all pixels that aren't transparent; null if there are none.</summary>
    static (int Left, int Bottom, int Right, int Top)? DrawnBounds(byte[] rgba, int width, int height)
    {
        int left = width, right = -1, bottom = height, top = -1;
        for (int y = 0; y < height; y++)
        {
            for (int x = 0; x < width; x++)
            {
                if (rgba[4 * (y * width + x) + 3] == 0) continue;

                left = Math.Min(left, x);
                right = Math.Max(right, x);
                bottom = Math.Min(bottom, y);
                top = Math.Max(top, y);
            }
        }

        return right < 0 ? null : (left, bottom, right, top);
    }

    static Texture Take(Camera camera, int width, int height)
    {
        var target = camera.Target;
        var clear = camera.Clear;

        var picture = new RenderTexture(width, height, depthBits: 32);
        camera.Target = picture;
        camera.Clear = CameraClear.Color;
        camera.Render();

        camera.Target = target;
        camera.Clear = clear;
        return picture;
    }
}
