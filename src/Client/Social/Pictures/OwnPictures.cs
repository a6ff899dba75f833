namespace Skeln;

/// <summary>Pictures from the player's own device.</summary>
public static class OwnPictures
{
    /// <summary>In bytes. A photo of today's telephones is far smaller.</summary>
    const int LargestFile = 64 << 20;

    /// <summary>
    /// Lets the player choose one, and gives it as a JPG file of at most this size. Null when he chose none, or a file that is no picture;
    /// he is told of that.
    /// </summary>
    /// <param name="isCut">Whether the picture fills the whole size, and what sticks out is cut off.</param>
    public static async Task<byte[]?> Choose(int width, int height, bool isCut)
    {
        string? path = await FileDialog.ChoosePicture(LocalizationMgr.Get("Picture_choose"));
        if (path == null) return null;

        byte[]? picture = null;
        if (new FileInfo(path).Length <= LargestFile)
            picture = await Web.Run(() => Task.FromResult(PhotoFile.Shrink(File.ReadAllBytes(path), width, height, isCut)));

        if (picture == null) FloatTips.FloatKey("Picture_unreadable");
        return picture;
    }
}
