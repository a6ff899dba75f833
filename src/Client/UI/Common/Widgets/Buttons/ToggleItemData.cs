namespace UI;

/// <summary>A group of things that can be ticked.</summary>
public sealed class ToggleItemData
{
    public int index;
    public string desc = "";
    public bool isSelect;

    /// <summary>Number of things in the group.</summary>
    public int count;
}
