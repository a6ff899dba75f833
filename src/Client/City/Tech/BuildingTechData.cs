namespace Dizi.Game.Data;

/// <summary>The city's technologies, and the research in progress. Type 1 is the castle, whose level is also the city's level.</summary>
public sealed class BuildingTechData : SessionIns<BuildingTechData>
{
    static readonly string[] queueKeys = ["Unlock_build_Queue1", "Unlock_build_Queue2", "Unlock_build_Queue3"];

    readonly OrderedDictionary<int, BuildingTechInfo> infoDic = [];
    readonly List<TechLevelUp> levelUpList = [];

    public IReadOnlyCollection<BuildingTechInfo> All => infoDic.Values;

    /// <summary>The types that are being researched.</summary>
    public IEnumerable<int> Researching => levelUpList.Select(research => research.techTp);

    public void Init()
    {
        InitData();
        RegisterMsg();
    }

    public void InitData()
    {
        infoDic.Clear();
        foreach (var row in CH<CR8Tech>.RawList())
        {
            if (Find(row.Type) is { } tech)
                tech.SetCfgInfo(row);
            else
                infoDic[row.Type] = new BuildingTechInfo(row);
        }
    }

    public void RegisterMsg()
    {
        MessageMgr.RegisterMsg<ResearchCityTechAck>(this, OnResearch);
        MessageMgr.RegisterMsg<GetTechInfoAck>(this, answer => OnFullList(answer.cityTechs, answer.levelup));
        MessageMgr.RegisterMsg<ResearchCityTechAccuAck>(this, OnSpedUp);
        MessageMgr.RegisterMsg<TechLevelUpTimeOverNtf>(this, OnResearchFinished);
        MessageMgr.RegisterMsg<ClickTechAck>(this, OnSeen);
        MessageMgr.RegisterMsg<TechInfoNtf>(this, notice => OnFullList(notice.cityTechs, notice.levelup));
    }

    /// <summary>Null for an unknown type, and while nobody is logged in.</summary>
    public BuildingTechInfo? Find(int type) => infoDic.TryGetValue(type, out var tech) ? tech : null;

    /// <summary>Finds a type that must exist: a missing one is logged.</summary>
    public BuildingTechInfo? GetBuildingTechByType(int type)
    {
        var tech = Find(type);
        if (tech == null) D.Error($"Cannot find data with type {type}");
        return tech;
    }

    /// <param name="id">The id of any of the technology's rows.</param>
    public BuildingTechInfo? GetBuildingTechByID(int id) => CH<CR8Tech>.I(id) is { } row ? GetBuildingTechByType(row.Type) : null;

    public CR8Tech? GetBuildingTechCfgByID(int id) =>
        CH<CR8Tech>.I(id) is { } row ? GetBuildingTechByType(row.Type)?.GetCfg(row.Level) : null;

    /// <summary>The technologies on one line of a page, in descending order of their sort ids.</summary>
    public List<BuildingTechInfo> GetBuildingTechByPos(int pageID, int lineID) =>
        [.. infoDic.Values.Where(tech => tech.PageID == pageID && tech.LineID == lineID).OrderByDescending(tech => tech.SortID)];

    public int BusyQueueCount => levelUpList.Count;

    public bool HasFreeQueue() => BusyQueueCount < CountQueues();

    /// <summary>Number of technologies that the player can research at the same time.</summary>
    public int CountQueues()
    {
        int open = 0;
        foreach (string key in queueKeys)
            if (MenuOepnUtils.CheckFuncOpenState(key)) open++;
        return open;
    }

    /// <summary>The research in that queue, if any.</summary>
    public TechLevelUp? GetTechLevelUpInfo(int index) => levelUpList.ElementAtOrDefault(index);

    /// <summary>When the research of that type ends, in milliseconds of server time; 0 when there is none.</summary>
    public long EndTimeOf(int type) => Running(type) is { } research ? (long)research.endStamp * 1000 : 0;

    /// <summary>The first technology for which research can be started now; null if there is none, or if no queue is free.</summary>
    public BuildingTechInfo? CanUpLevel()
    {
        if (!HasFreeQueue()) return null;

        foreach (var tech in infoDic.Values)
        {
            if (tech.EndStamp == 0 && tech.CheckLevelLimit() && tech.CheckPrecondition() && tech.CheckRssCond())
                return tech;
        }

        return null;
    }

    /// <summary>
    /// Whether the player has reached the stage for the next level of a technology that isn't being researched. Ignores all other
    /// requirements, and the price.
    /// </summary>
    public bool HasLevelToResearch()
    {
        foreach (var tech in infoDic.Values)
            if (tech.EndStamp == 0 && tech.CurLevel < tech.MaxLevel && tech.CheckLevelLimit()) return true;

        return false;
    }

    /// <summary>Whether all technologies have reached their last levels.</summary>
    public bool IsComplete()
    {
        foreach (var tech in infoDic.Values)
            if (tech.CurLevel < tech.MaxLevel) return false;

        return true;
    }

    /// <summary>Whether any technology at its last level still has to be refined.</summary>
    public bool HasTechToRefine()
    {
        foreach (var (type, tech) in infoDic)
        {
            if (!tech.IsLapping && tech.CurLevel >= tech.MaxLevel && TechLappingData.I.IsHaveLapping(type))
                return true;
        }

        return false;
    }

    /// <summary>Marks a technology as seen, once its seat is open.</summary>
    public void ClickTech(int type)
    {
        if (GetBuildingTechByType(type) is not { IsClicked: false } tech) return;
        if (Find(TechType.Castle)?.CurLevel < tech.BaseLimitLevel) return;

        tech.IsClicked = true;
        MessageMgr.Send(new ClickTechReq { techTypeId = type });
    }

    public void UpdateLapping(Technology t) => Find(t.type)?.IsLapping = t.lapping;

    void OnFullList(List<Technology> techs, List<TechLevelUp> running)
    {
        foreach (var record in techs) Take(record);

        var stillRunning = running.Select(research => research.techTp);
        int[] ended = [.. Researching.Except(stillRunning)];
        levelUpList.Clear();
        levelUpList.AddRange(running);
        EventMgr.FireEvent(TEventType.UpdateAllTechList);

        // The player may have been disconnected when the research ended.
        foreach (int type in ended) EventMgr.FireEvent(TEventType.TechTimeOver, type);
    }

    void OnResearch(ResearchCityTechAck answer)
    {
        if (answer.errCode != ErrCodeSuccess || answer.tech == null) return;
        if (Take(answer.tech) is not { } tech) return;

        if (answer.endStamp == 0)
            EventMgr.FireEvent(TEventType.TechTimeOver, tech.Type);
        else
            levelUpList.Add(new TechLevelUp { techTp = tech.Type, endStamp = answer.endStamp });
        EventMgr.FireEvent(TEventType.UpdateTech, tech.Type);
    }

    void OnSpedUp(ResearchCityTechAccuAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        if (Running((int)answer.techTp) is { } research)
        {
            research.endStamp = answer.endStamp;
            EventMgr.FireEvent(TEventType.UpdateTech, research.techTp);
        }

        EventMgr.FireEvent(TEventType.ResearchCityTechAccuAck, answer);
    }

    void OnResearchFinished(TechLevelUpTimeOverNtf notice)
    {
        if (Running(notice.techTp) is { } research)
        {
            levelUpList.Remove(research);
            Find(notice.techTp)?.CurLevel += 1;
        }

        EventMgr.FireEvent(TEventType.UpdateTech, notice.techTp);
        EventMgr.FireEvent(TEventType.TechTimeOver, notice.techTp);
    }

    static void OnSeen(ClickTechAck answer)
    {
        if (answer.err == ErrCodeSuccess) EventMgr.FireEvent(TEventType.UpdateAllTechList);
    }

    TechLevelUp? Running(int type)
    {
        foreach (var research in levelUpList)
            if (research.techTp == type) return research;

        return null;
    }

    /// <summary>Returns null, and reports it, if the technology isn't in the tables.</summary>
    BuildingTechInfo? Take(Technology record)
    {
        var tech = Find(record.type);
        tech?.UpdateInfo(record);
        if (tech == null) Unknown.Report("technology", record.type);
        return tech;
    }
}
