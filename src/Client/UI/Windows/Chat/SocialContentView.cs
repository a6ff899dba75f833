namespace UI;

/// <summary>Content of a message, post or comment: text, a picture, a voice message, or a card with or without text.</summary>
/// <param name="widestText">Text wider than this plus <see cref="Extra"/> is wrapped.</param>
public sealed class SocialContentView(
    SceneObject contentRoot, SkelnRichText label, Toggle? translateToggle, SceneObject? bubble, float widestText = 720)
{
    /// <summary>Whether the player has switched the translation on, by message or post id. Kept until the game is closed.</summary>
    static readonly Dictionary<string, bool> channelMessageTrans = [];

    // Created on first use, since most rows never need them.
    SharedPicture Picture => field ??= new(contentRoot.Child("imageContent"));
    SharedPlace Place => field ??= new(contentRoot.Child("coordShareContent"));
    SharedRecruitment Recruitment => field ??= new(contentRoot.Child("AllianceShareContent"));

    /// <summary>How much wider text and pictures may be than on a single-column page; negative if there is less room.</summary>
    public float Extra { get; set; }

    /// <param name="sizeChanged">Called when the player has switched the translation on or off, or when a picture has arrived late.</param>
    public void Show(SocialContent? content, string messageId, bool isSelfSend, Action sizeChanged)
    {
        foreach (var kind in contentRoot.Children) kind.Active = false;
        bubble.RemoveListeners(EventTriggerType.Click);
        bubble.Alive?.Find<Image>()?.Tint = Color.White;
        label.SceneObject.Active = content?.contentType == SocialContentType.TextType;
        translateToggle.Alive?.SceneObject.Active = false;

        switch (content)
        {
            case { contentType: SocialContentType.TextType, textContent: { } text }:
                ShowText(text, messageId, sizeChanged);
                break;

            case { contentType: SocialContentType.ImageType, imageContent: { } image }:
                Picture.Show(image, Extra, sizeChanged);
                break;

            case { contentType: SocialContentType.AudioType, audioContent: { } sound }:
                contentRoot.Child("audioContent").Active = true;
                contentRoot.Child("audioContent/btnMore").OnClick(() => Play(sound.mediaUrl));
                break;

            case { contentType: SocialContentType.UserdefinedType, userDefinedContent: { } shared }:
                ShowShared(CustomContent.Read(shared.data), isSelfSend);
                break;
        }
    }

    void ShowText(TextSocialContent text, string messageId, Action sizeChanged)
    {
        string raw = text.content ?? "";
        string translated = text.contentTranslated?.GetValueOrDefault(TranslationMgr.GetCurrentLanguage()) ?? "";
        bool hasTranslation = translated != "" && translated != raw;
        bool isOn = hasTranslation && channelMessageTrans.GetValueOrDefault(messageId, LocalizationMgr.CurrentLanguage == "en");
        UpdateText(isOn);
        if (!hasTranslation || translateToggle == null) return;

        translateToggle.SceneObject.Active = true;
        translateToggle.SceneObject.Child("bg").Active = !isOn;
        translateToggle.Show(isOn, on =>
        {
            channelMessageTrans[messageId] = on;
            translateToggle.SceneObject.Child("bg").Active = !on;
            UpdateText(on);
            sizeChanged();
        });

        void UpdateText(bool withTranslation)
        {
            string displayText = UIChatHelper.ConvertToDisplayText(raw);
            Write(withTranslation ? $"{displayText}\n{UIChatHelper.ConvertToDisplayText(translated)}" : displayText);
        }
    }

    void ShowShared(CustomContent? shared, bool isSelfSend)
    {
        if (shared?.shareCoordinateContentValue?.shareCoordinateData is { } place)
            ShowPlace(place);
        else if (shared?.shareRecruitContentValue?.shareRecruitData is { } alliance)
            ShowRecruitment(alliance, isSelfSend);
        else if (shared?.shareMailContentValue?.shareMailData?.uIMailBattleReportPara?.Open() is { } report)
            ShowReport(new UIMailBattleReportPara { mailData = report, shared = true });
    }

    void ShowPlace(ShareCoordinateData place)
    {
        Place.Show(place, Extra);
        if (!string.IsNullOrEmpty(place.appendMsg)) Write(UIChatHelper.ConvertToDisplayText(place.appendMsg));
        bubble.Alive?.OnClick(() => SharedPlace.Open(place));
    }

    void ShowReport(UIMailBattleReportPara report)
    {
        Place.Show(report, Extra);
        bubble.Alive?.OnClick(() => PopupManager.I.ShowPanel<UIMailBattleReport>(report));
    }

    void ShowRecruitment(ShareAllianceRecruitData alliance, bool isSelfSend)
    {
        Recruitment.Show(alliance, widestText + Extra);

        // The card has its own background. Hide the bubble around it, but let it keep receiving clicks.
        bubble.Alive?.Find<Image>()?.Tint = Color.Clear;
        if (!isSelfSend) bubble.Alive?.OnClick(() => UIAllianceInfoPop.Open(alliance.unionId));
    }

    /// <summary>Shows text. Clicking a location in it goes there.</summary>
    void Write(string text)
    {
        label.SceneObject.Active = true;
        label.OnHrefClick = UIChatHelper.enablePos ? (place, _) => UIChatHelper.GoToPlace(place) : null;
        label.Source = text;
        label.Wrap = false;
        label.Wrap = label.PreferredWidth > widestText + Extra;
        var room = label.SceneObject.Get<LayoutElement>();
        room.PreferredSize = room.PreferredSize with { X = label.Wrap ? widestText + Extra : -1 };
    }

    static void Play(string? url) => DataTransferMgr.DownloadImage(url, PlayVoice, _ => FloatTips.FloatKey("Chat_no_download"));

    static void PlayVoice(byte[] file)
    {
        var voice = AudioRecorder.ByteArrayToAudioClip(file);
        if (AudioRecorder.IsVoice(voice))
            AudioRecorder.PlayAudio(voice);
        else
            FloatTips.FloatKey("Chat_no_download");
    }
}
