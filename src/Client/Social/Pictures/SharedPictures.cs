namespace Skeln;

/// <summary>
/// Pictures in messages and posts. They are loaded and decoded in the background, and cached until the space is needed for others.
/// </summary>
public static class SharedPictures
{
    /// <summary>Maximum number of pixels in all cached pictures together, which is 64 MB.</summary>
    const long MaxPixels = 16 << 20;

    /// <summary>Ordered by last use, latest last.</summary>
    static readonly OrderedDictionary<string, Texture> kept = [];

    static readonly Dictionary<string, List<Action<Texture?>>> waiting = [];

    /// <summary>Addresses of files that aren't pictures or are too large, so there is no point in loading them again.</summary>
    static readonly HashSet<string> unusable = [];

    public static bool IsUnusable(string address) => unusable.Contains(address);

    /// <summary>Calls back immediately if the picture is cached, otherwise once it has loaded, or with null if that fails.</summary>
    public static void Get(string address, Action<Texture?> show)
    {
        if (kept.Remove(address, out var cached))
        {
            kept.Add(address, cached);
            show(cached);
        }
        else if (waiting.TryGetValue(address, out var others))
        {
            others.Add(show);
        }
        else
        {
            waiting[address] = [show];
            DataTransferMgr.DownloadImage(address, file => Decode(address, file), _ => Finish(address, null));
        }
    }

    static async void Decode(string address, byte[] file)
    {
        var picture = await Web.Run(() => Task.FromResult(Texture.Decode(file, PhotoFile.MaxSide)));
        if (picture == null) unusable.Add(address);
        Finish(address, picture);
    }

    static void Finish(string address, Texture? picture)
    {
        if (picture != null) kept[address] = picture;

        // Only removed from the cache, since windows may still show the picture. The graphics memory is freed when none does.
        while (kept.Count > 1 && kept.Values.Sum(SizeOf) > MaxPixels) kept.RemoveAt(0);

        waiting.Remove(address, out var all);
        foreach (var show in all ?? []) show(picture);
    }

    static long SizeOf(Texture picture) => (long)picture.Width * picture.Height;
}
