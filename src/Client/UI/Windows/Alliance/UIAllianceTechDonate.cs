namespace UI;

public sealed class TechDonateData : PopupData
{
    public AllianceTechData? data;
}

/// <summary>One technology of the alliance: what it needs first, the donations for it, or its research.</summary>
[Beside(typeof(UIAllianceShopTech))]
[ClosesAt(TEventType.AllianceExiting)]
[OverTab(ALLIANCE)]
[Popup("AllianceSkill/UIAllianceSkillDonate")]
public sealed class UIAllianceTechDonate : HistoricPopup
{
    const string Content = "Root/Content/";
    const string Right = Content + "Right/";
    const string Donation = Content + "StateDonate/";
    const string Research = Content + "StateResearch/";

    [PopupField(Content + "SkillItem")] TechItemNewWidget techWidget;
    [PopupField(Right + "Title")] Text title;
    [PopupField(Right + "LevelUp")] SceneObject levelUp;
    [PopupField(Right + "LevelUp/Level")] UpgradeTextWidget levelWidget;
    [PopupField(Right + "LevelUp/Power")] Text power;
    [PopupField(Right + "Level")] SceneObject lastLevel;
    [PopupField(Right + "Level/Level")] UpgradeTextWidget maxLevelWidget;
    [PopupField(Right + "Level/Power")] Text maxPower;

    [PopupField(Content + "StateUnlock")] SceneObject unlockPanel;
    [PopupField(Content + "StateUnlock/Title")] Text unlockTitle;
    [PopupField(Content + "StateUnlock/ScrollView")] SkelnLoopListView conditions;

    [PopupField(Content + "StateResearch")] SceneObject researchPanel;
    [PopupField(Research + "Slider")] SliderBarWidget researchBar;
    [PopupField(Research + "Button")] BtnDescWidget researchBtn;

    [PopupField(Content + "StateDonate")] SceneObject donationPanel;
    [PopupField(Donation + "Slider")] SliderBarWidget donationBar;
    [PopupField(Donation + "Reward/Title")] Text rewardTitle;
    [PopupField(Donation + "Reward/Contribute/Text")] Text contributeText;
    [PopupField(Donation + "Reward/Stone/Text")] Text stoneText;
    [PopupField(Donation + "RightTime/Text")] Text fullPoints;
    [PopupField(Donation + "RightTime/Text1")] Text points;
    [PopupField(Donation + "RightTime/Text2")] Text untilFull;
    [PopupField(Donation + "ButtonLeft")] BtnCostWidget diamonBtn;
    [PopupField(Donation + "ButtonRight")] BtnCostWidget coinBtn;
    [PopupField(Content + "DoubleHit")] TechDonateFlyEffectWidget donateEffectWidget;

    [PopupField("Root/TopBar/StarBtn")] SceneObject recommendBtn;
    [PopupField("Root/TopBar/StarBtn/Icon")] Image star;
    [PopupField("Root/TopBar/TopResource")] TopResourceWidget resWidget;

    /// <summary>Looked up each time: a new login makes all records anew.</summary>
    AllianceTechData panelData => AllianceTechGameData.I.GetTechData(((TechDonateData)Data!).data!.groupId)!;

    static bool HasPoints
    {
        get
        {
            PlayerAssetsMgr.I.GetAllianceTechShowAction(out long held, out _);
            return held > 0;
        }
    }

    bool CanDonate =>
        IsShow && donationPanel.Active && HasPoints && PlayerAssetsMgr.I.HaveAssets(panelData.techCfg.UpgradeCost01) == "";

    static bool MayRecommend => LAllianceMgr.I.HavePermission(AlliancePermissionEnum.UnionAuthorityRecommendUnionTech);

    static bool MayResearch => LAllianceMgr.I.HavePermission(AlliancePermissionEnum.UnionAuthorityResearchUnionTech);

    protected override void OnLoad()
    {
        sceneObject.Child("Root/TopBar/TipBtn").OnClick(() => UIActivityRules.Explain("Union_Tech_Title_CAP", "Union_Tech_Tips"));
        recommendBtn.OnClick(
            () => AllianceTechMgr.I.RecommendUnionTechReq(panelData.groupId, !panelData.recommend),
            unless: () => MayRecommend ? null : "Union_Tech_Recommend_Toast");
        Explain("Reward/Contribute/Icon", "Alliance_Tech_desc_01");
        Explain("Reward/Stone/Icon", "Alliance_Tech_desc_02");
        coinBtn.SetClickOffsetTime(0);
        diamonBtn.SetClickOffsetTime(0);
        coinBtn.rootObj.OnHold(_ => coinBtn.Press(), until: () => !CanDonate);

        void Explain(string icon, string key)
        {
            var node = sceneObject.Child(Donation + icon);
            node.OnClick(() => UIBubbleTipsMgr.I.ShowTip("", LocalizationMgr.Get(key), 0, node.Transform));
        }
    }

    protected override void OnPreShown()
    {
        resWidget.SetData();
        Show();
        Every(1, ShowTimes);
    }

    protected override void OnHidden() => resWidget.Clear();

    [PopupEvent(TEventType.UnionTechNtf)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    void Show()
    {
        bool isReady = panelData.IsFull || panelData.GetExpPercent() >= 1;
        techWidget.SetData(panelData);
        recommendBtn.Active = panelData.isActive;
        star.Enabled = panelData.recommend;
        ShowDetail();

        unlockPanel.Active = !panelData.isActive;
        researchPanel.Active = panelData.isActive && isReady;
        donationPanel.Active = panelData.isActive && !isReady;
        if (unlockPanel.Active) ShowConditions();
        if (researchPanel.Active) ShowResearch();
        if (donationPanel.Active) ShowDonation();
    }

    void ShowDetail()
    {
        var row = panelData.techCfg;
        string effect = LocalizationMgr.Format(
            "Union_Tech_Attribute_Text", LocalizationMgr.Get(row.SubDes), panelData.GetAddBuffValue(),
            panelData.GetAddBuffNextValueOffset());
        title.Value = LocalizationMgr.Get(row.Name);

        levelUp.Active = !panelData.IsFull;
        levelWidget.SetData(panelData.GetLevelStr(0), panelData.GetLevelStr(panelData.curLevel + 1));
        power.Value = effect;

        lastLevel.Active = panelData.IsFull;
        maxLevelWidget.SetData(panelData.GetLevelStr(0), "");
        maxPower.Value = effect;
    }

    void ShowConditions()
    {
        unlockTitle.Value = LocalizationMgr.Get("Union_Tech_Condition_CAP");
        CUnionTech[] needed = [.. panelData.techCfg.TechConditionID.Select(id => CH<CUnionTech>.I(id)).OfType<CUnionTech>()];
        conditions.SetRows(needed, (row, condition) =>
        {
            bool isMet = AllianceTechGameData.I.GetTechActiveByTechId(condition.Id);
            new TechItemNewWidget(row.Child("SkillItem")).SetData(new AllianceTechData(condition.GroupId) { curLevel = condition.Level });
            var label = row.Get<Text>("Text");
            label.Value = LocalizationMgr.Format("Union_Tech_Condition_Text", LocalizationMgr.Get(condition.Name), condition.Level);
            LackColor.Show(label, !isMet);
        });
    }

    void ShowResearch()
    {
        bool canStart = !panelData.IsFull && !panelData.IsResearching;
        researchBtn.SetRootVisible(canStart);
        ShowTimes();
        if (!canStart) return;

        researchBtn.SetData(UIHelper.GetFormatTime(panelData.techCfg.NeedTime * 1000L));
        researchBtn.SetBtnClickCallBack(
            () => AllianceTechMgr.I.ResearchUnionTechReq(panelData.groupId),
            unless: () => MayResearch ? null : "Union_Tech_Research_Toast");
    }

    void ShowDonation()
    {
        var row = panelData.techCfg;
        donationBar.SetData(panelData.GetExpPercent(), $"{panelData.curExp}/{row.NeedExp}");
        rewardTitle.Value = LocalizationMgr.Get("Union_Tech_Reward_Title");
        contributeText.Value = $"{row.GetContribution}";
        stoneText.Value = $"{row.GetExp}";

        coinBtn.SetBtnClickCallBack(Donate, unless: () => HasPoints ? null : "Union_Tech_Donate_Toast");
        coinBtn.SetData(new VMData(row.UpgradeCost01[0].Id, row.UpgradeCost01[0].Val));
        diamonBtn.SetBtnClickCallBack(OnClickDiamond);
        diamonBtn.SetData(new VMData(row.UpgradeCost02[0].Id, row.UpgradeCost02[0].Val));

        ShowTimes();
    }

    /// <summary>Shows what changes from second to second.</summary>
    void ShowTimes()
    {
        if (researchPanel.Active) ShowResearchTime();
        if (donationPanel.Active) ShowPoints();
    }

    void ShowResearchTime()
    {
        long left = panelData.timeStamp - GameTime.Time;
        if (panelData.IsFull || left <= 0)
        {
            string key = panelData.IsFull ? "Union_Tech_Max_Level_CAP" : "Union_Tech_EXP_Full_CAP";
            researchBar.SetData(1, LocalizationMgr.Get(key), isFull: true);
            return;
        }

        float done = 1 - left / 1000f / panelData.techCfg.NeedTime;
        researchBar.SetData(done, LocalizationMgr.Format("Union_Tech_Research_CAP", UIHelper.GetFormatTime(left)));
    }

    void ShowPoints()
    {
        PlayerAssetsMgr.I.GetAllianceTechShowAction(out long held, out long most);
        string amount = LocalizationMgr.Format("Shop_Text_a1", $"{held}/{most}");
        bool isFull = held >= most;
        fullPoints.SceneObject.Active = isFull;
        fullPoints.Value = amount;

        points.SceneObject.Active = !isFull;
        points.Value = amount;
        untilFull.SceneObject.Active = !isFull;
        untilFull.Value =
            LocalizationMgr.Format("Union_Tech_Donate_Times", UIHelper.GetFormatTime(PlayerAssetsMgr.I.RestoreTechActionTotalTime));
    }

    void Donate() => AllianceTechMgr.I.ReqAllianceTechDonate(panelData.groupId, DonateTypeCoin);

    void OnClickDiamond() => UIHelper.OpenConfirmPop(
        () => AllianceTechMgr.I.ReqAllianceTechDonate(panelData.groupId, DonateTypeDiamond),
        title: LocalizationMgr.Get("Buying_Confirm_Tips_Title"),
        content: LocalizationMgr.Format("Buying_Confirm_Tips_Content", panelData.techCfg.UpgradeCost02[0].Val),
        openComfirmBtn: true);

    [PopupEvent(TEventType.UnionTechDonateAck)]
    void OnDonated(AllianceTechData tech, int multiple) => donateEffectWidget.SetData(tech.techCfg, multiple);
}
