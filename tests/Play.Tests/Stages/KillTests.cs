using Dizi.UI;
using Launcher;
using LocalServer.Tests;
using ProtoBuf;
using static Testing.LevelScreen;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;

namespace Testing;

/// <summary>When the program is killed, it has no time to save or close anything.</summary>
public sealed class KillTests
{
    const int StageWithChest = 5;

    static string[] SavedFiles => Directory.GetFiles(Folders.Data, "*.json", SearchOption.AllDirectories);

    /// <summary>
    /// The server runs on the test's thread, so the data folder always contains exactly what a kill at that moment would leave.
    /// </summary>
    /// <param name="undone">The moments at which a kill undoes the action.</param>
    /// <param name="done">
    /// The moments at which a kill keeps the action: from the server's first message on. A stage is kept from the client's report on, since
    /// the client stores the report until it is answered.
    /// </param>
    [Theory, Trait("Long", "yes")]
    [InlineData("draw", "handled", "answer card flight")]
    [InlineData("merge", "lifted handled", "answer")]
    [InlineData("stage", "fight", "report handled answer result chest prize")]
    public void A_killed_server_keeps_every_answered_action_and_pays_nothing_twice(string deed, string undone, string done) =>
        Run(StageWithChest, (level, game) =>
        {
            Dictionary<string, Dictionary<string, byte[]>> left = [];
            level.With([Archer + 7, Archer + 7, Shield + 7], Rider);
            var before = Holdings.Kept(game.Player);
            game.Restart();
            Open(game);
            Do(deed, game, moment => left.TryAdd(moment, SavedFiles.ToDictionary(file => file, File.ReadAllBytes)));
            var after = Holdings.Kept(game.Player);
            Assert.NotEqual(before, after);

            foreach (string moment in $"{undone} {done}".Split(' '))
            {
                RestoreSave(game, left[moment]);
                if (undone.Contains(moment))
                {
                    Expect(before, moment);
                    Do(deed, game, reach: _ => { });
                    game.Restart();
                    Open(game);
                }

                Expect(after, moment);
            }

            void Expect(Holdings expected, string moment)
            {
                Assert.Equal((moment, "kept", expected), (moment, "kept", Holdings.Kept(game.Player)));
                Assert.Equal((moment, "shown", expected), (moment, "shown", Holdings.Shown()));
            }
        });

    /// <summary>
    /// Here the server runs on its own thread and is busy when the program is killed. The draws are made by a second player.
    /// </summary>
    [Fact]
    public void A_server_killed_during_many_draws_keeps_every_answered_one_and_none_partially()
    {
        const int gold = 1_000_000;
        using var data = new TempFolder();
        var options = Servers.LocalOptions(data.Path, Repo.Content);
        string doors = Path.Combine(options.DataFolder, "doors.json");
        long id;
        using (var host = LocalHost.Start(options))
        {
            using var client = new BareClient(host.EntranceUrl, host.Step);
            id = client.LogIn("device").playerID;
            host.World.Features.Get<AssetFeature>().Grant(host.World.FindPlayer(id)!, Amount.Gold(gold));
        }

        var start = Saved();

        foreach (int answers in (int[])[1, 2, 4])
        {
            int earlier = Saved().Draws.Count;
            File.Delete(doors);
            DrawAndKill(answers);

            var player = Saved();
            int draws = player.Draws.Count;
            Assert.InRange(draws - earlier, answers, answers + 1);
            Assert.Equal(start.Assets.Gold - Enumerable.Range(0, draws).Sum(options.Tables.DrawPrice), player.Assets.Gold);
            Assert.Equal(Soldiers(start) + draws, Soldiers(player));
        }

        void DrawAndKill(int answers)
        {
            using var child = ChildGame.Alone(data.Path);
            Assert.True(SpinWait.SpinUntil(() => File.Exists(doors), TimeSpan.FromMinutes(1)), child.Output);
            using var client = new BareClient(LocalHost.StartOrJoin(options, out _) + LocalHost.EntrancePath);
            client.LogIn("device");
            for (int i = 0; i < answers; i++)
                Assert.Equal(ErrCodeSuccess, client.Ask(new RandomSoliderReq { id = 1 }).err);
            client.Send(new RandomSoliderReq { id = 1 });
        }

        Player Saved() => new LocalServer.World(options).FindPlayer(id)!;
        static int Soldiers(Player player) => player.Board().UnitCount + player.Camp.Cards.Values.Sum();
    }

    static void RestoreSave(PlayDriver game, Dictionary<string, byte[]> data)
    {
        game.Quit();
        game.StopServer();
        foreach (string file in SavedFiles) File.Delete(file);
        foreach (var (file, bytes) in data) File.WriteAllBytes(file, bytes);
        game.StartServer();
        game.Start();
        Open(game);
    }

    static void Open(PlayDriver game)
    {
        game.UntilHud();
        new LevelScreen(game).Open();

        // This stage suggests a draw.
        if (UIGuid.HaveWakeGuid()) WndMgr.Hide<UIGuid>();
    }

    /// <param name="reach">Called with the name of each moment.</param>
    static void Do(string deed, PlayDriver game, Action<string> reach)
    {
        if (deed == "draw") DrawCard(game, reach);
        if (deed == "merge") Merge(game, reach);
        if (deed == "stage") WinStage(game, reach);
    }

    static void DrawCard(PlayDriver game, Action<string> reach)
    {
        Watch<RandomSoliderAck>(game, reach);
        game.Click(Draw);
        game.Within(3, () => WndMgr.IsUIShow<UILotteryPopNew>());
        game.Seconds(.3f);
        reach("card");
        new LevelScreen(game).DismissDrawnCard();
        reach("flight");
    }

    static void Merge(PlayDriver game, Action<string> reach)
    {
        Watch<FormationComposeAck>(game, reach);
        var target = PositionOf(Archer + 7, skip: 1);
        game.Press(PositionOf(Archer + 7));
        game.MoveTo(target);
        reach("lifted");
        game.Release();
        game.Seconds(.3f);
    }

    static void WinStage(PlayDriver game, Action<string> reach)
    {
        new LevelScreen(game).Fight();
        game.Within(60, () => CurrencyGameData.I.levelGold > 0);
        reach("fight");
        Watch<AdventureStageFinishAck>(game, reach);
        game.Script.Before<AdventureStageFinishReq>(() => reach("report"));
        game.Within(60, () => WndMgr.IsUIShow<UISettlement>());
        game.Seconds(1);
        reach("result");
        game.Click(new[] { "Button_ok", "Button_return", "Button_next" }.First(name => game.IsShown(name)));
        game.Within(5, () => PopupManager.I.IsOnTop<UIDrawCard>());
        reach("chest");
        game.Within(30, () =>
        {
            game.Tap(new(Screen.Width / 2, Screen.Height / 2));
            return game.IsShown("Exitbtn1");
        });
        reach("prize");
    }

    /// <summary>
    /// Reports two moments. "handled": the server has changed its record and is about to answer. "answer": the client has received the
    /// first message of the answer.
    /// </summary>
    static void Watch<TAnswer>(PlayDriver game, Action<string> reach) where TAnswer : IMessage => game.Script.Before<TAnswer>(() =>
    {
        reach("handled");
        MessageMgr.OnBeforeNotify += (_, _) => reach("answer");
    });
}
