namespace Cfg.G;

public partial class CItem
{
    /// <summary>Null when the item has no such effect.</summary>
    public CValTypIdArg1_isif? CategoryParamEffect(int idx) => CategoryParam.Effect.ElementAtOrDefault(idx);

    /// <summary>Fills a row that is made in code.</summary>
    public void Set(int id, string name, string desc, string icon, string comment)
    {
        Id = id;
        ShowName = name;
        ShowDesc = desc;
        StandardIcon = icon;
        Comment = comment;
    }
}

/// <summary>A perk of a month card, shown like an item. The table has no file: the login fills it.</summary>
public sealed class CVI : CItem;
