namespace Logic;

/// <summary>Avatars uploaded by players. Widgets that show the same one share its download and its texture.</summary>
public sealed class HeadIconManage : Ins<HeadIconManage>
{
    const int KeepMilliseconds = 60_000;
    const int MaxCached = 100;

    /// <summary>Maximum width and height in pixels.</summary>
    const int MaxHeadSize = 512;

    readonly Dictionary<string, HeadIconData> tmpHeadIcons = [];
    readonly Dictionary<string, LoadUrlData> onLoadUrlDic = [];

    public HeadIconManage() => FrameUpdateRegistry.RegisterPerSecondUpdate(this, _ => Tick());

    /// <summary>Returns the picture and takes a reference to it; null if it isn't loaded.</summary>
    public Texture? GetHeadIconData(string urlKey)
    {
        if (!tmpHeadIcons.TryGetValue(urlKey, out var head)) return null;

        head.refNum++;
        return head.textureData;
    }

    /// <summary>Releases a reference.</summary>
    public void RemoveHeadIconData(string urlKey) => tmpHeadIcons.GetValueOrDefault(urlKey)?.refNum -= 1;

    /// <summary>Removes a picture from the cache, so that it is downloaded again.</summary>
    public void ClearCacheHeadIcon(string urlKey) => tmpHeadIcons.Remove(urlKey);

    /// <summary>
    /// Starts or joins a download. When it is complete, the image shows the picture and holds a reference to it. After a failure, the next
    /// request tries again.
    /// </summary>
    public void LoadUrl(string url, RawImage image)
    {
        if (url == "") return;

        if (onLoadUrlDic.TryGetValue(url, out var download))
        {
            download.ToImages.Add(image);
            return;
        }

        download = new() { ToImages = { image } };
        onLoadUrlDic[url] = download;
        DataTransferMgr.DownloadImage(url, file => Decode(download, file), OnDownloadFail: _ => onLoadUrlDic.Remove(url));
    }

    static async void Decode(LoadUrlData download, byte[] file)
    {
        download.picture = await Web.Run(() => Task.FromResult(Texture.Decode(file, MaxHeadSize)));
        download.isDecoded = true;
    }

    /// <summary>Stops waiting for a download. Returns false if the image wasn't waiting for one.</summary>
    public bool RemoveHeadIconRawImage(RawImage image) => onLoadUrlDic.Values.Any(download => download.ToImages.Remove(image));

    /// <summary>Removes an unused picture or completes a download. One per second, so that many avatars don't slow down a frame.</summary>
    void Tick()
    {
        if (tmpHeadIcons.Count > MaxCached && tmpHeadIcons.FirstOrDefault(each => each.Value.IsStale).Key is { } stale)
        {
            tmpHeadIcons.Remove(stale);
            return;
        }

        foreach (var (url, download) in onLoadUrlDic)
        {
            if (!download.isDecoded) continue;

            Finish(url, download);
            return;
        }
    }

    void Finish(string url, LoadUrlData download)
    {
        onLoadUrlDic.Remove(url);
        if (download.picture.Alive is not { } picture)
        {
            D.Warning("The avatar at {0} isn't a picture, or is too large.", url);
            return;
        }

        foreach (var image in download.ToImages) image.Alive?.Texture = picture;
        tmpHeadIcons[url] = new(picture, GameTime.Time + KeepMilliseconds) { refNum = download.ToImages.Count };
    }

    sealed record HeadIconData(Texture textureData, long keepUntil)
    {
        public int refNum;

        public bool IsStale => refNum <= 0 && keepUntil < GameTime.Time;
    }

    sealed class LoadUrlData
    {
        public readonly HashSet<RawImage> ToImages = [];
        public Texture? picture;
        public bool isDecoded;
    }
}
