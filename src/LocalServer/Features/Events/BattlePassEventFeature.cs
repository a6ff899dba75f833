namespace LocalServer;

/// <summary>Free and paid rewards for winning stages.</summary>
sealed class BattlePassEventFeature(TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes)
    : EventOfKind(tables, calendar, assets, heroes)
{
    /// <summary>
    /// The <see cref="CActvBattlePass.Type"/> of a pass whose paid side costs diamonds, like that of the only one in the table. For others,
    /// players would have to buy a pack.
    /// </summary>
    const int DiamondPass = 1;

    /// <summary>Tells the client to take its progress from the notice.</summary>
    const int StageProgress = 1;

    /// <summary>Listed among the claimed rewards once the paid side has been unlocked.</summary>
    const int PaidTrack = -1;

    public override EventKind Kind => EventKind.BattlePass;

    public ActvBatpassRewardAck Claim(Player player, ActvBatpassRewardReq request)
    {
        var err = Claim(player, request.actvID, KeyOf(request.cfgID, request.isFree), out var granted);
        return new() { err = err, actvID = request.actvID, rewards = granted };
    }

    public ActvBatpassRewardsAck ClaimAll(Player player, ActvBatpassRewardsReq request)
    {
        var err = Claim(player, request.actvID, _ => true, out var granted);
        return new() { err = err, actvID = request.actvID, rewards = granted };
    }

    public ActvUnlockPurchaseAck Unlock(Player player, ActvUnlockPurchaseReq request)
    {
        if (Find(player, request.actvID) is not { } run) return ErrCodeActvAlreadyEnd;

        var pass = Tables.Get<CActvBattlePass>(run.Row.ContentId);
        if (pass.Type != DiamondPass) return ErrCodeWrongParam;
        if (IsPaid(player, run)) return ErrCodeConditionFailed;

        var err = Assets.TryPay(player, Amount.Diamonds(pass.UnlockGift));
        if (err == ErrCodeSuccess) Open(player, run);
        return new() { err = err, actvID = request.actvID };
    }

    public void OnPackBought(Player player, PackBought bought)
    {
        foreach (var run in Running(player))
        {
            var pass = Tables.Get<CActvBattlePass>(run.Row.ContentId);
            if (pass.Type != DiamondPass && pass.UnlockGift == bought.Pack.Id) Open(player, run);
        }
    }

    /// <summary>A light that moves across the player's name shows others that they have paid for the pass.</summary>
    public void OnDescribing(Player player, Describing describing)
    {
        if (Running(player).FirstOrDefault(run => IsPaid(player, run)) is { } paid)
            describing.Info.unifyInfo.BPInvalidTime = paid.End.ToUnixTimeSeconds();
    }

    public override string TextOf(EventRun run) => run.Number == 0 ? base.TextOf(run) : "Event_battle_pass_again";

    public override IEnumerable<EventPrize> Waiting(Player player, EventRun run, int day)
    {
        var claimed = ProgressOf(player, run).Claimed;
        bool isPaid = IsPaid(player, run);
        int reached = Reached(player, run);
        foreach (var step in Steps(run).Where(step => step.Stage <= reached))
        {
            int free = KeyOf(step.Id, isFree: true);
            if (!claimed.Contains(free)) yield return new(free, GoodsOf(step.Free));

            int paid = KeyOf(step.Id, isFree: false);
            if (isPaid && !claimed.Contains(paid)) yield return new(paid, GoodsOf(step.Purchase));
        }
    }

    public override bool ShowsDeeds(EventRun run, int day, Deed deed) => deed == Deed.StagesWon;

    public override IMessage Describe(Player player, EventRun run)
    {
        var claimed = ProgressOf(player, run).Claimed;
        var pass = Tables.Get<CActvBattlePass>(run.Row.ContentId);
        int reached = Reached(player, run);
        return new ActvTmplBatpassNtf
        {
            actvID = run.Id,
            contentID = run.Row.ContentId,
            isUnlockPurchase = IsPaid(player, run),
            type = pass.Type,
            unLockCost = pass.UnlockGift,
            counterType = StageProgress,
            passStage = reached,
            PL = [.. Steps(run).Where(step => step.Stage <= reached).Select(step => new PassLv
            {
                cfgID = step.Id,
                isFreeReward = claimed.Contains(KeyOf(step.Id, isFree: true)),
                isPurReward = claimed.Contains(KeyOf(step.Id, isFree: false)),
            })],
            secCfg = [.. Steps(run).Select(step => new ActvBattlePassSecCfg
            {
                cfgID = step.Id,
                stage = step.Stage,
                free = ShownGoodsOf(step.Free),
                purchase = ShownGoodsOf(step.Purchase),
            })],
        };
    }

    static bool IsPaid(Player player, EventRun run) => ProgressOf(player, run).Claimed.Contains(PaidTrack);

    static int KeyOf(int step, bool isFree) => 2 * step + (isFree ? 0 : 1);

    /// <summary>In the first pass, all stages won so far count. Each later one starts from zero.</summary>
    static int Reached(Player player, EventRun run) =>
        run.Number == 0 ? player.Progress.Stage - 1 : (int)ProgressOf(player, run).TotalOf(Deed.StagesWon);

    void Open(Player player, EventRun run)
    {
        ProgressOf(player, run).Claimed.Add(PaidTrack);
        Notify(player, run);
    }

    IEnumerable<CActvBattlePassSection> Steps(EventRun run) =>
        Tables.All<CActvBattlePassSection>().Where(step => step.ContentId == run.Row.ContentId).OrderBy(step => step.Stage);
}
