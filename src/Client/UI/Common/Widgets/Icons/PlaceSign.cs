namespace UI;

/// <summary>Medals for the best three places, for all others their number.</summary>
sealed class PlaceSign(SceneObject medals, Text number)
{
    const int PlacesWithMedal = 3;

    /// <param name="medal">0 for none.</param>
    public void Show(int medal, string place)
    {
        medals.Active = medal is > 0 and <= PlacesWithMedal;
        number.SceneObject.Active = !medals.Active;
        number.Value = place;
        for (int each = 1; each <= PlacesWithMedal; each++) medals.Child($"{each}").Active = each == medal;
    }
}
