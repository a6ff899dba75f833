namespace UI;

// The location or picture above the input row, which is sent along with the player's next message.
public sealed partial class ChatInput
{
    /// <summary>Maximum length of a picture's longer side, in pixels.</summary>
    const int MaxPictureSide = 1280;

    [PopupField("inputRoot/Share")] SceneObject share;
    [PopupField("inputRoot/Share/Picture")] RawImage sharedPicture;
    [PopupField("inputRoot/Share/ShareCoord")] SceneObject sharedPlace;

    ShareDataBase? held;
    Vector2? maxPictureSize;

    /// <summary>The attached location or picture, together with the text in the input row.</summary>
    public ShareDataBase? Shared => held?.With(Words);

    /// <summary>Like <see cref="Sending"/>, but for a location or picture with its accompanying text.</summary>
    public Func<ShareDataBase, bool> SendingShared { get; set; } = _ => false;

    /// <summary>Called with the height that the attached location or picture takes up above the row.</summary>
    public Action<float> AttachmentHeightChanged { get; set; } = _ => { };

    /// <summary>Attaches a location or picture to the player's next message; null removes it.</summary>
    public void Attach(ShareDataBase? shareData)
    {
        bool wasHolding = held != null;
        bool isHolding = shareData != null;
        held = shareData;
        share.Active = isHolding;
        if (isHolding != wasHolding) AttachmentHeightChanged(isHolding ? share.RectTransform.Size.Y : 0);

        ShowPlace(shareData as ShareCoordinateData);
        ShowPicture(shareData as ShareScreenShotData);
    }

    void ShowPlace(ShareCoordinateData? place)
    {
        sharedPlace.Active = place != null;
        if (place == null) return;

        sharedPlace.Get<Text>("Unit").Value = SharedPlace.NameOf(place);
        sharedPlace.Get<Text>("Coord").Value = SharedPlace.PositionOf(place);
    }

    void ShowPicture(ShareScreenShotData? picture)
    {
        sharedPicture.SceneObject.Parent!.Active = picture != null;
        var seen = picture == null ? null : Texture.Decode(picture.imageData, PhotoFile.MaxSide);
        if (seen == null) return;

        maxPictureSize ??= sharedPicture.RectTransform.Size;
        sharedPicture.RectTransform.Size = seen.SizeWithin(maxPictureSize.Value);
        sharedPicture.Texture = seen;
    }

    async void ChoosePicture()
    {
        if (!EnsureCanWrite(ChoosePicture)) return;

        try
        {
            if (await OwnPictures.Choose(MaxPictureSide, MaxPictureSide, isCut: false) is { } picture)
                Attach(ShareHelper.CreateShareScreenShotData(picture));
        }
        catch (Exception fault) when (fault is PlatformNotSupportedException or IOException or UnauthorizedAccessException)
        {
            D.Warning("Choosing a picture failed: {0}", fault.Message);
            FloatTips.FloatKey("Picture_none");
        }
    }
}
