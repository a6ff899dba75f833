namespace UI;

/// <summary>Background of a row, in the colour of a medal for the first three places.</summary>
public sealed class RankBgWidget(SceneObject root) : UIWidgetBase(root)
{
    static readonly string[] medals = ["gold", "steel", "clay"];

    [PopupField("TopThreeColor")] Image medalBand;
    [PopupField("BGColor")] Image plainBand;

    public void SetData(int rank)
    {
        plainBand.Enabled = rank > medals.Length;
        if (!plainBand.Enabled) Theme.Recolor(medalBand, medals.ElementAtOrDefault(rank - 1) ?? "cream");
    }
}
