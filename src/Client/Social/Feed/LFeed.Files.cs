namespace Logic;

// The files that the player shares in posts and in the chat. He sees them at once, while they are on their way to the service, and later
// they needn't be fetched.
public sealed partial class LFeed
{
    const string fakeCDNUrlPrefix = "fakeCDNUrl";

    /// <summary>In bytes, of all files together.</summary>
    const int MostKept = 16 << 20;

    /// <summary>By their addresses, the oldest first.</summary>
    readonly OrderedDictionary<string, byte[]> cdnDataCache = [];

    /// <summary>No address is given twice while the game runs, since pictures are kept by it.</summary>
    static int fakeCDNUrlSuffix;

    /// <summary>An address for a file that has none at the service yet. Each reading gives another.</summary>
    public string NextFakeCDNUrl => $"{fakeCDNUrlPrefix}_{++fakeCDNUrlSuffix}";

    public void CacheCDNData(string url, byte[] data)
    {
        if (url == "") return;

        cdnDataCache.Remove(url);
        cdnDataCache.Add(url, data);
        while (cdnDataCache.Count > 1 && cdnDataCache.Values.Sum(file => file.Length) > MostKept)
            cdnDataCache.RemoveAt(0);
    }

    public byte[]? GetCDNData(string url) => cdnDataCache.GetValueOrDefault(url);

    /// <summary>Called when the file has arrived at the service.</summary>
    public void ReplaceFakeCDNUrlWithReal(string fakeUrl, string realUrl)
    {
        if (realUrl != "" && cdnDataCache.Remove(fakeUrl, out byte[]? file)) CacheCDNData(realUrl, file);
    }
}
