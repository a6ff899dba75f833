using System.Net;
using System.Text;
using System.Text.Json.Nodes;

namespace LocalServer.Tests;

sealed partial class TestPlayer
{
    /// <summary>Signs in as this character and sends a request to a web service.</summary>
    public JsonNode Web(string method, string address, string form = "")
    {
        string account = $"{Answer("POST", $"/plorn/Auth/authorize?password=x&user=anonymous:{device}", "", "")["jwt"]}";
        string character = $"{Answer("POST", $"/plorn/GateWay/authorize/character?current_character_id={Id}", "", account)["jwt"]}";
        return Answer(method, address, form, character);
    }

    public WebAnswer Ask(WebCall call)
    {
        WebAnswer? answer = null;
        World.Handle(call, given => answer = given);
        return answer!;
    }

    JsonNode Answer(string method, string address, string form, string token)
    {
        var headers = new WebHeaderCollection
        {
            ["Authorization"] = $"Bearer {token}",
            ["Content-Type"] = "application/x-www-form-urlencoded",
        };
        var answer = Ask(new WebCall(address, Encoding.UTF8.GetBytes(form)) { Method = method, Headers = headers });
        Assert.Equal(200, answer.Status);
        return JsonNode.Parse(answer.Body)!;
    }
}
