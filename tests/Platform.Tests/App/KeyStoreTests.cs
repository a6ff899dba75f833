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
        Assert.Equal(("Märta \"M\"\n", false), (KeyStore.GetString("name"), KeyStore.Has("gone")));
    });

    [Fact]
    public void A_broken_file_is_put_aside_not_overwritten() => Stage.Run(() =>
    {
        string file = Path.Combine(Folders.Data, "settings.json");
        File.WriteAllText(file, "{ \"Ints\": ");

        KeyStore.Set("level", 1);
        KeyStore.Save();

        Assert.Contains(file, Assert.Single(Stage.TakeErrors()));
        Assert.Equal("{ \"Ints\": ", File.ReadAllText(file + ".broken"));
    });
}
