namespace Testing;

/// <summary>While this exists, the player picks this photo whenever the game asks for one.</summary>
public sealed class Photo : IDisposable
{
    readonly string path = Path.Combine(Path.GetTempPath(), $"{Guid.NewGuid()}.png");

    public Photo(int width, int height)
    {
        var picture = new Texture(width, height);
        picture.SetPixels([.. Enumerable.Range(0, 4 * width * height)
            .Select(place => (byte)(place % 4 == 3 ? 255 : place / (4 * width) * 240 / height + place % 4 * 5))]);
        File.WriteAllBytes(path, picture.Encode());
        FileDialog.Stand = () => path;
    }

    /// <summary>Width and height in pixels of an avatar made from the photo.</summary>
    public int Side => 128;

    public void Dispose()
    {
        FileDialog.Stand = null;
        File.Delete(path);
    }
}
