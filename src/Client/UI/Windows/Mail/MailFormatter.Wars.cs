namespace UI;

// Letters about the alliance's wars, nest guards and summoned monsters.
public static partial class MailFormatter
{
    const int MaxListedPlayers = 5;

    /// <summary>Colour of the player's own name.</summary>
    static readonly Color ownNameColor = Color.Parse("#47CF57");

    static void FormatPlunder(MailData mail, MailModule module, SceneObject view)
    {
        if (module.UnionWarPlunder is { } war)
            ShowWar(mail, view, UIHelper.PlainName(war.union?.name), war.top5, war.self);
    }

    static void FormatWeekRank(MailData mail, MailModule module, SceneObject view)
    {
        if (module.UnionWarCarveUp is { } war) ShowWar(mail, view, Short(war.total), war.top5, war.self);
    }

    /// <summary>
    /// Shows the result of a war. The template contains four text keys: heading, line for each of the top five, the reader's score, and
    /// their gold.
    /// </summary>
    static void ShowWar(MailData mail, SceneObject view, string heading, List<UnionWarPlayerInfo> best, UnionWarPlayerInfo? self)
    {
        string[] keys = (mail.Template?.LcContent?.Txt ?? "").Split(',');
        var text = view.Get<Text>("ContentText");
        text.SceneObject.Active = keys.Length == 4;
        if (keys is not [var headingKey, var fighterKey, var scoreKey, var goldKey]) return;

        var lines = Enumerable.Range(0, MaxListedPlayers).Select(place => "    " + LineOf(best.ElementAtOrDefault(place)));
        text.Value = string.Join("\n",
        [
            LocalizationMgr.Format(headingKey, heading),
            "",
            .. lines,
            "",
            LocalizationMgr.Format(scoreKey, Short(self?.point ?? 0), $"{(self?.rate ?? 0) * 100:F2}"),
            LocalizationMgr.Format(goldKey, Short(self?.gold ?? 0)),
        ]);

        string LineOf(UnionWarPlayerInfo? player) => player == null
            ? "---"
            : LocalizationMgr.Format(fighterKey, UIHelper.PlainName(player.head?.name), Short(player.point), Short(player.gold));
    }

    static void FormatNestGuard(MailData mail, MailModule module, SceneObject view)
    {
        if (module.NestGuard is not { } nest) return;

        if (nest.killer is { } killer) ShowLastBlow(view.Child("Item"), killer);

        // There is no ranking until the guard has been defeated.
        bool hasRanking = nest.rank != null;
        view.Child("ranks").Active = hasRanking;
        view.Child("list").Active = hasRanking;

        bool hasOwnPlace = nest.rank?.self != null;
        view.Child("own").Active = hasOwnPlace;
        view.Child("myself").Active = hasOwnPlace;
        if (nest.rank is not { } ranking) return;

        UIHelper.FillList(view.Child("list/Viewport/Content"), ranking.top10, (row, fighter) => ShowGuardFighter(row, fighter, nest.lv));
        if (ranking.self != null) ShowGuardFighter(view.Child("myself/Item"), ranking.self, nest.lv);
    }

    static void ShowLastBlow(SceneObject row, NestGuardKillerModule killer)
    {
        ShowFighter(row, killer.killer);
        row.Get<Text>("Attack/Num").Value = $"-{killer.val}";

        var limit = row.Get<Text>("overTimesTx");
        limit.SceneObject.Active = killer.overTimes;
        row.Child("scroll").Active = !killer.overTimes;
        if (killer.overTimes)
            limit.Value = LocalizationMgr.Format("Nest_Guard_text_24", MetaConfig.Monster_Kill_Reward_Daily_Limit);
        else
            ShowRewardRow(row, MetaConfig.Monster_Kill_Reward);
    }

    static void ShowGuardFighter(SceneObject row, NestGuardRankPlayer player, int level)
    {
        ShowFighter(row, player.head);
        row.Get<Text>("Rank_num").Value = $"{player.rank}";
        row.Get<Text>("Attack/Num").Value = $"-{player.val}";

        if (TableSet.Current.GuardBandOf(level, player.rank) is { } band) ShowRewardRow(row, band.Reward);
    }

    static void ShowFighter(SceneObject row, UnifyPlayerHead? head)
    {
        row.Get<Text>("name").Value = UIHelper.PlainName(head?.name);
        new PlayerIconWidget(row.Child("Head_q5")).InitData(head);
    }

    static void ShowRewardRow(SceneObject row, int rewardId)
    {
        var rewards = CH<CReward>.I(rewardId)?.View ?? [];
        UIHelper.FillList(row.Child("scroll/mask/Content"), rewards, (cell, reward) => UIItemNewUtils.SetData(cell, reward));
    }

    static void FormatMonsterRanking(MailData mail, MailModule module, SceneObject view)
    {
        if (module.summonMonsterRewardShow is not { } fight) return;

        var list = view.Child("list");
        var arrow = view.Child("title_di/button");
        Fold(isOpen: true);
        arrow.OnClick(() => Fold(!list.Active));

        // Swap the player with the first entry.
        var players = fight.playerShowList.ToList();
        int own = players.FindIndex(player => player.playerID == LPlayer.I.PlayerID);
        if (own > 0) (players[0], players[own]) = (players[own], players[0]);
        UIHelper.FillList(
            view.Child("list/Viewport/Content"), players, (row, player) => ShowMonsterFighter(row, player, fight.npcCfgID));

        void Fold(bool isOpen)
        {
            list.Active = isOpen;
            arrow.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, isOpen ? MathF.PI / 2 : 0);
        }
    }

    static void ShowMonsterFighter(SceneObject row, SummonMonsterPlayerShow player, int npc)
    {
        ShowFighter(row, player.brief);
        row.Get<Text>("name").Color = player.playerID == LPlayer.I.PlayerID ? ownNameColor : Color.White;
        UIHelper.FillList(row.Child("scroll/mask/Content"), player.attachment, (cell, reward) => UIItemNewUtils.SetData(cell, reward));
        ShowEra(row.Child("banner"), player.eraID, npc);
    }

    /// <summary>Shows the name of the player's era on the banner. Clicking it explains the era's bonus for the rewards.</summary>
    static void ShowEra(SceneObject banner, int eraId, int npc)
    {
        UIMgr.HideAllChilds(banner);
        if (CH<CChapterReward>.I(eraId) is not { } era) return;

        var shown = banner.Child(era.Star switch { <= 1 => "green", 2 => "bule", 3 => "purple", _ => "orange" });
        string name = LocalizationMgr.Get(era.ChapterName);
        shown.Active = true;
        shown.Get<Text>("Text").Value = name;

        var drop = TableSet.Current.SummonedPrizes(npc, eraId).FirstOrDefault();
        string item = drop == null ? "" : RewardLook.Of(drop.Typ, drop.Id).Name;
        string text = LocalizationMgr.Format("Mail_Call_Boss_Double_Age", name, item, drop?.Val ?? 0);
        banner.OnClick(() => UIBubbleTipsMgr.I.ShowLine(text, banner.Transform));
    }

    static string Short(double amount) => UIStringUtils.ExchangeValue(amount);
}
