using System.Reflection;

namespace Testing.Login;

/// <summary>What the client has learnt while it ran, a new one learns at the login; and what it knew at the login outlasts a reconnect.</summary>
public sealed class SecondLifeTests
{
    /// <summary>Neighbours grow, and depots fill, while the test looks at the others.</summary>
    static readonly HashSet<string> restless = ["UIAllianceList_q5", "UIAllianceListPop_q5", "UIFriendList", "UIMainResource", "UIRanking"];

    [Fact]
    public void A_client_that_has_run_for_long_shows_what_a_new_one_shows() => Play.AtStage(17, game =>
    {
        new ScriptedPlayer(game) { TakesPart = true }.PlayThrough(lastStage: 22);
        Stage.TakeErrors();
        PopupRound round = new(game) { LeftOut = restless };
        var old = round.Go(round.Go().Keys);

        game.Restart();
        game.UntilHud();
        var fresh = round.Go(old.Keys);

        string[] differing = [.. old.Keys.Where(name => fresh.ContainsKey(name) && Look.Compare(old[name], fresh[name]).Any())];
        var again = round.Go(differing);
        List<string> found = [];
        foreach (string name in differing)
        {
            var moving = Look.Compare(fresh[name], again.GetValueOrDefault(name, [])).Select(each => each.Node).ToHashSet();
            found.AddRange(Look.Compare(old[name], fresh[name]).Where(each => !moving.Contains(each.Node)).Select(each => $"{name} {each.Line}"));
        }
        File.WriteAllText("/work/notes/lead/looks.txt", $"{old.Count} {fresh.Count} of popups, only old: {string.Join(' ', old.Keys.Except(fresh.Keys))} \n{string.Join('\n', found)}");
        Assert.True(found.Count == 0, string.Join('\n', found));
    }, life: Life.New);

    [Fact]
    public void A_reconnected_client_knows_what_it_knew() => Play.AtStage(45, game =>
    {
        var first = Knowledge.Now();
        game.Seconds(5);
        var before = Knowledge.Now();

        game.ResumeWithoutConnection();
        game.Seconds(5);
        var after = Knowledge.Now();

        string[] lost = [.. before.Where(each => !IsEmpty(each.Value) && first.GetValueOrDefault(each.Key) == each.Value && IsEmpty(after.GetValueOrDefault(each.Key, "0"))).Select(each => $"{each.Key}: {each.Value}")];
        File.WriteAllText("/work/notes/lead/known.txt", $"{before.Count} {after.Count}\n{string.Join('\n', lost)}");
        Assert.True(lost.Length == 0, string.Join('\n', lost));

        static bool IsEmpty(string value) => value is "" or "0" or "False";
    }, life: Life.New);
}
