namespace UI;

// Letters that mention a fight among other things. Pure battle reports have their own window.
public static partial class MailFormatter
{
    const string Victory = "MAIL_mail_battle_headline_succeed";

    static void FormatFighters(MailData mail, MailModule module, SceneObject view)
    {
        ShowFighter(view.Child("Attacker"), module.battleInfo?.atkTroops.FirstOrDefault()?.owner);
        ShowFighter(view.Child("Defender"), module.battleInfo?.defTroops.FirstOrDefault()?.owner);
    }

    static void ShowFighter(SceneObject side, MCBIPlayerInfo? fighter)
    {
        side.Active = fighter != null;
        if (fighter == null) return;

        ReportPortraits.Show(side.Child("Head"), fighter);
        side.Get<Text>("Name").Value = GetBattlePlayerTitle(fighter);
        side.Get<Text>("Level").Value = GetBattlePlayerLv(fighter);
        side.Child("Place").Active = fighter.pos != null;
        if (fighter.pos is { } place) side.Get<PosText>("Place").InitData(place.Units.X, place.Units.Z);
    }

    static void FormatLosses(MailData mail, MailModule module, SceneObject view)
    {
        ShowCasualties(view.Child("Attacker"), module.battleLossInfo?.battleLossBrief?.atk.FirstOrDefault());
        ShowCasualties(view.Child("Defender"), module.battleLossInfo?.battleLossBrief?.def.FirstOrDefault());
    }

    static void ShowCasualties(SceneObject side, MCBLITroopStat? toll)
    {
        side.Active = toll != null;
        if (toll == null) return;

        var lines = toll.typ == OwnerTypePlayerOwner ? GetPlayerCasualties(toll) : GetMonsterCasualties(toll);
        side.Get<Text>("Names").Value = string.Join('\n', lines.Select(line => LocalizationMgr.Get(line.Key)));
        side.Get<Text>("Numbers").Value = string.Join('\n', lines.Select(line => line.Number));
    }

    static (string Key, string Number)[] GetPlayerCasualties(MCBLITroopStat toll) =>
    [
        ("BUFF_war_power_name", $"{toll.combatPower}"),
        ("MAIL_mail_troop_count", $"{toll.total}"),
        ("MAIL_mail_heal_count", $"{toll.cure}"),
        ("MAIL_mail_dead_count", $"{toll.dead}"),
        ("MAIL_mail_minor_wound", $"{toll.minor}"),
        ("MAIL_mail_severe_wound", $"{toll.serious}"),
    ];

    /// <summary>For monsters, only the percentage of killed and wounded is shown.</summary>
    static (string Key, string Number)[] GetMonsterCasualties(MCBLITroopStat toll)
    {
        long hurt = (long)toll.dead + toll.minor + toll.serious;
        return [("MAIL_mail_get_hurt", $"{(toll.total < 1 ? 0 : hurt * 100 / toll.total)}%")];
    }

    static void FormatPrizes(MailData mail, MailModule module, SceneObject view)
    {
        if (module.battleReward is not { } prizes) return;

        ShowPrizes(view.Child("Attacker"), prizes.AttackerState, prizes.AttackerRss, Victory);
        ShowPrizes(view.Child("Defender"), prizes.DefenderState, prizes.DefenderRss, Victory);
    }

    static void FormatFirstPrizes(MailData mail, MailModule module, SceneObject view)
    {
        if (module.firstBloodReward is not { } prizes) return;

        ShowPrizes(view.Child("Attacker"), prizes.AttackerState, prizes.AttackerRss, "MAIL_mail_battle_headline_first_succeed");
        ShowPrizes(view.Child("Defender"), prizes.DefenderState, prizes.DefenderRss, Victory);
    }

    static void ShowPrizes(SceneObject side, BattleResult result, List<TypIDVal> prizes, string victoryKey)
    {
        bool isWon = result == BattleResultWin;
        string titleKey = isWon ? victoryKey : "MAIL_mail_battle_headline_defeated";
        ShowGoods(side, titleKey, isWon, prizes, static amount => PublicFunc.FormatNumber(amount));
    }

    static void FormatSpoils(MailData mail, MailModule module, SceneObject view)
    {
        if (module.plunder is not { } plunder) return;

        ShowSpoils(view.Child("Attacker"), plunder.AttackerState, plunder.AttackerRss);
        ShowSpoils(view.Child("Defender"), plunder.DefenderState, plunder.DefenderRss);
    }

    static void ShowSpoils(SceneObject side, BattleResult result, List<TypIDVal> spoils)
    {
        bool isWon = result == BattleResultWin;
        string titleKey = isWon ? "MAIL_plunder_resources_title" : "MAIL_mail_battle_loss";
        ShowGoods(side, titleKey, isWon, spoils, amount => PublicFunc.FormatNumberThousands(isWon ? amount : -amount));
    }

    static void ShowGoods(SceneObject side, string titleKey, bool isWon, List<TypIDVal> goods, Func<long, string> write)
    {
        var title = side.Get<Text>("Title");
        title.Value = LocalizationMgr.Get(titleKey);
        title.Color = Theme.Color(isWon ? "good" : "bad");
        side.Child("None").Active = goods is [];
        UIHelper.FillList(side.Child("Goods"), goods, (row, item) =>
        {
            var look = RewardLook.Of(item.typ, item.ID);
            look.ShowIcon(row.Get<Image>("Icon"));
            row.Get<Text>("Text").Value = write(item.val);
            row.OnClick(() => look.ShowTip(row.Transform));
        });
    }
}
