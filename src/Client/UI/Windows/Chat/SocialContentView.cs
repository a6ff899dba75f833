namespace UI;

/// <summary>What somebody has written or shared, in the chat as in the feed: a node for each kind, of which one shows.</summary>
/// <param name="widestText">A longer text breaks into lines.</param>
public sealed class SocialContentView(
    SceneObject contentRoot, SkelnRichText label, Toggle? translateToggle, SceneObject? bubble, float widestText = 720)
{
    /// <summary>In seconds, between two attempts to load a picture.</summary>
    const float RetryTime = 4;

    /// <summary>In seconds, between two toasts that pictures are missing.</summary>
    const float HintInterval = 30;

    static float lastHint = -HintInterval;

    /// <summary>Whether the player wants to see the translation of a line, by its id, as long as the game runs.</summary>
    static readonly Dictionary<string, bool> channelMessageTrans = [];

    readonly SceneObject places = contentRoot.Child("coordShareContent");
    readonly SceneObject? recruitment = contentRoot.FindChild("AllianceShareContent");

    /// <summary>The sizes that the template gives to a picture and to the card of a place.</summary>
    Vector2? pictureSize, placeSize;

    /// <summary>The sizes that it gives to the card of an alliance and to the invitation on it.</summary>
    Vector2? recruitmentSize, invitationSize;

    RawImage? frame;

    /// <summary>Where the picture in the frame comes from.</summary>
    string address = "";

    /// <summary>How much broader words and pictures may be than on a page of one column; below 0 where there is less room.</summary>
    public float Extra { get; set; }

    /// <summary>The pictures on the card of a place, by their numbers in the template.</summary>
    enum CardIcon { Rally = 1, Gathering, Place, Report }

    /// <param name="sizeChanged">The player has switched the translation.</param>
    public void Show(SocialContent? content, string messageId, bool isSelfSend, Action sizeChanged)
    {
        foreach (var kind in contentRoot.Children) kind.Active = false;
        bubble.RemoveListeners(EventTriggerType.Click);
        bubble.Alive?.Find<Image>()?.Enabled = true;
        label.SceneObject.Active = content?.contentType == SocialContentType.TextType;
        translateToggle.Alive?.SceneObject.Active = false;

        switch (content)
        {
            case { contentType: SocialContentType.TextType, textContent: { } text }:
                ShowText(text, messageId, sizeChanged);
                break;

            case { contentType: SocialContentType.ImageType, imageContent: { } image }:
                ShowPicture(image, sizeChanged);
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
        ShowWords(isOn);
        if (!hasTranslation || translateToggle == null) return;

        translateToggle.SceneObject.Active = true;
        translateToggle.SceneObject.Child("bg").Active = !isOn;
        translateToggle.Show(isOn, on =>
        {
            channelMessageTrans[messageId] = on;
            translateToggle.SceneObject.Child("bg").Active = !on;
            ShowWords(on);
            sizeChanged();
        });

        void ShowWords(bool withTranslation)
        {
            string words = UIChatHelper.ConvertToDisplayText(raw);
            Write(withTranslation ? $"{words}\n{UIChatHelper.ConvertToDisplayText(translated)}" : words);
        }
    }

    /// <summary>Shows words, in which a click on a place leads there.</summary>
    void Write(string words)
    {
        label.SceneObject.Active = true;
        label.OnHrefClick = UIChatHelper.enablePos ? (place, _) => UIChatHelper.GoToPlace(place) : null;
        label.Source = words;
        label.Wrap = false;
        label.Wrap = label.PreferredWidth > widestText + Extra;
        var room = label.SceneObject.Get<LayoutElement>();
        room.PreferredSize = room.PreferredSize with { X = label.Wrap ? widestText + Extra : -1 };
    }

    void ShowPicture(ImageSocialContent image, Action sizeChanged)
    {
        var root = contentRoot.Child("imageContent");
        root.Active = true;
        var title = root.Get<SkelnRichText>("content/emojiText/cont_text/lab");
        root.Child("content").Active = !string.IsNullOrEmpty(image.title);
        title.Source = UIChatHelper.ConvertToDisplayText(image.title ?? "");

        frame = root.Get<RawImage>("image");
        pictureSize ??= frame.RectTransform.Size;
        address = image.mediaUrl ?? "";
        frame.Texture = null;
        frame.SceneObject.OnClick(() => { });
        frame.SceneObject.Child("Missing").Active = true;
        if (address != "" && !SharedPictures.IsUnfit(address)) Load(address, sizeChanged);
    }

    /// <summary>Loads a picture. While the file service is away, it is asked again and again for what is still in sight.</summary>
    void Load(string wanted, Action sizeChanged)
    {
        // A picture that is at hand comes at once, while the row is still being filled and needs no new size.
        bool comesLater = false;
        SharedPictures.Get(wanted, picture =>
        {
            // Meanwhile the row may have come to show something else.
            if (frame == null || address != wanted || SharedPictures.IsUnfit(wanted)) return;

            if (picture == null)
            {
                SayThatPicturesAreMissing();
                NTimer.CountDown(RetryTime, () => LoadAgain(wanted, sizeChanged));
                return;
            }

            Fill(frame, picture);
            if (comesLater) sizeChanged();
        });
        comesLater = true;
    }

    void LoadAgain(string wanted, Action sizeChanged)
    {
        bool isInSight = frame.Alive?.SceneObject.IsActiveInScene == true && address == wanted;
        if (isInSight) Load(wanted, sizeChanged);
    }

    void Fill(RawImage image, Texture picture)
    {
        var room = pictureSize!.Value;
        var size = UIFeedImageDetailPopup.Fit(picture, room * (1 + Extra / room.X));
        image.Texture = picture;
        image.RectTransform.Size = size;
        image.SceneObject.GetOrAdd<LayoutElement>().PreferredSize = size;
        image.SceneObject.Child("Missing").Active = false;
        image.SceneObject.OnClick(() => UIFeedImageDetailPopup.ShowPinMessagePopUp(picture));
    }

    static void SayThatPicturesAreMissing()
    {
        if (Clock.RealTime - lastHint < HintInterval) return;

        lastHint = Clock.RealTime;
        FloatTips.FloatKey("Chat_no_download");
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

    void ShowShared(CustomContent? shared, bool isSelfSend)
    {
        if (shared?.shareCoordinateContentValue?.shareCoordinateData is { } place)
            ShowPlace(place);
        else if (shared?.shareRecruitContentValue?.shareRecruitData is { } alliance && recruitment != null)
            ShowRecruitment(alliance, isSelfSend);
        else if (shared?.shareMailContentValue?.shareMailData?.uIMailBattleReportPara?.Open() is { } report)
            ShowReport(new UIMailBattleReportPara { mailData = report, shared = true });
    }

    void ShowPlace(ShareCoordinateData place)
    {
        ShowPlaceCard();
        ShowIcon(IconOf(place));
        ShowDetail(PositionOf(place), isLink: true);
        places.Get<Text>("Share/Coordinate/Unit").Value = NameOf(place);
        if (!string.IsNullOrEmpty(place.appendMsg)) Write(UIChatHelper.ConvertToDisplayText(place.appendMsg));
        bubble.Alive?.OnClick(() => Open(place));
    }

    static CardIcon IconOf(ShareCoordinateData place) => (ShareDataTypeEnum)place.shareType switch
    {
        ShareDataTypeEnum.Gather => CardIcon.Gathering,
        ShareDataTypeEnum.JoinRally => place.targetType == 0 ? CardIcon.Rally : CardIcon.Place,
        ShareDataTypeEnum.Rally or > ShareDataTypeEnum.JoinRally => CardIcon.Rally,
        _ => CardIcon.Place,
    };

    /// <summary>Shows a report of a battle, on the same card as a place.</summary>
    void ShowReport(UIMailBattleReportPara report)
    {
        ShowPlaceCard();
        ShowIcon(CardIcon.Report);
        ShowDetail(report.mailData.formatTime, isLink: false);
        places.Get<Text>("Share/Coordinate/Unit").Value = report.shareTittle;
        bubble.Alive?.OnClick(() => PopupManager.I.ShowPanel<UIMailBattleReport>(report));
    }

    void ShowDetail(string words, bool isLink)
    {
        var detail = places.Get<Text>("Share/Coordinate/Coord");
        detail.Value = words;
        UIHelper.CreateLink(detail);
        detail.SceneObject.Child("Underline").Active = isLink;
    }

    /// <summary>Shows the card of a place. Where it is narrower than in the template, the name has two lines.</summary>
    void ShowPlaceCard()
    {
        places.Active = true;
        var card = places.Child("Share/Coordinate").RectTransform;
        var name = places.Get<Text>("Share/Coordinate/Unit");
        placeSize ??= card.Size;
        float line = placeSize.Value.Y / 2;
        float less = Math.Min(Extra, 0);
        name.Wrap = less < 0;
        name.RectTransform.Size = name.RectTransform.Size with { Y = name.Wrap ? 2 * line : line };
        card.Size = placeSize.Value + new Vector2(less, name.Wrap ? line : 0);
    }

    void ShowIcon(CardIcon shown)
    {
        for (var icon = CardIcon.Rally; icon <= CardIcon.Report; icon++)
            places.Child($"Share/Coordinate/Icon/Icon_{(int)icon}").Active = icon == shown;
    }

    public static string PositionOf(ShareCoordinateData place) => $"X:{place.coordX} Y:{place.coordY}";

    public static string NameOf(ShareCoordinateData place)
    {
        if (string.IsNullOrEmpty(place.descKey)) return Text.Plain(place.unitName ?? "");

        // A key without a text is shown itself.
        string name = Text.Plain(LocalizationMgr.Get(place.descKey));
        return place.level < 1 ? name : LocalizationMgr.Format("Share_chatdes_1", "", $"Lv.{place.level} {name}");
    }

    static void Open(ShareCoordinateData place)
    {
        if (place.RallyID == 0)
            UIChatHelper.JumpToPos(place.coordX, place.coordY);
        else if (RallyGameData.I.GetRallyInfo(place.RallyID) is { } rally)
            PopupManager.I.ShowPanel<UIRallyTroop>(new UIRallyTroopData { rally = rally });
        else
            FloatTips.FloatKey("ERRCODE_rallytroopiderr");
    }

    /// <summary>Fits the card to the width of the talk. Where it is narrower than in the template, the words have a line more.</summary>
    void FitRecruitment(RectTransform card)
    {
        var words = card.SceneObject.Get<Text>("Content/Buttom/Text").RectTransform;
        recruitmentSize ??= card.Size;
        invitationSize ??= words.Size;
        float less = Math.Min(widestText + Extra - recruitmentSize.Value.X, 0);
        float line = less < 0 ? invitationSize.Value.Y / 2 : 0;
        card.Size = recruitmentSize.Value + new Vector2(less, line);
        words.Size = words.Size with { Y = invitationSize.Value.Y + line };
    }

    void ShowRecruitment(ShareAllianceRecruitData alliance, bool isSelfSend)
    {
        recruitment!.Active = true;
        bubble.Alive?.Find<Image>()?.Enabled = false;
        var card = recruitment.Child("Share/Grid");
        UIHelper.SetAllianceFlag(card.Child("Alliance/IconAllianceSymbol_q5"), alliance.flag);
        card.Get<Text>("Content/Name").Value = Text.Plain(UIHelper.Tagged(alliance.nickName, alliance.Name));
        card.Get<Text>("Content/Member/Text").Value = $"{alliance.num}/{alliance.maxNum}";
        card.Get<Text>("Content/Power/Text").Value = PublicFunc.FormatNumber(alliance.power);
        card.Get<Text>("Content/Buttom/Text").Value = LocalizationMgr.Get("Union_Recruit_Text");
        FitRecruitment(card.RectTransform);
        if (!isSelfSend) bubble.Alive?.OnClick(() => UIAllianceInfoPop.Open(alliance.unionId));
    }
}
