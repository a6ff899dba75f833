namespace UI;

/// <summary>
/// A requirement of an upgrade: an item, a castle level or a dragon level. Clicking a level that hasn't been reached leads to it.
/// </summary>
public sealed class TechDetailGridItem : UIGridItem
{
    /// <summary>Range of the dragon's icons that use the city's background.</summary>
    const int FirstCityIcon = 168001, LastCityIcon = 168004;

    public CommonItem commonItem;
    public SceneObject techItem, addBtn;
    public Text techLv;
    public Image techIcon, BG, cityBG;

    static TechData? Castle => SkillGameData.I.MTechs.GetValueOrDefault(TechType.Castle);

    public void InitData(
        CommonItem.ItemData item, IReadOnlyDictionary<int, ItemData>? itemMap = null, IEnumerable<Asset>? vmAsset = null)
    {
        techItem.Active = false;
        commonItem.SceneObject.Active = true;
        commonItem.InitData(item, itemMap, vmAsset);
    }

    /// <summary>Shows a required castle level. Returns true if the player has reached it.</summary>
    public bool InitCityTech(int cityLevel)
    {
        if (Castle?.MConfig is { } row)
            UIHelper.SetImage(techIcon, row.Icon, "BuildingTech");
        else if (Castle?.MaxConfig is { } last)
            UIHelper.SetImage(techIcon, last.Icon, "Skill");

        return ShowLevel(cityLevel, onCityBackground: true, isMet: () => Castle?.Level >= cityLevel, lead: () =>
        {
            PopupManager.I.ClosePopup<UITechDetail>();
            UIMainCityLevelUp.OpenForLevel(cityLevel);
        });
    }

    /// <summary>
    /// Shows a required level of the dragon technology with the given quality. Returns true if the player has reached it.
    /// </summary>
    public bool InitDragonTech(int quality, int techLevel)
    {
        var dragon = CH<CR8NewDragon>.RawList().FirstOrDefault(row => row.Quality == quality && row.Level == techLevel);
        int icon = dragon?.IconDragon ?? 0;
        UIHelper.SetImage(techIcon, icon, "Dragon");
        return ShowLevel(techLevel, onCityBackground: icon is >= FirstCityIcon and <= LastCityIcon,
            isMet: () => DragonData.I.TechLevel(quality) >= techLevel,
            lead: () => UIDragonTechDetail.Open(quality));
    }

    bool ShowLevel(int level, bool onCityBackground, Func<bool> isMet, Action lead)
    {
        bool met = isMet();
        commonItem.SceneObject.Active = false;
        techItem.Active = true;
        addBtn.Active = !met;
        cityBG.Enabled = onCityBackground;
        BG.Enabled = !onCityBackground;
        techLv.Value = UIHelper.Colored(LocalizationMgr.Format("LV_offline", level), met ? "gain" : "loss");
        techItem.OnClick(GoToRequirement, isAllowed: !met);
        return met;

        void GoToRequirement()
        {
            // The requirement may have been met while the window was open.
            if (isMet()) return;

            PopupManager.I.ClosePopup<UIDragonTechDetail>();
            lead();
        }
    }
}
