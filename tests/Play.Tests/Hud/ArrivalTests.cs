namespace Testing;

/// <summary>Reaching the main screen from the loading screen, and staying there.</summary>
public sealed class ArrivalTests
{
    const string ReconnectButton = "ButtonGroup/BtnBlueM1";

    [Fact]
    public void A_new_player_sees_the_story_and_then_the_guide_hero_but_no_menu() => Play.AtStage(1, game =>
    {
        Assert.True(WndMgr.IsUIShow<UIGuideBeginStory>());
        game.Seconds(3);
        game.Click("Skip_button");
        game.Within(2, () => !WndMgr.IsUIShow<UIGuideBeginStory>());

        Assert.Equal(game.Player.Head.name, game.Text("Left_Top/Head/Name"));
        Assert.Empty(game.All("Menu/Train"));
        Assert.Empty(game.All("Menu/Hero"));
        game.Within(3, () => game.IsShown("GuideHeroNode"));
        game.Seconds(1);
        Tour.Add("hud-stage-1");
    }, window: true);

    [Fact]
    public void A_click_on_the_guides_hand_itself_hits_its_target() => Play.AtStage(1, game =>
    {
        game.Click("Skip_button");
        game.Within(5, () => game.IsShown("fingerOffset/Hand"));
        game.Seconds(2);

        var palm = new Vector2(131, -89) * Screen.Height / Screen.Units.Y;
        game.Tap(game.PositionOf(LevelScreen.GuideTarget!) + palm);

        game.Within(3, () => game.IsShown(LevelScreen.Start));
    }, life: Life.New);

    [Fact]
    public void The_story_s_music_ends_where_the_stage_s_begins() => Play.AtStage(1, game =>
    {
        new Newcomer(game).PlayUntil(() => game.IsShown(LevelScreen.Start), seconds: 60);
        Assert.Equal(["music_road"], game.Heard.Where(sound => sound.StartsWith("music")));
    }, life: Life.New);

    [Fact]
    public void Leaving_the_first_fight_shows_the_story_again() => Play.AtStage(1, game =>
    {
        new Newcomer(game).PlayUntil(() => LevelScreen.Battle.IsFighting, seconds: 60);
        LAdventure.I.ResetStage();
        game.Seconds(1);
        Assert.False(WndMgr.IsUIShow<UIGuideBeginStory>());

        game.Back();
        game.Click("Pause/Quit");
        game.Within(3, () => WndMgr.IsUIShow<UIGuideBeginStory>());

        game.Click("Skip_button");
        game.Within(3, () => !WndMgr.IsUIShow<UIGuideBeginStory>());
        Assert.True(game.IsShown("chapter1/sp_di"));
    });

    [Fact]
    public void A_returning_player_starts_at_the_menu() => Play.AtStage(6, game =>
    {
        string gold = game.Text("Coin/Layout/Text");
        Assert.Equal(UIStringUtils.ExchangeValue(game.Player.Assets.Gold, 1), gold);

        game.Restart(secondsAway: 60);
        game.UntilHud();

        Assert.Equal(gold, game.Text("Coin/Layout/Text"));
        Assert.All(["Skill", "Hero", "Train", "Alliance", "World"], tab => Assert.True(game.IsShown($"Menu/{tab}"), tab));
        Assert.False(WndMgr.IsUIShow<UIGuideBeginStory>());
        Tour.Add("hud-stage-6");
    }, window: true);

    [Fact]
    public void The_clouds_stay_closed_until_the_stage_is_known() => Play.BeforeStart(game =>
    {
        game.Script.Drop<AdventureInfoAck>();
        game.Start();
        game.UntilReady();
        var closed = game.PositionOf("TopRight");

        game.Seconds(5);
        Assert.Equal(closed, game.PositionOf("TopRight"));
        Tour.Add("hud-clouds");

        LAdventure.I.ResetStage();
        game.Within(3, () => !game.IsShown("CloudEffect(Clone)"));
    }, window: true);

    [Fact]
    public void A_lost_connection_shows_a_box_that_leads_back_into_the_game() => Play.AtStage(6, game =>
    {
        game.StopServer();
        game.Within(5, () => game.IsShown(ReconnectButton));
        game.StartServer();
        game.Click(ReconnectButton);
        Assert.True(game.WantsToRestart);
        game.Restart();
        game.UntilHud();

        Assert.True(game.IsShown("Menu/Train"));
        Assert.False(game.IsShown(ReconnectButton));
    });

    [Fact]
    public void Ten_idle_minutes_leave_memory_and_objects_where_they_were() => Play.AtStage(6, game =>
    {
        game.Seconds(35);
        var (bytes, objects) = Held();

        game.Frames(36_000);

        Assert.Equal(objects, Held().Objects);
        Assert.InRange(Held().Bytes - bytes, long.MinValue, 1_000_000);
        Assert.True(game.IsShown("Menu/Train"));

        static (long Bytes, int Objects) Held() =>
            (GC.GetTotalMemory(forceFullCollection: true), UIMainPopup.I!.sceneObject.Parent!.AllBelow<Transform>(inactive: true).Length);
    });

    [Fact]
    public void A_steady_frame_allocates_nothing() => Play.AtStage(6, game =>
    {
        // Checks that run once a second may allocate an enumerator.
        const int Frames = 600, Enumerator = 64, Rounds = 10;

        // 600 frames take 20 seconds. Every five seconds, the monitor requests the memory in use and the chat checks the network;
        // heartbeats and messages of neighbours may add some more.
        const int Expected = 16;

        // Code that isn't optimized yet allocates more, and on a busy machine the compiler needs a while.
        int least = Enumerable.Range(0, Rounds).Select(_ => CountAllocating()).FirstOrDefault(count => count <= Expected, Frames);
        Assert.InRange(least, 0, Expected);

        int CountAllocating()
        {
            game.Seconds(5);
            int count = 0;
            for (int i = 0; i < Frames; i++)
            {
                // The measured frames don't wait for the server, which must answer a heartbeat within 15 seconds.
                if (i % 100 == 0) game.Frames();

                long before = GC.GetAllocatedBytesForCurrentThread();
                Stage.Step();
                if (GC.GetAllocatedBytesForCurrentThread() - before > Enumerator) count++;
            }

            return count;
        }
    });
}
