using System.Net.Http;
using System.Text;
using System.Text.Json.Nodes;

namespace LocalServer.Tests;

public sealed class FileTests
{
    static readonly byte[] Picture = new Texture(3, 2).Encode();

    readonly TestPlayer player = TestPlayer.New();

    [Fact]
    public void A_picture_comes_back_as_it_was_sent_under_a_name_of_the_services_own()
    {
        string address = player.AddressOf(Picture, "../../evil.sh")!;

        Assert.EndsWith(".png", address);
        Assert.DoesNotContain("evil", address);
        Assert.Equal(Picture, player.Ask(new WebCall(address[player.World.Addresses.Web.Length..])).Body);
    }

    [Fact]
    public void Only_pictures_and_sounds_are_kept_and_only_from_a_character()
    {
        Assert.Null(player.AddressOf("#!/bin/sh"u8.ToArray()));
        Assert.Null(player.AddressOf([.. Picture[..8], 200, 0, 13, 10, 255]));
        Assert.Null(player.AddressOf([0, 0, 0x80, 0x7F])); // a sample out of range
        Assert.NotNull(player.AddressOf(new byte[400]));
        Assert.Null(player.AddressOf(Picture, token: "wrong"));
    }

    [Fact]
    public void A_small_file_that_holds_a_vast_picture_is_refused()
    {
        Assert.NotNull(player.AddressOf(new Texture(PhotoFile.MaxSide, 1).Encode()));
        Assert.Null(player.AddressOf(new Texture(PhotoFile.MaxSide + 1, 1).Encode()));
    }

    [Fact]
    public void The_oldest_files_make_room_but_for_heads_that_are_worn()
    {
        string head = player.AddressOf(Picture)!;
        string folder = Path.Combine(player.World.Options.DataFolder, "files");
        player.Player.Head.customHead = head;
        string[] old = [.. "abc".Select(letter => Path.Combine(folder, new string(letter, 64) + ".png"))];
        foreach (var (age, path) in old.Reverse().Index())
        {
            using (var file = File.Create(path)) file.SetLength(90 << 20);
            File.SetLastWriteTimeUtc(path, DateTime.UtcNow.AddDays(-1 - age));
        }

        File.SetLastWriteTimeUtc(Path.Combine(folder, Path.GetFileName(head)), DateTime.UtcNow.AddDays(-9));
        string added = player.AddressOf(new Texture(5, 5).Encode())!;

        Assert.Equal([false, true, true], old.Select(File.Exists));
        Assert.All([head, added], address => Assert.True(player.Feature<FileFeature>().IsKept(address)));
    }

    [Theory]
    [InlineData("../accounts.json")]
    [InlineData("%2e%2e/accounts.json")]
    [InlineData("accounts.json")]
    public void Nothing_else_can_be_read(string name) =>
        Assert.Equal(404, player.Ask(new WebCall($"{FileFeature.Root}/files/{name}")).Status);
}

sealed partial class TestPlayer
{
    /// <summary>Uploads a file and returns its public address; null if it was refused.</summary>
    public string? AddressOf(byte[] file, string name = "image.png", string? token = null)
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
