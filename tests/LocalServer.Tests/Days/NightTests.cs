using System.Text.Json.Nodes;

namespace LocalServer.Tests;

/// <summary>
/// The same night three times: with the game open, with the laptop asleep, and with the game closed until morning. Regardless of what was
/// running in the evening, the result in the morning must be the same.
/// </summary>
public sealed class NightTests
{
    const int Night = 10 * 3600;

    /// <summary>
    /// Saved values that may differ because the player doesn't see them: numbers that depend on when something was recorded, scheduled
    /// work, and how neighbours have split their donations.
    /// </summary>
    static readonly string[] ignored = ["mailID", "Revision", "Agenda", "PrizesTold", "Experience"];

    [Theory]
    [InlineData(9, 1)]
    [InlineData(19, 2)]
    [InlineData(30, 3)]
    [InlineData(55, 4)]
    [InlineData(24, 6)]
    [InlineData(33, 22)]
    public void The_morning_is_the_same_whether_the_server_ran_slept_or_was_down_at_night(int stage, int seed)
    {
        var evening = new Somebody(stage, seed);
        for (int step = 0; step < 40; step++) evening.DoRandomDeed();
        var awake = evening.Copy();
        var asleep = evening.Copy();
        var away = evening.Copy();

        for (int minute = 0; minute < Night / 60; minute++) awake.Pass(60);
        asleep.Pass(Night);
        away.Restart(secondsDown: Night);

        var open = Morning(awake);
        AssertSame(open, Morning(asleep), "with the lid closed");
        AssertSame(open, Morning(away), "at the next start");
    }

    /// <summary>Logs the player in, and returns the saved values of the player and of all alliances, keyed by path.</summary>
    static Dictionary<string, string> Morning(TestPlayer player)
    {
        player.LogIn();
        player.Send(new EnterWorldReq());
        player.Pass(1);
        player.SavedState();

        Dictionary<string, string> values = [];
        foreach (var file in (Sections[])[player.Player.Sections, player.Player.Sections.Apart!, player.World.Alliances])
            Read(JsonNode.Parse(file.ToText())!["Sections"], "");
        return values;

        void Read(JsonNode? node, string path)
        {
            if (node is JsonObject parts)
            {
                foreach (var (name, part) in parts.Where(part => !ignored.Contains(part.Key)))
                    Read(part, $"{path}/{name}");
            }
            else if (node is JsonArray list)
            {
                foreach (var (index, item) in list.Index()) Read(item, $"{path}/{index}");
            }
            else
            {
                values[path] = $"{node}";
            }
        }
    }

    static void AssertSame(Dictionary<string, string> expected, Dictionary<string, string> actual, string night)
    {
        string[] differences = [.. expected.Keys.Union(actual.Keys)
            .Where(path => expected.GetValueOrDefault(path) != actual.GetValueOrDefault(path))
            .Select(path => $"{path}: {expected.GetValueOrDefault(path)} | {actual.GetValueOrDefault(path)}")];
        Assert.True(differences is [], $"{night}:\n{string.Join('\n', differences.Take(40))}");
    }
}
