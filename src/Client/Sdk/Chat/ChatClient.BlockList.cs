using System.Xml.Linq;
using Net.Xmpp;

namespace Plorn.Chat;

// The chat service withholds private messages from blocked players. For that, this client stores a list there and activates it.
public sealed partial class ChatClient
{
    const string ListName = "mutelist";

    bool isListActive;

    /// <param name="clientID">The game's id in the accounts of these players.</param>
    public void SetBlackList(string clientID, List<string> characterIDList)
    {
        // An empty list would count as none, so the first entry is a dummy player.
        string[] blocked =
        [
            ChatAddress.ForCharacter("invalidgameid", "invaliduser"),
            .. characterIDList.Select(id => ChatAddress.ForCharacter(clientID, id)),
        ];
        SendPrivacyQuery("set", "setblacklist", ListElement(blocked.Select(CreateDenyItem)), answer =>
        {
            bool isDone = !answer.IsError;
            handler.OnSetBlackListCallBack(isDone, isDone ? characterIDList : null, isDone ? "设置黑名单成功" : "设置黑名单失败");
            if (isDone && !isListActive) ActiveBlackList();
        });
    }

    public void GetBlackList() => SendPrivacyQuery("get", "getlacklistItem", ListElement(), answer =>
    {
        // Skip the dummy player that SetBlackList puts at index 0.
        var items = answer.Descendants(Ns.Privacy + "item").Where(item => (string?)item.Attribute("order") != "0");
        var addresses = items.Select(item => (string?)item.Attribute("value") ?? "");
        List<string> characters = [.. addresses.Select(CharacterIn).OfType<string>()];
        handler.OnGetBlackListCallBack(characters.Count > 0, characters, null);
    });

    public void ActiveBlackList() =>
        SendPrivacyQuery("set", "activeblacklist", new XElement(Ns.Privacy + "active", new XAttribute("name", ListName)), answer =>
            ReportActive(!answer.IsError, "无黑名单"));

    static XElement ListElement(params object[] items) => new(Ns.Privacy + "list", new XAttribute("name", ListName), items);

    static XElement CreateDenyItem(string address, int order) => new(Ns.Privacy + "item",
        new XAttribute("type", "jid"),
        new XAttribute("value", address),
        new XAttribute("action", "deny"),
        new XAttribute("order", order));

    static string? CharacterIn(string address) => address.Split('@')[0].Split('|') is [_, _, var character, ..] ? character : null;

    /// <summary>Called after each connection, since a list is only active for the current one.</summary>
    void FetchBlackList()
    {
        isListActive = false;
        SendPrivacyQuery("get", "getAllblacklist", null, answer =>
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

    void SendPrivacyQuery(string type, string id, XElement? content, Action<XElement> answered) =>
        Ask(Stanza.Iq(type, id, new XElement(Ns.Privacy + "query", content)), answered);
}
