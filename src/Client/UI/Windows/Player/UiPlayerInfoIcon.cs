namespace UI;

public sealed class UiPlayerInfoIconData : UIData
{
    /// <summary>The image that shows the player's own picture.</summary>
    public RawImage? iconData;
}

/// <summary>A picture that a player has uploaded, large.</summary>
[Popup("Player/UiPlayerInfoIcon")]
public sealed class UiPlayerInfoIcon : BasePopup
{
    [PopupField("Root/bigIcon")] RawImage tFWRawImage;

    public override bool PopBackEnabled => true;

    /// <summary>Does nothing while the picture is still to come.</summary>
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
