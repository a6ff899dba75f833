using System.Net.Http;
using System.Text;
using System.Text.Json.Nodes;

namespace LocalServer.Tests;

public sealed class FileTests
{
    static readonly byte[] Picture = new Texture(3, 2).Encode();

    readonly TestPlayer player = TestPlayer.New();

    [Fact]
    public void A_picture_is_returned_unchanged_under_a_name_chosen_by_the_service()
    {
        string address = player.Upload(Picture, "../../evil.sh")!;

        Assert.EndsWith(".png", address);
        Assert.DoesNotContain("evil", address);
        Assert.Equal(Picture, player.Ask(new WebCall(address[player.World.Addresses.Web.Length..])).Body);
    }

    [Fact]
    public void Only_pictures_and_sounds_uploaded_by_a_character_are_accepted()
    {
        Assert.Null(player.Upload("#!/bin/sh"u8.ToArray()));
        Assert.Null(player.Upload([.. Picture[..8], 200, 0, 13, 10, 255]));
        Assert.Null(player.Upload([0, 0, 0x80, 0x7F])); // a sample out of range
        Assert.NotNull(player.Upload(new byte[400]));
        Assert.Null(player.Upload(Picture, token: "wrong"));
    }

    [Fact]
    public void A_small_file_that_holds_a_vast_picture_is_refused()
    {
        Assert.NotNull(player.Upload(new Texture(PhotoFile.MaxSide, 1).Encode()));
        Assert.Null(player.Upload(new Texture(PhotoFile.MaxSide + 1, 1).Encode()));
    }

    [Fact]
    public void The_oldest_files_are_deleted_for_space_except_portraits_in_use()
    {
        string head = player.Upload(Picture)!;
        string folder = Path.Combine(player.World.Options.DataFolder, "files");
        player.Player.Head.customHead = head;
        string[] old = [.. "abc".Select(letter => Path.Combine(folder, new string(letter, 64) + ".png"))];
        foreach (var (age, path) in old.Reverse().Index())
        {
            using (var file = File.Create(path)) file.SetLength(90 << 20);
            File.SetLastWriteTimeUtc(path, DateTime.UtcNow.AddDays(-1 - age));
        }

        File.SetLastWriteTimeUtc(Path.Combine(folder, Path.GetFileName(head)), DateTime.UtcNow.AddDays(-9));
        string added = player.Upload(new Texture(5, 5).Encode())!;

        Assert.Equal([false, true, true], old.Select(File.Exists));
        Assert.All([head, added], address => Assert.True(player.Feature<FileFeature>().IsStored(address)));
    }

    [Theory]
    [InlineData("../accounts.json")]
    [InlineData("%2e%2e/accounts.json")]
    [InlineData("accounts.json")]
    public void Only_stored_files_can_be_read(string name) =>
        Assert.Equal(404, player.Ask(new WebCall($"{FileFeature.Root}/files/{name}")).Status);
}

sealed partial class TestPlayer
{
    /// <summary>Uploads a file and returns its public address; null if it was refused.</summary>
    public string? Upload(byte[] file, string name = "image.png", string? token = null)
    {
        var form = new MultipartFormDataContent { { new StringContent("NoCheck"), "\"check_type\"" },
        { new ByteArrayContent(file), "\"file\"", $"\"{name}\"" } };
        var answer = Ask(new WebCall(FileFeature.Root + "/upload/new", form.ReadAsByteArrayAsync().Result)
        {
            Method = "POST",
            Headers = new()
            {
                ["Content-Type"] = $"{form.Headers.ContentType}",
                ["Authorization"] = "Bearer " + (token ?? Feature<SignInFeature>().TokenOf(Id)),
            },
        });
        return answer.Status == 200 ? (string?)JsonNode.Parse(Encoding.UTF8.GetString(answer.Body))!["result"]?["en"]!["visit_url"] : null;
    }
}
