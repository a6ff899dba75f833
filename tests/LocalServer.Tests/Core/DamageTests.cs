/*
 * Harms the save files of a TestPlayer on disk, starts the server again on the same data folder
 * and checks what is left. Each test saves first and then changes files found through PathOf.
 * SaveTwice stores stage 8 and then stage 9, so the stage seen after a restart tells which save
 * was loaded. What the loader did with a file is read from SavedFile.CollectProblems.
 */
namespace LocalServer.Tests;

/// <summary>If a saved file is lost or damaged, but not its backup, the player loses at most the last step.</summary>
public class DamageTests
{
    /// <summary>
    /// Each action receives the full path of a file. Cutting off 40 bytes throws if the file is
    /// shorter than that, and the last kind relies on a space after each colon in the saved text,
    /// as it would otherwise change nothing.
    /// </summary>
    static readonly Dictionary<string, Action<string>> DamageKinds = new()
    {
        ["lost"] = File.Delete,
        ["empty"] = file => File.WriteAllText(file, ""),
        ["cut short"] = file => File.WriteAllBytes(file, File.ReadAllBytes(file)[..^40]),
        ["zeros"] = file => File.WriteAllBytes(file, new byte[new FileInfo(file).Length]),
        ["null"] = file => File.WriteAllText(file, "null"),
        ["another file"] = file => File.WriteAllText(file, "{}"),
        ["nonsense in a section"] =
            file => File.WriteAllText(file, File.ReadAllText(file).Replace(": 100001", ": []").Replace(": 9", ": {}")),
    };

    readonly TestPlayer player = TestPlayer.New();

    /// <summary>
    /// Pairs 2 files with 7 kinds of damage, which makes 14 cases. Only the names are passed on,
    /// and the test looks the action up again.
    /// </summary>
    public static TheoryData<string, string> Cases =>
        [.. from file in (string[])["accounts.json", "characters/100001.json"] from damage in DamageKinds.Keys select (file, damage)];

    [Theory]
    [MemberData(nameof(Cases))]
    public void A_damaged_file_is_replaced_by_the_previous_one(string file, string damage)
    {
        SaveTwice();

        DamageKinds[damage](PathOf(file));
        var again = player.Restart();

        Assert.Equal(player.Id, again.Id);
        // Damage to the accounts leaves the character at stage 9, while damage to the character
        // falls back to the save with stage 8.
        Assert.InRange(again.Player.Progress.Stage, 8, 9);
        Assert.Contains(new FileProblem(PathOf(file), FileOutcome.Restored), SavedFile.CollectProblems());
    }

    [Fact]
    public void An_interrupted_file_swap_is_completed()
    {
        SaveTwice();

        // Leaves the state between writing the new file and renaming it. The save before held
        // stage 8, so a 9 can only come from the .new file.
        File.Move(PathOf("characters/100001.json"), PathOf("characters/100001.json.new"));

        Assert.Equal(9, player.Restart().Player.Progress.Stage);
    }

    [Fact]
    public void Lost_accounts_are_rebuilt_from_the_characters()
    {
        // Kept in a local because player.Id is read again after the restart.
        long id = player.Id;
        SaveTwice();

        foreach (string file in Directory.GetFiles(player.World.Options.DataFolder, "accounts.*"))
            File.Delete(file);
        player.Restart();

        Assert.Equal((id, 9), (player.Id, player.Player.Progress.Stage));
        // A further login must not be given the id of the rebuilt character.
        Assert.NotEqual(id, player.Another().LogIn().Id);
    }

    [Fact]
    public void An_unrecoverable_character_is_replaced_by_a_new_one()
    {
        long id = player.Id;
        SaveTwice();

        // Overwrites the backups too, so there is nothing left to restore from.
        foreach (string file in Directory.GetFiles(PathOf("characters"))) File.WriteAllText(file, "?");
        player.Restart();

        Assert.NotEqual(id, player.Id);
        Assert.Equal("?", File.ReadAllText(PathOf($"characters/{id}.json.broken")));
    }

    [Theory]
    [InlineData("100001 (conflicted copy 2027-01-01).json", true)]
    [InlineData("100001.sync-conflict-20270101-120000-ABCDEFG.json", true)]
    [InlineData("100001.json.old", false)]
    [InlineData("100009 (1).json", false)] // No player here has this id.
    public void The_player_is_told_once_that_the_game_was_played_in_two_places(string name, bool isTold)
    {
        player.World.Save();
        string second = PathOf($"characters/{name}");
        File.Copy(PathOf("characters/100001.json"), second, overwrite: true);
        File.SetLastWriteTimeUtc(second, DateTime.UnixEpoch); // The copy may come from another machine, so its date is meaningless.

        // The operands run from left to right, so the second start must stay silent about a copy
        // that the first one reported.
        Assert.Equal((isTold, false), (IsReportedAtNextStart(), IsReportedAtNextStart()));

        bool IsReportedAtNextStart()
        {
            new World(player.World.Options).Save();
            return SavedFile.CollectProblems().Contains(new(second, FileOutcome.Second));
        }
    }

    string PathOf(string file) => Path.Combine(player.World.Options.DataFolder, file);

    /// <summary>
    /// Changes the account as well as the character before each save, so that both files have a
    /// differing previous version to fall back to.
    /// </summary>
    void SaveTwice()
    {
        foreach (int stage in (int[])[8, 9])
        {
            player.Player.Progress.Stage = stage;
            player.World.Accounts.All[0].Characters[0].LastLogin++;
            player.World.Save();
        }
    }
}
