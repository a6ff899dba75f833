namespace Testing;

/// <summary>Saved files may be lost or damaged between two starts.</summary>
public sealed class SavedGameTests
{
    [Theory]
    [InlineData("settings.json", "SavedFile_restored", true)]
    [InlineData("settings.json*", "SavedFile_lost", true)]
    [InlineData("server/accounts.json", "SavedFile_restored", true)]
    [InlineData("server/characters/*.json", "SavedFile_restored", true)]
    [InlineData("server/characters/*.json*", "SavedFile_lost", false)]
    [InlineData("server/doors.json", "", true)]
    public void A_player_is_told_whether_damaged_saves_were_restored_or_lost(
        string files, string text, bool isSame) => Play.AsNewPlayer(game =>
    {
        long id = game.Player.Id;
        game.Restart();
        game.Quit();
        game.StopServer();
        string folder = Path.Combine(Folders.Data, Path.GetDirectoryName(files)!);
        foreach (string file in Directory.GetFiles(folder, Path.GetFileName(files)))
            File.WriteAllText(file, "?");
        game.StartServer();
        game.Start();
        game.UntilReady();

        Assert.Equal(isSame, id == game.LastPlayed.Id);
        if (text != "") Assert.StartsWith(LocalizationMgr.Get(text).Split('{')[0], game.Box());
    });

    [Fact]
    public void If_the_game_was_played_in_two_places_the_player_is_told_which_file_is_the_other() => Play.AsNewPlayer(game =>
    {
        long id = game.Player.Id;
        game.Quit();
        game.StopServer();
        string folder = Path.Combine(Folders.Data, "server", "characters"), second = Path.Combine(folder, $"{id} (conflicted copy).json");
        File.Copy(Path.Combine(folder, $"{id}.json"), second);
        game.StartServer();
        game.Start();
        game.UntilReady();

        Assert.Equal(LocalizationMgr.Format("SavedFile_second", second, id), game.Box());
    });
}
