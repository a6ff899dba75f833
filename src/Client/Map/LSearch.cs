using Game.Sprite.Fight;
using Skeln.Map;

namespace Logic;

/// <summary>
/// Searches for monsters and resources near the player's city. Goes to the nearest result first, and to the next one when the search is
/// repeated.
/// </summary>
public sealed class LSearch : SessionIns<LSearch>
{
    readonly Dictionary<int, SearchData> searchDataList = [];
    readonly Queue<SearchResult> results = [];

    long searchTime;

    /// <summary>Whether the search was started in its window. If so, an answer only moves the camera while the window is on top.</summary>
    bool isFromWindow;

    public IReadOnlyDictionary<int, SearchData> SearchDataList => searchDataList;

    /// <summary>The current tab. Changing it clears the results.</summary>
    public SearchTargetType Type
    {
        get;
        set
        {
            if (value == field) return;

            field = value;
            Reset();
            NeedResearch = true;
        }
    } = SearchTargetType.ST_Monster;

    /// <summary>Whether the next search must send a new request, even if there are results left.</summary>
    public bool NeedResearch { get; set; }

    /// <summary>
    /// The level selected in the current tab, limited to what is available for the selected kind. Selecting another kind doesn't change the
    /// stored level.
    /// </summary>
    public int SearchLevel
    {
        get
        {
            int chosen = Current?.level ?? 1;
            return CurrItem is { } kind ? Math.Max(kind.MinLevel, Math.Min(kind.MaxLevel, chosen)) : chosen;
        }
        set
        {
            if (Current is not { } tab || value == SearchLevel) return;

            tab.level = value;
            NeedResearch = true;
        }
    }

    public SearchItem? CurrItem => Current?.items.ElementAtOrDefault(Choose);

    /// <summary>Index of the kind selected in the current tab. Invalid values are ignored.</summary>
    public int Choose
    {
        get => Current?.index ?? 0;
        set
        {
            if (Current is not { } tab || value == tab.index || value < 0 || value >= tab.items.Count) return;

            tab.index = value;
            NeedResearch = true;
        }
    }

    SearchData? Current => searchDataList.GetValueOrDefault((int)Type);

    public void Init() => ParseConfig();

    /// <summary>
    /// Called when the player has defeated a monster of a higher level than before. Raises the selected level to the highest one for the
    /// selected kind. Never lowers it, since it may belong to another kind with more progress.
    /// </summary>
    public void RefreshMaxLevel()
    {
        if (!searchDataList.TryGetValue((int)SearchTargetType.ST_Monster, out var monsters)) return;

        monsters.level = Math.Max(monsters.level, monsters.items[monsters.index].MaxLevel);
        SaveLevel(SearchTargetType.ST_Monster, monsters.level);

        // The results may belong to the previous level.
        if (Type == SearchTargetType.ST_Monster) Reset();
    }

    /// <summary>Selects a kind and saves the selection on this device.</summary>
    /// <param name="place">Index of the kind in the current tab.</param>
    public void SelectKind(int place)
    {
        Choose = place;
        KeyStore.Set(KindKey((int)Type), place);
    }

    /// <summary>Selects a level and saves the selection on this device.</summary>
    public void SelectLevel(int level)
    {
        SearchLevel = level;
        if (Current is { } tab) SaveLevel(Type, tab.level);
    }

    /// <summary>Preselects a kind and level of monsters for the search window.</summary>
    public void PresetMonsterSearch(int band, int level)
    {
        Type = SearchTargetType.ST_Monster;
        Choose = Math.Max(0, SearchDataList[(int)Type].items.FindIndex(item => item.Data.SearchId == band));
        SearchLevel = level;
        NeedResearch = true;
    }

    /// <summary>Searches for the highest-level monster of a kind that the player can attack.</summary>
    /// <param name="kind">Index in the tab of monsters.</param>
    public void SearchMonster(int kind)
    {
        Type = SearchTargetType.ST_Monster;
        Choose = kind;
        if (CurrItem is not { } item) return;

        SearchLevel = item.MaxLevel;
        NeedResearch = true;
        TrySearch();
    }

    public void TrySearch(bool fromWindow = false)
    {
        isFromWindow = fromWindow;

        // If the selection has changed, the pending answer triggers a new request.
        if (MessageMgr.IsAnswerPending(typeof(SearchMapUnitAck))) return;

        bool isOld = CurrItem is { } item && GameTime.Time - searchTime > item.Data.ResetTime;
        if (NeedResearch || isOld || results.Count == 0)
            DoSearch();
        else
            DoJumpNextPos();
    }

    public void DoSearch()
    {
        searchTime = GameTime.Time;
        if (CurrItem is not { } item)
        {
            EventMgr.FireEvent(TEventType.WildMapSearchUnlock);
            return;
        }

        int bonus = Type == SearchTargetType.ST_Monster ? FightManager.I.TrainLevel : 0;
        NeedResearch = false;
        MessageMgr.Ask(new SearchMapUnitReq { searchID = item.Data.Id, level = SearchLevel - bonus }, OnSearchAck);
    }

    /// <summary>Clears the results.</summary>
    public void Reset()
    {
        searchTime = 0;
        results.Clear();
    }

    /// <summary>Goes to a place outside the results, such as a monster that the server has created for the player.</summary>
    public void SearchSummonRallyEnemy(SearchResult place) => JumpTo(place);

    /// <summary>The highest level of a kind that is available to the player.</summary>
    internal static int MaxLevelOf(CR8Search row) => (SearchTargetType)row.Type switch
    {
        SearchTargetType.ST_Monster => NextMonsterLevel(row.SearchId),
        SearchTargetType.ST_Resource => MaxPointLevel(row),
        SearchTargetType.ST_Gather => MaxRallyLevel(),
        _ => 1,
    };

    /// <summary>Returns the levels of all resource points of the same group. Empty for monsters.</summary>
    internal static IEnumerable<int> LevelsOf(CR8Search row)
    {
        int group = CH<CR8Gather>.I(row.SearchId)?.Group ?? 0;
        return group == 0 ? [] : CH<CR8Gather>.RawList().Where(point => point.Group == group).Select(point => point.Level);
    }

    /// <summary>Returns the level after the highest one that the player has defeated, or that one if there are no more.</summary>
    static int NextMonsterLevel(int band)
    {
        int best = Math.Max(0, LPlayer.I.GetKillOrderData(band));
        return TableSet.Current.MonsterPower(band, best + 1) > 0 ? best + 1 : best;
    }

    static int MaxPointLevel(CR8Search row)
    {
        int open = TableSet.PointLevelAt(LevelGameData.I.CurrGameLevel);
        return LevelsOf(row).Where(level => level <= open).DefaultIfEmpty(1).Max();
    }

    static int MaxRallyLevel() => Math.Min(TableSet.RallyLevelAt(LevelGameData.I.CurrGameLevel), WorldSituationMgr.I.GetCurMaxBossLv());

    /// <summary>Returns the initial level: the highest available one for monsters, otherwise 1.</summary>
    static int FirstLevel(CR8Search row) => row.Type == (int)SearchTargetType.ST_Monster ? MaxLevelOf(row) : 1;

    static void SaveLevel(SearchTargetType type, int level) => KeyStore.Set(LevelKey((int)type), level);

    static string LevelKey(int type) => $"SearchLv_{type}_{LPlayer.I.PlayerID}";

    static string KindKey(int type) => $"SearchKind_{type}_{LPlayer.I.PlayerID}";

    /// <summary>Returns the index of the saved kind, or of a default.</summary>
    static int SavedKind(int type)
    {
        const int firstMonsters = 2;
        bool isFirstHunt = type == (int)SearchTargetType.ST_Monster && !KeyStore.Has(KindKey(type));
        return isFirstHunt ? firstMonsters : KeyStore.GetInt(KindKey(type));
    }

    void ParseConfig()
    {
        searchDataList.Clear();
        foreach (var row in CH<CR8Search>.RawList().DistinctBy(row => row.SearchId).OrderBy(row => row.DisplayOrder))
        {
            if (!searchDataList.TryGetValue(row.Type, out var tab))
            {
                int savedLevel = KeyStore.GetInt(LevelKey(row.Type));
                searchDataList[row.Type] = tab = new() { level = savedLevel != 0 ? savedLevel : FirstLevel(row) };
            }

            tab.items.Add(new(row));
        }

        foreach (var (type, tab) in searchDataList)
            tab.index = Math.Clamp(SavedKind(type), 0, tab.items.Count - 1);
    }

    void OnSearchAck(SearchMapUnitAck ack)
    {
        EventMgr.FireEvent(TEventType.WildMapSearchUnlock);
        results.Clear();
        bool isWaiting = !isFromWindow || PopupManager.I.IsOnTop<UISearchPopup>();
        if (NeedResearch)
        {
            // The selection may have changed since the request was sent.
            if (isWaiting) DoSearch();
            return;
        }

        QueueNearestFirst(ack.results);

        // If the player has closed or covered the search window, the results remain available for the next search.
        if (!isWaiting) return;

        if (results.Count > 0)
        {
            DoJumpNextPos();
            return;
        }

        if (CurrItem?.Data.LcNotFound?.Txt is { } key) FloatTips.FloatKey(key);
        EventMgr.FireEvent(TEventType.SearchNoResult);
    }

    void QueueNearestFirst(List<SearchResult> found)
    {
        var home = LPlayer.I.GetMainCityPosition();
        foreach (var place in found.OrderBy(place => Vector3.DistanceSquared(place.coord.WorldPosition, home)))
            results.Enqueue(place);
    }

    void DoJumpNextPos()
    {
        EventMgr.FireEvent(TEventType.WildMapSearchBeginJump);
        JumpTo(results.Dequeue());
    }

    static void JumpTo(SearchResult found)
    {
        const float moveSeconds = .5f;
        const float zoomSeconds = .8f;
        const float secondsToArrow = .5f;

        var place = found.coord.WorldPosition;
        MapCameraMgr.MoveCameraToTarget(
            place.X, place.Z, "city_world", moveSeconds, zoomSeconds, ShowArrow, forceMoving: true, clampToBorder: false);

        // The player may have left the map meanwhile.
        void ShowArrow() => NTimer.CountDown(secondsToArrow, () =>
        {
            if (WorldSwitchMgr.I.IsMapShown && LMapEntityManager.I.Contains(found.ID))
                UISearchArrow.StartByEntityId(found.ID);
        });
    }
}

/// <summary>A tab of the search.</summary>
public sealed class SearchData
{
    public readonly List<SearchItem> items = [];

    /// <summary>Index of the kind that was last selected.</summary>
    public int index;

    /// <summary>The selected level. It can be higher than what is available for the selected kind.</summary>
    public int level;
}

/// <summary>A kind of monster or resource that can be searched for.</summary>
public sealed class SearchItem(CR8Search row)
{
    public CR8Search Data => row;

    /// <summary>The highest level that is available to the player.</summary>
    public int MaxLevel => LSearch.MaxLevelOf(row);

    public int MinLevel => LSearch.LevelsOf(row).DefaultIfEmpty(1).Min();
}
