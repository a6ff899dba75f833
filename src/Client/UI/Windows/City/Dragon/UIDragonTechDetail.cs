namespace UI;

public sealed class UITechDetailData : PopupData
{
    /// <summary>Type of the technology. For a dragon technology, this is its quality, from 1.</summary>
    public int Type;

    /// <summary>If above 0, the window of a dragon technology closes at this level.</summary>
    public int needComposelevel;
}

/// <summary>A dragon technology, with its description, the effect and price of its next level, and a button to buy that level.</summary>
[Popup("Skill/UIDragonTechDetail")]
public sealed class UIDragonTechDetail : HistoricPopup
{
    [PopupField("Root/Title/TitleText")] Text title;
    [PopupField("Root/Content")] DragonLesson lesson;
    [PopupField("Root/Content/Grid")] UIGrid needs;
    [PopupField("Root/Content/lock")] SceneObject lockNote;
    [PopupField("Root/Content/lock/Text")] Text lockText;
    [PopupField("Root/UpButton")] BtnUpgrade button;
    [PopupField("Root/effect")] SceneObject stars;

    public override bool PopBackEnabled => true;

    DragonTech Tech => DragonData.I.mDragonInfo.TechOf(Shown.Type);

    UITechDetailData Shown => (UITechDetailData)Data!;

    bool CanPay => PlayerAssetsMgr.I.HaveAssets(Tech.UpgradeCost) == "";

    public static void Open(int quality) => PopupManager.I.ShowPanel<UIDragonTechDetail>(new UITechDetailData { Type = quality });

    protected override void OnShown() => Refresh();

    [PopupEvent(TEventType.DragonDataRefresh)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    [PopupEvent(TEventType.MainCitySkillLevelUp)]
    public override void Refresh()
    {
        bool isReached = Shown.needComposelevel > 0 && Tech.Level >= Shown.needComposelevel;
        if (isReached)
        {
            Hide();
            return;
        }

        title.Value = LocalizationMgr.Get(Tech.MConfig.NameDragon);
        lesson.Show(Tech);
        ShowRequirements();
        ShowButton();
    }

    void ShowRequirements()
    {
        bool isOpen = Tech.CheckUnlock();
        needs.Clear();
        lockNote.Active = !isOpen;
        if (!isOpen) lockText.Value = DragonTechRequirements.GetUnlockHint(Tech);
        if (!isOpen || Tech.NextConfig == null) return;

        DragonTechRequirements.ShowRequiredLevel(needs.AddItem<TechDetailGridItem>(), Tech);
        foreach (var cost in Tech.UpgradeCost)
            needs.AddItem<TechDetailGridItem>().InitData(new CommonItem.ItemData(cost));
    }

    void ShowButton()
    {
        button.SceneObject.Active = Tech.NextConfig != null;
        if (!Tech.CheckUnlock())
            button.InitData(LocalizationMgr.Get("Quest_Go_Btn"), BtnColor.Blue, Upgrade);
        else if (!CanPay)
            button.InitData(LocalizationMgr.Get("Quick_Access_Btn1"), BtnColor.Blue, Upgrade);
        else
            button.InitData(LocalizationMgr.Get("Tech_Upgrade"), BtnColor.Yellow, Upgrade);
    }

    /// <summary>
    /// Buys the next level. If that isn't possible, leads to the unmet requirement or, if there is none, to ways to afford the price.
    /// </summary>
    void Upgrade()
    {
        if (!Tech.CanUpdate)
            GoToRequirement();
        else if (!CanPay)
            PlayerAssetsMgr.I.HaveAssetsToGO(Tech.UpgradeCost);
        else
            DragonTechRequirements.Learn(Tech, 1, button);
    }

    void GoToRequirement()
    {
        var tech = Tech;
        Hide();
        DragonTechRequirements.GoToRequirement(tech, show: Open);
    }

    [PopupEvent(TEventType.DragonTechUp)]
    void OnTechUp(DragonTech tech)
    {
        if (tech.Quality != Tech.Quality) return;

        UIHelper.Burst(stars);
        Refresh();
    }
}
