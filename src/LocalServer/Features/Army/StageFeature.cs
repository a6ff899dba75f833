using Cfg;
using Cfg.Cm;
using Game.Config;

namespace LocalServer;

/// <summary>The fights of the stages. The client fights and reports; what a report is worth follows from the server's own tables.</summary>
sealed class StageFeature(TableSet tables, AssetFeature assets, SpecialStageFeature special, FieldFeature field)
{
    /// <summary>The keys under which a report counts the fallen enemies.</summary>
    public const int SoldierKills = 1, HeroKills = 2;

    const int FirstAutoFightStage = 21;

    /// <summary>The number of lost fights for one stage after which automatic play would only waste the day's runs.</summary>
    const int HopelessAfter = 3;

    const long NeverExpires = -1;

    /// <summary>Whoever asks this is back from the field.</summary>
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

    /// <summary>A client that hasn't heard the answer, since the connection broke, reports the same fight again.</summary>
    public AdventureStageFinishAck Finish(Player player, AdventureStageFinishReq request)
    {
        var booked = player.Section<BookedFights>();
        if (booked.Knows(request.timestamp)) return Answer(player, ErrCodeSuccess);

        bool isOfField = field.IsVisiting(player) && request.process != null;
        var answer = isOfField ? field.Finish(player, request.process!) : Book(player, request);
        if (answer.errCode == ErrCodeSuccess) booked.Add(request.timestamp);
        return answer;
    }

    /// <summary>Makes the client ask for its progress, since it has gone on to the next stage already.</summary>
    public void OnTakenBack(Player player, TakenBack _) => player.Send(new AdventureInfoChangeNtf());

    public void OnRenewed(Player player, AutoFightsRenewed _) => TellAutoFights(player);

    /// <summary>The automatic fights may have been renewed meanwhile.</summary>
    public void OnReconnected(Player player, Reconnected _) => TellAutoFights(player);

    AdventureStageFinishAck Book(Player player, AdventureStageFinishReq request)
    {
        var err = request.process is null ? ErrCodeWrongParam
            : request.special ? FinishSpecial(player, request.process)
            : FinishStage(player, request);

        // The client has moved on by itself; this makes it ask where it really is.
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
            // Past the last stage its row serves again, but not its award.
            bool hasAward = row.Id == stage;
            Win(player, stage, hasAward ? [.. loot, .. row.Award] : loot);
        }
        else
        {
            player.Progress.LostInARow++;
            Lose(player, loot);
        }

        var now = AutoFights(player);
        if (now.LeftTimes != before.LeftTimes || now.MaxTimes != before.MaxTimes) TellAutoFights(player);
        return ErrCodeSuccess;
    }

    static void CountAutoFight(Player player)
    {
        player.FightsToday.AutoFights++;
        player.Schedule(new AutoFightsRenewed(), player.EndOfDay);
    }

    ErrCode FinishSpecial(Player player, AdventureProcess report)
    {
        if (special.NextLevel(player) is not { } row) return ErrCodeSpecialWrongStatus;
        if (report.curStage != special.Progress(player).maxStage + 1) return ErrCodeCurrentStageNotMatch;

        var kills = CountFight(player, report, row.Formation);
        var loot = Loot(kills, row.LootArmy, row.LootHero);
        if (!report.pass)
        {
            Lose(player, loot);
            return ErrCodeSuccess;
        }

        assets.Grant(player, loot);
        special.Pass(player);
        return ErrCodeSuccess;
    }

    void Win(Player player, int stage, List<Amount> rewards)
    {
        var cellsBefore = player.Board().ToFormation().List;
        player.Progress.Stage = stage + 1;
        player.Progress.LostInARow = 0;
        assets.Grant(player, rewards);
        if (!player.Board().ToFormation().List.SequenceEqual(cellsBefore)) player.Board().TellCells();
        player.Raise(new StageWon(stage));
    }

    void Lose(Player player, List<Amount> loot)
    {
        var today = player.FightsToday;
        long gold = Capped(CfgConst.GoldId, today.LostFightGold);
        long exp = Capped(CfgConst.HeroExpId, today.LostFightExp);
        today.LostFightGold += gold;
        today.LostFightExp += exp;

        assets.Grant(player, Amount.Gold(gold), Amount.HeroExp(exp));
        player.Raise(new FightLost());

        long Capped(int id, long had)
        {
            long fallen = loot.Find(amount => amount.Id == id).Val;
            long room = Math.Max(0, TableSet.MostOfLostFights(id, player.Techs.CastleLevel) - had);
            return Math.Min(fallen, room);
        }
    }

    /// <summary>Enters the fight into the player's record. No more kills count than the stage has enemies.</summary>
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

    /// <summary>The automatic fights of today. They are over before a stage that the player can't win yet.</summary>
    static AdventureAutoFight AutoFights(Player player)
    {
        if (player.Progress.Stage < FirstAutoFightStage) return new();

        int used = player.FightsToday.AutoFights;
        int granted = player.Progress.LostInARow >= HopelessAfter ? used : MetaConfig.AutoFightsPerDay;
        int left = player.Progress.KnowsAutoFights ? granted - used : 0;
        return new() { MaxTimes = granted, LeftTimes = left, ExpireTime = NeverExpires };
    }

    static void TellAutoFights(Player player) => player.Send(new AdventureAutoFightNtf { autoFight = AutoFights(player) });

    /// <summary>
    /// A client that finds them open before a fight, and hasn't heard before that none are left, switches them on by itself. So they
    /// open in the first fight, for the player to choose.
    /// </summary>
    static void OfferAutoFights(Player player)
    {
        if (player.Progress.Stage < FirstAutoFightStage || player.Progress.KnowsAutoFights) return;

        player.Progress.KnowsAutoFights = true;
        TellAutoFights(player);
    }
}

/// <summary>The player has won a stage, and is at the next already.</summary>
sealed record StageWon(int Stage) : PlayerEvent;

/// <summary>A fight for a stage, or for a special one, was lost. What it brings all the same is granted.</summary>
sealed record FightLost : PlayerEvent;

/// <summary>A day on which automatic fights were used has ended.</summary>
sealed record AutoFightsRenewed : PlayerEvent;

/// <summary>What is limited by the day.</summary>
sealed class FightsOfDay : DailySection
{
    public long LostFightGold { get; set; }
    public long LostFightExp { get; set; }
    public int AutoFights { get; set; }
}

/// <summary>The last fights whose reports were accepted, by the client's time of the report.</summary>
sealed class BookedFights
{
    /// <summary>More than a client can fight by itself without a connection.</summary>
    const int Kept = 100;

    public List<long> Times { get; set; } = [];

    public bool Knows(long time) => Times.Contains(time);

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
