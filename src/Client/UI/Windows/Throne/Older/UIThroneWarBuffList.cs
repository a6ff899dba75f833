namespace UI;

/// <summary>The throne's bonuses for its king, with the time until the next battle.</summary>
[Popup("KingWar/UIThroneGain")]
public sealed class UIThroneWarBuffList : BasePopup
{
    [PopupText("Root/Title/TitleText", "KingWar_Activity_Building_Name")] Text title;
    [PopupField("Root/ScrollView")] ScrollViewPro list;

    static IReadOnlyList<PositionBonus> Bonuses =>
        [.. CH<CKingWarPosition>.I(MetaConfig.KingWar_King_ID)?.Bonuses.Where(bonus => bonus.Tips != "") ?? []];

    protected override void OnOpenStart()
    {
        ShowAll();
        Every(1, ShowAll);
    }

    void ShowAll()
    {
        var bonuses = Bonuses;
        list.SetRows(bonuses, (row, bonus) => new UIThroneWarBuffInfo(row).Show(bonus), resetPos: false);
    }
}

/// <summary>One of the king's bonuses, with the time until the next battle.</summary>
public sealed class UIThroneWarBuffInfo(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Icon")] Image icon;
    [PopupField("Desc")] Text desc;
    [PopupField("Time")] Text time;

    public void Show(PositionBonus bonus)
    {
        UIHelper.SetImage(icon, "throne/king");
        desc.Value = LocalizationMgr.Format(bonus.Tips, PlayerBuffHelper.GetRealPropValue(bonus.Id, bonus.Value) * 100);
        time.Value = ThroneWarGameData.I.ThroneWarCityInfo is { } throne ? UIHelper.GetFormatTime(throne.NexActOpenTime) : "";
    }
}
