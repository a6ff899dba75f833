namespace UI;

// The cards of what somebody has shared: a place, a report, or an alliance that looks for members.
public sealed partial class SocialContentView
{
    /// <summary>The pictures on the card of a place, by their numbers in the template.</summary>
    enum CardIcon { Rally = 1, Gathering, Place, Report }

    readonly SceneObject places = contentRoot.Child("coordShareContent");
    readonly SceneObject? recruitment = contentRoot.FindChild("AllianceShareContent");

    /// <summary>The size that the template gives to the card of a place.</summary>
    Vector2? placeSize;

    /// <summary>The size that it gives to the card of an alliance.</summary>
    Vector2? recruitmentSize;

    /// <summary>The size that it gives to the invitation on that card.</summary>
    Vector2? invitationSize;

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
