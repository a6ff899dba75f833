namespace Logic;

/// <summary>A row in the lists of players who can be invited to the alliance.</summary>
public sealed class PlayerBasicExtend
{
    public UnifyPlayerInfo unifyInfo;
    public bool Invited;

    /// <summary>Total of all types of power.</summary>
    public long Power;

    public PlayerBasicExtend(UnifyPlayerInfo info, bool invited)
    {
        var head = info.head ?? new();
        unifyInfo = new UnifyPlayerInfo
        {
            ID = info.ID,
            head = new UnifyPlayerHead
            {
                name = head.name,
                avatarCfgID = head.avatarCfgID,
                customHead = head.customHead,
                useCustomHead = head.useCustomHead,
                frame = head.frame,
            },
            level = info.level,
            cityLevel = info.cityLevel,
            adventureLevel = info.adventureLevel,
            unionName = info.unionName,
            unionNickName = info.unionNickName,
            powers = [.. info.powers],
        };
        Invited = invited;
        Power = info.powers.Sum(power => power.val);
    }
}

public sealed record PowerChangeInfo(int cfgID, long oldVal, long newVal);
