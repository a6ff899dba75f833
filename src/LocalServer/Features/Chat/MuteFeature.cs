using System.Xml.Linq;
using Game.Config;
using Net.Xmpp;

namespace LocalServer;

/// <summary>Reports, the muting that follows from them, and the players' block lists.</summary>
sealed class MuteFeature(World world, PeopleFeature people)
{
    /// <summary>
    /// Number of reports by different players after which a player is muted. High enough that one person with two or three characters can't
    /// do it.
    /// </summary>
    const int ReportsToMute = 5;

    const int MaxAddressLength = 200;

    /// <summary>Name of the only block list that a player has in the chat.</summary>
    const string ListName = "mutelist";

    static readonly TimeSpan muteDuration = TimeSpan.FromHours(1);

    [OpensWith("UnlockChatBtn")]
    public PlayerMuteAck Report(Player player, PlayerMuteReq request)
    {
        if (request.targetId == player.Id || !people.Exists(request.targetId))
            return new() { err = ErrCodeWrongParam, targetId = request.targetId };

        bool isNew = player.Reports.Reported.Add(request.targetId);
        if (isNew && world.TryFindPlayer(request.targetId) is { } target) CountReport(target);
        return new() { targetId = request.targetId };
    }

    public PlayerMuteRecordAck ListReported(Player player, PlayerMuteRecordReq request) => new() { players = [.. player.Reports.Reported] };

    public PlayerMuteStatusAck GetMuteStatus(Player player, PlayerMuteStatusReq request) =>
        new() { unmuteTime = player.Reports.MutedUntil };

    public PlayerChatBlockAck Block(Player player, PlayerChatBlockReq request)
    {
        var err = request.action == ChatBlockAction.ChatBlockRm ? Unblock(player, request.targetId) : Block(player, request.targetId);
        return new() { err = err, action = request.action, targetId = request.targetId };
    }

    static ErrCode Unblock(Player player, long personId) =>
        player.BlockList.Players.Remove(personId) ? ErrCodeSuccess : ErrCodePlayerNotBlocked;

    ErrCode Block(Player player, long personId)
    {
        var blocked = player.BlockList.Players;
        if (personId == player.Id || !people.Exists(personId)) return ErrCodeWrongParam;
        if (blocked.Count >= MetaConfig.MaxBlockPlayerNum) return ErrCodePlayerBlockMax;
        if (!blocked.Add(personId)) return ErrCodePlayerBlockAlready;
        return ErrCodeSuccess;
    }

    public PlayerChatBlockListAck ListBlocked(Player player, PlayerChatBlockListReq request) =>
        new() { players = [.. player.BlockList.Players] };

    public PlayerChatBlockInfoListAck ListBlocked(Player player, PlayerChatBlockInfoListReq request) => new()
    {
        players = [.. player.BlockList.Players.Select(people.FindPerson).OfType<Person>()
            .Select(person => new BlackListItem { summary = person.Summary })],
    };

    public bool IsMuted(long playerId) => world.TryFindPlayer(playerId) is { } player && player.NowMilliseconds < player.Reports.MutedUntil;

    public bool IsBlocked(long playerId, long speaker) =>
        world.TryFindPlayer(playerId)?.BlockList.Addresses.Exists(address => ChatAddress.PlayerOf(address) == speaker) == true;

    /// <summary>
    /// Handles the block list in the chat's own format: a single list that is always written as a whole, and that clients can activate. The
    /// game only asks for it, and never writes one.
    /// </summary>
    public XElement Answer(ChatGuest guest, XElement question, XElement query)
    {
        var addresses = world.TryFindPlayer(guest.PlayerId)!.BlockList.Addresses;
        if (question.Type == "get") return question.ToResult(Describe(addresses, guest.UsesBlockList, query));

        if (query.Element(Ns.Privacy + "list") is { } list)
        {
            addresses.Clear();

            // A client's own list begins with a person who doesn't exist, hence one more entry than allowed.
            var named = list.Elements().Select(item => (string?)item.Attribute("value") ?? "")
                .Where(address => address.Length <= MaxAddressLength);
            addresses.AddRange(named.Take((int)MetaConfig.MaxBlockPlayerNum + 1));
        }
        else if (query.Element(Ns.Privacy + "active") is { } active)
        {
            guest.UsesBlockList = (string?)active.Attribute("name") == ListName;
        }

        return question.ToResult();
    }

    /// <summary>Returns whether the list is active, its name unless it is empty, and its entries if the query asks for them.</summary>
    static XElement Describe(List<string> addresses, bool isActive, XElement query)
    {
        var answer = new XElement(query.Name);
        if (isActive) answer.Add(new XElement(Ns.Privacy + "active", new XAttribute("name", ListName)));
        if (addresses is []) return answer;

        bool isWanted = query.Element(Ns.Privacy + "list") != null;
        var items = isWanted ? addresses.Select(ToItem) : [];
        answer.Add(new XElement(Ns.Privacy + "list", new XAttribute("name", ListName), items));
        return answer;
    }

    static XElement ToItem(string address, int order) => new(Ns.Privacy + "item",
        new XAttribute("type", "jid"), new XAttribute("value", address), new XAttribute("action", "deny"), new XAttribute("order", order));

    static void CountReport(Player target)
    {
        var reports = target.Reports;
        if (++reports.Received < ReportsToMute) return;

        reports.Received = 0;
        reports.MutedUntil = (target.Now + muteDuration).ToUnixTimeMilliseconds();
        target.Send(new ChatMuteNtf { unmuteTime = reports.MutedUntil });
    }
}

sealed class Reports
{
    /// <summary>People whom the player has reported. Only one report against each person counts.</summary>
    public HashSet<long> Reported { get; } = [];

    /// <summary>Number of reports against the player since they were last muted.</summary>
    public int Received { get; set; }

    /// <summary>In milliseconds; 0 if the player has never been muted.</summary>
    public long MutedUntil { get; set; }
}

sealed class BlockList
{
    public HashSet<long> Players { get; } = [];

    /// <summary>Addresses blocked in the chat service itself. The game never blocks any there, so this is empty.</summary>
    public List<string> Addresses { get; } = [];
}

static class MuteSections
{
    extension(Player player)
    {
        public Reports Reports => player.Section<Reports>();
        public BlockList BlockList => player.Section<BlockList>();
        public bool HasBlocked(long personId) => player.Sections.Peek<BlockList>().Players.Contains(personId);
    }
}
