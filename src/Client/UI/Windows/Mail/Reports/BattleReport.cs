namespace UI;

public enum BattleResultEnum
{
    Win = 1,
    Faild = 2,
    Draw = 3,
    None = 999,
}

/// <summary>Contents of a battle report from the reader's point of view.</summary>
public sealed class BattleReport
{
    public required ReportSide Mine { get; init; }
    public required ReportSide Theirs { get; init; }
    public required BattleResultEnum Result { get; init; }
    public required MailContentBattleLossInfo LossInfo { get; init; }

    /// <summary>Whether the reader was on the attackers' side. For anyone not involved, the addressee of the report counts.</summary>
    public required bool IsAttacker { get; init; }

    /// <summary>The reader's gains, or negative amounts for losses. Null if monsters weren't defeated.</summary>
    public required IReadOnlyList<TypIDVal>? Spoils { get; init; }

    public bool IsPVE => !Theirs.IsPlayer;

    /// <summary>Location of the defenders, in thousandths.</summary>
    public Coord Place => PositionOf((IsAttacker ? Theirs : Mine).Troops[0]) ?? new();

    /// <summary>Reads a report. Returns null if the letter lacks required data, and logs what is missing.</summary>
    public static BattleReport? Read(MailData mail)
    {
        var modules = mail.content.items.DistinctBy(module => module.mailModuleCfgID).ToDictionary(module => module.mailModuleCfgID);
        if (modules.GetValueOrDefault(MailModuleKind.Fighters)?.battleInfo is not { atkTroops: [_, ..], defTroops: [_, ..] } fight)
            return LogMissing("no fighters");
        if (modules.GetValueOrDefault(MailModuleKind.Losses)?.battleLossInfo is not { battleLossBrief: { } losses } lossInfo)
            return LogMissing("no losses");

        ReportSide attackers = new(fight.atkTroops, losses.atk, lossInfo.battleLossDetail?.atkPlayersLose ?? []);
        ReportSide defenders = new(fight.defTroops, losses.def, lossInfo.battleLossDetail?.defPlayersLose ?? []);
        bool isAttacker = IsOnAttackersSide(mail, fight);
        var (mine, theirs) = isAttacker ? (attackers, defenders) : (defenders, attackers);
        if (mine.Stats is []) return LogMissing("no losses for the reader's side");

        var result = ResultOf(mail, fight);
        bool isWon = result == BattleResultEnum.Win;
        return new()
        {
            Mine = mine,
            Theirs = theirs,
            IsAttacker = isAttacker,
            Result = result,
            LossInfo = lossInfo,
            Spoils = theirs.IsPlayer ? PlunderOf(modules, isAttacker, isWon)
                : isWon ? PrizesOf(modules, isAttacker)
                : null,
        };

        BattleReport? LogMissing(string lack)
        {
            D.Error("The battle report {0} contains {1}.", mail.mailID, lack);
            return null;
        }
    }

    /// <summary>Location of the fight, in thousandths; null if the letter doesn't contain it.</summary>
    public static Coord? FightPositionOf(MailData mail) => FightIn(mail)?.defTroops is [var defender, ..] ? PositionOf(defender) : null;

    /// <summary>One-line summary for sharing the report, with the opponent and the result.</summary>
    public static string Headline(MailData mail)
    {
        if (FightIn(mail) is not { atkTroops: [_, ..], defTroops: [_, ..] } fight) return "";

        string resultKey = ResultOf(mail, fight) switch
        {
            BattleResultEnum.Win => "MAIL_mail_battle_headline_succeed01",
            BattleResultEnum.Draw => "Battle_headline_drawn",
            _ => "MAIL_mail_battle_headline_defeated01",
        };

        bool isAttacker = IsOnAttackersSide(mail, fight);
        var enemy = (isAttacker ? fight.defTroops : fight.atkTroops)[0];
        string name = MailFormatter.GetHisBattlePlayerTitle(enemy.owner ?? new(), isNeedUnionNickColor: false);
        if (isAttacker && enemy is { owner.typ: OwnerTypeNpcOwner, heroes: [var leader, ..] })
            name = $"{LocalizationMgr.Format("MAIL_radar_player_level", leader.lv)} {name}";

        return LocalizationMgr.Format("Battle_Report_Share_Desc", name, LocalizationMgr.Get(resultKey));
    }

    static MailContentBattleInfo? FightIn(MailData mail) =>
        mail.content.items.Find(module => module.mailModuleCfgID == MailModuleKind.Fighters)?.battleInfo;

    static Coord? PositionOf(MCBITroopInfo troop) => troop.pos ?? troop.owner?.pos;

    static bool IsOnAttackersSide(MailData mail, MailContentBattleInfo fight)
    {
        if (fight.defTroops.Exists(IsOwn)) return false;
        if (fight.atkTroops.Exists(IsOwn)) return true;

        // The letter contains the result for the attackers and the result for its addressee.
        var attackersResult = mail.content.items.Select(module =>
            module.plunder?.AttackerState ?? module.battleReward?.AttackerState ?? module.firstBloodReward?.AttackerState)
            .FirstOrDefault(state => state is BattleResultWin or BattleResultDead);
        if (attackersResult == null) return true;

        bool haveAttackersWon = attackersResult == BattleResultWin;
        return haveAttackersWon == fight.win;

        static bool IsOwn(MCBITroopInfo troop) => troop.owner?.playerID == LPlayer.I.PlayerID;
    }

    static BattleResultEnum ResultOf(MailData mail, MailContentBattleInfo fight) =>
        MetaConfig.Battle_Report_Draw_IDGroup.Contains(mail.title.mailCfgID) ? BattleResultEnum.Draw
        : fight.win ? BattleResultEnum.Win
        : BattleResultEnum.Faild;

    /// <summary>Resources plundered between players. The amounts are negative for the loser.</summary>
    static IReadOnlyList<TypIDVal> PlunderOf(Dictionary<int, MailModule> modules, bool isAttacker, bool isWon)
    {
        var plunder = modules.GetValueOrDefault(MailModuleKind.Plunder)?.plunder;
        var loot = OwnShare(isAttacker, plunder?.AttackerRss, plunder?.DefenderRss);
        return isWon ? loot : [.. loot.Select(loss => new TypIDVal { typ = loss.typ, ID = loss.ID, val = -loss.val })];
    }

    /// <summary>Rewards for defeating monsters.</summary>
    static IReadOnlyList<TypIDVal> PrizesOf(Dictionary<int, MailModule> modules, bool isAttacker)
    {
        if (modules.GetValueOrDefault(MailModuleKind.Prizes)?.battleReward is { } prizes)
            return OwnShare(isAttacker, prizes.AttackerRss, prizes.DefenderRss);

        var first = modules.GetValueOrDefault(MailModuleKind.FirstPrizes)?.firstBloodReward;
        return OwnShare(isAttacker, first?.AttackerRss, first?.DefenderRss);
    }

    static List<TypIDVal> OwnShare(bool isAttacker, List<TypIDVal>? attackers, List<TypIDVal>? defenders) =>
        (isAttacker ? attackers : defenders) ?? [];
}
