namespace UI;

/// <summary>
/// The level of a troop of monsters, or the name of a summoned boss. The guards of a dragon's nest also have a star per level.
/// </summary>
public sealed class UIMapWidgetNpcTroop(Entity entity) : UIMapWidget(entity)
{
    /// <summary>How far a camp reaches below its foot. In units of the map.</summary>
    const float CampBottom = 1.55f;

    /// <summary>Distance between the camp's lower edge and the centre of the plate, in pixels.</summary>
    const float PlateGap = 34;

    /// <summary>Distance between the centre of the plate and the stars above it, in pixels.</summary>
    const float StarsOffset = 52;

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
        float height = -CampBottom * unit - PlateGap;
        SetVerticalOffset(plate.SceneObject, height);
        SetVerticalOffset(stars, height + StarsOffset);
    }

    static string NameOf(NpcTroopInfo troop) => CH<CR8NpcTroopClass>.I(troop.npcTroopID)?.Name ?? "";
}

/// <summary>Portrait of a troop's hero or owner. When the camera is low, also shows the owner's name below the troop.</summary>
public sealed class UIMapWidgetPlayerTroop(Entity entity) : UIMapWidget(entity)
{
    /// <summary>How far a troop reaches above its foot. In units of the map.</summary>
    const float TroopTop = 3;

    /// <summary>Distance between the top of the troop and the centre of its portrait, in pixels.</summary>
    const float PortraitGap = 60;

    /// <summary>Distance between the troop's foot and the name below it, in pixels.</summary>
    const float NameOffset = 42;

    /// <summary>Distance between the level of a resource point and the name of the troop that gathers there, in pixels.</summary>
    const float NameLevelGap = 46;

    SceneObject portraitElement = null!, nameElement = null!;
    SceneObject portrait = null!;
    Text name = null!;

    /// <summary>Null for other players' troops, which can't be dragged to a target.</summary>
    TroopDragIndicator? drag;

    long gatheredPoint;

    bool IsOwn => RefEntity.EntityInfo is { IsPlayerSelfOwned: true };

    protected override bool IsOnTop => !IsOwn;

    /// <summary>While the troop is gathering, uses the position of the resource point.</summary>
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

        // Fighting troops have a different portrait. Those that defend or gather have none.
        bool hasName = !info.IsInBattle() && troop is not { IsInside: true };
        bool hasPortrait = hasName && troop is not ({ IsGathering: true } or { IsDefendConvoy: true });
        SetVisible(nameElement, hasName);
        SetVisible(portraitElement, hasPortrait);
        if (!hasPortrait) drag?.OnPortraitHidden();

        name.Value = UIMapWidgetHelper.GetPlayerNameWithColor(info);
        ShowPortrait(info);
    }

    /// <summary>Shows the hero of the player's own troops, and the owner of others.</summary>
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
        SetVerticalOffset(portrait, TroopTop * unit + PortraitGap);

        bool isGathering = gatheredPoint != 0;
        float nameHeight = isGathering ? UIMapWidgetNpcGather.LevelHeight(unit) - NameLevelGap : -NameOffset;
        SetVerticalOffset(nameElement.Child("Root"), nameHeight);
    }

    protected override void OnDestroyed() => drag?.Destroy();
}

/// <summary>
/// Remaining time to join a rally. Afterwards, the time until it departs, if line-ups are still on their way to it.
/// </summary>
public sealed class UIMapWidgetRallyTroop(Entity entity) : UIMapWidget(entity)
{
    SceneObject element = null!;
    Text timeLeft = null!;

    Rally? Rally => RallyGameData.I.GetRallyInfo(RefEntity.Id);

    protected override void OnLoaded()
    {
        element = CreateElement("Timer");
        timeLeft = element.Get<Text>("Root/timer");
        RepeatEverySecond(ShowTime);
        EventMgr.RegisterEvent(TEventType.AllianceRallyNtf, (long rally) =>
        {
            if (rally == RefEntity.Id) Refresh();
        }, this);
    }

    protected override void DoRefresh(EntityInfo info)
    {
        SetVisible(element, Rally is { rallyState: RallyStateReady or RallyStateWaiting });
        ShowTime();
    }

    void ShowTime()
    {
        if (Rally is { } rally && rally.EndTime > GameTime.Time)
            timeLeft.Value = UIHelper.GetFormatTime(rally.EndTime - GameTime.Time);
    }
}
