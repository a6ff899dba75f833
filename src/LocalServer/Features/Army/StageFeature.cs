using Cfg;
using Cfg.Cm;
using Game.Config;

namespace LocalServer;

/// <summary>The fights of the stages. The client fights and reports the result; the rewards follow from the server's own tables.</summary>
sealed class StageFeature(TableSet tables, AssetFeature assets, SpecialStageFeature special, FieldFeature field)
{
    /// <summary>Keys under which a report counts the defeated enemies.</summary>
    public const int SoldierKills = 1, HeroKills = 2;

    const int FirstAutoFightStage = 21;

    /// <summary>After this many lost fights at one stage, there are no auto-fights until the player has won it.</summary>
    const int MaxLostFights = 3;

    const long NeverExpires = -1;

    /// <summary>Also ends a visit to the merge field, because clients request this when they leave it.</summary>
    public AdventureInfoAck Describe(Player player, AdventureInfoReq request)
    {
        field.Leave(player);
        return new()
        {
            coin = player.Assets.Gold,
            curStage = player.Progress.Stage,
            maxStage = player.Progress.Stage,
            RandomSoliderTimes = player.Draws.Count,
            LuckVal = player.Draws.Luck,
            LuckRewards = player.Draws.PendingOffer,
            GetCoinOnLose = player.FightsToday.LostFightGold,
            GetExpOnLose = player.FightsToday.LostFightExp,
            SpecialAdv = special.Progress(player).Copy(),
            autoFight = AutoFights(player),
            evoInfos = player.Evolutions.All,
        };
    }

    public AdventureStageStartAck Start(Player player, AdventureStageStartReq request)
    {
        if (field.IsVisiting(player)) return field.Start(player, request);

        OfferAutoFights(player);
        return new()
        {
            errCode = request.stage == player.Progress.Stage ? ErrCodeSuccess : ErrCodeCurrentStageNotMatch,
            coin = player.Assets.Gold,
        };
    }

    /// <summary>If the connection breaks before the client gets the answer, it reports the same fight again.</summary>
    public AdventureStageFinishAck Finish(Player player, AdventureStageFinishReq request)
    {
        var booked = player.Section<BookedFights>();
        if (booked.Contains(request.timestamp)) return Answer(player, ErrCodeSuccess);

        bool isOfField = field.IsVisiting(player) && request.process != null;
        var answer = isOfField ? field.Finish(player, request.process!) : RecordFight(player, request);
        if (answer.errCode == ErrCodeSuccess) booked.Add(request.timestamp);
        return answer;
    }

    /// <summary>Makes the client request its progress, because it may have already moved on to the next stage.</summary>
    public void OnRequestRolledBack(Player player, RequestRolledBack _) => player.Send(new AdventureInfoChangeNtf());

    public void OnRenewed(Player player, AutoFightsRenewed _) => SendAutoFights(player);

    /// <summary>The auto-fights may have been renewed in the meantime.</summary>
    public void OnReconnected(Player player, Reconnected _) => SendAutoFights(player);

    AdventureStageFinishAck RecordFight(Player player, AdventureStageFinishReq request)
    {
        var err = request.process is null ? ErrCodeWrongParam
            : request.special ? FinishSpecial(player, request.process)
            : FinishStage(player, request);

        // The client may have already moved on. This makes it request its actual progress.
        if (err != ErrCodeSuccess) player.Send(new AdventureInfoChangeNtf());
        return Answer(player, err);
    }

    static AdventureStageFinishAck Answer(Player player, ErrCode err) => new()
    {
        errCode = err,
        coin = player.Assets.Gold,
        GetCoinOnLose = player.FightsToday.LostFightGold,
        GetExpOnLose = player.FightsToday.LostFightExp,
        autoFight = AutoFights(player),
    };

    ErrCode FinishStage(Player player, AdventureStageFinishReq request)
    {
        var report = request.process;
        int stage = player.Progress.Stage;
        if (report.curStage != stage) return ErrCodeCurrentStageNotMatch;

        var before = AutoFights(player);
        if (request.autoFight && before.LeftTimes > 0) CountAutoFight(player);

        var row = tables.Stage(stage);
        var kills = CountFight(player, report, row.Formation);
        var loot = Loot(kills, row.LootArmy, row.LootHero);
        if (report.pass)
        {
            // After the last stage, its row is used again, but without the award.
            bool hasAward = row.Id == stage;
            Win(player, stage, hasAward ? [.. loot, .. row.Award] : loot);
        }
        else
        {
            player.Progress.LostInARow++;
            ApplyDefeat(player, loot);
        }

        var now = AutoFights(player);
        if (now.LeftTimes != before.LeftTimes || now.MaxTimes != before.MaxTimes) SendAutoFights(player);
        return ErrCodeSuccess;
    }

    static void CountAutoFight(Player player)
    {
        player.FightsToday.AutoFights++;
        player.Schedule(new AutoFightsRenewed(), player.EndOfDay);
    }

    ErrCode FinishSpecial(Player player, AdventureProcess report)
    {
        if (special.NextStage(player) is not { } row) return ErrCodeSpecialWrongStatus;
        if (report.curStage != special.Progress(player).maxStage + 1) return ErrCodeCurrentStageNotMatch;

        var kills = CountFight(player, report, row.Formation);
        var loot = Loot(kills, row.LootArmy, row.LootHero);
        if (!report.pass)
        {
            ApplyDefeat(player, loot);
            return ErrCodeSuccess;
        }

        assets.Grant(player, loot);
        special.CompleteStage(player);
        return ErrCodeSuccess;
    }

    void Win(Player player, int stage, List<Amount> rewards)
    {
        var cellsBefore = player.Board().ToFormation().List;
        player.Progress.Stage = stage + 1;
        player.Progress.LostInARow = 0;
        assets.Grant(player, rewards);
        if (!player.Board().ToFormation().List.SequenceEqual(cellsBefore)) player.Board().SendCells();
        player.Raise(new StageWon(stage));
    }

    void ApplyDefeat(Player player, List<Amount> loot)
    {
        var today = player.FightsToday;
        long gold = CapLoot(CfgConst.GoldId, today.LostFightGold);
        long exp = CapLoot(CfgConst.HeroExpId, today.LostFightExp);
        today.LostFightGold += gold;
        today.LostFightExp += exp;

        assets.Grant(player, Amount.Gold(gold), Amount.HeroExp(exp));
        player.Raise(new FightLost());

        long CapLoot(int id, long had)
        {
            long dropped = loot.Find(amount => amount.Id == id).Val;
            long room = Math.Max(0, TableSet.MaxLostFightLoot(id, player.Techs.CastleLevel) - had);
            return Math.Min(dropped, room);
        }
    }

    /// <summary>Adds the fight to the player's record. Reported kills are limited to the number of enemies in the stage.</summary>
    /// <returns>The numbers of soldiers and heroes for which the player is paid.</returns>
    static (int Soldiers, int Heroes) CountFight(Player player, AdventureProcess report, IEnumerable<string> formation)
    {
        long[] enemies = [.. TableSet.ReadFormation(formation).SelectMany(row => row).Select(id => (long)id)];
        int soldiers = Math.Clamp(report.killNum.GetValueOrDefault(SoldierKills), 0, enemies.Count(Board.IsSoldier));
        int heroes = Math.Clamp(report.killNum.GetValueOrDefault(HeroKills), 0, enemies.Count(Board.IsHero));

        player.Battles.Kills += soldiers + heroes;
        if (report.pass) player.Battles.Won++;
        return (soldiers, heroes);
    }

    static List<Amount> Loot((int Soldiers, int Heroes) kills, IEnumerable<CValTypId_isi> perSoldier, IEnumerable<CValTypId_isi> perHero) =>
        Amount.Sum([.. perSoldier.Times(kills.Soldiers), .. perHero.Times(kills.Heroes)]);

    /// <summary>
    /// Returns today's auto-fights. There are none until they have been offered, or after too many lost fights at a stage.
    /// </summary>
    static AdventureAutoFight AutoFights(Player player)
    {
        if (player.Progress.Stage < FirstAutoFightStage) return new();

        int used = player.FightsToday.AutoFights;
        int granted = player.Progress.LostInARow >= MaxLostFights ? used : MetaConfig.AutoFightsPerDay;
        int left = player.Progress.KnowsAutoFights ? granted - used : 0;
        return new() { MaxTimes = granted, LeftTimes = left, ExpireTime = NeverExpires };
    }

    static void SendAutoFights(Player player) => player.Send(new AdventureAutoFightNtf { autoFight = AutoFights(player) });

    /// <summary>
    /// Makes auto-fights available when a fight starts, so that the player can choose to use them. If a client finds them available before
    /// a fight, without an earlier notice that there are none, it switches them on by itself.
    /// </summary>
    static void OfferAutoFights(Player player)
    {
        if (player.Progress.Stage < FirstAutoFightStage || player.Progress.KnowsAutoFights) return;

        player.Progress.KnowsAutoFights = true;
        SendAutoFights(player);
    }
}

/// <summary>The player has won a stage. Their progress is already at the next one.</summary>
sealed record StageWon(int Stage) : PlayerEvent;

/// <summary>The player has lost a fight at a normal or special stage. The loot for it has already been granted.</summary>
sealed record FightLost : PlayerEvent;

/// <summary>A day on which the player used auto-fights has ended.</summary>
sealed record AutoFightsRenewed : PlayerEvent;

/// <summary>Values with a daily limit.</summary>
sealed class FightsOfDay : DailySection
{
    public long LostFightGold { get; set; }
    public long LostFightExp { get; set; }
    public int AutoFights { get; set; }
}

/// <summary>The latest fights whose reports were accepted, identified by the client's time of the report.</summary>
sealed class BookedFights
{
    const int Kept = 100;

    public List<long> Times { get; set; } = [];

    public bool Contains(long time) => Times.Contains(time);

    public void Add(long time)
    {
        if (time == 0) return;

        Times.Add(time);
        if (Times.Count > Kept) Times.RemoveAt(0);
    }
}

static class StageSection
{
    extension(Player player)
    {
        public FightsOfDay FightsToday => player.Today<FightsOfDay>();
    }
}
