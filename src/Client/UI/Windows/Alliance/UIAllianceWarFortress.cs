namespace UI;

public sealed class UIAllianceWarFortressData : UIData
{
    /// <summary>A fortress or a flag.</summary>
    public long entityId;
}

[Later("Alliance")]
public sealed class UIAllianceWarFortress : HistoricPopup;
