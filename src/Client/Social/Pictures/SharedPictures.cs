namespace Skeln;

/// <summary>
/// The pictures of messages and posts. Each is loaded and decoded once, away from the main thread, and kept until newer ones need its room.
/// </summary>
public static class SharedPictures
{
    /// <summary>In pixels, of all pictures together: some 64 MB.</summary>
    const long MostPixels = 16 << 20;

    /// <summary>The last one that was asked for stands last.</summary>
    static readonly OrderedDictionary<string, Texture> kept = [];

    static readonly Dictionary<string, List<Action<Texture?>>> waiting = [];

    /// <summary>Addresses of files that are no pictures, or too large ones. They won't get better.</summary>
    static readonly HashSet<string> unfit = [];

    public static bool IsUnfit(string address) => unfit.Contains(address);

    /// <summary>Calls back at once with a picture that is here, else when it has come; with null when none comes.</summary>
    public static void Get(string address, Action<Texture?> show)
    {
        if (kept.Remove(address, out var known))
        {
            kept.Add(address, known);
            show(known);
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
        var picture = await Web.Run(() => Task.FromResult(Texture.Decode(file, PhotoFile.LargestSide)));
        if (picture == null) unfit.Add(address);
        Finish(address, picture);
    }

    static void Finish(string address, Texture? picture)
    {
        if (picture != null) kept[address] = picture;

        // Only forgotten: a window may still show it, and the graphics card lets it go once none does.
        while (kept.Count > 1 && kept.Values.Sum(SizeOf) > MostPixels) kept.RemoveAt(0);

        waiting.Remove(address, out var all);
        foreach (var show in all ?? []) show(picture);
    }

    static long SizeOf(Texture picture) => (long)picture.Width * picture.Height;
}
