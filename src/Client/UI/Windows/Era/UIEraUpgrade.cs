namespace UI;

/// <summary>Template references of <see cref="UIEraUpgrade"/>.</summary>
public sealed class UIEraUpgradeObjWidget : UIWidget
{
    public SceneObject Btn_OK, StarLeft, StarRight, UnlockTech;
    public Image EraImageLeft, EraImageRight;
    public Text NameLeft, NameRight;
    public UIGrid UpgradeEffectRoot;
}

/// <summary>Celebrates the era that the player has just reached, and lists the benefits of completing the previous one.</summary>
[Popup("Era/UIEraUpgrade")]
public sealed class UIEraUpgrade : HistoricPopupLayer
{
    UIEraUpgradeObjWidget controls = null!;

    public override int PanelId { get; set; } = 72;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.MaskClick;

    public override bool PopBackEnabled => true;

    protected override void OnLoad()
    {
        controls = getWidget<UIEraUpgradeObjWidget>()!;
        controls.Btn_OK.OnClick(Hide);
    }

    protected override void OnShown()
    {
        var reached = TableSet.Current.Get<CChapterReward>(UIEra.Eras.curID);
        var left = TableSet.Current.Get<CChapterReward>(reached.Id - 1);
        ShowEra(left, controls.EraImageLeft, controls.NameLeft, controls.StarLeft);
        ShowEra(reached, controls.EraImageRight, controls.NameRight, controls.StarRight);
        controls.UnlockTech.Active = reached.NewTech == 1;
        controls.UpgradeEffectRoot.Clear();
        controls.UpgradeEffectRoot.AddItems(EraUpgradeEffectItem.Of(left, isLocked: false));
        GameAudio.PlayAudioInQ5R8(AudioID.RewardCommonPopUp);
    }

    /// <summary>Continues the guide in the era window, unless the player is elsewhere by now.</summary>
    protected override void OnHidden()
    {
        if (PopupManager.I.IsOnTop<UIEra>())
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.OnCloseEraUpgrade, UIEra.Eras.curID);
    }

    static void ShowEra(CChapterReward row, Image castle, Text name, SceneObject stars)
    {
        UIHelper.SetImage(castle, row.Icon, UIEra.FOLDER_CASTLEICON, asyncMode: false);
        name.Value = TaskGameData.GetEraName(row.Id);
        UIHelper.FillList(stars, row.Star);
    }
}
