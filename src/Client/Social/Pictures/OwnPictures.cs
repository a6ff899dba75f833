namespace Skeln;

/// <summary>Pictures from the player's device.</summary>
public static class OwnPictures
{
    /// <summary>In bytes.</summary>
    const int MaxFileSize = 64 << 20;

    /// <summary>
    /// Lets the player choose a picture. Returns it as a JPG file with at most the given size, or null if they didn't choose one. If the
    /// file isn't a picture or is too large, also returns null, and shows a toast.
    /// </summary>
    /// <param name="isCut">Whether the picture is cropped to fill the given size completely.</param>
    /// <exception cref="PlatformNotSupportedException">This desktop has no file dialog.</exception>
    /// <exception cref="IOException">The file can't be read.</exception>
    /// <exception cref="UnauthorizedAccessException">The player has no permission to read the file.</exception>
    public static async Task<byte[]?> Choose(int width, int height, bool isCut)
    {
        string? path = await FileDialog.ChoosePicture(LocalizationMgr.Get("Picture_choose"));
        if (path == null) return null;

        byte[]? picture = null;
        if (new FileInfo(path).Length <= MaxFileSize)
            picture = await Web.Run(() => Task.FromResult(PhotoFile.Shrink(File.ReadAllBytes(path), width, height, isCut)));

        if (picture == null) FloatTips.FloatKey("Picture_unreadable");
        return picture;
    }
}
