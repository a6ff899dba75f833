/*
 * Checks that PreloadedFiles.Keep holds a folder's files in memory, so that later changes on disk
 * stay unseen.
 */
namespace Platform.Tests;

public sealed class KeptFilesTests
{
    [Fact]
    public void A_running_game_sees_its_folder_as_it_was_at_the_start()
    {
        using var folder = new TempFolder();
        Directory.CreateDirectory(folder["Config"]);
        File.WriteAllText(folder["Config/Item.tsv"], "old");
        // Found before Keep is called, yet its later reads must still come from the kept copy.
        var item = ContentFiles.FromFolder(folder.Path).Find("Config/Item.tsv")!;

        PreloadedFiles.Keep(folder.Path);
        File.WriteAllText(folder["Config/Item.tsv"], "new");
        Assert.Equal("old", item.ReadText());

        Directory.Delete(folder["Config"], recursive: true);
        // The folder is gone from the disk, so the answer comes from memory too.
        Assert.True(PreloadedFiles.Exists(folder["Config/Item.tsv"]));
        Assert.Equal("old", item.ReadText());
    }
}
