namespace Dizi.UI;

/// <summary>Reusable labels for several cells of the board.</summary>
sealed class CellLabels(FormationCellUI sample)
{
    readonly List<FormationCellUI> labels = [];

    /// <param name="idleFocus">Whether to show only the stars, without the names.</param>
    public void Show(IEnumerable<TBaseArmyFormation> cells, bool idleFocus)
    {
        Hide();
        foreach (var (index, cell) in cells.Index())
        {
            if (index == labels.Count) labels.Add(sample.Clone());
            labels[index].Link(cell, idleFocus);
            labels[index].Show();
        }
    }

    public void Hide() => labels.ForEach(label => label.Unlink());

    /// <summary>The label of that cell; null if it has none.</summary>
    public FormationCellUI? At(int posId) => labels.Find(label => label.Army?.posId == posId);
}
