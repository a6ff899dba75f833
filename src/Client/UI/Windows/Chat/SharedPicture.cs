namespace UI;

/// <summary>A picture that somebody has shared, with his words under it. A click shows it as large as the screen allows.</summary>
sealed class SharedPicture(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>In seconds, between two attempts to load a picture.</summary>
    const float RetryTime = 4;

    /// <summary>In seconds, between two toasts that pictures are missing.</summary>
    const float HintInterval = 30;

    static float lastHint = -HintInterval;

    [PopupField("image")] RawImage frame;
    [PopupField("content")] SceneObject caption;
    [PopupField("content/emojiText/cont_text/lab")] SkelnRichText title;

    /// <summary>The size that the template gives to a picture.</summary>
    Vector2 usualSize;

    /// <summary>Where the shown picture comes from.</summary>
    string address = "";

    /// <inheritdoc cref="SocialContentView.Extra"/>
    float extra;

    /// <param name="sizeChanged">The picture has come later than the row.</param>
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
        if (address != "" && !SharedPictures.IsUnfit(address)) Load(address, sizeChanged);
    }

    protected override void OnInit() => usualSize = frame.RectTransform.Size;

    static void SayThatPicturesAreMissing()
    {
        if (Clock.RealTime - lastHint < HintInterval) return;

        lastHint = Clock.RealTime;
        FloatTips.FloatKey("Chat_no_download");
    }

    /// <summary>Loads a picture. While the file service is away, it is asked again and again for what is still in sight.</summary>
    void Load(string wanted, Action sizeChanged)
    {
        // A picture that is at hand comes at once, while the row is still being filled and needs no new size.
        bool comesLater = false;
        SharedPictures.Get(wanted, picture =>
        {
            // Meanwhile the row may have come to show something else.
            if (frame.Alive == null || address != wanted || SharedPictures.IsUnfit(wanted)) return;

            if (picture == null)
            {
                SayThatPicturesAreMissing();
                NTimer.CountDown(RetryTime, () => LoadAgain(wanted, sizeChanged));
                return;
            }

            Fill(picture);
            if (comesLater) sizeChanged();
        });
        comesLater = true;
    }

    void LoadAgain(string wanted, Action sizeChanged)
    {
        bool isInSight = frame.Alive?.SceneObject.IsActiveInScene == true && address == wanted;
        if (isInSight) Load(wanted, sizeChanged);
    }

    void Fill(Texture picture)
    {
        var size = picture.SizeWithin(usualSize * (1 + extra / usualSize.X));
        frame.Texture = picture;
        frame.RectTransform.Size = size;
        frame.SceneObject.GetOrAdd<LayoutElement>().PreferredSize = size;
        frame.SceneObject.Child("Missing").Active = false;
        frame.SceneObject.OnClick(() => UIFeedImageDetailPopup.ShowPinMessagePopUp(picture));
    }
}
