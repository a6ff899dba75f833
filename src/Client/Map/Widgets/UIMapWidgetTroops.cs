namespace UI;

/// <summary>The level of a band of monsters, or the name of a boss. The guards of a nest show theirs by stars.</summary>
public sealed class UIMapWidgetNpcTroop(Entity entity) : UIMapWidget(entity)
{
    /// <summary>How far a camp reaches below its foot. In units of the map.</summary>
    const float CampBelow = 1.55f;

    /// <summary>From the lower rim of the camp to the middle of the plate. In pixels.</summary>
    const float PlateGap = 34;

    /// <summary>From the middle of the plate up to the stars. In pixels.</summary>
    const float StarsAbove = 52;

    static readonly Vector2 levelPlate = new(78, 55), namePlate = new(180, 55);

    Text words = null!;
    RectTransform plate = null!;
    SceneObject stars = null!;

    protected override void OnLoaded()
    {
        var element = CreateElement("NpcTroop");
        plate = element.Child("sp_level").RectTransform;
        words = element.Get<Text>("sp_level/lab_level");
        stars = element.Child("Star");
        EventMgr.RegisterEvent(TEventType.GameLevelChange, Refresh, this);
    }

    protected override void DoRefresh(EntityInfo info)
    {
        if (info.NpcTroop is not { } troop) return;

        bool isBoss = troop.Type == NpcType.SummonBoss;
        bool isGuard = troop.Type == NpcType.DragonBossGuard;
        words.Value = isBoss ? NameOf(troop) : $"{troop.Level}";
        words.Color = isBoss ? UIHelper.GetColorByQuality(troop.Level, isDark: true) : Color.White;
        plate.Size = isBoss ? namePlate : levelPlate;

        stars.Active = isGuard;
        if (!isGuard) return;

        var grid = stars.Get<UIGrid>();
        grid.Clear();
        for (int star = 0; star < troop.Level; star++) grid.AddItem();
    }

    protected override void Arrange(float unit)
    {
        float height = -CampBelow * unit - PlateGap;
        Lift(plate.SceneObject, height);
        Lift(stars, height + StarsAbove);
    }

    static string NameOf(NpcTroopInfo troop) => CH<CR8NpcTroopClass>.I(troop.npcTroopID)?.Name ?? "";
}

/// <summary>The hero who leads a troop. From near, the lord's name stands below it.</summary>
public sealed class UIMapWidgetPlayerTroop(Entity entity) : UIMapWidget(entity)
{
    /// <summary>How far a troop reaches above its foot. In units of the map.</summary>
    const float TroopAbove = 3;

    /// <summary>From the top of the troop to the middle of its portrait. In pixels.</summary>
    const float PortraitGap = 60;

    /// <summary>How far the name stands below the foot of the troop. In pixels.</summary>
    const float NameBelow = 42;

    /// <summary>How far the name of a troop that gathers stands below the level of the point. In pixels.</summary>
    const float NameBelowLevel = 46;

    SceneObject portraitElement = null!, nameElement = null!;
    SceneObject portrait = null!;
    Text name = null!;

    /// <summary>Null for others' troops, which the player can't draw to a new target.</summary>
    TroopDragIndicator? drag;

    long gatheredPoint;

    bool IsOwn => RefEntity.EntityInfo is { IsPlayerSelfOwned: true };

    protected override bool IsOnTop => !IsOwn;

    /// <summary>A troop that gathers stands somewhere at the rim of the point, and its name below the middle.</summary>
    protected override Vector3 Foot
    {
        get
        {
            var point = gatheredPoint == 0 ? null : RMapEntityManager.I.GetEntity(gatheredPoint);
            return point?.Position ?? base.Foot;
        }
    }

    protected override void OnLoaded()
    {
        portraitElement = CreateElement(IsOwn ? "PlayerSelfTroop" : "PlayerOtherTroop");
        portrait = portraitElement.Child("Root");
        portrait.OnClick(() =>
        {
            if (RefEntity.EntityInfo is { } info) RMap.FlyToTroop(info);
        });

        nameElement = CreateElement("PlayerTroopName");
        name = nameElement.Get<Text>("Root/Text");
        if (IsOwn && RefEntity is EntityPlayerTroop troop)
            drag = new TroopDragIndicator(troop, portrait, CreateElement("TroopDragIndicator"));
    }

    protected override void DoRefresh(EntityInfo info)
    {
        var troop = info.PlayerTroop;
        gatheredPoint = troop is { IsGathering: true } ? troop.gather.gatherID : 0;

        // A troop that fights has another portrait, and one that defends or gathers has none.
        bool hasName = !info.IsInBattle() && troop is not { IsInside: true };
        bool hasPortrait = hasName && troop is not ({ IsGathering: true } or { IsDefendConvoy: true });
        Want(nameElement, hasName);
        Want(portraitElement, hasPortrait);
        if (!hasPortrait) drag?.OnPortraitHidden();

        name.Value = UIMapWidgetHelper.GetPlayerNameWithColor(info);
        ShowPortrait(info);
    }

    /// <summary>Shows the hero of a troop of the player's, and the lord of any other.</summary>
    void ShowPortrait(EntityInfo info)
    {
        if (!IsOwn)
        {
            new PlayerIconWidget(portrait.Child("Head_q5")).InitData(info.owner?.icon);
            return;
        }

        int leader = info.PlayerTroop?.heros is [var hero, ..] ? hero.cfgID : 0;
        if (CH<CR8Hero>.I(leader) is not { } row) return;

        var picture = portrait.AllBelow<Image>(inactive: true).First(image => image.SceneObject.Name == "HeroImg");
        picture.Picture = ResourceMgr.LoadSprite($"Art/{row.BattleIcon}");
    }

    protected override void Arrange(float unit)
    {
        Lift(portrait, TroopAbove * unit + PortraitGap);

        bool isGathering = gatheredPoint != 0;
        float nameHeight = isGathering ? UIMapWidgetNpcGather.LevelHeight(unit) - NameBelowLevel : -NameBelow;
        Lift(nameElement.Child("Root"), nameHeight);
    }

    protected override void OnDestroyed() => drag?.Destroy();
}

/// <summary>How long a rally still gathers at its place.</summary>
public sealed class UIMapWidgetRallyTroop(Entity entity) : UIMapWidget(entity)
{
    SceneObject element = null!;
    Text timeLeft = null!;

    Rally? Rally => RallyGameData.I.GetRallyInfo(RefEntity.Id);

    protected override void OnLoaded()
    {
        element = CreateElement("Timer");
        timeLeft = element.Get<Text>("Root/timer");
        EverySecond(ShowTime);
        EventMgr.RegisterEvent(TEventType.AllianceRallyNtf, (long rally) =>
        {
            if (rally == RefEntity.Id) Refresh();
        }, this);
    }

    protected override void DoRefresh(EntityInfo info)
    {
        Want(element, Rally is { rallyState: RallyStateReady or RallyStateWaiting });
        ShowTime();
    }

    void ShowTime()
    {
        if (Rally is { } rally && rally.EndTime > GameTime.Time)
            timeLeft.Value = UIHelper.GetFormatTime(rally.EndTime - GameTime.Time);
    }
}
