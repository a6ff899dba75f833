namespace UI;

/// <summary>A building of the older city. Shows whether it is unlocked and what is waiting in it. Clicking it opens its window.</summary>
public sealed class MainCityItem : Component
{
    public enum CityType { Main = 1001, Barracks, College, Tavern, Gold, DragonPoint }

    static readonly TEventType[] changes =
    [
        TEventType.RefreshAssetAck, TEventType.OnUpgradeSkillAck, TEventType.MainCitySkillLevelUp, TEventType.RefreshTech,
        TEventType.UpdateEvoInfoNtf, TEventType.DragonTechUp, TEventType.ChapterReward, TEventType.HideUI,
        TEventType.ShopRed,
    ];

    public CityType cityType;

    /// <summary>The castle's level; null for the other buildings.</summary>
    public Text? levelText;

    public SceneObject UnlockGo, LockGo;
    public SceneObject? effect;
    public Image Icon;
    public SceneObject redPoint;
    public Text redPointNum;

    House Place => cityType switch
    {
        CityType.Main =>
            new("City_Castle", () => TaskUtils.JumpToEra(UIEra.eEraWidgetType.Tech), () => UIEra_CastleWidget.CheckCastleUpdate() ? 1 : 0),
        CityType.Barracks => new("City_Barrack", () => PopupManager.I.ShowLayer<UIEvo>(), CityRedDots.CountEvolutions),
        CityType.College => new("City_Academy", () => PopupManager.I.ShowLayer<UIDefendGate>(), CountTechs),
        CityType.Tavern => new("City_Tavern", UIMainCity.OpenTavern, () => CityRedDots.InTavern() ? 1 : 0),
        CityType.Gold => new("City_Offline", () => WndMgr.Show<UIFakeWarReward>(new UIFakeWarRewardPopData()), CountShopNews),
        CityType.DragonPoint => new("Drangon_open_chapter", UIMainCity.OpenDragonHole, () => CityRedDots.InDragonHole() ? 1 : 0),
        _ => throw new InvalidOperationException($"There is no building {cityType}."),
    };

    protected override void OnStart() => SceneObject.OnClick(OpenUI);

    protected override void OnEnable()
    {
        foreach (var change in changes) EventMgr.RegisterEvent(change, RefreshData, this);
        RefreshData();
    }

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    void RefreshData()
    {
        bool isOpen = MenuOepnUtils.CheckFuncOpenState(Place.UnlockKey);
        Icon.Grey = !isOpen;
        UnlockGo.Active = isOpen;
        LockGo.Active = !isOpen;
        effect.Alive?.Active = isOpen;
        levelText.Alive?.Value = $"{LSkill.I.GetMainCityLevel()}";

        int news = isOpen ? Place.CountNews() : 0;
        redPoint.Active = news > 0;
        redPointNum.Value = $"{news}";
    }

    void OpenUI()
    {
        if (MenuOepnUtils.CheckFuncOpenState(Place.UnlockKey, isShowFalseTips: true)) Place.Enter();
    }

    static int CountTechs() => SkillGameData.I.MTechs.Values.Count(tech => tech.Type != TechType.Castle && tech.ReadyToLevelUp);

    static int CountShopNews()
    {
        ShopBagMgr.I.CheckRedNotify(out int count);
        return count;
    }

    readonly record struct House(string UnlockKey, Action Enter, Func<int> CountNews);
}

/// <summary>Shows the training progress above the barracks.</summary>
public sealed class MainCityItemBarracks : Component
{
    public Text labPro1, labPro2;
    public Slider sliderPro;

    TrainingBar training = null!;

    protected override void OnCreate() => training = new(sliderPro, labPro1, labPro2);

    protected override void OnUpdate() => training.Refresh();
}

/// <summary>Shows the dragon's gift, or the time until the next one, above its house.</summary>
public sealed class MainCityItemDragon : Component
{
    public SceneObject giftTip, giftTime;
    public TimeUpdateText giftTimeText;

    DragonGift gift = null!;

    protected override void OnCreate() => gift = new(giftTip, giftTime, giftTimeText);

    protected override void OnUpdate() => gift.Refresh();
}
