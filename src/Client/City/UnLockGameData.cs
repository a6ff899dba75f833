using Game.Map;
using Game.Map.MapLand;
using Game.Sprite.Fight;
using UI.Utils;

namespace Game.Data;

/// <summary>The highest level reached, and the queue of panels that announce what it has opened.</summary>
public sealed class UnLockGameData : SessionIns<UnLockGameData>
{
    const int Unknown = -1;

    /// <summary>In the order in which they are announced.</summary>
    static readonly (UnLockType Type, string Key)[] Features =
    [
        (UnLockType.city, "OpenCity"),
        (UnLockType.hero, "Mercenary_System_OpenLevel"),
        (UnLockType.alliance, "UnlockUnionBtn"),
        (UnLockType.world, "UnlockWorldBtn"),
        (UnLockType.chat, "UnlockChatBtn"),
        (UnLockType.chapterQuest, "ChapterQuestOpenLV"),
    ];

    List<UnLockType> _unLocks = [];
    int _maxLevel = Unknown, _maxData;
    bool _needShowLevel, _fireSoldier, _iceSoldier;

    /// <summary>-1 until the server has said. The first value and a refresh announce nothing.</summary>
    public int MaxLevel
    {
        get => _maxLevel;
        set
        {
            if (RefreshData || _maxLevel == Unknown || value > _maxLevel)
            {
                bool announces = !RefreshData && _maxLevel != Unknown;
                (_maxLevel, RefreshData) = (value, false);
                SetUnLockData(announces);
            }
            else
            {
                _unLocks.Clear();
                ShowUnLockPanel(isClosePanel: true);
            }

            EventMgr.FireEvent(TEventType.PlayerUnlockMaxHeroLevelChange);
        }
    }

    /// <summary>The next <see cref="MaxLevel"/> is taken as it is, in silence.</summary>
    public bool RefreshData { get; set; }

    /// <summary>Whether the hint about an empty tower may play.</summary>
    public bool CanTowerFTE { get; set; } = true;

    /// <summary>That of a hero with all stars.</summary>
    public int MaxHeroLevel => CH<CR8HeroEvolution>.RawList().Max(row => row.Limited);

    /// <summary>What the newest level has opened on the board: towers, the land of the newest one, and places for merging.</summary>
    public (List<int>? Towers, MapLandInfo? Land, int ComposePlaces) Opened { get; set; }

    /// <summary>No other news waits behind the one that is shown.</summary>
    public bool IsLast => _unLocks.Count == 0;

    /// <summary>Announces what the field has gained between those two stages: kinds of soldiers, places for merging, towers, and the choice of looks.</summary>
    public void AnnounceField(int last, int stage, bool hasPlace, bool hasTower)
    {
        if (CH<CR8Opensheet>.I(last) is not { } before || CH<CR8Opensheet>.I(stage) is not { } now) return;

        if (before.Soldier2Random == 0 && now.Soldier2Random != 0) _unLocks.Add(UnLockType.Fire);
        if (before.Soldier3Random == 0 && now.Soldier3Random != 0) _unLocks.Add(UnLockType.Ice);
        if (before.Soldier4Random == 0 && now.Soldier4Random != 0) _unLocks.Add(UnLockType.poison);
        if (MenuOepnUtils.GetFuncOpenGameLevel("OpenFreeScene") is var looks && looks >= last && looks < stage) _unLocks.Add(UnLockType.skinLevel);
        if (hasPlace) _unLocks.Add(UnLockType.Compose);
        if (hasTower) _unLocks.Add(UnLockType.Tower);
        if (_unLocks.Count > 0) ShowUnLockPanel(isClosePanel: true);
    }

    /// <summary>The field is left: its news has no place any more.</summary>
    public void ForgetField()
    {
        _unLocks.Clear();
        Opened = default;
    }

    /// <param name="unlock">Announces what the level opens.</param>
    public void SetUnLockData(bool unlock)
    {
        CanTowerFTE = MaxLevel > 0;
        _needShowLevel |= unlock && _maxData < MaxLevel;
        _maxData = Math.Max(_maxData, MaxLevel);
        if (MenuOepnUtils.CheckFuncOpenState("OpenWorldAndTech")) EventMgr.FireEvent(TEventType.OpenWorldAndTech);

        if (CH<CR8Opensheet>.I(MaxLevel) is { } row)
        {
            if (row.Soldier2Random != 0) OpenKind(ref _fireSoldier, UnLockType.Fire, unlock);
            if (row.Soldier3Random != 0) OpenKind(ref _iceSoldier, UnLockType.Ice, unlock);
        }

        if (unlock) _unLocks.AddRange(Features.Where(OpensAtThisLevel).Select(feature => feature.Type));
        SortUnlockPanelList();
        if (unlock) ShowUnLockPanel(isClosePanel: true);
    }

    /// <summary>Towers come last.</summary>
    public void SortUnlockPanelList() => _unLocks = [.. _unLocks.OrderBy(type => type == UnLockType.Tower)];

    /// <summary>Drops the panels of features that are open already, and tells whether any are left.</summary>
    public bool CheckUnloakDatas()
    {
        _unLocks.RemoveAll(type => KeyOf(type) is { } key && MenuOepnUtils.CheckFuncOpenState(key));
        return _unLocks.Count > 0;
    }

    /// <summary>Shows the next panel unless a window is in the way. After the last one the fight goes on.</summary>
    public void ShowUnLockPanel(bool isClosePanel)
    {
        bool isWaiting = CheckUnloakDatas();
        if (isWaiting)
        {
            if (WndMgr.IsAnyShownWithout(WindowTraits.LetsNewsPass)) return;
            MapManager.I.CanDragOnMap(false);
        }

        if (isClosePanel) EventMgr.FireEvent(TEventType.ShowUnLockPanel, isWaiting ? TakeNext() : default);
        if (!isClosePanel || !isWaiting) Resume();
    }

    /// <summary>Tries again after a window has gone.</summary>
    public void ShowUnlcok()
    {
        if (_unLocks.Count > 0 && PopupManager.I.FindPopupFromPool<UnLockPanel>() is not { IsShow: true }) ShowUnLockPanel(isClosePanel: true);
    }

    public void FlyTower() => EventMgr.FireEvent(TEventType.FlyTower, Opened.Land);

    public void FlyCompose() => EventMgr.FireEvent(TEventType.FlyCompose, Opened.ComposePlaces, Opened.Land);

    public void UpdateTower()
    {
        if (Opened.Towers is { } towers) GameData.I.MapData.MapTowerInfo.SetTowerUnlockData(towers, true);
    }

    public void UpdateCompose()
    {
        if (Opened.ComposePlaces > 0) GameData.I.MapData.MapComposeInfo.SetComposeUnlockData(Opened.ComposePlaces);
    }

    static string? KeyOf(UnLockType type) =>
        type == UnLockType.commpose ? "OpenComPoseLevel" : Array.Find(Features, feature => feature.Type == type).Key;

    static bool OpensAtThisLevel((UnLockType Type, string Key) feature) =>
        MenuOepnUtils.GetFuncOpenGameLevel(feature.Key) == GameData.I.LevelData.CurrGameLevel
        && (feature.Type != UnLockType.chapterQuest || LSwitchMgr.I.IsFunctionOpen(ChapterTaskGameData.ServerSwitch));

    void OpenKind(ref bool isOpen, UnLockType panel, bool announces)
    {
        if (announces && !isOpen) _unLocks.Add(panel);
        isOpen = true;
    }

    UnLockType TakeNext()
    {
        var next = _unLocks[0];
        _unLocks.RemoveAt(0);
        return next;
    }

    void Resume()
    {
        MapManager.I.CanDragOnMap(true);
        // The first wave of a visit waits for the first soldier on a tower.
        if (MapManager.I.Operation is not { isFirstGameTime: true }) FightManager.I.StartLevelFight();
        if (_needShowLevel) EventMgr.FireEvent(TEventType.ShowLevelTips);
        _needShowLevel = false;
    }
}
