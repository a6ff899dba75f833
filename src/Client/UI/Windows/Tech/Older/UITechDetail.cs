namespace UI;

/// <summary>A technology of the tree, with its effect, the price of its next level, and a button to upgrade it.</summary>
[Popup("Skill/UITechDetail")]
public sealed class UITechDetail : HistoricPopup
{
    [PopupField("Root/Title/TitleText")] Text title;
    [PopupField("Root/Content/SkillItem/LevelBG/Text")] Text level;
    [PopupField("Root/Content/SkillItem/SkillImage")] Image icon;
    [PopupField("Root/Content/RaisLevel/Title")] Text techName;
    [PopupField("Root/Content/Stat/Desc")] Text description;
    [PopupField("Root/Content/Buttom/ScrollView/Viewport/Grid")] UIGrid costs;
    [PopupField("Root/UpButton")] BtnUpgrade button;
    [PopupField("effect")] SceneObject stars;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.MaskClick;

    TechData? Tech => Data is UITechDetailData shown ? SkillGameData.I.MTechs.GetValueOrDefault(shown.Type) : null;

    protected override void OnShown()
    {
        if (Tech == null)
            D.Error(Data is UITechDetailData ? "techData is null!" : "uiData is null!");
        else
            Refresh();
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.OnCloseSkillItemUI)]
    public override void Refresh()
    {
        if (Tech is not { } tech || (tech.MConfig ?? tech.MaxConfig) is not { } row) return;

        int requiredLevel = ((UITechDetailData)Data!).needComposelevel;
        if (requiredLevel > 0 && row.MergeLv >= requiredLevel)
        {
            Hide();
            return;
        }

        title.Value = LocalizationMgr.Get("Tech_Tech");
        level.Value = LocalizationMgr.Format("Skill_Info_Level", $"{row.Level}/{tech.MaxConfig?.Level}");
        UIHelper.SetImage(icon, row.Icon, "BuildingTech");
        techName.Value = LocalizationMgr.Get(row.Name);
        description.Value = LocalizationMgr.Get(row.Des);
        costs.Clear();
        foreach (var cost in tech.UpgradeCost)
            costs.AddItem<TechDetailGridItem>().InitData(new CommonItem.ItemData(cost));
        ShowButton(tech);
    }

    void ShowButton(TechData tech)
    {
        button.SceneObject.Active = tech.NextConfig != null;
        string missing = PlayerAssetsMgr.I.HaveAssets(tech.UpgradeCost);
        string caption = missing switch
        {
            "" => "Tech_Upgrade",
            Cfg.AssetType.Item => "Quick_Access_Items",
            _ => "Quick_Access_Coins",
        };
        button.InitData(LocalizationMgr.Get(caption), missing == "" ? BtnColor.Yellow : BtnColor.Blue, Upgrade);
    }

    void Upgrade()
    {
        if (Tech is not { } tech) return;

        if (tech.MaxLevel)
        {
            FloatTips.FloatKey("ERRCODE_uniontechreachmaxlv");
        }
        else if (PlayerAssetsMgr.I.HaveAssets(tech.UpgradeCost) != "")
        {
            PlayerAssetsMgr.I.HaveAssetsToGO(tech.UpgradeCost);
        }
        else
        {
            GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_SKILL_UPGRADE);
            LSkill.I.UpgradeSkill(tech);
        }
    }

    [PopupEvent(TEventType.RefreshTech)]
    void OnTechUpgraded()
    {
        stars.Active = false;
        stars.Active = true;
        Refresh();
    }
}
