namespace UI;

/// <summary>Puts an uploaded head on its raw image, and holds that picture in the cache for as long as it is shown.</summary>
public sealed class LoadUrlHeadIcon : Component
{
    string url = "";

    public RawImage RawImage { get; private set; } = null!;

    public void Init(string url)
    {
        Release();
        RawImage = SceneObject.Get<RawImage>();

        // Until the new one has come, nobody wears somebody else's face.
        if (this.url != url) RawImage.Texture = null;
        this.url = url;
        if (HeadIconManage.I.GetHeadIconData(url).Alive is { } picture)
            RawImage.Texture = picture;
        else
            HeadIconManage.I.LoadUrl(url, RawImage);
    }

    protected override void OnDestroy() => Release();

    void Release()
    {
        // While it still waits for the picture, it holds no reference.
        if (url != "" && !HeadIconManage.I.RemoveHeadIconRawImage(RawImage))
            HeadIconManage.I.RemoveHeadIconData(url);
    }
}
