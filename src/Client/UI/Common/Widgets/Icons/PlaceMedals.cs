namespace UI;

/// <summary>The medals in a row of a ranking, "Icon1" to "Icon3", of which the best three wear one each.</summary>
static class PlaceMedals
{
    public const int Count = 3;

    /// <param name="place">Beyond the third, and at 0, there is no medal.</param>
    public static void Show(SceneObject row, int place)
    {
        for (int medal = 1; medal <= Count; medal++) row.Child($"Icon{medal}").Active = medal == place;
    }
}
