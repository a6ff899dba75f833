namespace UI;

/// <summary>Template references of the window.</summary>
public sealed class UICityDefenseRecover : UIWidget
{
    public Text TextTip;
    public SceneObject GoLines;
}

/// <summary>
/// The city's walls, with the remaining points, the time until the next one is restored, and the price for restoring all.
/// </summary>
[Popup("ProtectionCover/UIProtectRecovder")]
[OverTab(WORLD)]
public sealed class UICityDefenseRecoverPop : HistoricPopup
{
    [PopupField("")] UICityDefenseRecover view;
    [PopupField("Root/Slider")] Slider cityDefenseSlider;
    [PopupField("Root/Slider/Text")] Text cityDefenseText;
    [PopupField("Root/Text")] Text nextDefenseRemainTimeText;
    [PopupField("Root/Button")] SceneObject buyBtn;
    [PopupField("Root/Button/Num")] Text costText;

    static CityDefenseGameData Walls => CityDefenseGameData.I;

    static float MissingPoints => Walls.getMaxDefine() - Walls.CurrentPoints;

    static float Price => MissingPoints * MetaConfig.CastleDurabilityGemCost;

    protected override void OnLoad() =>
        buyBtn.OnClick(OnClickBuyBtn, unless: () => MissingPoints > 0 ? null : "Castle_Durability_Full_Tips");

    protected override void OnShown()
    {
        double quicker = PlayerGameData.I.PropData.GetPropValue(GameConfig.PROP_Castle_DurabilityRecover);
        string bonus = quicker == 0 ? "" : LocalizationMgr.Format("Castle_Hp_Tips3", quicker);
        view.TextTip.Value = LocalizationMgr.Format("Castle_Hp_Tips2", bonus);
        WallBar.DrawDividers(view.GoLines, (int)Walls.getMaxDefine());
        Refresh();
        Every(1, Refresh);
    }

    public override void Refresh()
    {
        float maxPoints = Walls.getMaxDefine();
        float secondsPerPoint = Walls.getRecover();
        double secondsUntilWhole = Math.Max(0, Walls.RecoverTime - GameTime.Time) / 1000.0;
        bool isWhole = MissingPoints <= 0;

        cityDefenseText.Value = $"{Walls.CurrentPoints}/{maxPoints}";
        cityDefenseSlider.Value = isWhole ? 1 : (float)(1 - secondsUntilWhole / (secondsPerPoint * maxPoints));
        costText.Value = $"{Price}";
        ShortageColor.Show(costText, !PlayerAssetsMgr.I.HasDiamonds(Price));

        // Points are restored one by one, so the remainder is the time until the next one.
        nextDefenseRemainTimeText.SceneObject.Active = !isWhole;
        nextDefenseRemainTimeText.Value = SCommon.Seconds2DHMS((long)(secondsUntilWhole % secondsPerPoint));
    }

    static void OnClickBuyBtn()
    {
        if (!PlayerAssetsMgr.I.HasDiamonds(Price))
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, (int)Price);
        else
            MessageMgr.Send(new CityRepairBuyReq());
    }
}
