namespace Logic;

// The milestones, which lead to a hero as the reward.
public sealed partial class CampTiesMgr
{
    const int MilestonesRow = 636, RewardHeroRow = 637;

    /// <summary>By key, as the server names them.</summary>
    readonly SortedDictionary<int, Milestone> milestones = [];

    /// <summary>Null until the server has sent it.</summary>
    bool? claimed;

    bool showRewardRed;

    static string SeenKey => $"CampTies_RewardShowen_{LPlayer.I.PlayerID}";
    static bool HasSeenRewards => KeyStore.GetInt(SeenKey) != 0;

    public void RequestClaimTiesReward() => MessageMgr.SendOnce(new CampTiesClaimReq());

    public bool CampTieHeroClaimed() => claimed == true;

    public bool CampTieHeroReceiveAck() => claimed != null;

    public bool CanHeroClaim() => claimed == false && milestones.Values.All(milestone => milestone.IsReached);

    public int GetRewardHero() => CH<CR8Config>.I(RewardHeroRow)?.Quintuple.FirstOrDefault()?.Id ?? 0;

    /// <param name="keys">Ascending.</param>
    /// <param name="progress">The progress and the target of each milestone.</param>
    public void GetRewaedProgress_Fix(out List<int> keys, out Dictionary<int, int[]> progress)
    {
        keys = [.. milestones.Keys];
        progress = milestones.ToDictionary(entry => entry.Key, entry => new[] { entry.Value.Progress, entry.Value.Target });
    }

    public void GetRewaedProgress(out List<int> keys, out Dictionary<int, bool> finished)
    {
        keys = [.. milestones.Keys];
        finished = milestones.ToDictionary(entry => entry.Key, entry => entry.Value.IsReached);
    }

    public bool ShowRewardRed() => showRewardRed;

    /// <summary>Called when the player opens the rewards. The red dot only stays if the hero can be claimed.</summary>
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
    public void UpdateCampTieReward(List<int> ties, bool isClaimed) => UpdateMilestones(ties.ToDictionary(key => key, _ => -1), isClaimed);

    void BuildMilestones()
    {
        milestones.Clear();
        foreach (var milestone in CH<CR8Config>.I(MilestonesRow)?.Quintuple ?? [])
            milestones[int.Parse(milestone.Typ)] = new(Progress: 0, milestone.Val);
        claimed = null;
        showRewardRed = !HasSeenRewards;
    }

    /// <param name="counter">Progress by milestone; below 0 means reached.</param>
    void UpdateMilestones(Dictionary<int, int> counter, bool isClaimed)
    {
        // Without a report, the board hides the buttons for the ties.
        bool isFirstReport = claimed == null;
        claimed = isClaimed;
        if (isClaimed)
            showRewardRed = false;
        else
            UpdateProgress(counter);

        if (isFirstReport || (showRewardRed && HasSeenRewards)) EventMgr.FireEvent(TEventType.OnCampTieRewardChange);
    }

    void UpdateProgress(Dictionary<int, int> counter)
    {
        foreach (var (key, count) in counter)
        {
            if (!milestones.TryGetValue(key, out var before)) continue;

            var now = before with { Progress = count < 0 ? before.Target : count };
            milestones[key] = now;
            if (now.IsReached && !before.IsReached) showRewardRed = true;
        }
    }

    void OnCampTiesClaimAck(CampTiesClaimAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        UpdateMilestones([], isClaimed: true);
        EventMgr.FireEvent(TEventType.OnCampTieRewardClaim);
        if (GetRewardHero() <= 0) return;

        PopupManager.I.ShowPanel<UIChapterAwardPopHeroNew>(new UIChapterAwardPopHeroNewData
        {
            heroId = GetRewardHero(),
            SkillDes = LocalizationMgr.Get("Boss_Tips_Show_11"),
            PosDes = LocalizationMgr.Get("Custom_16"),
        });
    }

    readonly record struct Milestone(int Progress, int Target)
    {
        public bool IsReached => Progress >= Target;
    }
}
