using System.Text.Encodings.Web;
using System.Text.Json;

namespace Skeln;

/// <summary>Posts notices for developers to a group chat's robot. Nobody waits for the answer.</summary>
public static class DingDingNotifier
{
    static readonly JsonSerializerOptions readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>The address holds the robot's access token: never log it.</summary>
    public static string DingDingUrl { get; private set; } = "";

    /// <summary>The picture on link cards.</summary>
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

    static void PostNotify(object notice) => Web.PostJson(DingDingUrl, JsonSerializer.Serialize(notice, readable));
}
