namespace UI;

/// <summary>A rank in a ranking: a medal for the top three, otherwise a number or a range.</summary>
public class RankIconWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("NumText", mandatory: false)] Text? numText;

    public void SetData(int rank, int maxRank = 0)
    {
        bool hasMedals = true;
        for (int place = 1; place <= RankMedals.Count; place++)
        {
            var medal = GetChild($"Icon{place}");
            hasMedals &= medal != null;
            medal.Alive?.Active = rank == place;
            UIHelper.SetText(medal, "Text", $"{place}");
        }

        numText.Alive?.Enabled = rank > RankMedals.Count || !hasMedals;
        numText.Alive?.Value = rank == 0 ? "-"
            : maxRank == 0 || maxRank == rank ? $"{rank}"
            : $"{rank}-{maxRank}";
    }
}
