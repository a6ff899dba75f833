using static Plorn.GameFileUtilAndroid;

namespace Plorn.Tests;

public sealed class DeviceFileTests
{
    [Fact]
    public void Files_are_stored_below_the_external_storage_of_the_device() => Testing.Stage.Run(() =>
    {
        using var root = new Testing.TempFolder();
        Assert.Equal("", GetWritePath("/a/b"));
        Assert.False(FileExist("/a/b"));

        ExternalStorage = () => root.Path;
        using var stream = new MemoryStream([.. Enumerable.Range(0, 30).Select(i => (byte)i)]) { Position = 10 };
        Assert.True(Save(stream, "/a/b/picture"));
        Assert.Equal(20, new FileInfo(GetWritePath("/a/b/picture")).Length);

        AppendFile("/notes.txt", "one");
        AppendFile("/notes.txt", "two");
        Assert.Equal(["one", "two"], File.ReadLines(GetWritePath("/notes.txt")));
        Assert.Equal([$"{root.Path}/notes.txt", $"{root.Path}/a/b/picture"], GetAllFileName(root.Path));
        Assert.True(FileRemove("/notes.txt"));
        Assert.False(FileRemove("/notes.txt"));
        Assert.False(CanWriteStorage());
    });

    [Theory]
    [InlineData("/abc/def/", "/abc")]
    [InlineData(@"C:\x\y", "C:/x")]
    public void The_parent_folder_is_found_with_either_path_separator(string path, string expected) =>
        Assert.Equal(expected, GetParentDir(path));

    [Theory]
    [InlineData("nb-NO", "no")]
    [InlineData("zh-Hant-TW", "zh")]
    [InlineData("hr", "sh")]
    [InlineData("gd-GB", "en")]
    public void The_platform_gets_a_language_that_it_knows(string language, string expected) =>
        Assert.Equal(expected, ZrIso639.CodeOf(language));
}
