namespace Testing;

/// <summary>The first moments after a long absence.</summary>
public sealed class HomecomingTests
{
    const string News = "Root/News/List";

    [Fact]
    public void A_player_returning_the_next_day_reads_the_news_once() => Play.AtStage(12, game =>
    {
        game.Grant(Amount.Gold(1_000_000));
        MessageMgr.Send(new ResearchCityTechReq { techTypeId = TechType.Castle });
        game.Within(5, () => Dizi.Game.Data.BuildingTechData.I.GetTechLevelUpInfo(0) != null);
        game.Seconds(2);

        game.Quit(secondsAway: TimeSpan.SecondsPerDay);
        game.Feature<MailFeature>().Send(game.Player, ReportTemplate.WasScouted, ["Rook", game.Player.City.Place!]);
        var writer = game.Feature<PeopleFeature>().FindPerson(game.Feature<NeighbourFeature>().All[7].Id)!;
        game.Feature<MailFeature>().Deliver(game.Player, MailFeature.PersonalLetter(writer.Info, "Well done 👍🏽", "How is your castle?"));
        game.Start();
        game.UntilReady();
        game.Within(20, () => game.IsShown(News) && LinesOf(game).Contains("Rook scouted you"));
        game.Seconds(1);
        Assert.Contains(
            game.Node(News).AllBelow<SkelnRichText>(), line => line.Source.EndsWith("Well done [0#1F44D]", StringComparison.Ordinal));
        Tour.Add("homecoming");
        Assert.Contains(LinesOf(game), line => line.StartsWith("Finished: ", StringComparison.Ordinal));

        // Each news item can be opened, and the remaining ones return with the chest. Items that didn't fit in the list move up.
        string[] untold = LinesOf(game);
        while (untold is [var first, ..])
        {
            game.Click(game.Node(News).Children[0]);
            game.Seconds(2);
            Assert.False(WndMgr.IsUIShow<UIFakeWarReward>());

            while (PopupManager.I.AnyPopup) game.Back();
            game.Within(5, () => WndMgr.IsUIShow<UIFakeWarReward>());
            string[] left = game.IsShown(News) ? LinesOf(game) : [];
            Assert.Empty(untold.Skip(1).Except(left));
            Assert.DoesNotContain(first, left);
            untold = left;
        }

        game.Click("Root/Button");
        game.Seconds(5);
        Assert.False(WndMgr.IsUIShow<UIFakeWarReward>());

        game.Restart(secondsAway: 600, isWelcomed: true);
        game.UntilHud();
        game.Seconds(3);
        Assert.False(WndMgr.IsUIShow<UIFakeWarReward>());
    }, window: true);

    [Fact]
    public void The_daily_offer_waits_until_the_player_has_seen_their_rewards() => Play.AtStage(36, game =>
    {
        game.Restart(secondsAway: TimeSpan.SecondsPerDay, isWelcomed: true);
        game.Within(20, () => WndMgr.IsUIShow<UIFakeWarReward>());
        game.Seconds(1);

        game.Click("UIIdleReward/Root/Button");
        game.WaitFor<UIGetRewardList>();
        game.Seconds(5);
        game.Click("UIWinRewardGrid/Root/Button/Btn");

        game.WaitFor<UIGiftPopupPop>();
    });

    [Fact]
    public void No_offer_covers_the_remaining_news_after_the_player_has_read_the_first() => Play.AtStage(30, game =>
    {
        game.JoinAlliance();
        game.Restart(secondsAway: 8 * TimeSpan.SecondsPerDay, isWelcomed: true);
        game.Within(20, () => game.IsShown(News) && LinesOf(game).Length > 1);
        game.Seconds(1);

        game.Click(game.Node(News).Children[LinesOf(game).Length - 1]);
        game.WaitFor<UIAllianceGift>();
        game.Seconds(2);
        while (MainTabs.Current != MainMenuConst.TRAIN) game.Back();

        game.Within(5, () => game.IsShown(News));
        game.Seconds(2);
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Fact]
    public void The_back_key_closes_the_news_even_if_the_road_opened_later() => Play.AtStage(12, game =>
    {
        WndMgr.Hide<UIGameChapter>();
        WndMgr.Show<UIFakeWarReward>(new UIFakeWarRewardPopData());
        MainTabs.ShowBattleTab();
        game.Seconds(1);

        game.Back();
        game.Seconds(1);

        Assert.False(WndMgr.IsUIShow<UIFakeWarReward>());
        Assert.True(WndMgr.IsUIShow<UIGameChapter>());
    });

    [Fact]
    public void A_player_who_left_the_game_open_gets_the_news_on_returning_and_closing_other_windows() =>
        Play.AtStage(12, game =>
    {
        game.Grant(Amount.Gold(1_000_000));
        MessageMgr.Send(new ResearchCityTechReq { techTypeId = TechType.Castle });
        game.Within(5, () => Dizi.Game.Data.BuildingTechData.I.GetTechLevelUpInfo(0) != null);
        game.SkipGuides();
        game.Click("Right_Buttom/MailBtn");
        game.WaitFor<UIMail>();
        game.Seconds(2);

        Host.SetDate(Clock.UtcNow.AddHours(9));
        game.Seconds(5);
        while (PopupManager.I.IsOnTop<UIMail>()) game.Back();
        game.Seconds(3);
        Assert.False(game.IsShown(News));

        game.Point(new Vector2(300, 600));
        game.Within(3, () => game.IsShown(News));
        Assert.Contains(LinesOf(game), line => line.StartsWith("Finished: ", StringComparison.Ordinal));
    });

    [Fact]
    public void Losses_of_the_night_come_first_and_arent_hidden_by_fights_for_other_buildings() => Play.AtStage(24, game =>
    {
        game.JoinAlliance();
        var areas = game.Feature<AreaFeature>();
        var row = areas.Rows.First(row => row.Level == 1);
        long own = game.Feature<AllianceBookFeature>().AllianceIdOf(game.Player.Id);
        long rivals = game.Feature<NeighbourFeature>().Alliances.First(card => card.Id != own).Id;
        areas.SetOwner(game.Player, row.Id, own, game.Player.NowMilliseconds);
        foreach (var hero in game.Player.Heroes.All) hero.power = 1_000_000;

        game.Quit(secondsAway: TimeSpan.SecondsPerDay);
        game.Player.Raise(new AreaRaidArrives(row.Id, rivals));
        game.Feature<MailFeature>().Send(
            game.Player, ReportTemplate.StrongholdLost,
            ["Rook", AreaFeature.PositionOf(row), LetterArg.Text("KingWar_Activity_Building_Name")]);
        game.Start();
        game.UntilReady();

        string area = LocalizationMgr.Get(areas.BuildingOf(row).Name);
        game.Within(20, () => game.IsShown(News) && LinesOf(game).Take(2).Any(line => line.StartsWith(area, StringComparison.Ordinal)));
        game.Seconds(1);
        Tour.Add("homecoming-area");
    }, window: true);

    [Fact]
    public void News_without_a_letter_is_listed_above_the_letters_and_leads_to_its_place() => Play.AtStage(24, game =>
    {
        game.JoinAlliance();
        long own = game.Feature<AllianceBookFeature>().AllianceIdOf(game.Player.Id);
        var rivals = game.Feature<NeighbourFeature>().Alliances.First(card => card.Id != own);
        var place = game.Player.City.Place!.Moved(100, 0);

        game.Quit(secondsAway: TimeSpan.SecondsPerDay);
        long now = game.Player.NowMilliseconds;
        const int crowned = 17111675;
        game.Feature<MailFeature>().Send(game.Player, crowned, ["Willows"]); // From a battle before the lost one.
        game.Player.Raise(new LandBuildingFallen(1001, place, own, rivals.Id, now));
        game.Feature<PastNewsFeature>().OnThrone(game.Player, new ThroneWon(rivals.Id, IsNew: true, [], now) { FormerId = own });
        game.Start();
        game.UntilReady();

        game.Within(20, () => game.IsShown(News) && LinesOf(game) is
            [var throne, var fort, ..] && throne == $"[{rivals.Tag}] has taken the throne from your alliance"
                && fort == $"Oak fortress has fallen to [{rivals.Tag}]");
        game.Seconds(1);
        Assert.DoesNotContain("You are the king", LinesOf(game));
        Tour.Add("homecoming-fallen");
        game.Click(game.Node(News).Children[1]);
        game.Within(15, () => MainTabs.Current == MainMenuConst.WORLD && Vector3.Distance(RMap.ViewCenter, place.WorldPosition) < 5);
    }, window: true);

    [Fact]
    public void News_omits_the_land_of_an_alliance_closed_during_a_months_absence_and_another_one_invites() => Play.AtStage(24, game =>
    {
        game.JoinAlliance();
        var book = game.Feature<AllianceBookFeature>();
        long own = book.AllianceIdOf(game.Player.Id);
        string name = book.Find(own)!.Name;

        game.Quit(secondsAway: 33 * TimeSpan.SecondsPerDay);
        game.Feature<PastNewsFeature>().OnThrone(
            game.Player, new ThroneWon(own + 1, IsNew: true, [], game.Player.NowMilliseconds) { FormerId = own });
        game.Feature<MailFeature>().Send(
            game.Player, ReportTemplate.StrongholdLost,
            ["Rook", game.Player.City.Place!, LetterArg.Text("KingWar_Activity_Building_Name")]);
        game.Feature<MembershipFeature>().Close(book.Open(own)!);
        game.Start();
        game.UntilReady();

        game.Within(20, () => game.IsShown(News) && LinesOf(game).Any(line => line.Contains(name)));
        game.Seconds(1);
        Assert.DoesNotContain(LinesOf(game), line => line.Contains("throne", StringComparison.OrdinalIgnoreCase));
        Tour.Add("homecoming-closed");
        game.Back();
        game.Click("UIMainAllianceInviteMsg/Root/Msg/Bg/CheckBtn");
        game.Within(5, LPlayer.I.IsPlayerInUnion);
    }, window: true);

    static string[] LinesOf(PlayDriver game) => [.. game.Node(News).Children.Where(row => row.Active).Select(row => game.Text(row))];
}
