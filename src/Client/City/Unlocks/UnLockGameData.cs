namespace Game.Data;

/// <summary>The highest stage reached, and the queue of panels that announce what has opened.</summary>
public sealed partial class UnLockGameData : SessionIns<UnLockGameData>
{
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

    /// <summary>Features without a panel. They are listed under the next stage's name.</summary>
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

    /// <summary>-1 until the server has sent it.</summary>
    public int MaxLevel { get; private set; } = -1;

    public bool CanTowerFTE { get; set; } = true;

    /// <summary>The level that a hero with all stars can reach.</summary>
    public int MaxHeroLevel => CH<CR8HeroEvolution>.RawList().Max(row => row.Limited);

    public bool HasNews => HasPanels || needShowLevel;

    /// <summary>Whether there are panels to be shown.</summary>
    public bool HasPanels => unLocks.Count > 0;

    /// <summary>
    /// Stores the server's value, without announcing anything. If it is lower than before, for example because the server has refused a
    /// victory, all news is discarded.
    /// </summary>
    public void RefreshData(int maxLevel)
    {
        if (maxLevel < MaxLevel)
        {
            unLocks.Clear();
            added.Clear();
            needShowLevel = false;
        }

        MaxLevel = maxLevel;
        OnMaxLevel();
    }

    /// <summary>Called when a stage has been won. Announces its unlocks, unless the player had already reached the next stage.</summary>
    /// <param name="level">The next stage.</param>
    public void Reach(int level)
    {
        if (level > MaxLevel)
        {
            MaxLevel = level;
            AnnounceStage();
        }

        OnMaxLevel();
    }

    /// <summary>Announces the features that the castle's current level unlocks. Call this once after each upgrade.</summary>
    public void AnnounceCastle()
    {
        int castle = LSkill.I.GetMainCityLevel();
        unLocks.AddRange(features.Where(feature => MenuOepnUtils.GetFuncOpenCityLv(feature.Key) == castle).Select(feature => feature.Type));
    }

    /// <summary>Whether the feature is open, but the player hasn't been told yet.</summary>
    public bool IsNews(string unlockKey) =>
        Array.Exists(features, feature => feature.Key == unlockKey && unLocks.Contains(feature.Type));

    /// <summary>Removes the feature's panel from the queue. Returns false if it wasn't there.</summary>
    public bool DismissNews(string unlockKey) =>
        unLocks.RemoveAll(type => Array.Exists(features, feature => feature.Key == unlockKey && feature.Type == type)) > 0;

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

    /// <summary>Returns a line for each addition since the last call; empty if there are none.</summary>
    public string ConsumeAdditions()
    {
        string lines = string.Join('\n', added);
        added.Clear();
        return lines;
    }

    /// <summary>Called when a panel has been closed. After the last one, the fight in the field continues.</summary>
    /// <returns>Whether there are more panels to show.</returns>
    public bool FinishNews(UnLockType type)
    {
        unLocks.Remove(type);
        if (unLocks.Count > 0) return true;

        ResumeField();
        return false;
    }

    void OnMaxLevel()
    {
        CanTowerFTE = MaxLevel > 0;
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
        type != UnLockType.chapterQuest || LSwitchMgr.I.IsFunctionOpen(SwitchConfig.ChapterQuest);
}
