using System.Net.Http;
using System.Text;
using System.Text.Json.Nodes;

namespace LocalServer.Tests;

public sealed class FileTests
{
    static readonly byte[] Picture = [0x89, .. "PNG\r\n\x1a\n"u8, 200, 0, 13, 10, 255];

    readonly TestPlayer player = TestPlayer.New();

    [Fact]
    public void A_picture_comes_back_as_it_was_sent_under_a_name_of_the_services_own()
    {
        string address = (string)Upload(Picture, "../../evil.sh")!["result"]!["en"]!["visit_url"]!;

        Assert.EndsWith(".png", address);
        Assert.DoesNotContain("evil", address);
        Assert.Equal(Picture, Ask(new WebCall(address[player.World.Addresses.Web.Length..])).Body);
    }

    [Fact]
    public void Only_pictures_and_sounds_are_kept_and_only_from_a_character()
    {
        Assert.NotEqual(200, (int)Upload("#!/bin/sh"u8.ToArray())!["code"]!);
        Assert.NotEqual(200, (int)Upload([0, 0, 0x80, 0x7F])!["code"]!); // a sample beyond all bounds
        Assert.Equal(200, (int)Upload(new byte[400])!["code"]!);
        Assert.Null(Upload(Picture, token: "wrong"));
    }

    [Theory]
    [InlineData("../accounts.json")]
    [InlineData("%2e%2e/accounts.json")]
    [InlineData("accounts.json")]
    public void Nothing_else_can_be_read(string name) => Assert.Equal(404, Ask(new WebCall($"{FileFeature.Root}/files/{name}")).Status);

    JsonNode? Upload(byte[] file, string name = "image.png", string? token = null)
    {
        var form = new MultipartFormDataContent { { new StringContent("NoCheck"), "\"check_type\"" }, { new ByteArrayContent(file), "\"file\"", $"\"{name}\"" } };
        var answer = Ask(new WebCall(FileFeature.Root + "/upload/new", form.ReadAsByteArrayAsync().Result)
        {
            Method = "POST",
            Headers = new() { ["Content-Type"] = $"{form.Headers.ContentType}", ["Authorization"] = "Bearer " + (token ?? player.Feature<SignInFeature>().TokenOf(player.Id)) },
        });
        return answer.Status == 200 ? JsonNode.Parse(Encoding.UTF8.GetString(answer.Body)) : null;
    }

    WebAnswer Ask(WebCall call)
    {
        WebAnswer? answer = null;
        player.World.Handle(call, given => answer = given);
        return answer!;
    }
}
