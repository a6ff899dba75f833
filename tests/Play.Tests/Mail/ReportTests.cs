using ReportFeature = LocalServer.ReportFeature;

namespace Testing;

/// <summary>Reports about fights and scouts.</summary>
public sealed class ReportTests
{
    const string Page = "Scroll View/Viewport/Content/", Figures = Page + "Mail_Report_Combat_Data/";

    static readonly Coord place = new() { X = 412_000, Z = 733_000 };

    /// <summary>Returns the record of a fight between the first line-up and a monster of this level.</summary>
    static FightRecord Hunt(PlayDriver game, int level, out FightOutcome outcome)
    {
        MessageMgr.Send(new NewMapCityReq());
        game.Within(5, () => game.Player.City.Place != null);
        var troop = game.Player.Lineups.All[0];
        long now = game.Player.NowMilliseconds;
        var monster = new NpcTroopInfo
        {
            npcTroopID = 13330001,
            level = level,
            power = 350 * level,
            combatPower = 350 * level,
            soldiers = [new() { cfgID = 10_000 + level, curNum = 100 + 10 * level, maxNum = 100 + 10 * level }],
            heros = [new() { cfgID = 1005002, star = 1, level = level }],
        };
        var hunter = game.Feature<FighterFeature>().Describe(game.Player, troop, place, now);
        var prey = FighterFeature.Describe(monster, FightSide.OfMonster(monster.power, 1), place);
        outcome = MapFight.Decide(hunter.Side, prey.Side, .5);
        return FightRecord.Of(hunter, prey, outcome);
    }

    static void Open(PlayDriver game, int count)
    {
        LMail.I.MailBoxListReq();
        game.Within(5, () => LMail.I.GetMailBoxCacheController(MailBoxTypeFoldReport)!.NumLocalMail == count);
        UIMail.OpenMail(LMail.I.GetMailBoxCacheController(MailBoxTypeFoldReport)!.Mails[0]);
        game.Seconds(4); // until the toast has gone
    }

    [Fact]
    public void A_report_its_losses_and_its_fight_log_show_the_same_numbers() => Play.AtStage(9, game =>
    {
        var fight = Hunt(game, level: 1, out var outcome);
        Assert.True(outcome.AttackerWins);
        game.Feature<ReportFeature>().SendReport(game.Player, ReportTemplate.MonsterWon, "Poachers", fight, [Amount.Gold(15)]);
        Open(game, 1);

        int total = fight.Attackers[0].Total, left = fight.Attackers[0].Left;
        Assert.Equal(
            (total, left), (int.Parse(game.Text(Figures + "InfoTotal/oneself")), int.Parse(game.Text(Figures + "InfoLeft/oneself"))));
        Assert.Equal(110, int.Parse(game.Text(Figures + "InfoTotal/rival")));
        Assert.Equal(LPlayer.I.PlayerName, game.Text(Page + "Mail_Report_Info/Left/line/name"));
        Tour.Add("report-won");

        game.Click("BtnDetail");
        game.Seconds(1);
        Tour.Add("report-losses");
        game.Back();
        game.Seconds(1);
        game.Click("BtnBuff");
        game.Seconds(1);
        Tour.Add("report-bonuses");
        game.Back();
        game.Seconds(1);

        game.Click("BtnLog");
        game.Seconds(2);
        Tour.Add("report-story");
        var story = FightLog.Of(game.Player.Stories.Kept[0]);
        Assert.Equal(left, story.battleEnd.args[^1].i32v);
        Assert.Equal(total - left,
            story.roundLogs.Where(line => line.typ == BlogType.BRlogTypeDmg && line.args[0].i32v == 101).Sum(line => line.args[^1].i32v));
    }, window: true);

    [Fact]
    public void The_report_of_a_rally_lists_only_each_players_own_soldiers() => Play.AtStage(9, game =>
    {
        var hunt = Hunt(game, level: 1, out _);
        var own = hunt.Attackers[0];
        var friend = own with { Soldiers = [new() { cfgID = 10_001, maxNum = 40 }] };
        game.Feature<ReportFeature>()
            .SendReport(game.Player, ReportTemplate.MonsterWon, "Poachers", hunt with { Attackers = [own, friend, friend] },
                [Amount.Gold(15)]);
        Open(game, 1);
        game.Click("BtnDetail");
        game.Seconds(1);
        Tour.Add("report-rally-losses");

        var kinds = Enumerable.Range(0, 3).Select(player => game.All($"itemMe/TotalInfoRoot/{player}/Kind(Clone)").Length);
        Assert.Equal([own.Soldiers.Count, 1, 1], kinds);
    }, window: true);

    [Fact]
    public void A_report_open_beside_its_folder_is_highlighted_there() => Play.AtStage(9, game =>
    {
        const string mark = "childitem(Clone)/chosen";

        game.Resize(1920, 1080);
        game.UntilHud();
        game.Feature<ReportFeature>()
            .SendReport(game.Player, ReportTemplate.MonsterWon, "Poachers", Hunt(game, level: 1, out _), [Amount.Gold(15)]);
        LMail.I.MailBoxListReq();
        game.Within(5, () => LMail.I.GetMailBoxCacheController(MailBoxTypeFoldReport)!.NumLocalMail == 1);
        PopupManager.I.ShowLayer<UIMail>();
        game.Click("tabs/tab3");
        game.Click("Viewport/Content/item");
        game.Seconds(1);
        Assert.False(game.IsShown(mark));

        game.Click("childitem(Clone)");
        game.WaitFor<UIMailBattleReport>();
        game.Seconds(1);
        Tour.Add("wide-report");
        Assert.True(game.IsShown(mark));

        game.Back();
        game.Seconds(1);
        Assert.False(game.IsShown(mark));
    }, window: true);

    [Fact]
    public void A_report_is_shared_with_the_alliance_and_read_from_its_chat() => Play.AtStage(18, game =>
    {
        const string Card = "cont_right_head(Clone)/sp_qipao/contentTypes/coordShareContent";

        game.UntilHud();
        game.Feature<ReportFeature>()
            .SendReport(game.Player, ReportTemplate.MonsterWon, "Poachers", Hunt(game, level: 1, out _), [Amount.Gold(15)]);
        Open(game, 1);
        var letter = LMail.I.GetMailBoxCacheController(MailBoxTypeFoldReport)!.Mails[0];

        // Without an alliance, the button opens the page for joining one.
        game.ChooseName();
        game.Click("Root/Share");
        game.Within(5, () => game.IsShown("middle/JoinAllicenBtn"));

        LAllianceMgr.I.JoinUnionReq(game.Feature<NeighbourFeature>().All.First(neighbour => neighbour.Alliance != null).Alliance!.Id);
        game.Within(20, () => LPlayer.I.IsPlayerInUnion() && LChatRoomMgr.I.IsRoomConnected(LChatRoomMgr.I.SelfUnionChatRoomID));
        game.Seconds(2);
        UIMail.OpenMail(letter);
        game.Seconds(2);
        string soldiers = game.Text(Figures + "InfoTotal/oneself");
        game.Click("Root/Share");
        game.Within(10, () => LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.SelfUnionChatRoomID!).Any(line => line.isSelfSend));
        PopupManager.I.ClearAllLayer();
        game.Within(10, () => game.IsShown(Card));
        game.Seconds(4); // until the toast has gone
        Tour.Add("report-card");

        game.Click(Card);
        game.Within(10, () => game.IsShown(Figures + "InfoTotal/oneself"));
        game.Seconds(1);
        Tour.Add("report-shared");
        Assert.Equal(soldiers, game.Text(Figures + "InfoTotal/oneself"));
        Assert.Equal([false, false, false], new[] { "Root/Share", "Root/Delete", "BtnLog" }.Select(button => game.IsShown(button)));
    }, window: true);

    [Fact]
    public void A_helper_can_read_the_fight_log_of_the_attack_and_a_draw_has_no_winner() => Play.AtStage(9, game =>
    {
        var hunt = Hunt(game, level: 1, out _);
        FightTroop Fallen(FightTroop troop) => troop.WithLosses(loss: 1, deadShare: 0, damage: 900);
        var (own, other) = (Fallen(hunt.Attackers[0]), Fallen(hunt.Defenders[0]));
        var reports = game.Feature<ReportFeature>();
        reports.SendHelperReports(new([other], [own, own], AttackerWins: false, Seconds: 12), "Corin");
        reports.SendReport(game.Player, ReportTemplate.MonsterLost, "Poachers", new([own], [other], AttackerWins: false, Seconds: 12), []);
        var box = LMail.I.GetMailBoxCacheController(MailBoxTypeReport)!;
        LMail.I.MailBoxListReq();
        game.Within(5, () => box.NumLocalMail == 2);

        UIMail.OpenMail(box.Mails[0]);
        game.Seconds(4); // until the toast has gone
        Assert.Equal(("0", "0"), (game.Text(Figures + "InfoLeft/oneself"), game.Text(Figures + "InfoLeft/rival")));
        Tour.Add("report-drawn");
        game.Back();
        game.Seconds(1);

        UIMail.OpenMail(box.Mails[1]);
        game.Seconds(1);
        Tour.Add("report-helped");
        Assert.EndsWith($"Your losses: {own.Total}.", game.Text("mail_text(Clone)/lab_describe"));
        game.Click("right_btn");
        game.Seconds(1);
        Tour.Add("report-helped-bonuses");
        Assert.EndsWith(LPlayer.I.PlayerName, game.Text("left_bk/PlayerInfo/PlayerName"));
        game.Back();
        game.Seconds(1);
        game.Click("left_btn");
        long story = box.Mails[1].content.items[^1].battleButton.bReportID;
        game.Within(5, () => LMail.I.GetMailBattleLog(story) != null);
        game.Seconds(1);
        var lines = MailBattleLogFormater.FormatBlog(LMail.I.GetMailBattleLog(story)!);
        Assert.EndsWith("Nobody is left to claim victory.", lines[^1].logText);
        Assert.DoesNotContain(lines, line => line.logText.Contains("Rally of")); // Two line-ups defended the city.
        Tour.Add("report-helped-story");
    }, window: true);

    [Fact]
    public void The_fight_log_of_a_defence_names_its_place_in_lines_of_equal_size() => Play.AtStage(9, game =>
    {
        const string log = "ui1304FightLog(Clone)/centre_other/board/";
        var hunt = Hunt(game, level: 1, out _);
        var (own, enemy) = (hunt.Attackers[0], hunt.Defenders[0]);
        own.Info.pos = own.Info.owner.pos = game.Player.City.Place;
        enemy.Info.owner = new() { typ = OwnerTypePlayerOwner, playerID = NeighbourFeature.FirstId, playerName = "糖葫芦", pos = place };
        game.Feature<ReportFeature>()
            .SendReport(game.Player, ReportTemplate.DefenceLost, "糖葫芦", new([enemy], [own], AttackerWins: true, Seconds: 12), []);
        var box = LMail.I.GetMailBoxCacheController(MailBoxTypeReport)!;
        LMail.I.MailBoxListReq();
        game.Within(5, () => box.NumLocalMail == 1);
        UIMail.OpenMail(box.Mails[0]);
        game.Seconds(4); // until the toast has gone
        string where = game.Text(Page + "Top/Title/Line/Location");

        game.Click("BtnLog");
        game.Seconds(2);
        Tour.Add("report-defence-story");

        Assert.Equal(where, game.Text(log + "coordinate").Replace(",", ""));
        var lines = game.Node(log + "canvas/panel_list").AllBelow<Text>().Where(line => line.Value.Trim() != "");
        Assert.Single(lines.Select(line => line.PreferredHeight).Distinct());
    }, window: true);

    [Fact]
    public void Tour_of_other_reports() => Play.AtStage(9, game =>
    {
        var reports = game.Feature<ReportFeature>();
        reports.SendReport(game.Player, ReportTemplate.MonsterLost, "Poachers", Hunt(game, level: 20, out _), []);
        Open(game, 1);
        Tour.Add("report-lost");

        var fight = game.Player.Stories.Kept[0];
        PopupManager.I.ShowDialog<UIMailBattleTroopDetail>(new UIMailBattleTroopDetailData
        {
            Data = [new() { player = fight.Attackers[0].Info.owner, soldiers = [.. fight.Attackers[0].Soldiers] }],
        });
        game.Seconds(1);
        Tour.Add("report-troops");
        game.Back();
        game.Seconds(1);

        MCBBBuffInfo Side(string name, int value) => new()
        {
            typ = OwnerTypePlayerOwner,
            playerName = name,
            unionName = "OAK",
            icon = new() { cfgID = 2000 },
            buffs = [new()
            {
                ID = 51040,
                BuffLocale = "Property_damage_dealt",
                Value = value,
            }, new() { ID = 51041, BuffLocale = "Property_damage_blocked", Value = 300 }],
        };
        PopupManager.I.ShowDialog<UIMailBattleTroopStat>(
            new UIBattleBuffInfosData { Atk = Side("Tamsin Holt", 1200), Def = Side("Corin Ashdown", 800) });
        game.Seconds(1);
        Tour.Add("report-strength");
    }, window: true);
}
