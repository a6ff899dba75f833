using System.Text.Encodings.Web;
using System.Text.Json;

namespace Skeln;

/// <summary>
/// Posts messages for developers through a bot in a group chat, without waiting for the response. The game doesn't use it.
/// </summary>
public static class DingDingNotifier
{
    static readonly JsonSerializerOptions jsonOptions = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>Contains the bot's access token, so it must never be logged.</summary>
    public static string DingDingUrl { get; private set; } = "";

    /// <summary>Image on link cards.</summary>
    public static string DingDingPic { get; private set; } = "";

    public static void Initialize(string url, string pic)
    {
        DingDingUrl = url;
        DingDingPic = pic;
    }

    /// <summary>Posts a link card.</summary>
    public static void Notify(string title, string msg, string url) =>
        PostNotify(new { msgtype = "link", link = new { text = msg, title, picUrl = DingDingPic, messageUrl = url } });

    /// <summary>Posts a link card about a build.</summary>
    public static void Notify(string msg, string url) => Notify("打包", msg, url);

    /// <summary>Posts plain text.</summary>
    public static void Notify(string msg) => PostNotify(new { msgtype = "text", text = new { content = msg } });

    public static void NotifyMarkDown(string title, string markdown) =>
        PostNotify(new { msgtype = "markdown", markdown = new { title, text = markdown } });

    static void PostNotify(object notice) => Web.PostJson(DingDingUrl, JsonSerializer.Serialize(notice, jsonOptions));
}
