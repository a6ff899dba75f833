namespace UI;

// Displays each type of module.
public static partial class MailFormatter
{
    public delegate void DetailFormat(MailData mail, MailModule module, SceneObject view);

    /// <summary>Templates of reports about gathering, which are displayed like ordinary letters.</summary>
    public static readonly HashSet<int> GatherReports = [17111301, 17111302, 17111303, 20000101, 20000102, 20000103];

    /// <summary>Templates of reports that are too old to display.</summary>
    public static readonly HashSet<int> oldBattleReport =
        [17111401, 17111402, 17111403, 17111405, 17111406, 17111407, 17111409, 17111410, 17111411, .. Enumerable.Range(17111413, 21)];

    static readonly int[] scoutSections =
    [
        MailModuleKind.ScoutedPlayer,
        .. Enumerable.Range(MailModuleKind.FirstScoutModule, MailModuleKind.LastScoutModule - MailModuleKind.FirstScoutModule + 1),
    ];

    /// <summary>Display functions for the modules of a letter, by module id. Modules without one are skipped.</summary>
    public static readonly Dictionary<int, DetailFormat> DetailFormatFunctions = new(
        scoutSections.Select(module => KeyValuePair.Create<int, DetailFormat>(module, FormatSection)))
    {
        [MailModuleKind.Text] = FormatText,
        [MailModuleKind.Rewards] = FormatRewards,
        [MailModuleKind.ShownRewards] = FormatRewards,
        [MailModuleKind.Gathered] = FormatGather,
        [MailModuleKind.Fighters] = FormatFighters,
        [MailModuleKind.Losses] = FormatLosses,
        [MailModuleKind.Prizes] = FormatPrizes,
        [MailModuleKind.FirstPrizes] = FormatFirstPrizes,
        [MailModuleKind.Plunder] = FormatSpoils,
        [MailModuleKind.FightDetails] = DetailFormatTypeBattleButton,
        [MailModuleKind.AllianceGathered] = FormatGather,
        [MailModuleKind.WarPlunder] = FormatPlunder,
        [MailModuleKind.WarWeek] = FormatWeekRank,
        [MailModuleKind.Office] = FormatOfficial,
        [MailModuleKind.NestGuard] = FormatNestGuard,
        [MailModuleKind.MonsterRanking] = FormatMonsterRanking,
    };

    public static bool IsScoutSection(int module) => scoutSections.Contains(module);

    static void FormatText(MailData mail, MailModule module, SceneObject view) =>
        ShowText(view, FormatMailText(module.text, mail.title.mailCfgID, TextType.Content), mayLeaveGame: !mail.IsFromPlayer);

    static void ShowText(SceneObject view, string message, bool mayLeaveGame)
    {
        var text = view.Get<SkelnRichText>("lab_describe");
        text.Value = EmojiPacks.Draw(message);
        text.OnHrefClick = (target, id) => MailLinks.Follow(target, id, mayLeaveGame);
    }

    /// <summary>Shows the rewards. Some letters specify a different list for display than the one that can be claimed.</summary>
    static void FormatRewards(MailData mail, MailModule module, SceneObject view)
    {
        bool showsOthers = mail.content.items.Exists(other => other.mailModuleCfgID == MailModuleKind.ShownRewards);
        var rewards = showsOthers ? module.AssetsDisplay?.assetsDisplay : module.reward?.attachment;
        ShowRewards(view, rewards ?? []);
    }

    static void FormatGather(MailData mail, MailModule module, SceneObject view)
    {
        // These reports have no text arguments of their own and use those of the title.
        string message = FormatMailText(mail.content.items[0].text ?? mail.title.headline, mail.title.mailCfgID, TextType.Content);
        var text = view.Get<Text>("ContentText");
        text.Value = message;
        text.SceneObject.Active = message != "";

        var got = module.gather?.got ?? [];
        ShowRewards(view, got);
        view.Child("cont2").Parent!.Active = got is not [];
    }

    static void ShowRewards(SceneObject view, IReadOnlyList<TypIDVal> rewards) =>
        UIHelper.FillList(
            view.Child("cont2/grid_head"), rewards, (cell, reward) => UIItemUtils.SetSingleReward(cell, reward));

    /// <summary>Wires up the buttons for the log and the bonuses of the fight that the letter is about.</summary>
    static void DetailFormatTypeBattleButton(MailData mail, MailModule module, SceneObject view)
    {
        if (module.battleButton is not { } fight) return;

        view.Child("cont/left_cont/left_btn").OnClick(() =>
            PopupManager.I.ShowDialog<UIMailBattleLog>(new UIMailBattleLogData { ReportID = fight.bReportID, mailID = mail.mailID }));
        view.Child("cont/right_cont/right_btn").OnClick(() =>
            PopupManager.I.ShowDialog<UIMailBattleTroopStat>(new UIBattleBuffInfosData
            {
                Atk = fight.atk ?? new(),
                Def = fight.def ?? new(),
                isDefender = fight.atk?.playerName != LPlayer.I.PlayerName,
            }));
    }

    static void FormatSection(MailData mail, MailModule module, SceneObject view) =>
        view.Find<MailSection>().Alive?.ShowInfo(module);

    static void FormatOfficial(MailData mail, MailModule module, SceneObject view)
    {
        if (module.UnionOfficialBuff is not { } office || mail.Template?.LcContent is not { } template) return;

        var position = CH<CUnionPosition>.I(office.official);
        string name = position?.Name ?? "";
        string buffs = string.Join("\n", (position?.Buff ?? []).Select(buff => BuffMgr.GetBuffDescByID(buff.Id, buff.Val)));
        ShowText(view, LocalizationMgr.Format(template.Txt, UIHelper.PlainName(office.name), name, name, buffs), mayLeaveGame: true);
    }
}
