using Cfg;

namespace LocalServer;

/// <summary>
/// Chapters of special stages in addition to the normal stages. The first one starts once its unlock key is open. Each ends with a reward,
/// and claiming that starts the next one.
/// </summary>
sealed class SpecialStageFeature(TableSet tables, AssetFeature assets)
{
    public AdventureSpecialGetRewardAck Claim(Player player, AdventureSpecialGetRewardReq request)
    {
        var progress = Progress(player);
        if (progress.claimStatus != SpecialAdvStateClaim)
            return new AdventureSpecialGetRewardAck { err = ErrCodeSpecialWrongStatus };

        int reward = tables.Get<CLevelSpecialChapter>(progress.chapterID).Reward;
        var rewards = assets.Grant(player, new Amount(AssetType.ItemReward, reward, 1));
        progress.claimStatus = SpecialAdvStateClaimed;
        BeginNextChapter(player, progress);
        return new AdventureSpecialGetRewardAck { rewards = [.. rewards], SpecialAdv = progress.Copy() };
    }

    public void OnStageWon(Player player, StageWon _)
    {
        if (player.Section<SpecialProcess>().chapterID > 0) return;

        var progress = Progress(player);
        bool hasBegun = progress.chapterID > 0;
        if (hasBegun) player.Send(new AdventureSpecialNtf { SpecialAdv = progress.Copy() });
    }

    /// <summary>A stage may have been won, or a reward claimed, just as the connection broke.</summary>
    public void OnReconnected(Player player, Reconnected _) =>
        player.Send(new AdventureSpecialNtf { SpecialAdv = Progress(player).Copy() });

    /// <summary>Returns the player's progress, after starting the first chapter if it has been unlocked.</summary>
    public SpecialProcess Progress(Player player)
    {
        var progress = player.Section<SpecialProcess>();
        if (progress.chapterID == 0) BeginNextChapter(player, progress);
        return progress;
    }

    /// <summary>
    /// Returns the stage that can be played now; null if the chapter is finished, or there is none. A chapter could also have to wait for
    /// its day, but none in the table does.
    /// </summary>
    public CLevelSpecialCustom? NextStage(Player player)
    {
        var progress = Progress(player);
        if (tables.Find<CLevelSpecialChapter>(progress.chapterID) is not { } chapter) return null;

        bool isDue = player.NowSeconds >= progress.UnlockTime + chapter.OpenDay * TimeSpan.SecondsPerDay;
        return isDue ? StagesOf(progress).ElementAtOrDefault(progress.maxStage) : null;
    }

    public void CompleteStage(Player player)
    {
        var progress = Progress(player);
        progress.maxStage++;
        if (progress.maxStage == StagesOf(progress).Count()) progress.claimStatus = SpecialAdvStateClaim;
        player.Send(new AdventureSpecialNtf { SpecialAdv = progress.Copy() });
    }

    IEnumerable<CLevelSpecialCustom> StagesOf(SpecialProcess progress) =>
        tables.All<CLevelSpecialCustom>().Where(stage => stage.ChapterId == progress.chapterID);

    void BeginNextChapter(Player player, SpecialProcess progress)
    {
        var next = tables.All<CLevelSpecialChapter>().Where(chapter => chapter.Id > progress.chapterID).MinBy(chapter => chapter.Id);
        if (next == null) return;

        string key = tables.Find<CLevelSpecialOpen>(next.Type)?.UnlockConstant ?? "";
        if (key != "" && !player.IsOpen(key)) return;

        if (next.Type != progress.openID)
        {
            progress.openID = next.Type;
            progress.UnlockTime = player.NowSeconds;
        }

        progress.chapterID = next.Id;
        progress.maxStage = 0;
        progress.claimStatus = SpecialAdvStateNotClaim;
    }
}
