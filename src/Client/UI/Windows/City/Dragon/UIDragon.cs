namespace UI;

public sealed class UIDragonPop : UIWidget
{
    public UIGrid GridCost;
    public SceneObject GoUnlock;
    public Text TextUnlock;
}

/// <summary>
/// The dragon's home. The dragon learns four technologies, each of which depends on the previous one, and the last one changes its looks.
/// </summary>
[Popup("Dragon/UIDragon", Level = UIWidgetType.WT_Layer)]
public sealed partial class UIDragon : HistoricPopupLayer
{
    [PopupField("")] UIDragonPop view;
    [PopupField("Root/Name/Level")] Text title;
    [PopupField("Root/Skeletal")] SceneObject stand;
    [PopupField("Root/Lead_soldiersBG/Icon/Text_Power")] Text soldiers;
    [PopupField("Root/sp_qpk")] SceneObject soldierTip;
    [PopupField("Root/Slider/techGrid/techItem5")] SceneObject nextLook;
    [PopupField("Root/Slider/sliders")] UIGrid stepsToNext;
    [PopupField("Root/Slider/sliderBG")] SceneObject stepsBackground;
    [PopupField("Root/StageBG/Arrow")] SceneObject stageArrow;
    [PopupField("Root/effect")] SceneObject stars;

    List<UIDragonTechItem> techItems = [];
    DragonFigure figure = null!;

    /// <summary>Quality of the technology selected by the player; 0 for none.</summary>
    int picked;

    public override bool LFullScreen => true;

    static DragonDataInfo Dragon => DragonData.I.mDragonInfo;

    protected override void OnLoad()
    {
        figure = new(stand);
        techItems = [.. Enumerable.Range(1, Dragon.Techs.Count)
            .Select(number => sceneObject.Get<UIDragonTechItem>($"Root/Slider/techGrid/techItem{number}"))];
        foreach (var (item, tech) in techItems.Zip(Dragon.Techs))
            item.SceneObject.OnClick(() => Look(tech.Quality));
        sceneObject.Child("Root/TipBtn").OnClick(() => PopupManager.I.ShowDialog<UIDragonTip>());

        // Only the first name is free, so don't allow a second request before the answer.
        sceneObject.Child("Root/Name/BtnRename").OnClick(Rename, unless: Reason.WhilePending<DragonRenameAck>);
        sceneObject.Child("Root/dragonClick").OnClick(figure.Greet);
        sceneObject.Child("Root/Lead_soldiersBG/InfoBtn").OnClick(ShowSoldierTip);
        soldierTip.Child("sp_zz").OnClick(() => soldierTip.Active = false);
    }

    protected override void OnShown()
    {
        soldierTip.Active = false;
        stageArrow.Active = false;
        picked = 0;
        Refresh();
    }

    [PopupEvent(TEventType.DragonDataRefresh)]
    [PopupEvent(TEventType.DragonRename)]
    [PopupEvent(TEventType.MainCitySkillLevelUp)]
    public override void Refresh()
    {
        int gemLevel = DragonData.I.TechLevel(DragonTech.Gem);
        string name = Dragon.Name == "" ? LocalizationMgr.Get("ASSET_avatar_name_7") : Dragon.Name;
        title.Value = $"{LocalizationMgr.Format("LV_offline", gemLevel + 1)} <color=#F8CE5E>{name}</color>";
        soldiers.Value = $"{Dragon.GetSoldierLimit() * Dragon.Techs.Count}";
        ShowNextLook(gemLevel);
        figure.Refresh();

        Choose(picked > 0 ? Dragon.TechOf(picked) : GetDefaultTech());
    }

    /// <summary>The highest technology that can be upgraded, or else the lowest one.</summary>
    static DragonTech GetDefaultTech() => Dragon.Techs.FindLast(tech => tech.CanUpdate) ?? Dragon.Techs[0];

    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssetsChanged()
    {
        if (!button.IsHeld) Refresh();
    }

    void ShowNextLook(int gemLevel)
    {
        int picture = Dragon.GetNextLevelSkin(inCity: false);
        nextLook.Active = picture != 0;
        if (picture == 0) return;

        nextLook.Get<Text>("Level/Text").Value = LocalizationMgr.Format("LV_offline", gemLevel + 2);
        UIHelper.SetImage(nextLook.Get<Image>("Icon/Img"), picture, "Dragon");
    }

    [PopupEvent(TEventType.DragonTechUp)]
    void OnTechUp(DragonTech tech)
    {
        Refresh();
        if (tech.Quality == chosen.Quality) FillLastStep();
        techItems[tech.Quality - 1].PlayUpgradeEffect();
        UIHelper.Burst(stars);
        figure.Greet();
        if (tech.Quality == DragonTech.Gem) figure.Grow();
    }

    void ShowSoldierTip()
    {
        for (int kind = 1; kind <= Dragon.Techs.Count; kind++)
            soldierTip.Get<Text>($"lab{kind}").Value = $"{Dragon.GetSoldierLimit()}";
        soldierTip.Active = true;
    }

    /// <summary>Shows details of a technology, on the page itself if it is wide, otherwise in a window.</summary>
    void Look(int quality)
    {
        if (Columns.IsBroad(sceneObject))
            SelectQuality(quality);
        else
            UIDragonTechDetail.Open(quality);
    }

    void SelectQuality(int quality)
    {
        picked = quality;
        Choose(Dragon.TechOf(quality));
    }

    static void Rename() => PopupManager.I.ShowPanel<UIReName>(new UIReNameData
    {
        titleText = LocalizationMgr.Get("Union_Change_Name_Title"),
        defalutText = LocalizationMgr.Get("Player_Name_Change_Rule"),
        cost = Dragon.Name == "" ? 0 : (int)MetaConfig.Drangon_change_name_cost,
        ReNameCall = DragonData.I.ReName,
    });
}
