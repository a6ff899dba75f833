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

    /// <summary>Does nothing for an avatar of the game's, which has no more to show, or while the picture is still to come.</summary>
    public static void Enlarge(RawImage? picture)
    {
        if (picture.Alive is { } shown && shown.Texture != null && shown.SceneObject.IsActiveInScene)
            PopupManager.I.ShowDialog<UiPlayerInfoIcon>(new UiPlayerInfoIconData { iconData = shown });
    }

    protected override void OnOpenStart()
    {
        if ((Data as UiPlayerInfoIconData)?.iconData.Alive is { } shown) tFWRawImage.Texture = shown.Texture;
    }
}
