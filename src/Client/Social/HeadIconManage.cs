namespace Logic;

/// <summary>The heads that players have uploaded: one download and one texture for each address, however many widgets show it.</summary>
public sealed class HeadIconManage : Ins<HeadIconManage>
{
    const int KeepMilliseconds = 60_000;
    const int MostKept = 100;

    /// <summary>In pixels, of each side. The game itself makes them far smaller.</summary>
    const int LargestHead = 512;

    readonly Dictionary<string, HeadIconData> tmpHeadIcons = [];
    readonly Dictionary<string, LoadUrlData> onLoadUrlDic = [];

    public HeadIconManage() => FrameUpdateRegistry.RegisterPerSecondUpdate(this, _ => Tick());

    /// <summary>Takes a reference if the picture is there.</summary>
    public Texture? GetHeadIconData(string urlKey)
    {
        if (!tmpHeadIcons.TryGetValue(urlKey, out var head)) return null;

        head.refNum++;
        return head.textureData;
    }

    /// <summary>Gives a reference back.</summary>
    public void RemoveHeadIconData(string urlKey) => tmpHeadIcons.GetValueOrDefault(urlKey)?.refNum -= 1;

    /// <summary>Forgets a picture, so that the next widget downloads it afresh.</summary>
    public void ClearCacheHeadIcon(string urlKey) => tmpHeadIcons.Remove(urlKey);

    /// <summary>
    /// Starts or joins the download. The image gets the picture, and a reference to it, when it has come. After a failure the next one to
    /// ask tries again.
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
        download.picture = await Web.Run(() => Task.FromResult(Texture.Decode(file, LargestHead)));
        download.isDecoded = true;
    }

    /// <summary>False if the image was waiting for nothing.</summary>
    public bool RemoveHeadIconRawImage(RawImage image) => onLoadUrlDic.Values.Any(download => download.ToImages.Remove(image));

    /// <summary>Drops a stale picture, or finishes a download: one job a second, so that a list full of heads costs no frame.</summary>
    void Tick()
    {
        if (tmpHeadIcons.Count > MostKept && tmpHeadIcons.FirstOrDefault(each => each.Value.IsStale).Key is { } stale)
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
            D.Warning("The head at {0} is no picture, or a giant one.", url);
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
