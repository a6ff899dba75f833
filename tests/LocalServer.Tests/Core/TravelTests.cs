namespace LocalServer.Tests;

/// <summary>Saved games are copied, synchronized and fetched back from backups, file by file and also while they are played.</summary>
public class TravelTests
{
    readonly TestPlayer player = TestPlayer.New();

    string Folder => player.World.Options.DataFolder;

    [Theory]
    [InlineData("accounts.json")]
    [InlineData("characters/100001.json")]
    [InlineData("letters/100001.json")]
    public void A_file_that_cannot_be_read_now_is_no_damaged_one(string name)
    {
        player.World.Save();
        string file = Path.Combine(Folder, name);
        byte[] content = File.ReadAllBytes(file);

        using (File.Open(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.Contains(file, Assert.Throws<IOException>(() => new World(player.World.Options)).Message);

        Assert.Equal(content, File.ReadAllBytes(file));
        Assert.Equal(player.Id, player.Restart().Id);
    }
}
