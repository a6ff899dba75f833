namespace UI;

/// <summary>A shared picture with the sender's text below it. Clicking it shows the picture as large as the screen allows.</summary>
sealed class SharedPicture(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Delay between two attempts to load a picture, in seconds.</summary>
    const float RetryInterval = 4;

    /// <summary>Minimum time between two toasts about missing pictures, in seconds.</summary>
    const float HintInterval = 30;

    static float lastHintTime = -HintInterval;

    [PopupField("image")] RawImage frame;
    [PopupField("content")] SceneObject caption;
    [PopupField("content/emojiText/cont_text/lab")] SkelnRichText title;

    /// <summary>Size of the picture in the template.</summary>
    Vector2 defaultSize;

    /// <summary>Address of the current picture.</summary>
    string address = "";

    /// <inheritdoc cref="SocialContentView.Extra"/>
    float extra;

    /// <param name="sizeChanged">Called if the picture arrives after the row has been filled.</param>
    public void Show(ImageSocialContent image, float extra, Action sizeChanged)
    {
        this.extra = extra;
        rootObj.Active = true;
        caption.Active = !string.IsNullOrEmpty(image.title);
        title.Source = UIChatHelper.ConvertToDisplayText(image.title ?? "");

        address = image.mediaUrl ?? "";
        frame.Texture = null;
        frame.SceneObject.OnClick(() => { });
        frame.SceneObject.Child("Missing").Active = true;
        if (address != "" && !SharedPictures.IsUnusable(address)) Load(address, sizeChanged);
    }

    protected override void OnInit() => defaultSize = frame.RectTransform.Size;

    static void ShowMissingPictureHint()
    {
        if (Clock.RealTime - lastHintTime < HintInterval) return;

        lastHintTime = Clock.RealTime;
        FloatTips.FloatKey("Chat_no_download");
    }

    /// <summary>Loads a picture. If the download fails, keeps retrying while the picture is visible.</summary>
    void Load(string requestedAddress, Action sizeChanged)
    {
        // While the row is being filled, a cached picture arrives immediately, so the row needs no new size.
        bool comesLater = false;
        SharedPictures.Get(requestedAddress, picture =>
        {
            // The row may have been destroyed or reused for another picture in the meantime.
            if (frame.Alive == null || address != requestedAddress || SharedPictures.IsUnusable(requestedAddress)) return;

            if (picture == null)
            {
                ShowMissingPictureHint();
                NTimer.CountDown(RetryInterval, () => RetryLoad(requestedAddress, sizeChanged));
                return;
            }

            Fill(picture);
            if (comesLater) sizeChanged();
        });
        comesLater = true;
    }

    void RetryLoad(string requestedAddress, Action sizeChanged)
    {
        bool isInSight = frame.Alive?.SceneObject.IsActiveInScene == true && address == requestedAddress;
        if (isInSight) Load(requestedAddress, sizeChanged);
    }

    void Fill(Texture picture)
    {
        var size = picture.SizeWithin(defaultSize * (1 + extra / defaultSize.X));
        frame.Texture = picture;
        frame.RectTransform.Size = size;
        frame.SceneObject.GetOrAdd<LayoutElement>().PreferredSize = size;
        frame.SceneObject.Child("Missing").Active = false;
        frame.SceneObject.OnClick(() => UIFeedImageDetailPopup.ShowPinMessagePopUp(picture));
    }
}
