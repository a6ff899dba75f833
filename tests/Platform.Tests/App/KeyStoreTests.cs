/*
 * Checks what KeyStore keeps on disk. The tests write values, call Close so that later reads have
 * to come from the files, and in between damage those files or make them read-only. The next
 * access after Close opens the store again without a further call.
 */
namespace Platform.Tests;

public sealed class KeyStoreTests
{
    [Fact]
    public void Settings_are_persisted_with_their_last_type() => Stage.Run(() =>
    {
        KeyStore.Set("level", "three");
        // A name holds one value of one type: setting the number must also remove the string
        // stored before.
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
    public void A_damaged_settings_file_is_replaced_by_its_backup_and_the_identity_is_safest(string damaged, int level, string identity) =>
        Stage.Run(() =>
    {
        KeyStore.SetIdentity("id", "me");
        // Saving twice leaves level 2 in the main file and level 1 in the backup, which is why the
        // restored level is 1.
        for (int i = 1; i <= 2; i++)
        {
            KeyStore.Set("level", i);
            KeyStore.Save();
        }

        KeyStore.Close();
        // The patterns damage the main file, then its backup too, then the whole folder. The
        // identity survives the second because it is also kept under a name that doesn't start
        // with settings.json.
        foreach (string file in Directory.GetFiles(Folders.Data, damaged))
            File.WriteAllText(file, "{ \"Ints\": ");

        Assert.Equal((level, identity), (KeyStore.GetInt("level"), KeyStore.GetString("id")));
        var fate = level > 0 ? FileOutcome.Restored : FileOutcome.Lost;
        Assert.Equal(fate, Assert.Single(SavedFile.CollectProblems(), trouble => trouble.Path.EndsWith("settings.json")).Outcome);
        Assert.Equal("{ \"Ints\": ", File.ReadAllText(Path.Combine(Folders.Data, "settings.json.broken")));
    });

    [Fact]
    public void Read_only_files_are_replaced_when_saving() => Stage.Run(() =>
    {
        // Three rounds are needed: the second meets a read-only main file, the third a read-only
        // backup as well.
        for (int i = 1; i <= 3; i++)
        {
            KeyStore.Set("level", i);
            KeyStore.Close();
            foreach (string file in Directory.GetFiles(Folders.Data)) File.SetAttributes(file, FileAttributes.ReadOnly);
        }

        Assert.Equal(3, KeyStore.GetInt("level"));
    });
}
