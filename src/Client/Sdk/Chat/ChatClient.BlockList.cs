using System.Xml.Linq;
using Net.Xmpp;

namespace Plorn.Chat;

// The service keeps back all that blocked players send, by a list that this client writes and makes the active one.
public sealed partial class ChatClient
{
    const string ListName = "mutelist";

    bool isListActive;

    /// <param name="clientID">The game in the accounts of those players.</param>
    public void SetBlackList(string clientID, List<string> characterIDList)
    {
        // An empty list can't be stored, so somebody who doesn't exist is always on it.
        string[] blocked =
        [
            ChatAddress.OfCharacter("invalidgameid", "invaliduser"), .. characterIDList.Select(id => ChatAddress.OfCharacter(clientID, id)),
        ];
        AskPrivacy("set", "setblacklist", ListElement(blocked.Select(Denial)), answer =>
        {
            bool isDone = !answer.IsError;
            handler.OnSetBlackListCallBack(isDone, isDone ? characterIDList : null, isDone ? "设置黑名单成功" : "设置黑名单失败");
            if (isDone && !isListActive) ActiveBlackList();
        });
    }

    public void GetBlackList() => AskPrivacy("get", "getlacklistItem", ListElement(), answer =>
    {
        // At 0 stands somebody who doesn't exist (SetBlackList).
        var items = answer.Descendants(Ns.Privacy + "item").Where(item => (string?)item.Attribute("order") != "0");
        var addresses = items.Select(item => (string?)item.Attribute("value") ?? "");
        List<string> characters = [.. addresses.Select(CharacterIn).OfType<string>()];
        handler.OnGetBlackListCallBack(characters.Count > 0, characters, null);
    });

    public void ActiveBlackList() =>
        AskPrivacy("set", "activeblacklist", new XElement(Ns.Privacy + "active", new XAttribute("name", ListName)), answer =>
            ReportActive(!answer.IsError, "无黑名单"));

    static XElement ListElement(params object[] items) => new(Ns.Privacy + "list", new XAttribute("name", ListName), items);

    static XElement Denial(string address, int order) => new(Ns.Privacy + "item",
        new XAttribute("type", "jid"),
        new XAttribute("value", address),
        new XAttribute("action", "deny"),
        new XAttribute("order", order));

    static string? CharacterIn(string address) => address.Split('@')[0].Split('|') is [_, _, var character, ..] ? character : null;

    /// <summary>Called at each connection, since a list is active for that connection only.</summary>
    void FetchBlackList()
    {
        isListActive = false;
        AskPrivacy("get", "getAllblacklist", null, answer =>
        {
            if (answer.IsError || !answer.Descendants(Ns.Privacy + "list").Any())
                ReportActive(isActive: false, "无黑名单或服务器错误");
            else if (answer.Descendants(Ns.Privacy + "active").Any(active => active.Attribute("name") != null))
                ReportActive(isActive: true, "");
            else
                ActiveBlackList();
        });
    }

    void ReportActive(bool isActive, string problem)
    {
        isListActive = isActive;
        handler.OnActiveBlackList(isActive, isActive, isActive ? "激活黑名单成功" : problem);
    }

    void AskPrivacy(string type, string id, XElement? content, Action<XElement> answered) =>
        Ask(Stanza.Iq(type, id, new XElement(Ns.Privacy + "query", content)), answered);
}
