namespace UI;

/// <summary>Medals for the best three places, for all others their number.</summary>
sealed class PlaceSign(SceneObject medals, Text number)
{
    /// <param name="medal">0 for none.</param>
    public void Show(int medal, string place)
    {
        medals.Active = medal is > 0 and <= PlaceMedals.Count;
        number.SceneObject.Active = !medals.Active;
        number.Value = place;
        PlaceMedals.Show(medals, medal, name: "");
    }
}
