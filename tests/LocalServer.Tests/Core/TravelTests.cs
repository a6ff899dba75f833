/*
 * Exercises saving and loading when the saved files change behind the server's back: locked, moved
 * away, replaced, emptied or set back to a former state. The tests save the world of a TestPlayer
 * as JSON files below its DataFolder, alter these files directly, and then open a new World with
 * the same options or save again. After a save, ReplacedFile is null if the file on disk was
 * recognized, and otherwise holds the path of the file that was left as it was.
 */
namespace LocalServer.Tests;

/// <summary>Saved games are copied, synchronized and restored from backups, file by file and even during play.</summary>
public class TravelTests
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so each case starts with its
    /// own player.
    /// </summary>
    readonly TestPlayer player = TestPlayer.New();

    string Folder => player.World.Options.DataFolder;
    string Character => Path.Combine(Folder, "characters", $"{player.Id}.json");

    [Theory]
    [InlineData("accounts.json")]
    [InlineData("characters/100001.json")]
    [InlineData("letters/100001.json")]
    public void A_temporarily_unreadable_file_isnt_treated_as_damaged(string name)
    {
        player.World.Save();
        string file = Path.Combine(Folder, name);
        byte[] content = File.ReadAllBytes(file);

        // FileShare.None locks the file exclusively, so that loading fails with an IOException,
        // whose message must name the file.
        using (File.Open(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.Contains(file, Assert.Throws<IOException>(() => new World(player.World.Options)).Message);

        // The failed start must not have rewritten anything. Once the lock is gone, a restart
        // finds the same player instead of creating another.
        Assert.Equal(content, File.ReadAllBytes(file));
        Assert.Equal(player.Id, player.Restart().Id);
    }

    /// <summary>
    /// The player has started a new character in the meantime. The old accounts file, which doesn't list the new character, may arrive as
    /// well.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_character_that_arrives_late_is_the_next_to_be_played(bool withAccounts)
    {
        long id = player.Id;
        player.Player.Progress.Stage = 9;
        player.World.Save();
        string file = Character, accounts = Path.Combine(Folder, "accounts.json"), away = Path.Combine(Folder, "away");
        File.Copy(accounts, $"{away}.accounts");
        File.Move(file, away);
        // Whatever remains beside the moved file is deleted too, as the restart could otherwise
        // bring the character back from a copy.
        foreach (string copy in Directory.GetFiles(Path.GetDirectoryName(file)!)) File.Delete(copy);
        Assert.NotEqual(id, player.Restart().Id);
        player.Pass(3600);

        player.World.Save();
        File.Move(away, file);
        if (withAccounts) File.Move($"{away}.accounts", accounts, overwrite: true);

        var characters = new World(player.World.Options).Accounts.All[0].Characters;
        // Both characters must be listed. The late one must have the highest LastLogin, although
        // the other was played after it.
        Assert.Equal((2, id), (characters.Count, characters.MaxBy(character => character.LastLogin)!.PlayerId));
    }

    [Fact]
    public void Progress_made_on_another_device_isnt_overwritten()
    {
        var elsewhere = player.Copy();
        elsewhere.Player.Progress.Stage = 9;
        elsewhere.World.Save();
        string played = File.ReadAllText(Path.Combine(elsewhere.World.Options.DataFolder, "characters", $"{player.Id}.json"));

        // Only the timestamp changes here, not the content, so this save must go through.
        File.SetLastWriteTimeUtc(Character, DateTime.UnixEpoch);
        player.Grant(Amount.Gold(5));
        player.World.Save();
        Assert.Null(player.World.ReplacedFile);

        File.WriteAllText(Character, played);
        // The grant gives the next save something new to write. The file's unchanged content then
        // proves that the save held back.
        player.Grant(Amount.Gold(5));
        player.Pass(60);
        player.World.Save();

        Assert.Equal(Character, player.World.ReplacedFile);
        Assert.Equal(played, File.ReadAllText(Character));
    }

    [Fact]
    public void A_file_that_is_still_being_copied_isnt_overwritten()
    {
        player.World.Save();
        var world = new World(player.World.Options);
        world.FindPlayer(player.Id)!.Progress.Stage = 9;

        // The world was loaded before the file became empty, so it has progress to save but finds
        // a file it doesn't know.
        File.WriteAllBytes(Character, []);
        world.Save();

        Assert.Equal(Character, world.ReplacedFile);
        Assert.Empty(File.ReadAllBytes(Character));
    }

    [Fact]
    public void A_file_is_recognized_if_only_its_timestamp_or_line_endings_changed()
    {
        player.World.Save();
        string[] files = Directory.GetFiles(Folder, "*.json", SearchOption.AllDirectories);
        // Picks the line ending that the platform doesn't use.
        string otherEnd = OperatingSystem.IsWindows() ? "\n" : "\r\n";
        foreach (string file in files) File.WriteAllText(file, File.ReadAllText(file).ReplaceLineEndings(otherEnd));

        var world = new World(player.World.Options);
        world.FindPlayer(player.Id);
        foreach (string file in files) File.SetLastWriteTimeUtc(file, DateTime.UnixEpoch);
        world.Save();

        Assert.Null(world.ReplacedFile);
    }

    [Fact]
    public void A_file_restored_without_its_last_write_is_written_again()
    {
        player.World.Save();
        byte[] former = File.ReadAllBytes(Character);
        player.Grant(Amount.Gold(5));
        player.World.Save();
        byte[] last = File.ReadAllBytes(Character);

        // This content is foreign to neither side: the same world wrote it one save earlier. It is
        // therefore replaced by the last state, although nothing has happened in the game since.
        File.WriteAllBytes(Character, former);
        File.SetLastWriteTimeUtc(Character, DateTime.UnixEpoch);
        player.World.Save();

        Assert.Null(player.World.ReplacedFile);
        // If both saves had written the same bytes, the next assertion would hold even without
        // another write.
        Assert.NotEqual(former, last);
        Assert.Equal(last, File.ReadAllBytes(Character));
    }
}
