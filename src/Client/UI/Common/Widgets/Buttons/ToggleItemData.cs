namespace UI;

/// <summary>A group of items that can be ticked.</summary>
public sealed class ToggleItemData
{
    public int index;
    public string desc = "";
    public bool isSelect;

    /// <summary>Number of items in the group.</summary>
    public int count;
}
