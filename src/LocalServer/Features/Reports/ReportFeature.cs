namespace LocalServer;

/// <summary>Sends players reports of their fights, and keeps the records for those who want to read the detailed log.</summary>
sealed class ReportFeature(World world, MailFeature mail, CityFeature cities)
{
    /// <summary>Modules of the letter with a report.</summary>
    const int FightModule = 17131022, LossModule = 17131023, SpoilsModule = 17131024, PlunderModule = 17131027;

    /// <summary>Sends a report to a player who has fought, or whose alliance has.</summary>
    /// <param name="template">One of <see cref="ReportTemplate"/>.</param>
    /// <param name="other">The opponent or target that the letter names.</param>
    /// <param name="fight">Null if the fight began in an earlier version, without reports. Nothing is sent then.</param>
    /// <param name="spoils">What the attackers took. For members of a rally, this is their own share.</param>
    /// <param name="building">The building that was fought for, if the letter names it.</param>
    /// <param name="losses">What the defender has lost, if that is more than the spoils.</param>
    public void SendReport(
        Player reader, int template, LetterArg other, FightRecord? fight, IReadOnlyCollection<Amount> spoils, LetterArg? building = null,
        IReadOnlyCollection<Amount>? losses = null)
    {
        if (fight == null) return;

        // If an alliance's building is attacked, members who weren't in the fight may get a report, too.
        bool hasFought = fight.Attackers.Concat(fight.Defenders).Any(troop => troop.Info.owner.playerID == reader.Id);
        if (hasFought) reader.Raise(new FoughtOnMap(fight));

        fight = SaveRecord(reader, fight);
        List<LetterArg> args = [other, PositionToShow(reader, fight)];
        if (building is { } name) args.Add(name);
        mail.Send(reader, fight.IsDraw ? ReportTemplate.BattleDrawn : template, args, report:
        [
            new() { mailModuleCfgID = FightModule, battleInfo = Sides(reader, fight) },
            new() { mailModuleCfgID = LossModule, battleLossInfo = Losses(fight) },
            SpoilsOf(fight, spoils, losses ?? spoils),
        ]);
    }

    /// <summary>Returns the module with the spoils and, for a fight between people, what the defender has lost.</summary>
    static MailModule SpoilsOf(FightRecord fight, IReadOnlyCollection<Amount> won, IReadOnlyCollection<Amount> lost)
    {
        var result = fight.AttackerWins ? BattleResultWin : BattleResultDead;
        if (fight.IsHunt)
        {
            var reward = new MailContentBattleRewardShow { AttackerState = result, AttackerRss = [.. won] };
            return new() { mailModuleCfgID = SpoilsModule, battleReward = reward };
        }

        var plunder = new MailContentPlunder { AttackerState = result, AttackerRss = [.. won], DefenderRss = [.. lost] };
        return new() { mailModuleCfgID = PlunderModule, plunder = plunder };
    }

    /// <summary>
    /// Returns the place to which the letter leads. This is where the fight was but, for players who were attacked at home, where the
    /// attacker lives.
    /// </summary>
    Coord PositionToShow(Player reader, FightRecord fight)
    {
        var place = fight.Defenders[0].Info.pos;
        bool isAtHome = cities.PositionOf(reader.Id)?.DistanceTo(place) < 1;
        return isAtHome ? fight.Attackers[0].Info.owner.pos : place;
    }

    /// <summary>Sends a letter to every player who helped to defend an ally's city. It leads to the detailed log of the fight.</summary>
    /// <param name="fight">Null if the fight began in an earlier version, without reports. Nothing is sent then.</param>
    public void SendHelperReports(FightRecord? fight, string attacker)
    {
        if (fight == null) return;

        int template = fight.AttackerWins ? ReportTemplate.HelpedInVain : ReportTemplate.HelpedToDefend;
        var host = fight.Defenders[0].Info;
        foreach (var troop in fight.Defenders.Skip(1))
        {
            if (world.TryFindPlayer(troop.Info.owner.playerID) is not { } helper) continue;

            helper.Raise(new FoughtOnMap(fight));
            var logButton = CreateLogButton(SaveRecord(helper, fight));
            LetterArg[] args = [host.owner.playerName, host.pos, attacker, troop.Lost];
            mail.Send(
                helper, template, args, report: new MailModule { mailModuleCfgID = MailFeature.StoryModule, battleButton = logButton });
        }
    }

    public BReportLogAck GetFightLog(Player player, BReportLogReq request) =>
        player.Stories.Kept.Find(fight => fight.Id == request.ID) is { } fight
            ? new() { log = FightLog.Of(fight) }
            : new() { errCode = ErrCodeBReportLogCannotFound };

    /// <summary>Stores a record, and removes those to which no letter leads any more. Returns the record with its id.</summary>
    static FightRecord SaveRecord(Player reader, FightRecord fight)
    {
        var referencedIds = reader.Mailbox.Letters.SelectMany(letter => letter.content.items).Select(RecordIdIn).ToHashSet();
        reader.Stories.Kept.RemoveAll(story => !referencedIds.Contains(story.Id));
        return reader.Stories.Keep(fight);
    }

    /// <summary>Returns the id of the record to which a module of a letter leads; 0 for none.</summary>
    static long RecordIdIn(MailModule part) => (part.battleButton ?? part.battleLossInfo?.battleLossDetail?.buff)?.bReportID ?? 0;

    static MailContentBattleInfo Sides(Player reader, FightRecord fight)
    {
        bool isAttacker = fight.Attackers.Any(troop => troop.Info.owner.playerID == reader.Id);
        return new()
        {
            atkTroops = [.. fight.Attackers.Select(troop => troop.Info)],
            defTroops = [.. fight.Defenders.Select(troop => troop.Info)],
            win = isAttacker == fight.AttackerWins,
        };
    }

    static MailContentBattleLossInfo Losses(FightRecord fight) => new()
    {
        battleLossBrief = new()
        {
            atk = [.. fight.Attackers.Select(troop => Brief(troop, attacks: true))],
            def = [.. fight.Defenders.Select(troop => Brief(troop, attacks: false))],
        },
        battleLossDetail = new()
        {
            atkPlayersLose = [.. fight.Attackers.Select(Detail)],
            defPlayersLose = [.. fight.Defenders.Select(Detail)],
            buff = CreateLogButton(fight),
        },
    };

    static MailContentBattleButton CreateLogButton(FightRecord fight) =>
        new() { atk = Bonuses(fight.Attackers[0]), def = Bonuses(fight.Defenders[0]), bReportID = fight.Id };

    static MCBLITroopStat Brief(FightTroop troop, bool attacks) => new()
    {
        typ = troop.Info.owner.typ,
        power = troop.Info.power,
        combatPower = troop.Info.combatPower,
        total = troop.Total,
        dead = troop.Soldiers.Sum(kind => kind.dead),
        minor = troop.Soldiers.Sum(kind => kind.minor),
        left = troop.Left,
        isAttack = attacks,
    };

    static PlayerLoseDetail Detail(FightTroop troop) =>
        new() { player = troop.Info.owner, soldiers = [.. troop.Soldiers], Dam = troop.Damage };

    static MCBBBuffInfo Bonuses(FightTroop troop) => new()
    {
        typ = troop.Info.owner.typ,
        npcTroopCfgID = troop.Info.owner.npcTroopCfgID,
        unionName = troop.Info.owner.unionName,
        playerName = troop.Info.owner.playerName,
        icon = troop.Info.owner.icon,
        heros = [.. troop.Info.heroes],
        buffs = [.. troop.Bonuses],
    };
}

[SavedApart]
sealed class Stories
{
    /// <summary>Oldest first.</summary>
    public List<FightRecord> Kept { get; } = [];

    /// <summary>Number of records that were ever stored.</summary>
    public long Count { get; set; }

    /// <summary>Stores a record, and returns it with its id.</summary>
    public FightRecord Keep(FightRecord fight)
    {
        fight = fight with { Id = ++Count };
        Kept.Add(fight);
        return fight;
    }
}

static class StorySection
{
    extension(Player player)
    {
        public Stories Stories => player.Section<Stories>();
    }
}
