namespace Logic;

// Files that the player shares in posts and in the chat. They are cached, so that they can be displayed during the upload and don't have to
// be downloaded afterwards.
public sealed partial class LFeed
{
    const string fakeCDNUrlPrefix = "fakeCDNUrl";

    /// <summary>Maximum size of all cached files in bytes.</summary>
    const int MaxTotalSize = 16 << 20;

    /// <summary>Cached files by address, oldest first.</summary>
    readonly OrderedDictionary<string, byte[]> cdnDataCache = [];

    /// <summary>Static, so that no address is used twice during a run of the program. Pictures are cached by address.</summary>
    static int fakeCDNUrlSuffix;

    /// <summary>Returns a temporary address for a file that hasn't been uploaded yet. It is different each time.</summary>
    public string NextFakeCDNUrl => $"{fakeCDNUrlPrefix}_{++fakeCDNUrlSuffix}";

    public void CacheCDNData(string url, byte[] data)
    {
        if (url == "") return;

        cdnDataCache.Remove(url);
        cdnDataCache.Add(url, data);
        while (cdnDataCache.Count > 1 && cdnDataCache.Values.Sum(file => file.Length) > MaxTotalSize)
            cdnDataCache.RemoveAt(0);
    }

    public byte[]? GetCDNData(string url) => cdnDataCache.GetValueOrDefault(url);

    /// <summary>Called when the file has been uploaded.</summary>
    public void ReplaceFakeCDNUrlWithReal(string fakeUrl, string realUrl)
    {
        if (realUrl != "" && cdnDataCache.Remove(fakeUrl, out byte[]? file)) CacheCDNData(realUrl, file);
    }
}
