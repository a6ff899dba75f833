namespace Logic;

/// <summary>Which features are open on the player's server. Each answer holds from its first asking until the logout.</summary>
public sealed class LSwitchMgr : SessionIns<LSwitchMgr>
{
    readonly Dictionary<int, bool> answers = [];
    int? toldAdMode;

    /// <summary>The ad mode of the merge window, the only switch that the server sets, with each login.</summary>
    public int MerageADSwitch => toldAdMode ?? (int)MetaConfig.MergeNOADType;

    public void Init()
    {
        answers.Clear();
        toldAdMode = null;
        MessageMgr.RegisterMsg<FunctionSwitchAck>(this, OnFunctionSwitchAck);
    }

    /// <param name="id">One of <see cref="SwitchConfig"/>. A switch without a row is closed.</param>
    public bool IsFunctionOpen(int id)
    {
        if (id < 1) return false;
        if (answers.TryGetValue(id, out bool known)) return known;

        bool isOpen = GetFunctionStatus(CH<CR8Switch>.I(id), LoginMgr.I.loginData.serverid);
        answers[id] = isOpen;
        return isOpen;
    }

    internal static bool GetFunctionStatus(CR8Switch? row, int serverId) => row?.Status switch
    {
        null or ["Off", ..] => false,
        ["All", ..] => true,
        var servers => servers.Any(entry => Covers(entry, serverId)),
    };

    // An entry is one server, as "12", or a range, as "100-150".
    static bool Covers(string entry, int serverId)
    {
        if (entry.Split('-', StringSplitOptions.RemoveEmptyEntries) is not [var from, var to, ..]) return entry == $"{serverId}";

        return int.TryParse(from, out int first) && int.TryParse(to, out int last) && first <= serverId && serverId <= last;
    }

    void OnFunctionSwitchAck(FunctionSwitchAck answer) => toldAdMode = answer.mergeAD;
}
