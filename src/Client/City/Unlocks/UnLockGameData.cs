using Game.Sprite.Fight;

namespace Game.Data;

/// <summary>The highest stage reached, and the queue of panels that announce what has opened.</summary>
public sealed class UnLockGameData : SessionIns<UnLockGameData>
{
    const int Unknown = -1;

    /// <summary>In the order in which they are announced.</summary>
    static readonly (UnLockType Type, string Key)[] features =
    [
        (UnLockType.city, "OpenCity"),
        (UnLockType.hero, "Mercenary_System_OpenLevel"),
        (UnLockType.alliance, "UnlockUnionBtn"),
        (UnLockType.world, "UnlockWorldBtn"),
        (UnLockType.chat, "UnlockChatBtn"),
        (UnLockType.chapterQuest, "ChapterQuestOpenLV"),
        (UnLockType.Trials, "Unlock_Special_Level"),
        (UnLockType.Tavern, "City_Tavern"),
        (UnLockType.Arena, "Unlock_Arena"),
        (UnLockType.Rallies, "UnlockUnionRally"),
        (UnLockType.Altar, "Hero_SymbiosisAltar"),
        (UnLockType.Dragon, "Drangon_open_chapter"),
        (UnLockType.Guards, "Unlock_Wall_Hero_Appoint"),
        (UnLockType.Chronicle, "City_Era"),
        (UnLockType.Evolution, "City_Barrack"),
    ];

    /// <summary>What only adds to a place that the player knows has no panel: it is named under the next stage.</summary>
    static readonly (string Key, string Name, bool IsInCity)[] additions =
    [
        ("Unlock_Chest_Show", "Chapter_idle_chest", false),
        ("City_Resource_Mine", "City_name_mine", true),
        ("City_Smithy", "City_name_smithy", true),
        ("Unlock_Farmland", "Currency_food_name", true),
        ("City_Castle", "City_name_barracks", true),
        ("FuncActivityOpenLV", "HUD_events", false),
        ("Field_visit", "Field_visit_title", false),
        ("UnlockDailyQuestBtn", "Daily_Quest_Title", false),
        ("Unlock_Shop_1", "HUD_shop", false),
    ];

    /// <summary>The first is the one that is shown.</summary>
    readonly List<UnLockType> unLocks = [];

    readonly List<string> added = [];

    bool needShowLevel;

    /// <summary>
    /// -1 until the server has said. The first value and a refresh announce nothing; a higher one is a stage that was won.
    /// </summary>
    public int MaxLevel
    {
        get;
        set
        {
            bool isWon = !RefreshData && field != Unknown && value > field;
            if (RefreshData || value > field) field = value;
            RefreshData = false;
            OnMaxLevel(isWon);
        }
    } = Unknown;

    /// <summary>Whether the next <see cref="MaxLevel"/> is taken as it is, in silence.</summary>
    public bool RefreshData { get; set; }

    /// <summary>Whether the hint about an empty tower may play.</summary>
    public bool CanTowerFTE { get; set; } = true;

    /// <summary>The level that a hero with all stars can reach.</summary>
    public int MaxHeroLevel => CH<CR8HeroEvolution>.RawList().Max(row => row.Limited);

    /// <summary>What the newest level has opened on the board: towers, the land of the newest one, and places for merging.</summary>
    public (List<int>? Towers, MapLandInfo? Land, int ComposePlaces) Opened { get; set; }

    public bool HasNews => HasPanels || needShowLevel;

    /// <summary>Whether something waits to be announced.</summary>
    public bool HasPanels => unLocks.Count > 0;

    /// <summary>
    /// Announces what the field has gained between those two stages: kinds of soldiers, merging by itself, the choice of looks, places for
    /// merging, and towers.
    /// </summary>
    public void AnnounceField(int last, int stage, bool hasPlace, bool hasTower)
    {
        if (CH<CR8Opensheet>.I(last) is not { } before || CH<CR8Opensheet>.I(stage) is not { } now) return;

        if (before.Soldier2Random == 0 && now.Soldier2Random != 0) unLocks.Add(UnLockType.Fire);
        if (before.Soldier3Random == 0 && now.Soldier3Random != 0) unLocks.Add(UnLockType.Ice);
        if (before.Soldier4Random == 0 && now.Soldier4Random != 0) unLocks.Add(UnLockType.poison);
        if (HasOpened("OpenComPoseLevel")) unLocks.Add(UnLockType.commpose);
        if (HasOpened("OpenFreeScene")) unLocks.Add(UnLockType.skinLevel);
        if (hasPlace) unLocks.Add(UnLockType.Compose);
        if (hasTower) unLocks.Add(UnLockType.Tower);

        bool HasOpened(string unlockKey)
        {
            int won = MenuOepnUtils.GetFuncOpenGameLevel(unlockKey);
            return won >= last && won < stage;
        }
    }

    /// <summary>Called when the castle has risen, which opens some features, too.</summary>
    public void AnnounceCastle()
    {
        int castle = LSkill.I.GetMainCityLevel();
        unLocks.AddRange(features.Where(feature => MenuOepnUtils.GetFuncOpenCityLv(feature.Key) == castle).Select(feature => feature.Type));
    }

    /// <summary>Whether the feature is open, but the player hasn't been told yet.</summary>
    public bool IsNews(string unlockKey) =>
        Array.Exists(features, feature => feature.Key == unlockKey && unLocks.Contains(feature.Type));

    /// <summary>Called when the player has found the feature without its panel. False if nothing was to be told.</summary>
    public bool ForgetNews(string unlockKey) =>
        unLocks.RemoveAll(type => Array.Exists(features, feature => feature.Key == unlockKey && feature.Type == type)) > 0;

    /// <summary>Called when the field is left, whose news has no place any more. What else has opened is still told on the road.</summary>
    public void ForgetField()
    {
        unLocks.RemoveAll(type => !Array.Exists(features, feature => feature.Type == type));
        Opened = default;
    }

    /// <summary>Called when nothing is in the way. Shows the next panel, and after the last one the name of the next stage.</summary>
    public void ShowUnlcok()
    {
        if (unLocks is [var next, ..])
        {
            MapManager.I.CanDragOnMap(false);
            EventMgr.FireEvent(TEventType.ShowUnLockPanel, next);
        }
        else if (needShowLevel)
        {
            needShowLevel = false;
            EventMgr.FireEvent(TEventType.ShowLevelTips);
        }
    }

    /// <summary>Lines about what has been added since they were last read; empty for nothing.</summary>
    public string TakeAdditions()
    {
        string lines = string.Join('\n', added);
        added.Clear();
        return lines;
    }

    /// <summary>Called when a panel has closed. After the last one the fight in the field goes on.</summary>
    /// <returns>Whether more news waits.</returns>
    public bool EndNews(UnLockType type)
    {
        unLocks.Remove(type);
        if (unLocks.Count > 0) return true;

        MapManager.I.CanDragOnMap(true);

        // The first wave of a visit waits for the first soldier on a tower.
        if (MapManager.I.Operation is not { isFirstGameTime: true }) FightManager.I.StartLevelFight();
        return false;
    }

    public void FlyTower() => EventMgr.FireEvent(TEventType.FlyTower, Opened.Land);

    public void FlyCompose() => EventMgr.FireEvent(TEventType.FlyCompose, Opened.ComposePlaces, Opened.Land);

    public void UpdateTower()
    {
        if (Opened.Towers is { } towers) MapGameData.I.MapTowerInfo.SetTowerUnlockData(towers, useAnim: true);
    }

    public void UpdateCompose()
    {
        if (Opened.ComposePlaces > 0) MapGameData.I.MapComposeInfo.SetComposeUnlockData(Opened.ComposePlaces);
    }

    void OnMaxLevel(bool isWon)
    {
        CanTowerFTE = MaxLevel > 0;
        if (isWon) AnnounceStage();

        if (MenuOepnUtils.OpenWorldAndTechState) EventMgr.FireEvent(TEventType.OpenWorldAndTech);
        EventMgr.FireEvent(TEventType.PlayerUnlockMaxHeroLevelChange);
    }

    void AnnounceStage()
    {
        needShowLevel = true;
        foreach (var (type, key) in features)
            if (OpensNow(key) && IsOffered(type)) unLocks.Add(type);

        foreach (var (key, name, isInCity) in additions)
        {
            string line = isInCity ? "Level_new_in_city" : "Level_new";
            if (OpensNow(key)) added.Add(LocalizationMgr.Format(line, LocalizationMgr.Get(name)));
        }
    }

    static bool OpensNow(string unlockKey) => MenuOepnUtils.GetFuncOpenGameLevel(unlockKey) == LevelGameData.I.CurrGameLevel - 1;

    static bool IsOffered(UnLockType type) =>
        type != UnLockType.chapterQuest || LSwitchMgr.I.IsFunctionOpen(ChapterTaskGameData.ServerSwitch);
}
