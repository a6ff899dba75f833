namespace UI;

[Later("Shop")]
public sealed class UIEraSkinPreview : HistoricPopupLayer
{
    public int MaxIndex => 0;

    public void ShowArrow(bool show, int center) { }
}
