namespace UI;

public sealed class UITechDetailData : PopupData
{
    /// <summary>The technology's type; of the dragon's its quality, from 1.</summary>
    public int Type;

    /// <summary>
    /// The soldiers' merge level for which the player came, or the level of the dragon's technology. Once it is there, the detail closes.
    /// </summary>
    public int needComposelevel;
}

/// <summary>One technology of the dragon: what it is, what its next level brings and takes, and a button for one level.</summary>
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
        ShowNeeds(Tech.NextConfig);
        ShowButton();
    }

    void ShowNeeds(CR8NewDragon? next)
    {
        bool isOpen = Tech.CheckUnlock();
        needs.Clear();
        lockNote.Active = !isOpen;
        if (!isOpen)
        {
            lockText.Value = LocalizationMgr.Format("Receive_Unlock_tips_Common", CChapterReward.EraName(next!.EraLevel));
            return;
        }

        if (next == null) return;

        if (Tech.UpdateRequiredTech is { } needed)
            needs.AddItem<TechDetailGridItem>().InitDragonTech(needed.Quality, needed.Level);
        else
            needs.AddItem<TechDetailGridItem>().InitCityTech(next.CityLevelLimit);
        foreach (var cost in next.UpgradeCost)
            needs.AddItem<TechDetailGridItem>().InitData(new CommonItem.ItemData(cost));
    }

    void ShowButton()
    {
        button.SceneObject.Active = Tech.NextConfig != null;
        var (caption, color) = !Tech.CheckUnlock() ? ("Quest_Go_Btn", BtnColor.Blue)
            : !CanPay ? ("Quick_Access_Btn1", BtnColor.Blue)
            : ("Tech_Upgrade", BtnColor.Yellow);
        button.InitData(LocalizationMgr.Get(caption), color, Upgrade);
    }

    /// <summary>Buys the next level, or leads to what is missing for it: first another level, then the price.</summary>
    void Upgrade()
    {
        if (!Tech.CanUpdate)
        {
            GoToWhatIsMissing();
            return;
        }

        if (!CanPay)
        {
            PlayerAssetsMgr.I.HaveAssetsToGO(Tech.UpgradeCost);
            return;
        }

        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_SKILL_UPGRADE);
        button.btnWaitCMD.Alive?.InitMgr<DragonUpgradeAck>();
        DragonData.I.UpgradDragonTech(Tech.Quality, 1);
    }

    void GoToWhatIsMissing()
    {
        var tech = Tech;
        Hide();
        if (!tech.CheckUnlock())
            TaskUtils.JumpToEra(UIEra.eEraWidgetType.Era);
        else if (!tech.HasCastle)
            UIMainCityLevelUp.OpenUntil(tech.NextConfig!.CityLevelLimit);
        else
            PopupManager.I.ShowPanel<UIDragonTechDetail>(new UITechDetailData { Type = tech.UpdateRequiredTech!.Quality });
    }

    [PopupEvent(TEventType.DragonTechUp)]
    void OnTechUp(DragonTech tech)
    {
        if (tech.Quality != Tech.Quality) return;

        UIHelper.Burst(stars);
        Refresh();
    }
}
