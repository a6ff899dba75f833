namespace LocalServer.Tests;

public sealed class ConsoleTests
{
    const int OakFort = 1001, Flag = 2001;

    [Theory]
    [InlineData(false, "addasset 1 vm 11151001 100")]
    [InlineData(true, "addasset 1 vm 5 100")]
    [InlineData(true, "addasset 1 vm 11151001 lots")]
    [InlineData(true, "stage 1 0")]
    [InlineData(true, "")]
    public void A_refused_command_changes_nothing(bool development, string line)
    {
        var player = TestPlayer.New(development: development);
        string before = player.SavedState();

        var answer = player.Ask(new GMReq { args = [.. line.Split(' ')] });

        Assert.NotEqual("", answer.errMsg);
        Assert.Equal(before, player.SavedState());
    }

    [Fact]
    public void Commands_stay_within_what_the_tables_allow()
    {
        var player = TestPlayer.New(development: true);

        player.Send(new GMReq { args = ["addasset", "1", "vm", "11151001", "-3000000000"] });
        player.Send(new GMReq { args = ["getTech", "1"] });

        Assert.Equal(0, player.Player.Assets.Gold);
        Assert.All(player.World.Tables.All<CR8Tech>().GroupBy(row => row.Type),
            kind => Assert.Equal(kind.Max(row => row.Level), player.Player.Techs.LevelOf(kind.Key)));
    }

    [Theory]
    [InlineData("tochapter 1 10", "chapter 3, stage 41, dragon True, member for 0 days")] // there are only three
    [InlineData("tochapter 1 2", "chapter 2, stage 21, dragon False, member for 0 days")]
    [InlineData("firstchapter 1", "chapter 1, stage 18, dragon False, member for 0 days")]
    [InlineData("resetUnionJoinTime 1", "chapter 2, stage 18, dragon False, member for 8 days")]
    public void The_client_is_told_at_once_what_a_command_changed(string line, string expected)
    {
        var player = Member();
        player.Player.Progress.Era = 1;

        Run(player, line);

        var told = player.Received.OfType<QuestInfoAck>().Last();
        long days = (player.Player.NowMilliseconds - told.mqInfo.joinTimes) / TimeSpan.MillisecondsPerDay;
        string now =
            $"chapter {told.eraInfo.curID + 1}, stage {player.Player.Progress.Stage}, "
            + $"dragon {player.Player.IsOpen("Drangon_open_chapter")}, member for {days} days";
        Assert.Equal(expected, now);
    }

    [Fact]
    public void A_chapter_can_be_restarted_and_finished_at_once()
    {
        var player = Member();
        Run(player, "tochapter 1 2");
        Assert.Contains(Tasks(), task => task.state == QuestStateGoOn);

        Run(player, "finishall 1");
        Assert.All(Tasks(), task => Assert.Equal(QuestStateReward, task.state));

        Run(player, "tochapter 1 2");
        Assert.Contains(Tasks(), task => task.state == QuestStateGoOn);

        List<R8Quest> Tasks() => player.Ask(new QuestInfoReq()).eraInfo.chapterQuests;
    }

    [Fact]
    public void A_player_sent_back_to_an_era_isnt_offered_packs_they_already_have()
    {
        var player = Member();
        Run(player, "tochapter 1 2");
        var pack = player.World.Tables.All<CR8Gift>().First(pack => pack.Kind == GiftType.Era && pack.Param1 == 1);
        player.Feature<GiftFeature>().Deliver(player.Player, pack.Id);

        Run(player, "firstchapter 1");
        Run(player, "tochapter 1 2");

        Assert.Equal([pack.Id], player.Ask(new QuestInfoReq()).eraInfo.list[1].claimed);
    }

    [Fact]
    public void One_daily_task_can_be_replaced_and_the_next_day_brings_five_new_ones()
    {
        var player = Member();
        player.Player.Progress.Stage = 20;
        player.Restart();
        for (int times = 0; times < 10; times++)
        {
            int[] before = Tasks();
            Run(player, "createQuest 1");
            Assert.Equal(4, before.Intersect(Tasks()).Count());
            Assert.Equal(5, Tasks().Select(id => player.World.Tables.Get<CQuestCommon>(id).QuestType).Distinct().Count());
        }

        Run(player, "finishalldaily 1");
        Run(player, "movenextday 1");
        Assert.All(player.Got<QuestAndChestNtf>().quests, task => Assert.Equal(QuestStateGoOn, task.state));

        int[] Tasks() => [.. player.Player.DayTasks.Tasks.Select(task => task.cfgID)];
    }

    [Theory]
    [InlineData(OakFort, true, true, "yes")]
    [InlineData(OakFort, false, true, "no")]
    [InlineData(Flag, true, true, "no")] // far from any fortress
    [InlineData(Flag, false, true, "no")]
    [InlineData(OakFort, true, false, "yes")]
    public void Forts_and_flags_can_be_built_inspected_and_removed(int row, bool isFinished, bool isOwn, string isEffective)
    {
        var player = Member();
        var book = player.Feature<AllianceBookFeature>();
        long alliance = isOwn ? book.AllianceIdOf(player.Id) : book.Ids.First(id => id != book.AllianceIdOf(player.Id));
        string[] place = Run(player, "testrandom 1").Split(',');

        long id = long.Parse(Run(player, $"buildfort {alliance} {row} {(isFinished ? 1 : 0)} {place[0]} {place[1]}"));

        var built = player.World.Alliances.Peek<LandBook>().Buildings.Single(building => building.Id == id);
        string question = $"isManorActive {built.Place.X} {built.Place.Z} {alliance}";
        Assert.Equal((alliance, isFinished), (built.AllianceId, built.IsClaimed));
        Assert.Equal(isEffective, Run(player, question));
        Assert.Single(
            player.World.Alliances.Peek<LandBook>().Buildings, building => building.AllianceId == alliance && building.Row == OakFort);

        Run(player, $"delfort {id}");
        Assert.Equal("no", Run(player, question));
        Assert.NotEqual("", player.Ask(new GMReq { args = ["delfort", $"{id}"] }).errMsg);
    }

    static TestPlayer Member()
    {
        var player = TestPlayer.New(development: true).ReachAllianceStage();
        player.Ask(new QuickJoinUnionReq());
        return player.Restart();
    }

    static string Run(TestPlayer player, string line)
    {
        var answer = player.Ask(new GMReq { args = [.. line.Split(' ')] });
        Assert.Equal("", answer.errMsg);
        return answer.strRet;
    }
}
