namespace Platform.Tests;

public sealed class KeyStoreTests
{
    [Fact]
    public void Settings_outlive_the_program_each_with_its_last_kind() => Stage.Run(() =>
    {
        KeyStore.Set("level", "three");
        KeyStore.Set("level", 3);
        KeyStore.Set("volume", .25f);
        KeyStore.Set("name", "Märta \"M\"\n");
        KeyStore.Set("gone", 1);
        KeyStore.Delete("gone");

        KeyStore.Close();

        Assert.Equal((3, "", .25f), (KeyStore.GetInt("level"), KeyStore.GetString("level"), KeyStore.GetFloat("volume")));
        Assert.Equal("Märta \"M\"\n", KeyStore.GetString("name"));
        Assert.False(KeyStore.Has("gone"));
    });

    [Theory]
    [InlineData("settings.json", 1, "me")]
    [InlineData("settings.json*", 0, "me")]
    [InlineData("*", 0, "")]
    public void A_damaged_file_costs_one_step_at_most_and_the_identity_least_of_all(string damaged, int level, string identity) =>
        Stage.Run(() =>
    {
        KeyStore.SetIdentity("id", "me");
        for (int i = 1; i <= 2; i++)
        {
            KeyStore.Set("level", i);
            KeyStore.Save();
        }

        KeyStore.Close();
        foreach (string file in Directory.GetFiles(Folders.Data, damaged))
            File.WriteAllText(file, "{ \"Ints\": ");

        Assert.Equal((level, identity), (KeyStore.GetInt("level"), KeyStore.GetString("id")));
        var fate = level > 0 ? FileFate.Restored : FileFate.Lost;
        Assert.Equal(fate, Assert.Single(SavedFile.CollectTroubles(), trouble => trouble.Path.EndsWith("settings.json")).Fate);
        Assert.Equal("{ \"Ints\": ", File.ReadAllText(Path.Combine(Folders.Data, "settings.json.broken")));
    });

    [Fact]
    public void Files_that_came_read_only_from_a_disc_are_written_again() => Stage.Run(() =>
    {
        for (int i = 1; i <= 3; i++)
        {
            KeyStore.Set("level", i);
            KeyStore.Close();
            foreach (string file in Directory.GetFiles(Folders.Data)) File.SetAttributes(file, FileAttributes.ReadOnly);
        }

        Assert.Equal(3, KeyStore.GetInt("level"));
    });
}
