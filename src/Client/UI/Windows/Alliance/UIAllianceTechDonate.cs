namespace UI;

public sealed class TechDonateData : PopupData
{
    public AllianceTechData? data;
}

/// <summary>One of the alliance's technologies, with its requirements, its donations or its research.</summary>
[Beside(typeof(UIAllianceShopTech))]
[CloseOn(TEventType.AllianceExiting)]
[OverTab(ALLIANCE)]
[Popup("AllianceSkill/UIAllianceSkillDonate")]
public sealed class UIAllianceTechDonate : HistoricPopup
{
    const string Content = "Root/Content/";
    const string Right = Content + "Right/";

    [PopupField(Content + "SkillItem")] TechItemNewWidget techWidget;
    [PopupField(Right + "Title")] Text title;
    [PopupField(Right + "LevelUp")] SceneObject levelUp;
    [PopupField(Right + "LevelUp/Level")] UpgradeTextWidget levelWidget;
    [PopupField(Right + "LevelUp/Power")] Text power;
    [PopupField(Right + "Level")] SceneObject lastLevel;
    [PopupField(Right + "Level/Level")] UpgradeTextWidget maxLevelWidget;
    [PopupField(Right + "Level/Power")] Text maxPower;

    [PopupField(Content + "StateUnlock")] TechConditions conditions;
    [PopupField(Content + "StateDonate")] TechDonation donation;
    [PopupField(Content + "StateResearch")] TechResearch research;
    [PopupField(Content + "DoubleHit")] TechDonateFlyEffectWidget donateEffectWidget;

    [PopupField("Root/TopBar/StarBtn")] SceneObject recommendBtn;
    [PopupField("Root/TopBar/StarBtn/Icon")] Image star;
    [PopupField("Root/TopBar/TopResource")] TopResourceWidget resWidget;

    /// <summary>Looked up on every call, since a new login replaces all records.</summary>
    internal AllianceTechData Tech => AllianceTechGameData.I.GetTechData(((TechDonateData)Data!).data!.groupId)!;

    /// <summary>The page that matches the technology's state.</summary>
    TechPage Page
    {
        get
        {
            if (!Tech.isActive) return conditions;

            return Tech.IsMaxLevel || Tech.GetExpPercent() >= 1 ? research : donation;
        }
    }

    static bool CanRecommend => LAllianceMgr.I.HavePermission(AlliancePermissionEnum.UnionAuthorityRecommendUnionTech);

    protected override void OnLoad()
    {
        sceneObject.Child("Root/TopBar/TipBtn").OnClick(() => UIActivityRules.Explain("Union_Tech_Title_CAP", "Union_Tech_Tips"));
        recommendBtn.OnClick(
            () => AllianceTechMgr.I.RecommendUnionTechReq(Tech.groupId, !Tech.recommend),
            unless: () => CanRecommend ? null : "Union_Tech_Recommend_Toast");
    }

    protected override void OnPreShown()
    {
        resWidget.SetData();
        Show();
        Every(1, () => Page.ShowTime());
    }

    protected override void OnHidden() => resWidget.Clear();

    [PopupEvent(TEventType.UnionTechNtf)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    void Show()
    {
        techWidget.SetData(Tech);
        recommendBtn.Active = Tech.isActive;
        star.Enabled = Tech.recommend;
        ShowDetail();

        foreach (var page in (TechPage[])[conditions, donation, research])
            page.SetRootVisible(page == Page);
        Page.Refresh();
    }

    void ShowDetail()
    {
        var row = Tech.techCfg;
        string effect = LocalizationMgr.Format(
            "Union_Tech_Attribute_Text", LocalizationMgr.Get(row.SubDes), Tech.GetAddBuffValue(), Tech.GetAddBuffNextValueOffset());
        title.Value = LocalizationMgr.Get(row.Name);

        levelUp.Active = !Tech.IsMaxLevel;
        levelWidget.SetData(Tech.GetLevelStr(0), Tech.GetLevelStr(Tech.curLevel + 1));
        power.Value = effect;

        lastLevel.Active = Tech.IsMaxLevel;
        maxLevelWidget.SetData(Tech.GetLevelStr(0), "");
        maxPower.Value = effect;
    }

    [PopupEvent(TEventType.UnionTechDonateAck)]
    void OnDonated(AllianceTechData tech, int multiple) => donateEffectWidget.SetData(tech.techCfg, multiple);
}
