namespace UI;

/// <summary>Shows an uploaded portrait on a raw image, and holds a reference to the cached picture.</summary>
public sealed class LoadUrlHeadIcon : Component
{
    string url = "";

    public RawImage RawImage { get; private set; } = null!;

    public void Init(string url)
    {
        Release();
        RawImage = SceneObject.Get<RawImage>();

        // Until the new picture has loaded, the player must not appear with another player's portrait.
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
        // While the picture is still loading, there is no reference to release.
        if (url != "" && !HeadIconManage.I.RemoveHeadIconRawImage(RawImage))
            HeadIconManage.I.RemoveHeadIconData(url);
    }
}
