namespace Logic;

/// <summary>
/// Camp ties: a ladder of bonds, in sections by star, that each add to the soldiers' power; and beside it a track of milestones that
/// ends in a hero. The state of each bond is kept on its table row.
/// </summary>
public sealed class CampTiesMgr : SessionIns<CampTiesMgr>
{
    const int MilestonesRow = 636, RewardHeroRow = 637;

    /// <summary>The bonds of each section.</summary>
    readonly Dictionary<int, List<CArmybondage>> dataDic = [];

    /// <summary>The keys of all milestones, ascending.</summary>
    readonly List<int> milestoneKeys = [];

    /// <summary>The progress and the target of each milestone.</summary>
    readonly Dictionary<int, int[]> milestoneProgress = [];

    /// <summary>The milestones that are reached.</summary>
    readonly Dictionary<int, bool> reachedMilestones = [];

    CampTies? currentCampTie;
    int reachedCount;
    bool showRewardRed;

    /// <summary>Null until the server has said.</summary>
    bool? claimed;

    static string SeenKey => $"CampTies_RewardShowen_{LPlayer.I.PlayerID}";
    static bool HasSeenRewards => KeyStore.GetInt(SeenKey) != 0;

    public void InitData()
    {
        BuildSections();
        BuildMilestones();
        reachedCount = 0;
        claimed = null;
        showRewardRed = !HasSeenRewards;

        MessageMgr.RegisterMsg<CampTiesAck>(this, answer => OnTieAnswer(answer.err, answer.ties));
        MessageMgr.RegisterMsg<CampTiesUnlockAck>(this, answer => OnTieAnswer(answer.err, answer.ties));
        MessageMgr.RegisterMsg<CampTiesNtf>(this, notice => UpdateTie(notice.ties));
        MessageMgr.RegisterMsg<CampTiesRewardNtf>(this, notice => UpdateMilestones(notice.counter, notice.Claimed));
        MessageMgr.RegisterMsg<CampTiesClaimAck>(this, OnCampTiesClaimAck);
        MessageMgr.RegisterMsg<CampTiesInfoAck>(this, answer => UpdateMilestones(answer.counter, answer.Claimed));
        RequestCampTies();
    }

    public void RequestCampTies()
    {
        MessageMgr.Send(new CampTiesReq());
        MessageMgr.Send(new CampTiesInfoReq());
    }

    public void RequestCampTiesUnlock() => MessageMgr.SendOnce(new CampTiesUnlockReq());

    public void RequestClaimTiesReward() => MessageMgr.SendOnce(new CampTiesClaimReq());

    /// <summary>Sections count from 1.</summary>
    public List<CArmybondage>? GetSectionDatas(int id) => dataDic.GetValueOrDefault(id);

    public bool IsMaxSection(int id) => id >= dataDic.Count;

    public CArmybondage? GetTieData(int id) => CH<CArmybondage>.I(id);

    public CampTies? GetCurrentCampTie() => currentCampTie;

    /// <summary>How much the ties strengthen soldiers: .1 is a tenth. They begin to work when the hero has been claimed.</summary>
    public double Bonus
    {
        get
        {
            if (!CampTieHeroClaimed() || currentCampTie is not { } tie) return 0;

            return (GetTieData(tie.ID)?.Bonus ?? 0) / 10_000.0;
        }
    }

    /// <summary>Whether a bond of the current section is complete and hasn't been shown.</summary>
    public bool CheckHasNew()
    {
        if (currentCampTie == null || GetTieData(currentCampTie.ID) is not { } current) return false;

        return SectionOf(current).Exists(row => row.isNew && row.IsComplete());
    }

    public bool CampTieHeroClaimed() => claimed == true;

    public bool CampTieHeroReceiveAck() => claimed != null;

    public bool CanHeroClaim() => claimed == false && reachedCount == milestoneKeys.Count;

    public int GetRewardHero() => CH<CR8Config>.I(RewardHeroRow)?.Quintuple.FirstOrDefault()?.Id ?? 0;

    /// <param name="progress">The progress and the target of each milestone.</param>
    public void GetRewaedProgress_Fix(out List<int> keys, out Dictionary<int, int[]> progress)
    {
        keys = milestoneKeys;
        progress = milestoneProgress;
    }

    public void GetRewaedProgress(out List<int> keys, out Dictionary<int, bool> finished)
    {
        keys = milestoneKeys;
        finished = reachedMilestones;
    }

    public bool ShowRewardRed() => showRewardRed;

    /// <summary>Called when the player has looked at the rewards. Only a hero to be claimed keeps the dot on.</summary>
    public void ClearRedFlag()
    {
        SetShowed();
        showRewardRed = CanHeroClaim();
    }

    public void SetShowed()
    {
        KeyStore.Set(SeenKey, 1);
        KeyStore.Save();
    }

    /// <param name="ties">The keys of the milestones reached.</param>
    public void UpdateCampTieReward(List<int> ties, bool isClaimed)
    {
        BeginReport(isClaimed);
        if (isClaimed) return;

        reachedCount = ties.Count;
        foreach (int key in ties) showRewardRed |= reachedMilestones.TryAdd(key, true);
        AnnounceReward();
    }

    protected override void OnSessionEnd()
    {
        foreach (var row in CH<CArmybondage>.RawList())
        {
            row.Progress = 0;
            row.isNew = false;
        }
    }

    void BuildSections()
    {
        dataDic.Clear();
        int section = 0;
        int highestStar = 0;
        int sum = 0;
        foreach (var row in CH<CArmybondage>.RawList())
        {
            if (row.Star > highestStar)
            {
                highestStar = row.Star;
                section++;
            }

            row.Section = section;
            dataDic.GetOrAdd(section).Add(row);

            row.LastLvTotalAdd = sum;
            sum += row.Effect;
            row.TotalAdd = sum;
        }
    }

    void BuildMilestones()
    {
        milestoneProgress.Clear();
        foreach (var milestone in CH<CR8Config>.I(MilestonesRow)?.Quintuple ?? [])
            milestoneProgress[int.Parse(milestone.Typ)] = [0, milestone.Val];
        milestoneKeys.Clear();
        milestoneKeys.AddRange(milestoneProgress.Keys.Order());
    }

    List<CArmybondage> SectionOf(CArmybondage row) => GetSectionDatas(row.Section) ?? [];

    void OnTieAnswer(ErrCode err, CampTies? ties)
    {
        if (err == ErrCodeSuccess) UpdateTie(ties);
    }

    void UpdateTie(CampTies? ties)
    {
        if (ties == null || Unknown.RowOrReport<CArmybondage>(ties.ID) is not { } reached) return;

        bool isFirstReport = currentCampTie == null;
        bool isNewSection = currentCampTie is { } last && reached.Section > GetTieData(last.ID)?.Section;
        bool isLastSection = IsMaxSection(reached.Section);
        foreach (var row in SectionOf(reached))
        {
            row.Progress = ties.status;
            bool isOver = isLastSection && row.IsComplete();
            if (isFirstReport)
                row.isNew = row.Id >= reached.Id && !isOver;
            else if (isNewSection)
                row.isNew = true;
        }

        currentCampTie = ties;
        EventMgr.FireEvent(TEventType.OnCampTieChange, ties);
    }

    /// <param name="counter">Progress by milestone; below 0 means reached.</param>
    void UpdateMilestones(Dictionary<int, int> counter, bool isClaimed)
    {
        BeginReport(isClaimed);
        if (isClaimed) return;

        foreach (var (key, count) in counter)
        {
            if (milestoneProgress.GetValueOrDefault(key) is not [var before, var target]) continue;

            int progress = count < 0 ? target : count;
            milestoneProgress[key] = [progress, target];
            if (progress < target) continue;

            showRewardRed |= before < target;
            reachedCount++;
        }

        AnnounceReward();
    }

    /// <summary>The milestones are counted anew with each report. After the claim there is nothing left to count.</summary>
    void BeginReport(bool isClaimed)
    {
        claimed = isClaimed;
        reachedCount = 0;
        if (isClaimed) showRewardRed = false;
    }

    void AnnounceReward()
    {
        if (showRewardRed && HasSeenRewards) EventMgr.FireEvent(TEventType.OnCampTieRewardChange);
    }

    void OnCampTiesClaimAck(CampTiesClaimAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        UpdateCampTieReward([], isClaimed: true);
        EventMgr.FireEvent(TEventType.OnCampTieRewardClaim);
        if (GetRewardHero() <= 0) return;

        PopupManager.I.ShowPanel<UIChapterAwardPopHeroNew>(new UIChapterAwardPopHeroNewData
        {
            heroId = GetRewardHero(),
            SkillDes = LocalizationMgr.Get("Boss_Tips_Show_11"),
            PosDes = LocalizationMgr.Get("Custom_16"),
        });
    }
}
