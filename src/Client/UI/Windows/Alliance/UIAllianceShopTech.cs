namespace UI;

[Later("Alliance")]
public sealed class UIAllianceShopTech : HistoricPopupLayer
{
    /// <summary>Shows the goods anew.</summary>
    public void FlushPanel() { }
}

public sealed class UIAllianceShopTechData : PopupData
{
    public UnionShopTechType type;
}

public enum UnionShopTechType { None, Tech, Shop }
