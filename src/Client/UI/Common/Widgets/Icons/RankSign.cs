namespace UI;

/// <summary>Shows medals for the top three ranks and a number for all others.</summary>
sealed class RankSign(SceneObject medals, Text number)
{
    /// <param name="medal">0 for none.</param>
    public void Show(int medal, string place)
    {
        medals.Active = medal is > 0 and <= RankMedals.Count;
        number.SceneObject.Active = !medals.Active;
        number.Value = place;
        RankMedals.Show(medals, medal, name: "");
    }
}
