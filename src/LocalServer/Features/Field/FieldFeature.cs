using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>
/// The daily visit to the merge field. The client plays and reports the results. Their value follows from the tables, and they never change
/// the player's stage.
/// </summary>
sealed class FieldFeature(TableSet tables, AssetFeature assets, IdleRewardFeature idle, FieldGuestFeature guests)
{
    /// <summary>Number of soldiers that players get gold for at the start of a visit.</summary>
    public const int StartingSoldiers = 10;

    /// <summary>Delay between the decisive fight and the end of the visit.</summary>
    static readonly TimeSpan endDelay = TimeSpan.FromSeconds(1.5);

    /// <summary>Ends the visit of a client that was restarted, because a visit can't be continued after that.</summary>
    public void OnLoggedIn(Player player, LoggedIn login)
    {
        if (!login.IsReconnect) Leave(player);
    }

    public bool IsVisiting(Player player) => player.Field.IsOpen;

    internal AdventureStageStartAck Start(Player player, AdventureStageStartReq request)
    {
        var visit = player.Field;
        bool isOfVisit = IsOfVisit(visit, request.stage);
        if (isOfVisit) visit.Level = request.stage;
        return new() { errCode = isOfVisit ? ErrCodeSuccess : ErrCodeCurrentStageNotMatch, coin = player.Assets.Gold };
    }

    internal AdventureStageFinishAck Finish(Player player, AdventureProcess report)
    {
        var visit = player.Field;
        if (visit.IsOver) return new() { coin = player.Assets.Gold };

        int level = report.curStage;
        if (!IsOfVisit(visit, level))
            return new() { errCode = ErrCodeCurrentStageNotMatch, coin = player.Assets.Gold };

        Settle(player, report);
        visit.HasWon |= report.pass;
        int played = level - visit.FirstLevel + 1;
        bool isBoss = played == CR8Stage.LevelsOfVisit;
        if (isBoss && KilledAll(report))
            Reward(player);
        else if (!report.pass)
            player.Home.LosePoint(player.NowMilliseconds);

        if (player.Home.Blood == 0)
            ScheduleEnd(player);
        else
            guests.FinishLevel(player, played);
        return new() { coin = player.Assets.Gold };
    }

    static bool IsOfVisit(FieldSection visit, int level) => level - visit.FirstLevel is >= 0 and < CR8Stage.LevelsOfVisit;

    public GetEggAck DescribeHome(Player player, GetEggReq request)
    {
        player.Home.Recover(player.NowMilliseconds);
        return new() { blood = player.Home.Blood, time = player.Home.Since };
    }

    /// <summary>The client counts the points as well, but only the server's count matters.</summary>
    public SyncEggAck SyncHome(Player player, SyncEggReq request)
    {
        player.Home.Recover(player.NowMilliseconds);
        return new();
    }

    /// <summary>
    /// Owners of the card can use auto-merge in the field as often as they like. There are no adverts with which it could be earned.
    /// </summary>
    public AutoMergeAck AutoMerge(Player player, AutoMergeReq request) => new();

    /// <summary>Makes the client leave the field: after this notice, it requests its current progress.</summary>
    public void OnLeft(Player player, FieldLeft _)
    {
        if (player.Field.IsOpen) player.Send(new AdventureInfoChangeNtf());
    }

    /// <summary>Makes the client leave the field if the visit ended while it was disconnected.</summary>
    public void OnReconnected(Player player, Reconnected _)
    {
        if (player.Field is { IsOpen: true, IsOver: true }) player.Send(new AdventureInfoChangeNtf());
    }

    /// <summary>
    /// Ends the visit, and refunds any loss of gold. A player who has neither won a level nor lost their home can come again on the same
    /// day, since their client may never have learned that the visit had begun.
    /// </summary>
    public void Leave(Player player)
    {
        var visit = player.Field;
        if (!visit.IsOpen) return;

        visit.IsOpen = false;
        player.Cancel(new FieldLeft());
        if (visit.Balance < 0) assets.Grant(player, Amount.Gold(-visit.Balance));
        if (!visit.HasWon && !visit.IsOver && player.FieldToday.IsVisited) AllowRetry(player);
    }

    void AllowRetry(Player player)
    {
        // The next attempt comes with its own gold, so take this gold back. A player who has spent it elsewhere doesn't get another
        // attempt.
        var visit = player.Field;
        long purse = Math.Clamp(visit.Balance, 0, StartingGoldAt(visit.FirstLevel));
        if (assets.TryPay(player, Amount.Gold(purse)) != ErrCodeSuccess) return;

        visit.Visits--;
        player.FieldToday.IsVisited = false;
        player.FieldToday.IsOffered = true;
    }

    /// <summary>Starts a visit, and gives the player the gold for their first soldiers.</summary>
    public void Begin(Player player)
    {
        player.FieldToday.IsVisited = true;
        int firstLevel = CR8Stage.FirstOfVisit(player.Progress.Stage);
        player.Field.Begin(firstLevel);
        ApplyGold(player, StartingGoldAt(firstLevel));
    }

    /// <summary>
    /// Books the gold for a level. Defeated monsters pay, up to the number in the level. Soldiers cost their price, and selling a bought
    /// one refunds half of that. So gold buys at most twice as many soldiers as it pays for, and each merge uses one of them up.
    /// </summary>
    void Settle(Player player, AdventureProcess report)
    {
        var visit = player.Field;
        long price = PriceAt(report.curStage);
        long earned = EarningsOf(visit, report);

        long affordable = 2 * (player.Assets.Gold + earned) / price;
        long requested = report.buySoldiers.Values.Sum(count => (long)Math.Max(0, count));
        long bought = Math.Min(affordable, requested);
        long sold = Math.Min(report.sellSoldiers.Count, visit.Bought + bought);
        visit.Bought += bought - sold;

        long merged = Math.Clamp(report.composeSoldier, 0, Math.Max(0, visit.Bought - visit.Merged));
        visit.Merged += merged;
        player.Raise(new FieldSoldiersMade(bought, merged));

        long priceOfSold = (long)(price * MetaConfig.Seller_Soldier_Money);
        ApplyGold(player, earned - bought * price + sold * priceOfSold);
    }

    /// <summary>
    /// Returns what the defeated monsters of a level are worth. After several victories in one visit, a level no longer pays anything.
    /// </summary>
    long EarningsOf(FieldSection visit, AdventureProcess report)
    {
        int victories = visit.Victories.GetValueOrDefault(report.curStage);
        if (report.pass) visit.Victories[report.curStage] = victories + 1;
        if (victories >= CR8Stage.PaidVictories) return 0;

        return Waves(report.curStage).Sum(GoldOf);

        long GoldOf(CR8Stage wave)
        {
            long killed = Math.Min(wave.MonsterNum, report.killNum.GetValueOrDefault(wave.MonsterID));
            return wave.MonsterGold * killed;
        }
    }

    void ApplyGold(Player player, long gold)
    {
        long change = Math.Max(gold, -player.Assets.Gold);
        player.Field.Balance += change;
        if (change > 0)
            assets.Grant(player, Amount.Gold(change));
        else if (change < 0)
            assets.Pay(player, Amount.Gold(-change));
    }

    bool KilledAll(AdventureProcess report) =>
        Waves(report.curStage).All(row => report.killNum.GetValueOrDefault(row.MonsterID) >= row.MonsterNum);

    void Reward(Player player)
    {
        if (player.Field.IsBossBeaten) return;

        player.Field.IsBossBeaten = true;
        const int minutesSaved = 5;
        var chest = player.Random.Next(2) == 0
            ? new Amount(AssetType.Vm, TableSet.SpeedUpId, minutesSaved)
            : idle.YieldOf(player, CfgConst.HeroExpId, TimeSpan.SecondsPerHour);
        var rewards = assets.Grant(player, chest);
        player.Send(new AdventureBoxNtf
        {
            rewards = [new TypIDVal { typ = chest.Typ, ID = chest.Id, val = 1 }, .. rewards],
        });
        ScheduleEnd(player);
    }

    static void ScheduleEnd(Player player)
    {
        player.Field.IsOver = true;
        player.Schedule(new FieldLeft(), player.Now + endDelay);
    }

    List<CR8Stage> Waves(int level) => Cfg.C.CR8Stage.GetComposeList(level, tables);

    long StartingGoldAt(int level) => StartingSoldiers * PriceAt(level);

    long PriceAt(int level) => tables.Get<CR8Opensheet>(level).TrainMoney;
}

/// <summary>The visit has ended: the boss is beaten, or the player's home is lost.</summary>
sealed record FieldLeft : PlayerEvent;

/// <summary>A level of the field has ended, with this number of soldiers bought and merged.</summary>
sealed record FieldSoldiersMade(long Bought, long Merged) : PlayerEvent;
