namespace UI;

/// <summary>The medals in a ranking's rows, one for each of the top three.</summary>
static class RankMedals
{
    public const int Count = 3;

    /// <param name="place">The rank. There is no medal for 0 and for ranks below the third.</param>
    /// <param name="name">Name of the nodes, without the number.</param>
    public static void Show(SceneObject row, int place, string name = "Icon")
    {
        for (int medal = 1; medal <= Count; medal++) row.Child($"{name}{medal}").Active = medal == place;
    }
}
