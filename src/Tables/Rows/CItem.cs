namespace Cfg.G;

public partial class CItem
{
    /// <summary>Returns null if the item has no such effect.</summary>
    public CValTypIdArg1_isif? CategoryParamEffect(int idx) => CategoryParam.Effect.ElementAtOrDefault(idx);

    /// <summary>Initialises a row created in code.</summary>
    public void Set(int id, string name, string desc, string icon, string comment)
    {
        Id = id;
        ShowName = name;
        ShowDesc = desc;
        StandardIcon = icon;
        Comment = comment;
    }
}

/// <summary>A perk of a month card, which is displayed like an item. The table has no file and is filled on login.</summary>
public sealed class CVI : CItem;
