namespace UI;

[Later("Alliance")]
public sealed class UIAllianceShopTech : HistoricPopupLayer;

public sealed class UIAllianceShopTechData : PopupData
{
    public UnionShopTechType type;
}

public enum UnionShopTechType { None, Tech, Shop }
