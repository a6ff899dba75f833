namespace UI;

public sealed class UiPlayerInfoIconData : UIData
{
    /// <summary>The image that contains the player's picture.</summary>
    public RawImage? iconData;
}

/// <summary>Enlarged view of a picture uploaded by a player.</summary>
[Popup("Player/UiPlayerInfoIcon")]
public sealed class UiPlayerInfoIcon : BasePopup
{
    [PopupField("Root/bigIcon")] RawImage tFWRawImage;

    public override bool PopBackEnabled => true;

    /// <summary>Enlarges a picture. Does nothing if it hasn't loaded yet.</summary>
    public static void Enlarge(RawImage picture)
    {
        if (picture.Texture != null)
            PopupManager.I.ShowDialog<UiPlayerInfoIcon>(new UiPlayerInfoIconData { iconData = picture });
    }

    protected override void OnOpenStart()
    {
        if ((Data as UiPlayerInfoIconData)?.iconData.Alive is { } shown) tFWRawImage.Texture = shown.Texture;
    }
}
