namespace UI;

/// <summary>Card for a shared location, rally or battle report.</summary>
sealed class SharedPlace(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Icons on the card, by their number in the template.</summary>
    enum CardIcon { Rally = 1, Gathering, Place, Report }

    [PopupField("Share/Coordinate")] RectTransform card;
    [PopupField("Share/Coordinate/Icon")] SceneObject icons;
    [PopupField("Share/Coordinate/Unit")] Text title;
    [PopupField("Share/Coordinate/Coord")] Text detail;

    /// <summary>Size of the card in the template.</summary>
    Vector2 defaultSize;

    /// <param name="extra"><inheritdoc cref="SocialContentView.Extra"/></param>
    public void Show(ShareCoordinateData place, float extra)
    {
        Show(IconOf(place), NameOf(place), extra);
        ShowDetail(PositionOf(place), isLink: true);
    }

    /// <inheritdoc cref="Show(ShareCoordinateData, float)"/>
    public void Show(UIMailBattleReportPara report, float extra)
    {
        Show(CardIcon.Report, report.shareTittle, extra);
        ShowDetail(report.mailData.formatTime, isLink: false);
    }

    /// <summary>Goes to the location or, if a rally was shared, opens that rally.</summary>
    public static void Open(ShareCoordinateData place)
    {
        if (place.RallyID == 0)
            UIChatHelper.JumpToPos(place.coordX, place.coordY);
        else if (RallyGameData.I.GetRallyInfo(place.RallyID) is { } rally)
            PopupManager.I.ShowPanel<UIRallyTroop>(new UIRallyTroopData { rally = rally });
        else
            FloatTips.FloatKey("ERRCODE_rallytroopiderr");
    }

    public static string PositionOf(ShareCoordinateData place) => $"X:{place.coordX} Y:{place.coordY}";

    public static string NameOf(ShareCoordinateData place)
    {
        if (string.IsNullOrEmpty(place.descKey)) return Text.Plain(place.unitName ?? "");

        // If the key has no text, this returns the key itself.
        string name = Text.Plain(LocalizationMgr.Get(place.descKey));
        return place.level < 1 ? name : LocalizationMgr.Format("Share_chatdes_1", "", $"Lv.{place.level} {name}");
    }

    protected override void OnInit() => defaultSize = card.Size;

    static CardIcon IconOf(ShareCoordinateData place) => (ShareDataTypeEnum)place.shareType switch
    {
        ShareDataTypeEnum.Gather => CardIcon.Gathering,
        ShareDataTypeEnum.JoinRally => place.targetType == 0 ? CardIcon.Rally : CardIcon.Place,
        ShareDataTypeEnum.Rally or > ShareDataTypeEnum.JoinRally => CardIcon.Rally,
        _ => CardIcon.Place,
    };

    void Show(CardIcon shown, string name, float extra)
    {
        rootObj.Active = true;
        title.Value = name;
        Fit(extra);
        for (var icon = CardIcon.Rally; icon <= CardIcon.Report; icon++)
            icons.Child($"Icon_{(int)icon}").Active = icon == shown;
    }

    /// <summary>If the card is narrower than in the template, wraps the title onto two lines.</summary>
    void Fit(float extra)
    {
        float less = Math.Min(extra, 0);
        float line = defaultSize.Y / 2;
        title.Wrap = less < 0;
        title.RectTransform.Size = title.RectTransform.Size with { Y = title.Wrap ? 2 * line : line };
        card.Size = defaultSize + new Vector2(less, title.Wrap ? line : 0);
    }

    void ShowDetail(string text, bool isLink)
    {
        detail.Value = text;
        UIHelper.CreateLink(detail);
        detail.SceneObject.Child("Underline").Active = isLink;
    }
}
