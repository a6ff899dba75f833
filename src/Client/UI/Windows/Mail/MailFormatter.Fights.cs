namespace UI;

// Letters that tell of a fight among other things. A report about nothing else has a window of its own.
public static partial class MailFormatter
{
    static readonly string[] tollKeys =
    [
        "BUFF_war_power_name", "MAIL_mail_troop_count", "MAIL_mail_heal_count", "MAIL_mail_dead_count", "MAIL_mail_minor_wound",
        "MAIL_mail_severe_wound",
    ];

    static void FormatFighters(MailData mail, MailModule module, SceneObject view)
    {
        ShowFighter(view.Child("Attacker"), module.battleInfo?.atkTroops.FirstOrDefault()?.owner);
        ShowFighter(view.Child("Defender"), module.battleInfo?.defTroops.FirstOrDefault()?.owner);
    }

    static void ShowFighter(SceneObject side, MCBIPlayerInfo? fighter)
    {
        side.Active = fighter != null;
        if (fighter == null) return;

        ReportFaces.Show(side.Child("Head"), fighter);
        side.Get<Text>("Name").Value = GetBattlePlayerTitle(fighter);
        side.Get<Text>("Level").Value = GetBattlePlayerLv(fighter);
        side.Child("Place").Active = fighter.pos != null;
        if (fighter.pos is { } place) side.Get<PosText>("Place").InitData(place.Units.X, place.Units.Z);
    }

    static void FormatLosses(MailData mail, MailModule module, SceneObject view)
    {
        ShowToll(view.Child("Attacker"), module.battleLossInfo?.battleLossBrief?.atk.FirstOrDefault());
        ShowToll(view.Child("Defender"), module.battleLossInfo?.battleLossBrief?.def.FirstOrDefault());
    }

    /// <summary>Of monsters nobody counts more than how many are hurt.</summary>
    static void ShowToll(SceneObject side, MCBLITroopStat? toll)
    {
        side.Active = toll != null;
        if (toll == null) return;

        bool isPlayer = toll.typ == OwnerTypePlayerOwner;
        long hurt = (long)toll.dead + toll.minor + toll.serious;
        long[] counts = [toll.combatPower, toll.total, toll.cure, toll.dead, toll.minor, toll.serious];
        var lines = isPlayer
            ? tollKeys.Zip(counts, (key, count) => (key, $"{count}"))
            : [("MAIL_mail_get_hurt", $"{(toll.total < 1 ? 0 : hurt * 100 / toll.total)}%")];
        side.Get<Text>("Names").Value = string.Join('\n', lines.Select(line => LocalizationMgr.Get(line.Item1)));
        side.Get<Text>("Numbers").Value = string.Join('\n', lines.Select(line => line.Item2));
    }

    static void FormatPrizes(MailData mail, MailModule module, SceneObject view)
    {
        if (module.battleReward is { } prizes)
            ShowPrizes(view, prizes.AttackerState, prizes.AttackerRss, prizes.DefenderState, prizes.DefenderRss);
    }

    static void FormatFirstPrizes(MailData mail, MailModule module, SceneObject view)
    {
        if (module.firstBloodReward is { } prizes)
        {
            ShowPrizes(
                view, prizes.AttackerState, prizes.AttackerRss, prizes.DefenderState, prizes.DefenderRss,
                "MAIL_mail_battle_headline_first_succeed");
        }
    }

    static void ShowPrizes(
        SceneObject view, BattleResult attack, List<TypIDVal> won, BattleResult defence, List<TypIDVal> kept,
        string victory = "MAIL_mail_battle_headline_succeed")
    {
        Show("Attacker", attack, won, victory);
        Show("Defender", defence, kept, "MAIL_mail_battle_headline_succeed");

        void Show(string side, BattleResult result, List<TypIDVal> prizes, string title)
        {
            bool isWon = result == BattleResultWin;
            ShowGoods(view.Child(side), isWon ? title : "MAIL_mail_battle_headline_defeated", isWon, prizes);
        }
    }

    static void FormatSpoils(MailData mail, MailModule module, SceneObject view)
    {
        if (module.plunder is not { } plunder) return;

        Show("Attacker", plunder.AttackerState, plunder.AttackerRss);
        Show("Defender", plunder.DefenderState, plunder.DefenderRss);

        void Show(string side, BattleResult result, List<TypIDVal> spoils)
        {
            bool isWon = result == BattleResultWin;
            ShowGoods(view.Child(side), isWon ? "MAIL_plunder_resources_title" : "MAIL_mail_battle_loss", isWon, spoils, isWon ? "" : "-");
        }
    }

    /// <param name="sign">Stands before the amounts.</param>
    static void ShowGoods(SceneObject side, string titleKey, bool isWon, List<TypIDVal> goods, string sign = "")
    {
        var title = side.Get<Text>("Title");
        title.Value = LocalizationMgr.Get(titleKey);
        title.Color = Theme.Color(isWon ? "good" : "bad");
        side.Child("None").Active = goods is [];
        UIHelper.FillList(side.Child("Goods"), goods, (row, gain) =>
        {
            var look = RewardLook.Of(gain.typ, gain.ID);
            look.ShowIcon(row.Get<Image>("Icon"));
            row.Get<Text>("Text").Value = sign + UIStringUtils.ExchangeValue(gain.val);
            row.OnClick(() => look.ShowTip(row.Transform));
        });
    }
}
