namespace UI;

/// <summary>The medals in a row of a ranking, of which the best three wear one each.</summary>
static class PlaceMedals
{
    public const int Count = 3;

    /// <param name="place">Beyond the third, and at 0, there is no medal.</param>
    /// <param name="name">What the nodes are called before their number.</param>
    public static void Show(SceneObject row, int place, string name = "Icon")
    {
        for (int medal = 1; medal <= Count; medal++) row.Child($"{name}{medal}").Active = medal == place;
    }
}
