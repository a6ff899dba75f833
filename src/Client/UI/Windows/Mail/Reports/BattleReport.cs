namespace UI;

public enum BattleResultEnum
{
    Win = 1,
    Faild = 2,
    Draw = 3,
    None = 999,
}

/// <summary>What a report tells, from its reader's side.</summary>
public sealed class BattleReport
{
    const int Fight = 17131022, Losses = 17131023, Rewards = 17131024, FirstRewards = 17131025, Plunder = 17131027;

    public required ReportSide Mine { get; init; }
    public required ReportSide Theirs { get; init; }
    public required BattleResultEnum Result { get; init; }
    public required MailContentBattleLossInfo LossInfo { get; init; }

    /// <summary>Whether the reader attacked. Others see it from the side of the player to whom the report was written.</summary>
    public required bool IsAttacker { get; init; }

    /// <summary>What the reader won, or lost as negative amounts. Null when such a fight brings nothing.</summary>
    public required IReadOnlyList<TypIDVal>? Spoils { get; init; }

    public bool IsPVE => !Theirs.IsPlayer;

    /// <summary>Where the defenders stood, in thousandths.</summary>
    public Coord Place
    {
        get
        {
            var defenders = IsAttacker ? Theirs : Mine;
            return defenders.Troops[0].pos ?? defenders.Leader.pos ?? new();
        }
    }

    /// <summary>Null when the letter lacks what a report needs; the log says what.</summary>
    public static BattleReport? Read(MailData mail)
    {
        var modules = mail.content.items.DistinctBy(module => module.mailModuleCfgID).ToDictionary(module => module.mailModuleCfgID);
        if (modules.GetValueOrDefault(Fight)?.battleInfo is not { atkTroops: [_, ..], defTroops: [_, ..] } fight)
            return Refuse("nobody who fights");
        if (modules.GetValueOrDefault(Losses)?.battleLossInfo is not { battleLossBrief: { } losses } lossInfo)
            return Refuse("no losses");

        ReportSide attackers = new(fight.atkTroops, losses.atk, lossInfo.battleLossDetail?.atkPlayersLose ?? []);
        ReportSide defenders = new(fight.defTroops, losses.def, lossInfo.battleLossDetail?.defPlayersLose ?? []);
        bool isAttacker = IsOnAttackersSide(mail, fight);
        var (mine, theirs) = isAttacker ? (attackers, defenders) : (defenders, attackers);
        if (mine.Stats is []) return Refuse("no losses of the reader's side");

        var result = ResultOf(mail, fight);
        return new()
        {
            Mine = mine,
            Theirs = theirs,
            IsAttacker = isAttacker,
            Result = result,
            LossInfo = lossInfo,
            Spoils = theirs.IsPlayer ? Plundered()
                : result == BattleResultEnum.Win ? Won()
                : null,
        };

        IReadOnlyList<TypIDVal> Plundered()
        {
            var plunder = modules.GetValueOrDefault(Plunder)?.plunder;
            var taken = (isAttacker ? plunder?.AttackerRss : plunder?.DefenderRss) ?? [];

            return result == BattleResultEnum.Win
                ? taken
                : [.. taken.Select(loss => new TypIDVal { typ = loss.typ, ID = loss.ID, val = -loss.val })];
        }

        IReadOnlyList<TypIDVal> Won()
        {
            if (modules.GetValueOrDefault(Rewards)?.battleReward is { } rewards)
                return isAttacker ? rewards.AttackerRss : rewards.DefenderRss;
            if (modules.GetValueOrDefault(FirstRewards)?.firstBloodReward is { } first)
                return isAttacker ? first.AttackerRss : first.DefenderRss;
            return [];
        }

        BattleReport? Refuse(string lack)
        {
            D.Error("The battle report {0} holds {1}.", mail.mailID, lack);
            return null;
        }
    }

    /// <summary>The line for those with whom the report is shared: against whom it was, and how it ended.</summary>
    public static string Headline(MailData mail)
    {
        var module = mail.content.items.Find(module => module.mailModuleCfgID == Fight);
        if (module?.battleInfo is not { atkTroops: [_, ..], defTroops: [_, ..] } fight) return "";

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

    static bool IsOnAttackersSide(MailData mail, MailContentBattleInfo fight)
    {
        if (fight.defTroops.Exists(IsOwn)) return false;
        if (fight.atkTroops.Exists(IsOwn)) return true;

        // The letter tells how the fight ended for the attackers, and how for its reader.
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

    /// <summary>Whether soldiers of this kind have the better of the others.</summary>
    public static bool Restrains(int kind, int other)
    {
        int[] percent = kind switch
        {
            1 => MetaConfig.battle_restrict1,
            2 => MetaConfig.battle_restrict2,
            3 => MetaConfig.battle_restrict3,
            4 => MetaConfig.battle_restrict4,
            _ => [],
        };
        return percent.ElementAtOrDefault(other - 1) > 100;
    }
}
