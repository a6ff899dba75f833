namespace Logic;

/// <summary>Determines which features are enabled on the player's server.</summary>
public sealed class LSwitchMgr : SessionIns<LSwitchMgr>
{
    readonly Dictionary<int, bool> answers = [];
    int? serverAdMode;

    /// <summary>Advert mode of the merge window: the server's or, until that arrives, the table's.</summary>
    public int MerageADSwitch => serverAdMode ?? (int)MetaConfig.MergeNOADType;

    public void Init()
    {
        answers.Clear();
        serverAdMode = null;
        MessageMgr.RegisterMsg<FunctionSwitchAck>(this, OnFunctionSwitchAck);
    }

    /// <param name="id">One of <see cref="SwitchConfig"/>. Switches that aren't in the table are off.</param>
    public bool IsFunctionOpen(int id)
    {
        if (id < 1) return false;
        if (answers.TryGetValue(id, out bool cached)) return cached;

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

    void OnFunctionSwitchAck(FunctionSwitchAck answer) => serverAdMode = answer.mergeAD;
}
