using Dizi.UI;
using static Testing.LevelScreen;

namespace Testing;

/// <summary>An action that can't be saved must be undone, and the player must be told why.</summary>
public sealed class FullDiskTests
{
    [Theory]
    [InlineData("merge")]
    [InlineData("stage")]
    public void An_action_that_cannot_be_saved_is_also_undone_on_the_screen(string deed) => Run(5, (level, game) =>
    {
        level.OpenAndSkipAdvice();
        level.With([Archer + 7, Archer + 7, Shield + 7], Rider);
        game.Server.Save();
        var before = Holdings.Kept(game.Player);
        string room = Path.Combine(Folders.Data, "server", "characters", $"{game.Player.Id}.json.new");

        // The file can't be written because a folder has its name.
        Directory.CreateDirectory(room);
        Do();
        game.Within(60, () => FloatTips.UIInstance.CurrentText == LocalizationMgr.Get("ERRCODE_serverdata"));
        game.Picture($"full-disk-{deed}");
        game.Seconds(2);
        game.Picture($"full-disk-{deed}-after");
        Assert.Equal((before, before), (Holdings.Kept(game.Player), Holdings.Shown()));
        Assert.False(WndMgr.IsUIShow<UISettlement>()); // It would list rewards.
        Assert.Contains(Stage.TakeErrors(), error => error.Contains("Could not write"));

        Directory.Delete(room);
        game.Restart();
        Assert.Equal(before, Holdings.Kept(game.Player));

        void Do()
        {
            if (deed == "stage")
            {
                level.Fight();
                return;
            }

            var target = PositionOf(Archer + 7, skip: 1);
            game.Press(PositionOf(Archer + 7));
            game.MoveTo(target);
            game.Release();
        }
    }, window: true);
}
